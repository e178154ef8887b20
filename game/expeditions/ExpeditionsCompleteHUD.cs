using Amberlea.Garden;
using Amberlea.HUD;

namespace Amberlea.Expeditions;

/// <summary>
/// The button that slides in while an expedition waits to be collected. It opens the oldest one, and after a collection that has nothing
/// to show the next one opens by itself.
/// </summary>
public sealed class ExpeditionsCompleteHUD : Component
{
    private const float HIDDEN_X = -250;
    private const float SAFETY_MARGIN = 10;

    [Inject] private readonly ExpeditionManager _expeditionManager = null!;
    [Inject] private readonly ExpeditionPanelSceneController _panel = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _gardenPlacementMenu = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private HUDButton _button = null!;
    private UiRect _root = null!;
    private bool _anyExpeditionsComplete;
    private bool _isWaitingForPanel;

    private float HiddenX => HIDDEN_X - (Object.Runtime.Screen.SafeArea.X + SAFETY_MARGIN);

    public static ExpeditionsCompleteHUD Build(IPlaced parent, Layout place)
    {
        var hud = parent.AddPanel("ExpeditionsComplete", place).Add<ExpeditionsCompleteHUD>();
        hud._root = (UiRect)hud.AddPanel("Root", Layout.Fill()).Transform;
        hud._button = HUDButton.Build(hud._root, "TripIsBack", "expedition-returned", Layout.Centre(place.SizeDelta.X, place.SizeDelta.Y));
        return hud;
    }

    /// <summary>Slides in or out to match the queue.</summary>
    public void UpdateState()
    {
        var isAnyComplete = _expeditionManager.PeekCompleteExpeditions() is not null;
        if (isAnyComplete == _anyExpeditionsComplete)
            return;

        _anyExpeditionsComplete = isAnyComplete;
        Tweens.Kill(_root);
        _root.SlideXTo(isAnyComplete ? 0 : HiddenX, 0.5, Ease.InOutBack);
    }

    public void ShowNextCompletedExpedition()
    {
        _gardenPlacementMenu.CloseMenuAsync().Forget();
        if (_expeditionManager.PeekCompleteExpeditions() is not null && !_isWaitingForPanel)
            OpenWhenPanelIsFreeAsync().Forget();
    }

    protected override void OnStart()
    {
        _root.AnchoredPosition = new(HiddenX, 0);
        SetUpAsync().Forget();
    }

    private async Task SetUpAsync()
    {
        await Await(_expeditionManager.InitialiseAsync());
        _button.Badge.SetAttentionBadgeLevel(AttentionLevel.High);
        _button.OnClicked += () =>
        {
            _audioController.FireAndForget("event:/SFX/BasicUI/Button_Special");
            ShowNextCompletedExpedition();
        };
        Observe<ExpeditionManager.ExpeditionChangedHandler>(
            h => _expeditionManager.OnExpeditionCompleted += h, h => _expeditionManager.OnExpeditionCompleted -= h, _ => UpdateState());
        Observe<ExpeditionManager.ExpeditionDestroyedHandler>(
            h => _expeditionManager.OnExpeditionDestroyed += h, h => _expeditionManager.OnExpeditionDestroyed -= h, OnExpeditionDestroyed);
        UpdateState();
    }

    private void OnExpeditionDestroyed(ID id, bool showsSequenceOnCollect)
    {
        UpdateState();
        if (!showsSequenceOnCollect && _anyExpeditionsComplete)
            ShowNextCompletedExpedition();
    }

    private async Task OpenWhenPanelIsFreeAsync()
    {
        _isWaitingForPanel = true;
        await Until(() => !_panel.IsLoadingOrLoaded);
        _isWaitingForPanel = false;

        // Asked only now: the panel that was open may have collected the one that was oldest.
        if (_expeditionManager.PeekCompleteExpeditions() is { } next)
            await _panel.OpenMenuAsync(next);
    }
}
