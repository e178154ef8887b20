using System.Globalization;
using Amberlea.Account;
using Amberlea.Garden;
using Amberlea.Mail;
using Amberlea.Save;
using Gatewise.Managers;
using Hubline;
using Quillon.Keystrand.Configuration;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;
using static Hubline.Constants;

namespace Amberlea.Services;

/// <summary>The settings: one page with the player's choices, help and her account. It shows only what can work on this device.</summary>
public sealed class SettingsPanel : Component, IOfflineSubscribable
{
    private const float WIDTH = 1060;
    private const float FOOT = 170;

    [Inject] private readonly GardenPlacementMenuSceneController _placementMenu = null!;
    [Inject] private readonly SupportDeskSceneController _supportDeskScene = null!;
    [Inject] private readonly SupportDeskCoreController _supportDesk = null!;
    [Inject] private readonly SupportDeskConfigSettings _supportSettings = null!;
    [Inject] private readonly LoginQuillonViewSceneController _registerScene = null!;
    [Inject] private readonly ModalDialogController _modalDialogController = null!;
    [Inject] private readonly GenericModalDialogSceneController _genericDialog = null!;
    [Inject] private readonly NewsletterSubscribeModalDialogSceneController _newsletterDialog = null!;
    [Inject] private readonly EraseDataController _eraseDataController = null!;
    [Inject] private readonly MellixAccountProvider _accountProvider = null!;
    [Inject] private readonly IPlatformServer _platformServer = null!;
    [Inject] private readonly IPersistenceManager _persistenceManager = null!;
    [Inject] private readonly IRestartController _restartController = null!;
    [Inject] private readonly FullScreenInputBlocker.Factory _inputBlockers = null!;
    [Inject] private readonly FoundationUserData _foundationUserData = null!;
    [Inject] private readonly MellixUserData _userData = null!;
    [Inject] private readonly FoundationConfiguration _foundationConfiguration = null!;
    [Inject] private readonly ServerConstants _serverConstants = null!;
    [Inject] private readonly StatisticsController _statistics = null!;
    [Inject] private readonly Links _links = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly Device _device = null!;

    private readonly List<Button> _onlineButtons = [];
    private PanelFrame _frame = null!;
    private UiRect _rows = null!;

    public static void Build(Canvas canvas)
    {
        var panel = canvas.Object.Add<SettingsPanel>();
        panel._frame = PanelFrame.Build(canvas, "SETTINGS_TITLE", WIDTH, height: 960);
        panel._frame.OnCloseRequested += panel.HandleCloseRequested;
        panel._rows = panel._frame.Body.AddScrollList("Rows", Layout.Fill(24, 6, 24, FOOT), spacing: 12).Content;
    }

    public void GoOnline() => _onlineButtons.ForEach(button => button.Interactable = true);

    public void GoOffline() => _onlineButtons.ForEach(button => button.Interactable = false);

    /// <summary>It resets nothing, so no button calls it.</summary>
    public void ResetData() => _analyticsManager.LogEvent("GameDataManualReset");

    protected override void OnStart()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        Object.Scene.Container.Assemble(() =>
        {
            Object.Scene.Container.Make<SettingsChoices>().AddTo(_rows);
            AddActions();
            AddFoot();
            return _rows.Object;
        });

        // As high as what there is to show, up to the height that it was built with.
        var paper = _frame.Paper.Rect;
        paper.Height = Math.Min(paper.Height, paper.Height - ((UiRect)_rows.Object.Parent!.Transform).Height + _rows.Height);

        _platformServer.Subscribe(this);
        if (!_platformServer.UseOnlineMode())
            GoOffline();
        if (_placementMenu.IsLoaded)
            _placementMenu.CloseMenuAsync().Forget();
        _statistics.ShowAccessPoint();
    }

    protected override void OnDestroyed()
    {
        // However it ends: the window may be closed over it.
        SaveChoices();
        _platformServer.Unsubscribe(this);
        _statistics.HideAccessPoint();
    }

    private void AddActions()
    {
        var actions = _rows.AddPanel("Actions", Layout.Centre(0, 0));
        actions.Add(new GridLayout
        {
            CellSize = new(420, 96),
            Spacing = new(30, 14),
            Padding = new(0, 16),
            Align = new(0.5f),
            AlignsLastRow = true
        });
        actions.Add(new SizeFitter { FitsWidth = false });
        SupportBadge.Build(Add("Help", "HELP", ShowSupportDeskSupportScene));
        _onlineButtons.Add(Add("Logout", "LOGOUT_TITLE", ShowLogoutConfirmationPanel));
        if (_supportSettings.HasDesk)
            _onlineButtons.Add(Add("Newsletter", "SETTINGS_NEWSLETTER",
                () => _modalDialogController.Enqueue(new NewsletterSubscribeModalDialog(_newsletterDialog))));
        if (_serverConstants.OAUTH_CLIENT_ID.Length > 0)
            Add("Link", "SETTINGS_LINK_ACCOUNT", () => _registerScene.OpenSceneAsync().Forget());
        if (AddLink("Community", "SETTINGS_COMMUNITY", _links.CommunityPage) is { } community)
            _onlineButtons.Add(community);
        AddLink("Feedback", "SETTINGS_FEEDBACK", _links.FeedbackForm);
        AddLink("Privacy", "SETTINGS_PRIVACY", _serverConstants.PRIVACY_POLICY_LINK);
        AddLink("Terms", "SETTINGS_TERMS", _foundationConfiguration.TermsOfService);

        Button? AddLink(string name, string key, string? address) =>
            string.IsNullOrEmpty(address) ? null : Add(name, key, () => _device.OpenAddress(address));

        Button Add(string name, string key, Action action) => AddAction(actions, name, key, Layout.Centre(0, 0), action);
    }

    private void AddFoot()
    {
        var foot = _frame.Body.AddPanel("Foot", Layout.BottomStrip(FOOT - 20, margin: 24));
        foot.AddImage("Line", Layout.TopStrip(4), Palette.CARD_LINE);
        var number = _accountProvider.GetLocalSaveUserGameID().ToString(CultureInfo.InvariantCulture);
        var version = $"{_localisationProvider.GetString("APP_VERSION")} {_device.ApplicationVersion}";
        var style = TextStyle.Note.At(0, 0.5f).In(Palette.INK_SOFT).OneLine();
        foot.AddLabel("Number", _localisationProvider.GetString("ACCOUNT_USERID", number), style, Layout.Left(500, 40).Moved(16, 18));
        foot.AddLabel("Version", version, style, Layout.Left(500, 40).Moved(16, -22));
        _onlineButtons.Add(
            AddAction(foot, "Erase", "ERASE_DATA_TITLE", Layout.Right(330, 80).Moved(-10, -4), _eraseDataController.StartEraseDataDialog));
        _onlineButtons[^1].Label!.Style = _onlineButtons[^1].Label!.Style.In(Palette.UNAFFORDABLE);
    }

    private Button AddAction(IPlaced parent, string name, string key, Layout layout, Action action)
    {
        var button = parent.AddTextButton(name, key, ButtonStyle.Secondary, layout);
        button.OnClicked += () =>
        {
            _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
            action();
        };
        return button;
    }

    private void ShowSupportDeskSupportScene()
    {
        _supportDeskScene.OpenSceneAsync().Forget();
        _supportDesk.ResetCommentCount();
    }

    private void ShowLogoutConfirmationPanel() => _modalDialogController.Enqueue(new(
        "LOGOUT_TITLE", _accountProvider.GetAccountType() == (int)AccountTypes.QUILLON_LOGIN ? "LOGOUT_QUILLON_DESC" : "LOGOUT_DESC",
        [new("YES"), new("NO")], _genericDialog, answer => LogOutAsync(answer).Forget(),
        "AttentionBadge", Priority: 1));

    private async Task LogOutAsync(ModalDialogResultType answer)
    {
        if (answer != ModalDialogResultType.ACCEPTED)
            return;

        // The restart deletes the device's copy of the save, so the server must have it first, and nothing may be done after it.
        SaveChoices();
        var isOnServer = await SaveBehindBlockerAsync();
        if (IsGone)
            return;

        if (isOnServer)
            _restartController.RestartGameAndLogout();
        else
            _modalDialogController.Enqueue(new("LOGOUT_FAILED_TITLE", "LOGOUT_FAILED_DESC", [new("OKAY")], _genericDialog));
    }

    private async Task<bool> SaveBehindBlockerAsync()
    {
        const double PATIENCE = 0.5;
        var blocker = _inputBlockers.Create(PanelFrame.DIMMING, CanvasOrder.TRANSITION, null);
        blocker.Object.Add<BackNavigationBlocker>();
        var note = blocker.Object.AddImage("Saving", "ui-panel", Layout.Centre(760, 220)).Object;
        note.AddText("Text", "LOGOUT_SAVING", TextStyle.Heading, Layout.Fill(60));
        note.Active = false;
        Tweens.Call(blocker, PATIENCE, () => note.Active = true);
        try
        {
            return await _persistenceManager.SaveOnServerAsync();
        }
        finally
        {
            blocker.Object.Destroy();
        }
    }

    private void SaveChoices()
    {
        _foundationUserData.SaveState(forceImmediate: true);
        _userData.SaveState();
    }

    private void HandleCloseRequested() => _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");

    /// <summary>Pages on the web; each is empty where there is none.</summary>
    public sealed record Links(string CommunityPage = "", string FeedbackForm = "");
}
