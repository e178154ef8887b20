using Quillon.Keystrand.Localisation;

namespace Amberlea.Services;

/// <summary>Opens the help over the settings.</summary>
public sealed class SupportDeskSceneController() : PanelSceneController<SupportDeskSceneAssistant>("SupportDeskScene")
{
    /// <summary>A letter that nobody has received: it is still there when the help opens again.</summary>
    public string Draft { get; set; } = "";

    public Task OpenSceneAsync() => LoadSceneAsync();
}

[Scene("SupportDeskScene")]
public sealed class SupportDeskScene : SceneDescription
{
    public override void Build(Scene scene) => SupportDeskSceneAssistant.Build(scene.AddDialogCanvas(CanvasOrder.PANEL));
}

/// <summary>
/// The help: short articles, and the player's tickets where somebody answers them. It needs no server to open or to close.
/// </summary>
public sealed class SupportDeskSceneAssistant : SceneAssistant
{
    private const float TOPICS_WIDTH = 450;

    private static readonly (string Key, string Picture)[] ARTICLES =
    [
        ("HELP_MOVING", "icon-map"),
        ("HELP_FLOWERS", "ITEM_001"),
        ("HELP_MERGING", "ITEM_002d"),
        ("HELP_TRIPS", "SPECIAL_UNLOCKFOG_001"),
        ("HELP_EVENTS", "HUD_MysteryBox"),
        ("HELP_AMBER", "ITEM_HC"),
        ("HELP_SAVING", "icon-hive"),
        ("HELP_RECOVERY", "icon-person"),
    ];

    [Inject] private readonly SupportDeskConfigSettings _settings = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private readonly List<(Button Topic, SceneObject Page)> _pages = [];
    private SupportTickets _tickets = null!;

    public static void Build(Canvas canvas)
    {
        var help = canvas.Object.Add<SupportDeskSceneAssistant>();
        var frame = PanelFrame.Build(canvas, "HELP", width: 1380, height: 960);
        frame.MayDismiss = help.MayDismiss;
        frame.CloseButton.Object.Active = false;
        frame.Body.AddTextButton(
            "Done", "CLOSE", ButtonStyle.Primary, Layout.Bottom(340, 100).Moved(TOPICS_WIDTH / 2, 6)).OnClicked += frame.RequestClose;

        var topics = frame.Body.AddScrollList("Topics", Layout.LeftStrip(TOPICS_WIDTH), spacing: 8).Content;
        var card = frame.Body.AddImage("Card", "ui-card", Layout.Fill(TOPICS_WIDTH + 24, 0, 0, 126));
        foreach (var (key, picture) in ARTICLES)
        {
            var page = help.AddPage(topics, card, $"{key}_TITLE");
            page.AddImage("Picture", picture, Layout.Top(220, 220).Moved(0, -30)).KeepsShape = true;
            page.AddText("Title", $"{key}_TITLE", TextStyle.Name.OneLine(), Layout.TopStrip(70).Moved(0, -264));
            page.AddText("Text", $"{key}_BODY", TextStyle.Notice.At(0.5f, 1).Fitted(), Layout.Fill(20, 352, 20, 0));
        }

        help._tickets = SupportTickets.Build(help.AddPage(topics, card, "HELP_TICKETS"));
    }

    protected override void OnStart()
    {
        _pages[^1].Topic.Object.Active = _settings.HasDesk;
        Show(_pages[0].Page);
    }

    private SceneObject AddPage(IPlaced topics, IPlaced card, string title)
    {
        var page = card.AddPanel($"{title}_PAGE", Layout.Fill(36));
        page.Active = false;
        var topic = topics.AddTextButton(title, title, ButtonStyle.Secondary, Layout.Centre(0, 84));
        topic.OnClicked += () =>
        {
            _audioController.FireAndForget("event:/SFX/BasicUI/Page_Turn");
            Show(page);
        };
        _pages.Add((topic, page));
        return page;
    }

    /// <summary>A letter that is half written must not be lost to a key: it comes into view instead.</summary>
    private bool MayDismiss()
    {
        if (!_tickets.IsWriting)
            return true;

        Show(_tickets.Object);
        return false;
    }

    private void Show(SceneObject shown)
    {
        foreach (var (topic, page) in _pages)
        {
            page.Active = page == shown;
            topic.Face!.Color = page.Active ? Palette.HONEY.Light : Color.White;
        }
    }
}
