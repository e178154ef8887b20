using System.Globalization;
using Engine;
using Hubline;
using Quillon.Keystrand.Localisation;

namespace Quillon.Gatewise.UI;

/// <summary>One garden among those that the player may choose from.</summary>
public sealed class LoginGuestAccountPanel : Component
{
    private const string NO_PICTURE = "HIVE_1";

    [Inject] private readonly Device _device = null!;

    public event Action<GuestAccountPanelData>? OnAccountSelected;

    public GuestAccountPanelData Account { get; private set; } = null!;

    public required LocalisedText NameText { get; init; }

    public required Label UserIDText { get; init; }

    public required Label AccountScoreText { get; init; }

    public required Label CreatedText { get; init; }

    public required Label UpdatedText { get; init; }

    public required Image ProfileImage { get; init; }

    public required Button RecoverButton { get; init; }

    /// <summary>Tells the hour of the last save too, for two that may be of one day.</summary>
    public bool ShowsTime { get; set; }

    public static LoginGuestAccountPanel Build(SceneObject parent) => Build(parent, "RECOVER");

    /// <param name="answerKey">What its button says.</param>
    public static LoginGuestAccountPanel Build(SceneObject parent, string answerKey)
    {
        var card = parent.AddImage("Account", "ui-card", Layout.TopStrip(188)).Object;
        var picture = card.AddImage("Picture", NO_PICTURE, Layout.Left(130, 130).Moved(24, 4));
        picture.KeepsShape = true;
        var caption = TextStyle.Small.At(0, 0.5f) with { Wraps = false, MinSize = 16 };
        AddCaption("ACCOUNT_USERID_SHORT", 0);
        AddCaption("ACCOUNT_STARTED", 1);
        AddCaption("ACCOUNT_UPDATED", 2);
        var star = card.AddImage("Star", "icon-level-star", Layout.TopRight(64, 64).Moved(-24, -16));
        return card.Add(new LoginGuestAccountPanel
        {
            ProfileImage = picture,
            NameText = card.AddText(
                "Name", "", TextStyle.Heading.At(0, 0.5f) with { MinSize = 22, Wraps = false }, Layout.TopLeft(420, 48).Moved(176, -18)),
            UserIDText = AddValue(0),
            CreatedText = AddValue(1),
            UpdatedText = AddValue(2),
            AccountScoreText = star.AddLabel(
                "Level", "", TextStyle.Amount with { Size = 26, MinSize = 14, Wraps = false }, Layout.Fill(8, 10, 8, 6)),
            RecoverButton = card.AddTextButton("Recover", answerKey, ButtonStyle.Secondary, Layout.BottomRight(220, 80).Moved(-20, 14)),
        });

        void AddCaption(string key, int row) => card.AddText("Caption", key, caption, Layout.TopLeft(160, 32).Moved(176, -72 - (row * 34)));
        Label AddValue(int row) =>
            card.AddLabel("Value", "", caption with { Color = TextStyle.Body.Color }, Layout.TopLeft(180, 32).Moved(352, -72 - (row * 34)));
    }

    [Inject]
    public void Initialise(GuestAccountPanelData account) => Account = account;

    protected override void OnStart()
    {
        if (Account.name is null or "" or " ")
            NameText.SetKeyAndUpdate("ACCOUNT_GUEST");
        else
            NameText.SetTextExplicit(Account.name);
        UserIDText.Text = Account.userGameID.ToString(CultureInfo.InvariantCulture);
        AccountScoreText.Text = Account.level.ToString(CultureInfo.InvariantCulture);
        CreatedText.Text = DateOf(Account.date_created);
        UpdatedText.Text = ShowsTime
            ? DateTimeOffset.FromUnixTimeSeconds(Account.date_modified).ToLocalTime().ToString("g", _device.Culture)
            : DateOf(Account.date_modified);
        if (Account.profile_image is { } image && Object.Runtime.Pictures.Pictures.TryGetValue(image, out var picture))
            ProfileImage.Picture = picture;
        RecoverButton.OnClicked += () => OnAccountSelected?.Invoke(Account);
    }

    /// <summary>The day begins at midnight in the server's time.</summary>
    private string DateOf(uint seconds) =>
        new DateTimeOffset(DateTimeOffset.FromUnixTimeSeconds(seconds).UtcDateTime.Date, TimeSpan.Zero).ToLocalTime()
            .ToString("d", _device.Culture);

    /// <summary>What a player recognises her garden by.</summary>
    public sealed record GuestAccountPanelData(
        string? name, string? accountID, uint userGameID, uint date_created, uint date_modified, uint level, string? profile_image)
    {
        public static GuestAccountPanelData Of(string? name, UserGame<IServerPublicData> game) =>
            new(name, null, game.id, game.created_on, game.updated_on, game.Level, null);

        public static GuestAccountPanelData Of(UserData<IServerPublicData> player) => new(
            player.user?.username,
            player.userAccount.account_id,
            player.userGame?.id ?? 0,
            player.userGame?.created_on ?? 0,
            player.userGame?.updated_on ?? 0,
            player.userGame?.Level ?? 0,
            player.user?.display_picture);
    }

    public sealed class Factory : Factory<GuestAccountPanelData, LoginGuestAccountPanel>;
}
