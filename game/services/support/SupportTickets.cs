using System.Globalization;
using Amberlea.Save;
using Hubline;
using Quillon.Keystrand.Localisation;
using Quillon.Kilnwork;

namespace Amberlea.Services;

/// <summary>What the player has written to the support desk with its replies, and the form for a new ticket.</summary>
public sealed class SupportTickets : Component
{
    [Inject] private readonly SupportDeskSceneController _desk = null!;
    [Inject] private readonly IPlatformServer _platformServer = null!;
    [Inject] private readonly MellixAccountProvider _accountProvider = null!;
    [Inject] private readonly BuildConfiguration _buildConfiguration = null!;
    [Inject] private readonly Device _device = null!;

    private ScrollView _list = null!;
    private LocalisedText _status = null!;
    private TextField _field = null!;
    private bool _isSending;

    /// <summary>There is something in the field that nobody has received.</summary>
    public bool IsWriting => _field.Text.Length > 0;

    /// <summary>Who writes, and from where: the desk sees this, the player doesn't.</summary>
    private Dictionary<string, string> HiddenFields => new()
    {
        ["userID"] = _accountProvider.GetLocalSaveUserGameID().ToString(CultureInfo.InvariantCulture),
        ["gameName"] = _buildConfiguration.ApplicationName,
        ["gameVersion"] = FormattableString.Invariant($"{_device.ApplicationVersion} {_buildConfiguration.BuildNumber}"),
        ["deviceInfo"] = $"{_device.Model} {Environment.OSVersion}",
    };

    public static SupportTickets Build(SceneObject page)
    {
        var tickets = page.Add<SupportTickets>();
        tickets._list = page.AddScrollList("Tickets", Layout.Fill(0, 0, 0, 170), spacing: 12);
        tickets._status = page.AddText(
            "Status", "", TextStyle.Note.At(0.5f, 0.5f).In(Palette.INK_SOFT).Fitted(), Layout.BottomStrip(60).Moved(0, 100));
        tickets._field = page.AddTextField("Message", "", Layout.BottomStrip(92, margin: 120).Moved(-120, 0));
        tickets._field.Hint.Object.Add(new LocalisedText { Key = "HELP_TICKET_HINT" });
        tickets._field.MaxLength = SupportTicket.MAX_TEXT_LENGTH;
        tickets._field.SendWith(
            page.AddTextButton("Send", "HELP_TICKET_SEND", ButtonStyle.Secondary, Layout.BottomRight(224, 92)), tickets.Send);
        return tickets;
    }

    protected override void OnStart()
    {
        _field.Text = _desk.Draft;
        _field.OnChanged += text => _desk.Draft = text;
        _platformServer.ReadSupportTickets(reply => Show(reply, "HELP_TICKET_INVITATION"));
    }

    private void Send()
    {
        if (_isSending)
            return;

        _isSending = true;
        _platformServer.CreateSupportTicket(_field.Text, HiddenFields, reply =>
        {
            _isSending = false;
            if (!reply.HasErrors())
                ForgetLetter();
            Show(reply, "HELP_TICKET_SENT");
        });
    }

    private void ForgetLetter()
    {
        _desk.Draft = "";
        if (!IsGone)
            _field.Text = "";
    }

    private void Show(SupportTicketsData reply, string status)
    {
        if (IsGone)
            return;

        _status.SetKeyAndUpdate(reply.HasErrors() ? "HELP_TICKET_FAILED" : status);
        if (reply.HasErrors())
            return;

        _list.Content.Object.DestroyChildren();
        foreach (var ticket in reply.tickets.AsEnumerable().Reverse())
        {
            var card = _list.Content.AddImage("Ticket", "ui-card-light", Layout.Centre(0, 0)).Object;
            card.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 12, Padding = new(28, 22) });
            card.Add(new SizeFitter { FitsWidth = false });
            AddLine(card, "Question", ticket.text, Palette.INK_SOFT);
            foreach (var answer in ticket.replies)
                AddLine(card, "Reply", answer, Palette.AFFORDABLE);
        }

        static void AddLine(SceneObject card, string name, string text, Color color)
        {
            var line = card.AddPanel(name, Layout.Centre(0, 0));
            line.Add(new Label { Style = TextStyle.Body.In(color), IsPlain = true, Text = text });
            line.Add(new SizeFitter { FitsWidth = false });
        }
    }
}
