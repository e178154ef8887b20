/*
 * Keeps a gardener without a task occupied. Each idle round, ChoosePastime clears the last round's
 * values, draws a pastime and lets its set-up method fill in the positions, durations and
 * animations, and PlayAction follows it in the behaviour. A set-up method returns false when its
 * pastime isn't possible, and a fallback that needs nothing takes its place. Two things are shared
 * between bees and have to be given back: the garden cell a bee has claimed and the flower she
 * pretends to harvest.
 */
using System.Numerics;
using Amberlea.Garden;

namespace Amberlea.Bees;

/// <summary>A free gardener's pastimes.</summary>
public enum IdleAction
{
    IdleCooDecorations = 0,
    IdleHiveHang = 1,
    IdleInspection = 2,
    IdleInteraction = 3,
    IdleHarvest = 4,
}

// A free gardener is always up to something, and never twice the same, unless nectar flows fast.
public sealed partial class GardenBeeAI
{
    private const float CARRY_DURATION = 3;

    /// <summary>Fetching nectar stands here twice, since it shows where the nectar in the bowl comes from.</summary>
    private static readonly IdleAction[] PASTIMES =
    [
        IdleAction.IdleHarvest, IdleAction.IdleHarvest, IdleAction.IdleCooDecorations,
        IdleAction.IdleInspection, IdleAction.IdleInteraction, IdleAction.IdleHiveHang,
    ];

    [Inject] private readonly GardenInWorldHiveView _inWorldHiveView = null!;
    [Inject] private readonly NectarCollectionController _nectarCollectionController = null!;
    [Inject] private readonly NectarCollectorView _nectarCollectorView = null!;
    /// <summary>
    /// Set from the start of a pretended harvest until she leaves the flower. Other bees read it
    /// through IsAnyBeeAt to learn whether the flower is taken.
    /// </summary>
    private FlowerController? _harvestedFlower;

    public IdleAction? CurrentIdleAction { get; private set; }

    public bool AreThereFlowersToHarvest => _nectarCollectionController is { LastFlowerHarvested: not null, IsFull: false };

    public bool IsThereFastNectarToCollect => _nectarCollectionController.FastNectarToCollect > 0;

    public bool IsThereDecorations => _entityViews.AllDecorationViews.Count > 0;

    /// <summary>
    /// False while fast nectar waits and there is a flower to fetch it from. Every free bee then
    /// harvests, even if she has just done so.
    /// </summary>
    public bool IdleActionsCanHappen => !(IsThereFastNectarToCollect && AreThereFlowersToHarvest);

    private Vector2 FrontDoor => _inWorldHiveView.FrontDoorPosition.AsVector2();

    private Vector2 Bowl => _nectarCollectorView.Transform.Position.AsVector2();

    protected override BehaviourNode BuildIdleBehaviour() => Behave.InOrder(
        Behave.Do(_ => ChoosePastime()),
        PlayAction(beforeReturn: ExitIdleActionBeeHarvest, afterEachLoop: () =>
        {
            // A hanging bee gets a new spot near the door for her next loop and keeps her
            // animation. The other pastimes drop to Idle, and a harvester turns to the bowl.
            if (CurrentIdleAction == IdleAction.IdleHiveHang)
            {
                IdleActionHiveHangGetNewPosition();
                return;
            }

            BeeView.SetBeeAnimation("Idle", loop: true);
            if (CurrentIdleAction == IdleAction.IdleHarvest)
                LookAt(Bowl);
        }));

    private void ChoosePastime()
    {
        // Has to come before the set-up, as it lets go of the bee's last flower. Otherwise
        // IsAnyBeeAt would find the bee herself there and refuse the harvest. CurrentIdleAction is
        // left alone here, because the draw below compares against it.
        ResetValues();
        var pastime = IdleAction.IdleHarvest;
        if (IdleActionsCanHappen)
        {
            // Draws again until the pastime differs from the last one. After cooing, five of the
            // six entries remain, two of them harvests, so the chance of a harvest is 2 in 5. In
            // the first round CurrentIdleAction is null and any draw will do.
            do
                pastime = PASTIMES[Random.Below(PASTIMES.Length)];
            while (pastime == CurrentIdleAction);
        }

        if (!TrySetUp(pastime))
        {
            // Inspection and interaction can't fail, and taking the one she didn't do last keeps
            // the fallback from repeating. If she has just inspected and finds no decorations to
            // coo at, she interacts.
            pastime = CurrentIdleAction == IdleAction.IdleInspection ? IdleAction.IdleInteraction : IdleAction.IdleInspection;
            TrySetUp(pastime);
        }

        CurrentIdleAction = pastime;
    }

    private bool TrySetUp(IdleAction pastime)
    {
        // Gives up the cell from her last pastime first, so a bee who now goes to the hive or a
        // flower doesn't keep it from others.
        _entityViews.RemoveBeeLocation(BeeID);
        return pastime switch
        {
            IdleAction.IdleCooDecorations => IdleActionCooAtDecorations(),
            IdleAction.IdleHiveHang => IdleActionHiveHang(),
            IdleAction.IdleInspection => IdleActionInspection(),
            IdleAction.IdleInteraction => IdleActionInteraction(),
            IdleAction.IdleHarvest => IdleActionBeeHarvest(),
        };
    }

    private bool IdleActionCooAtDecorations()
    {
        if (!IsThereDecorations)
            return false;

        var decorations = _entityViews.AllDecorationViews;
        // Only one decoration is tried. If it is gone or not open, the pastime fails and the
        // fallback takes over.
        if (decorations.Values.ElementAt(Random.Below(decorations.Count)) is not { IsGone: false, EntityIsOpen: true } decoration)
            return false;

        TravelDuration = _settings.IdleForageTravelToTargetDuration;
        PerformDuration = _settings.IdleForagePerformActionDuration;
        ReturnDuration = _settings.IdleForageReturnFromTargetDuration;
        return Visit(decoration.Transform.Position.AsVector2(), GetRandomGardenLocation(), _settings.IdleForageAnimations);
    }

    private bool IdleActionHiveHang()
    {
        TravelDuration = _settings.IdleHiveHangTravelToTargetDuration;
        PerformDuration = Random.Range(1, _settings.IdleHiveHangPerformActionDuration);
        ActionLoops = _settings.IdleHiveHangActionLoops;
        return Visit(GetRandomHiveLocation(), GetRandomHiveLocation(), _settings.IdleHiveHangAnimations);
    }

    private void IdleActionHiveHangGetNewPosition() => PositionToTravelTo = GetRandomHiveLocation();

    private bool IdleActionInspection()
    {
        TravelDuration = ReturnDuration = _settings.IdleInspectTravelToTargetDuration;
        PerformDuration = Random.Range(1, _settings.IdleInspectPerformActionDuration);
        // Both places are drawn before she sets off. The second draw replaces the claim of the
        // first, so the cell she holds is the one she returns to.
        return Visit(GetRandomGardenLocation(), GetRandomGardenLocation(), _settings.InspectionAnimations);
    }

    private bool IdleActionInteraction()
    {
        TravelDuration = _settings.IdleInteractTravelToTargetDuration;
        PerformDuration = ReturnDuration = _settings.IdleInteractPerformActionDuration;
        ActionLoops = _settings.IdleInteractActionLoops;
        return Visit(GetRandomGardenLocation(), GetRandomGardenLocation(), _settings.IdleInteractionAnimations);
    }

    /// <summary>Only a show: the collector takes its nectar whether a bee comes or not.</summary>
    private bool IdleActionBeeHarvest()
    {
        if (!AreThereFlowersToHarvest || _nectarCollectionController.LastFlowerHarvested is not { } flower)
            return false;

        // Two bees at one flower would hide each other's faces. They only crowd when they are in a hurry.
        if (!IsThereFastNectarToCollect && IsAnyBeeAt(flower))
            return false;

        Vector2 atFlower, atBowl;
        if (IsThereFastNectarToCollect)
        {
            TravelDuration = ReturnDuration = EndDuration = _settings.FastNectarHarvestTravelToTargetDuration;
            PerformDuration = _settings.FastNectarHarvestPerformActionDuration;
            // Bees may crowd at one flower now, so each gets a random spot to its left, and
            // another to the right of the bowl.
            atFlower = new(Random.Range(-0.5f, 0), Random.Range(_settings.HarvestYHeight, 0.4f));
            atBowl = new(Random.Range(0.5f, 1), 0.2f);
        }
        else
        {
            TravelDuration = _settings.HarvestTravelToTargetDuration;
            PerformDuration = _settings.HarvestPerformActionDuration;
            ReturnDuration = EndDuration = CARRY_DURATION;
            atFlower = new(Random.Range(0, _settings.HarvestXShim), _settings.HarvestYHeight);
            atBowl = new(1, 0.2f);
        }

        // Marks the flower as taken before the bee flies, so another bee choosing in the meantime
        // sees it.
        _harvestedFlower = flower;
        flower.FakeHarvestStart();
        PointOfInterest = CentreOf(flower);
        return Visit(CentreOf(flower) + atFlower, Bowl + atBowl, _settings.HarvestAnimations);
    }

    private void ExitIdleActionBeeHarvest()
    {
        // Runs both before the return flight and on every reset, so a second call finds null and
        // does nothing. The field is cleared before IsAnyBeeAt is asked, or the bee would count
        // herself. With two bees at a flower, the first to leave changes nothing and the second
        // ends the show.
        var flower = _harvestedFlower;
        _harvestedFlower = null;

        // It goes on giving drops to those who crowd there.
        if (flower is not null && !IsAnyBeeAt(flower))
            flower.FakeHarvestEnd();
    }

    /// <summary>
    /// Searches the gardeners under the same parent object, the asking bee included.
    /// </summary>
    private bool IsAnyBeeAt(FlowerController flower) => Object.Parent!.FindAll<GardenBeeAI>().Any(bee => bee._harvestedFlower == flower);

    private bool Visit(Vector2 target, Vector2 afterwards, BeeAIAnimationGroup animations)
    {
        (PositionToTravelTo, PositionToReturnTo) = (target, afterwards);
        SetAnimationDataForAction(animations);
        return true;
    }

    /// <summary>A free cell that no other idle bee is heading for, or else the hive's door.</summary>
    private Vector2 GetRandomGardenLocation()
    {
        if (!_entityViews.TryGetAvailableTileForBee(out var cell))
            return FrontDoor;

        // The old claim goes only once a new cell is found, so she holds one cell at a time.
        _entityViews.RemoveBeeLocation(BeeID);
        _entityViews.AddBeeLocation(BeeID, cell);
        return _gridView.ConvertCellPositionToWorldPosition(cell);
    }

    private Vector2 GetRandomHiveLocation() => FrontDoor + Scatter(0.5f);
}
