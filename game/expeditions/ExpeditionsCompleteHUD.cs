using Amberlea.Garden;
using Amberlea.HUD;

namespace Amberlea.Expeditions;

/// <summary>
/// The button that slides in while an expedition waits to be collected. It opens the oldest one, and after a collection that has nothing
/// to show the next one opens by itself, once the last one's finds have flown home, unless the player has turned to something else.
/// </summary>
public sealed class ExpeditionsCompleteHUD : Component
{
    [Inject] private readonly ExpeditionManager _expeditionManager = null!;
    [Inject] private readonly ExpeditionPanelSceneController _panel = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _gardenPlacementMenu = null!;
    [Inject] private readonly ItemFeedbackHUDSceneController _gains = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private AlertButton _alert = null!;

    /// <summary>The player does something, or something is shown to her.</summary>
    private bool IsPlayerBusy => Object.Runtime.Input.IsInUse || !_dialogs.CanDisplayDialog;

    private bool AreFindsFlying => _gains.GetViewManager() is { IsFlying: true };

    public static ExpeditionsCompleteHUD Build(IPlaced parent, Layout place)
    {
        var hud = parent.AddPanel("ExpeditionsComplete", place).Add<ExpeditionsCompleteHUD>();
        hud._alert = AlertButton.Build(hud, "TripIsBack", "expedition-returned");
        return hud;
    }

    /// <summary>Slides in or out to match the queue.</summary>
    public void UpdateState() => _alert.SetShown(_expeditionManager.PeekCompleteExpeditions() is not null);

    public void ShowNextCompletedExpedition()
    {
        _gardenPlacementMenu.CloseMenuAsync().Forget();
        OpenNextAsync().Forget();
    }

    protected override void OnStart() => SetUpAsync().Forget();

    private async Task SetUpAsync()
    {
        await Await(_expeditionManager.InitialiseAsync());
        _alert.Button.OnClicked += () =>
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
        if (!showsSequenceOnCollect && _alert.IsShown)
            OpenNextUnlessBusyAsync().Forget();
    }

    private async Task OpenNextUnlessBusyAsync()
    {
        await Until(() => !_panel.IsLoadingOrLoaded);
        await Until(() => IsPlayerBusy || !AreFindsFlying);
        if (!IsPlayerBusy)
            ShowNextCompletedExpedition();
    }

    private async Task OpenNextAsync()
    {
        await Until(() => !_panel.IsLoadingOrLoaded);

        // Asked only now: the panel that was open may have collected the one that was oldest.
        if (_expeditionManager.PeekCompleteExpeditions() is { } next)
            await _panel.OpenMenuAsync(next);
    }
}
