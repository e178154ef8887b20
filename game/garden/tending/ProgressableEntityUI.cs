using System.Numerics;
using Amberlea.Bees;
using Amberlea.HUD;
using Amberlea.Levels;

namespace Amberlea.Garden;

/// <summary>
/// What floats over a tended entity: the marker that says what it wants, and the time of its rest. Whatever might change the marker
/// only marks it dirty, so that it is chosen once, after the frame.
/// </summary>
public abstract class ProgressableEntityUI : Component
{
    /// <summary>Small enough for the time and its button to keep clear of those on the neighbouring cells.</summary>
    private const float TIMER_SCALE = 0.8f;

    /// <summary>On the front of the mound, where it leaves a seedling in sight.</summary>
    private static readonly Vector3 TIMER_OFFSET = new(0, -0.12f, 0);

    [Inject] private readonly EntityActionMarker.Factory _entityActionMarkerFactory = null!;
    [Inject] private readonly TimerTextDisplay.Factory _timerTextDisplayFactory = null!;
    [Inject] private readonly BeeListController _beeListController = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _editMenu = null!;
    [Inject] private readonly GardenGridEntityViewListController _viewList = null!;
    [Inject] private readonly PowerItemsHUDSceneController _powerItems = null!;
    [Inject] private readonly TimerTextCrowd _crowd = null!;
    private bool _isDirty;

    public ProgressableEntityView View { get; init; } = null!;

    public EntityActionMarker EntityActionMarker => field ??= _entityActionMarkerFactory.Create(View);

    /// <summary>The time of a rest, while there is one.</summary>
    public TimerTextDisplay? TimerText { get; private set; }

    public bool IsTimerDisplaying => TimerText is { IsTimerDisplaying: true };

    /// <summary>The power item that the player has in hand.</summary>
    protected ID? SelectedPowerItem => _powerItems.CurrentlySelectedPowerItem;

    /// <summary>The entity is idle, a gardener is free, and the player can pay for the visit.</summary>
    protected bool CanSendBee => View.Entity is { IsIdle: true, HasInteractCost: true } && _beeListController.IsGardenerBeeAvailable;

    /// <summary>How far above the foot the marker has its tip.</summary>
    protected virtual float MarkerHeight => View.PictureHeight * 0.95f;

    private bool IsGardenBusy => _editMenu.IsLoaded || _viewList.IsDiscoveryAnimationPlaying;

    public void MarkDirty() => _isDirty = true;

    public void UpdateEntityActionMarker()
    {
        if (ShouldHideMarker())
        {
            EntityActionMarker.HideMarker();
            return;
        }

        UpdateEntityActionMarkerPosition();
        RefreshEntityActionMarker();
    }

    public void UpdateEntityActionMarkerPosition()
    {
        if (View.Picture.SpriteRenderer.Picture is not null)
            EntityActionMarker.Transform.LocalPosition = new(0, MarkerHeight, 0);
    }

    public void SetupTimerDisplay(ListenOnlyTimer timerToDisplay)
    {
        TimerText?.Object.Destroy();
        TimerText = _timerTextDisplayFactory.Create(
            View.Transform, TIMER_OFFSET, timerToDisplay, MilestoneManager.LEVEL_TO_SHOW_HURRY_BUTTON, null, View.HandleTap);
        TimerText.SetLocalScale(TIMER_SCALE);
        ShowOrHideTimer();
    }

    /// <summary>Shows the time of a rest again for a while.</summary>
    public void TryResetInteractionTimeStamp() => TimerText?.ResetInteractionTimeStamp();

    protected override void OnStart()
    {
        var entity = View.Entity;
        Observe(h => entity.OnInteractionStarted += h, h => entity.OnInteractionStarted -= h, MarkDirty);
        Observe(h => entity.OnInteractionTimerCompleted += h, h => entity.OnInteractionTimerCompleted -= h, MarkDirty);
        Observe(h => entity.OnRewardsCollected += h, h => entity.OnRewardsCollected -= h, MarkDirty);
        Observe<BeeListController.BeeAssignedToTaskHandler>(
            h => _beeListController.OnBeeTaskUpdated += h, h => _beeListController.OnBeeTaskUpdated -= h, (_, _) => MarkDirty());
        Observe<BeeListController.BeeCreatedHandler>(
            h => _beeListController.OnBeeCreated += h, h => _beeListController.OnBeeCreated -= h, _ => MarkDirty());
        Observe(h => _editMenu.OnSceneLoaded += h, h => _editMenu.OnSceneLoaded -= h, ShowOrHideAll);
        Observe(h => _editMenu.OnSceneUnloaded += h, h => _editMenu.OnSceneUnloaded -= h, ShowOrHideAll);
        Observe(h => _viewList.OnDiscoveryAnimationStart += h, h => _viewList.OnDiscoveryAnimationStart -= h, ShowOrHideAll);
        Observe(h => _viewList.OnDiscoveryAnimationEnd += h, h => _viewList.OnDiscoveryAnimationEnd -= h, ShowOrHideAll);
        Observe<PowerItemsHUDSceneController.OnPowerItemSelectionChangedHandler>(
            h => _powerItems.OnPowerItemSelected += h, h => _powerItems.OnPowerItemSelected -= h, _ => UpdateEntityActionMarker());
        Observe<PowerItemsHUDSceneController.OnPowerItemSelectionChangedHandler>(
            h => _powerItems.OnPowerItemUnselected += h, h => _powerItems.OnPowerItemUnselected -= h, _ => UpdateEntityActionMarker());
        _crowd.Add(this);
        if (entity.InteractionCooldownTimer is not null)
            CreateCooldownTimerDisplay();
    }

    protected override void OnDestroyed() => _crowd.Remove(this);

    protected override void OnAfterFrame()
    {
        if (!_isDirty)
            return;

        _isDirty = false;
        UpdateEntityActionMarker();
    }

    protected virtual bool ShouldHideMarker() => View.Entity.Model.IsComplete || IsGardenBusy;

    /// <summary>Shows the marker for the entity's state, or hides it.</summary>
    protected abstract void RefreshEntityActionMarker();

    protected void CreateCooldownTimerDisplay()
    {
        MarkDirty();
        if (View.Entity.InteractionCooldownTimer is { } timer)
            SetupTimerDisplay(timer.AsListenOnly());
    }

    protected void DestroyDisplay()
    {
        MarkDirty();
        TimerText?.Object.Destroy();
        TimerText = null;
    }

    private void ShowOrHideAll()
    {
        MarkDirty();
        ShowOrHideTimer();
    }

    private void ShowOrHideTimer()
    {
        if (IsGardenBusy)
            TimerText?.HideTimerAndIcons();
        else
            TimerText?.ShowTimerAndIcons();
    }
}
