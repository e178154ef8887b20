using System.Numerics;
using Amberlea.Hive;
using Amberlea.Levels;
using Amberlea.Overworld;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Garden;

/// <summary>Shows something that bees tend. A tap opens its status panel, and a power item held over it makes it shine.</summary>
public abstract class ProgressableEntityView : GridEntityView
{
    [Inject] private readonly EntityStatusPanelSceneController _statusPanelSceneController = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly OverworldSceneController _overworldSceneController = null!;
    [Inject] private readonly HiveSceneController _hiveSceneController = null!;
    private PowerItemGlow _glow = null!;

    public event Action? OnEntityStatusPanelOpened;

    public new ProgressableEntityController Entity => (ProgressableEntityController)base.Entity;

    public ProgressableEntityUI UI { get; private set; } = null!;

    /// <summary>The ID of the bee that works here, as the animations have heard of it.</summary>
    public string? CurrentBeeInteracting { get; set; }

    protected AnalyticsManager Analytics => _analyticsManager;

    protected MilestoneManager Milestones => _milestoneManager;

    protected AudioController Audio => _audioController;

    /// <summary>Half way up the picture.</summary>
    protected Vector2 Heart => new(0, (PictureHeight * 0.5f) + 0.075f);

    public override void HandleTap()
    {
        if (Entity.InteractionTimer is not null || (Entity.InteractionCooldownTimer is not null && !_milestoneManager.CanShowPlantHurry))
            return;

        if (Entity.HasLeft || _hiveSceneController.IsLoadingOrLoaded || _overworldSceneController.IsLoadingOrLoaded)
            return;

        _audioController.FireAndForget("event:/SFX/GardenScene/Plant_Interact_Ready");
        _statusPanelSceneController.OpenSceneAsync(Entity, this).Forget();
        OnEntityStatusPanelOpened?.Invoke();
        if (_milestoneManager.PlayerLevel < MilestoneManager.LEVEL_HIVE_UNLOCKED)
            _analyticsManager.LogEvent("EntityStatusPanelDisplayed");
    }

    public virtual void SetEffectsVisibility(bool newIsVisible)
    {
    }

    /// <summary>Ends a running rest for what that costs.</summary>
    public virtual void HurryTimer()
    {
    }

    /// <summary>A power item that would work here is dragged over the entity, or leaves it.</summary>
    /// <returns>Where in the world the item is to be held.</returns>
    public virtual Vector2 SetPowerItemDragFeedback(bool shouldShow)
    {
        _glow.SetShown(shouldShow, Heart);
        if (shouldShow)
            UI.EntityActionMarker.SetMarkerShowing(false);
        else
            UI.MarkDirty();
        return Transform.ToWorld(Heart);
    }

    /// <summary>Puts a view together with the UI of its kind.</summary>
    protected static TView Build<TView, TUI>(SceneObject parent)
        where TView : ProgressableEntityView, new()
        where TUI : ProgressableEntityUI, new()
    {
        var view = Build<TView>(parent);
        view.UI = view.Object.Add(new TUI { View = view });
        view._glow = view.Object.Add(new PowerItemGlow { SortingLayer = GardenLayers.THINGS });
        return view;
    }

    protected override void OnPictureShown() => UI.MarkDirty();

    protected override void OnOpened() => UI.MarkDirty();
}
