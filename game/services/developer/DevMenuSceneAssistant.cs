using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.HUD;
using Amberlea.Levels;
using Amberlea.Mail;
using Amberlea.Save;
using Quillon.Kilnwork;

namespace Amberlea.Services;

/// <summary>Commands for the game's makers. Nothing asks twice, and nothing is translated.</summary>
public sealed class DevMenuSceneAssistant : SceneAssistant
{
    private static readonly ID[] TEST_STORIES = [new("C001_E001"), new("C001_E002"), new("C001_E003")];
    private static readonly ID TEST_SITE = new("SITE_WALNUT");
    private static readonly ButtonStyle PLAIN = new("ui-card", TextStyle.Detail);

    [Inject] private readonly DevMenuSceneController _sceneController = null!;
    [Inject] private readonly DebugHUDSceneController _debugHUD = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly TimeController _timeController = null!;
    [Inject] private readonly CheatTimeController _cheatTimeController = null!;
    [Inject] private readonly ExpeditionManager _expeditionManager = null!;
    [Inject] private readonly ExpeditionStory.Factory _storyFactory = null!;
    [Inject] private readonly ExpeditionSite.Factory _siteFactory = null!;
    [Inject] private readonly ExpeditionPanelSceneController _expeditionPanel = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly CutsceneViewerSceneController _cutsceneViewer = null!;
    [Inject] private readonly ModalDialogController _modalDialogController = null!;
    [Inject] private readonly NewsletterSubscribeModalDialogSceneController _newsletterDialog = null!;
    [Inject] private readonly CouponModalDialogSceneController _couponDialog = null!;
    [Inject] private readonly MailModalDialogSceneController _mailDialog = null!;
    [Inject] private readonly IRewardedAdController _rewardedAdController = null!;
    [Inject] private readonly AchievementsController _achievementsController = null!;
    [Inject] private readonly IRestartController _restartController = null!;
    [Inject] private readonly MellixUserData _userData = null!;
    [Inject] private readonly BuildConfiguration _buildConfiguration = null!;
    [Inject] private readonly Device _device = null!;

    private readonly List<(Label Label, string Name, Func<bool> IsOn)> _switches = [];
    private SceneObject _commands = null!;
    private Label _inGameTimeText = null!;
    private Button _testMailButton = null!;
    private Button _adMediationTestSuiteButton = null!;
    private Button _playAdButton = null!;
    private DateTime _shownTime;

    public static void Build(Canvas canvas)
    {
        var menu = canvas.Object.Add<DevMenuSceneAssistant>();
        var frame = PanelFrame.Build(canvas, "Developer", width: 1640, height: 820);
        menu._inGameTimeText = frame.Body.AddLabel("Time", "", TextStyle.Counter, Layout.TopStrip(56));
        menu._commands = frame.Body.AddScrollGrid("Commands", new(374, 78), Layout.Fill(0, 64, 0, 0), spacing: 10).Content.Object;
        menu.AddCommands();
    }

    protected override void OnStart()
    {
        ShowSwitches();
        _adMediationTestSuiteButton.Object.Active = _playAdButton.Object.Active = _device.Adverts.IsSupported;
        _testMailButton.Interactable = _adMediationTestSuiteButton.Interactable = _buildConfiguration.EnableDeveloperFeatures;
    }

    protected override void OnFrame(float delta)
    {
        if (!_timeController.IsInitialised || _timeController.Now == _shownTime)
            return;

        _shownTime = _timeController.Now;
        _inGameTimeText.Text = $"{_shownTime.ToString("G", _device.Culture)} Day: {_shownTime.DayOfWeek}";
    }

    private void AddCommands()
    {
        Add("Skip a minute", () => _cheatTimeController.CheatTime(TimeSpan.FromMinutes(1)));
        Add("Skip an hour", () => _cheatTimeController.CheatTime(TimeSpan.FromHours(1)));
        Add("Skip a day", () => _cheatTimeController.CheatTime(TimeSpan.FromDays(1)));
        Add("Skip a week", () => _cheatTimeController.CheatTime(TimeSpan.FromDays(7)));

        Add("Give nectar", () => _inventory.AddAmount(CurrencyType.NECTAR, 100));
        Add("Give star dust", () => GiveXP(10));
        Add("Give seedlings", () => GiveEach<FlowerData>(3));
        Add("Give all items", GiveAllItems);
        Add("Give upgrades", () => GiveEach<UpgradeTokenData>(1));
        Add("Give decorations", () => GiveEach<DecorationData>(2));
        Add("Give test expeditions", GiveTestExpeditions);
        Add("Load each expedition", () => TestLoadEachExpeditionAsync().Forget());

        AddSwitch("Cutscenes", () => _cutscenes.CutscenesEnabled, isOn => _cutscenes.CutscenesEnabled = isOn);
        AddSwitch(
            "Force Cutscenes Subtitles", () => _cutscenes.ForceSubtitlesForEnglish, isOn => _cutscenes.ForceSubtitlesForEnglish = isOn);
        AddSwitch("Tutorial", () => _userData.TutorialEnabled, isOn => _userData.TutorialEnabled = isOn);
        AddSwitch("Saving", () => _userData.SavingEnabled, isOn => _userData.UpdateSaveState(isOn));
        AddSwitch("Invisible Debug Button", () => _userData.InvisibleDebugButton, SetButtonInvisible);

        Add("Newsletter dialog", () => _modalDialogController.Enqueue(new NewsletterSubscribeModalDialog(_newsletterDialog)));
        Add("Coupon dialog", () => _modalDialogController.Enqueue(new CouponModalDialog(_couponDialog)));
        Add("Mail dialog", FireMailDialog);
        _testMailButton = Add("Send test mail", () => Object.Scene.Container.Make<MailDebugTester>().SendTestMail());
        Add("Clear achievements", () => _achievementsController.ClearAchievements());
        _adMediationTestSuiteButton = Add("Advert test suite", () => _device.Adverts.LaunchTestSuite());
        _playAdButton = Add("Play advert", () => PlayAdAsync().Forget());
        Add("Cutscene viewer", LoadCutsceneViewer);
        Add("Restart", () => _restartController.RestartGame());
    }

    private Button Add(string name, Action command)
    {
        var button = _commands.AddButton(name, name, PLAIN, Layout.Centre(0, 0));
        button.OnClicked += command;
        return button;
    }

    private void AddSwitch(string name, Func<bool> isOn, Action<bool> set)
    {
        var button = Add(name, () =>
        {
            set(!isOn());
            _userData.SaveState();
            ShowSwitches();
        });
        _switches.Add((button.Label!, name, isOn));
    }

    private void ShowSwitches() => _switches.ForEach(s => s.Label.Text = $"{(s.IsOn() ? "Disable" : "Enable")} {s.Name}");

    private void SetButtonInvisible(bool isInvisible)
    {
        _userData.InvisibleDebugButton = isInvisible;
        _debugHUD.RefreshInvisibilityState();
    }

    private void GiveXP(int amount) =>
        _inventory.AddAmount(CurrencyType.XP, Math.Max(amount, _milestoneManager.GetXPTargetForLevel(_milestoneManager.PlayerLevel) / 10));

    private void GiveEach<TData>(int amount, string idPart = "")
        where TData : BaseData
    {
        foreach (var data in _dataStore.Get<TData>().Items.Where(data => ((string)data.ID).Contains(idPart, StringComparison.Ordinal)))
            _inventory.AddAmount(data.ID, amount);
    }

    private void GiveAllItems()
    {
        GiveEach<ItemData>(2, idPart: "ITEM_");
        _inventory.AddAmount(CurrencyType.HC, 10);
        _inventory.AddAmount(CurrencyType.NECTAR, 10);
    }

    private void GiveTestExpeditions()
    {
        Expedition[] expeditions =
        [
            .. TEST_STORIES.Select(StoryOf),
            _expeditionManager.ExpeditionSites.GetValueOrDefault(TEST_SITE) ?? _siteFactory.Create(TEST_SITE),
        ];
        foreach (var expedition in expeditions.Where(expedition => !_inventory.HasAmount(expedition.CostItems)))
            _inventory.AddItems(expedition.CostItems);
    }

    private ExpeditionStory StoryOf(ID id) => _expeditionManager.ExpeditionStories.GetValueOrDefault(id) ?? _storyFactory.Create(id);

    /// <summary>Opens every story, which spoils the game: so saving is switched off first.</summary>
    private async Task TestLoadEachExpeditionAsync()
    {
        _userData.UpdateSaveState(savingEnabled: false);
        ShowSwitches();
        Log.Info("TestLoadEachExpedition: Saving disabled");
        foreach (var story in _dataStore.Get<StoryExpeditionData>().Items)
        {
            Log.Info($"Testing Expedition data: {story.ID}");
            await _expeditionPanel.OpenMenuAsync(StoryOf(story.ID));
            await Seconds(0.1);
            await _expeditionPanel.CloseMenuAsync();
        }
    }

    private void FireMailDialog() => _modalDialogController.Enqueue(new MailModalDialog(
        "Sender: Quillon",
        "Dear player,\nThis is a hello from our team!\n\nBest regards,\nQuillon Support Team",
        [new("Okay")],
        _mailDialog,
        new([new(CurrencyType.HC, 10), new(CurrencyType.XP, 3), new(CurrencyType.XP, 1)])));

    private void LoadCutsceneViewer()
    {
        _cutsceneViewer.ShowCutsceneViewerSceneAsync().Forget();
        _sceneController.CloseMenuAsync().Forget();
    }

    private async Task PlayAdAsync()
    {
        _playAdButton.Interactable = false;
        try
        {
            await Await(_rewardedAdController.InitialisationAwaiter);
            await Await(_rewardedAdController.LoadAdAsync());
            await Await(_rewardedAdController.ShowAdAsync(""));
        }
        catch (InvalidOperationException noAdvert)
        {
            Log.Error(noAdvert.Message);
        }

        _playAdButton.Interactable = true;
    }
}
