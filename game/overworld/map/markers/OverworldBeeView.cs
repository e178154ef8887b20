using System.Numerics;
using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.Hive;

namespace Amberlea.Overworld;

/// <summary>An explorer on her way over the map.</summary>
public sealed class OverworldBeeView : BeeView
{
    public static OverworldBeeView Build(SceneObject parent)
    {
        var bee = Build<OverworldBeeView>(parent, MapLayers.EFFECTS, MapLayers.BEES);
        bee.Object.Add<OverworldBeeAI>();
        return bee;
    }

    [Inject]
    public void Init(BeeController bee) => Bee = bee;

    public sealed class Factory : Factory<BeeController, OverworldBeeView>;
}

/// <summary>Shows the explorers who are away, each until her trip lets her go.</summary>
public sealed class OverworldBeeViewListController(BeeListController beeListController, OverworldBeeView.Factory factory)
    : BeeViewListControllerBase(beeListController)
{
    protected override bool ShouldBeeViewExist(ID beeID) =>
        BeeListController.AllBees[beeID.Value] is { Job: BeeJob.Explorer, BeeModel.HasTask: true } && !AllBeeView.ContainsKey(beeID.Value);

    protected override BeeView CreateBeeView(ID beeID) => factory.Create(BeeListController.AllBees[beeID.Value]);
}

/// <summary>Stretches one flight from the hive to the pin and back over the whole trip.</summary>
public sealed class OverworldBeeAI : BeeAIBase
{
    private const float TRAVEL_SHARE = 0.4f;

    /// <summary>From the pin's place to where the first, second and further bees of a trip hover.</summary>
    private static readonly Vector2[] FORMATION = [new(0, -0.75f), new(0, -1.15f), new(0, -0.35f), new(0.4f, -0.75f), new(-0.4f, -0.75f)];

    [Inject] private readonly BeeActionSettings _settings = null!;
    [Inject] private readonly OverworldView _map = null!;
    [Inject] private readonly InWorldHiveView _hive = null!;
    [Inject] private readonly ExpeditionManager _expeditions = null!;
    private Timer? _trip;
    private DateTime _departure;

    protected override Task InitialiseAsyncDependencies => _map.GetInitialisationAwaiter();

    /// <summary>Even, or she would be elsewhere than the time says whenever the map is opened again.</summary>
    protected override Ease FlightEase => Ease.Linear;

    protected override void OnStart()
    {
        PlaceAt(_hive.Transform.Position.AsVector2());
        base.OnStart();
    }

    protected override void OnFrame(float delta)
    {
        // A tailwind has carried her on.
        if (BeeIsBusy && _trip!.StartTime != _departure)
            RestartBehaviour();
        base.OnFrame(delta);
    }

    protected override Vector2 GetFlightHeightTargetPosition() => new(0, _settings.DefaultYHeight);

    protected override void ChangeCurrentAction()
    {
        ResetValues();
        if (CurrentTask is null || _expeditions.AllExpeditions.GetValueOrDefault(CurrentTask) is not { Timer: { } timer } expedition)
            return;

        (_trip, _departure) = (timer, timer.StartTime);
        ActionSecondsElapsed = (float)timer.SecondsElapsed;
        StartingPosition = PositionToReturnTo = _hive.Transform.Position.AsVector2();
        PositionToTravelTo = GetExpeditionSiteBeePosition(expedition);
        var travel = TRAVEL_SHARE * expedition.Duration;
        SetSubActionsDurations(expedition.Duration, travel, performTime: expedition.Duration - (2 * travel));
        SetAnimationDataForAction(_settings.ExpeditionAnimations);
        BeeIsBusy = true;
    }

    private Vector2 GetExpeditionSiteBeePosition(Expedition expedition)
    {
        if (!_map.ExpeditionMarkers.TryGetValue(expedition.ExpeditionID.Value, out var marker))
            return Vector2.Zero;

        var index = expedition.AssignedBees.ToList().IndexOf(BeeView.Bee.BeeModel.EntityID);
        return marker.Transform.Position.AsVector2() + FORMATION.ElementAtOrDefault(index);
    }
}
