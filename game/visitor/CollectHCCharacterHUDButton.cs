using Amberlea.Expeditions;
using Amberlea.Hive;
using Amberlea.HUD;
using Amberlea.Tutorials;

namespace Amberlea.Visitor;

/// <summary>Slides in outside the hive while Odile has something for the player, and leads there. A finished trip goes first.</summary>
public sealed class CollectHCCharacterHUDButton : Component
{
    [Inject] private readonly ExpeditionManager _expeditionManager = null!;
    [Inject] private readonly ExpeditionPanelSceneController _expeditionPanel = null!;
    [Inject] private readonly SceneTransitionSceneController _transition = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly HCCharacterController _controller = null!;
    [Inject] private readonly HiveSceneController _hive = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    private AlertButton _alert = null!;

    public static CollectHCCharacterHUDButton Build(IPlaced parent, Layout place)
    {
        var hud = parent.AddPanel("Visitor", place).Add<CollectHCCharacterHUDButton>();
        hud._alert = AlertButton.Build(hud, "OdileWaits", "PORTRAIT_HC_CHARACTER", isPortrait: true);
        return hud;
    }

    /// <summary>Never during the main tutorial: a new player would be led into a hive that she has no button to leave.</summary>
    public void UpdateState() => _alert.SetShown(
        !_tutorials.IsMainTutorialActive
        && _expeditionManager.PeekCompleteExpeditions() is null
        && (_controller.IsDailyRewardReady || _controller.IsRandomGiftReady)
        && !_hive.IsLoadingOrLoaded);

    protected override void OnStart() => StartAsync().Forget();

    private async Task StartAsync()
    {
        await Await(_controller.InitialisationAwaiter);
        await Await(_expeditionManager.InitialiseAsync());
        await Await(_tutorials.InitialiseAsync());
        _alert.Button.OnClicked += OnButtonClick;
        Observe<ExpeditionManager.ExpeditionChangedHandler>(
            h => _expeditionManager.OnExpeditionCompleted += h, h => _expeditionManager.OnExpeditionCompleted -= h, _ => UpdateState());
        Observe<ExpeditionManager.ExpeditionDestroyedHandler>(
            h => _expeditionManager.OnExpeditionDestroyed += h, h => _expeditionManager.OnExpeditionDestroyed -= h,
            (_, _) => UpdateState());
        Observe(h => _expeditionPanel.OnSceneUnloaded += h, h => _expeditionPanel.OnSceneUnloaded -= h, UpdateState);
        Observe(
            h => _controller.OnDailyRewardCooldownTimerCompleted += h, h => _controller.OnDailyRewardCooldownTimerCompleted -= h,
            UpdateState);
        UpdateState();
    }

    private void OnButtonClick()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Special");
        if (!_hive.IsLoading && !_transition.IsLoadingOrLoaded)
            _hive.SwitchToSceneAsync().Forget();
    }
}
