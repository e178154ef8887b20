/*
 * Turns a gardener's current task into a flight and a piece of work. ChangeCurrentAction looks up
 * the entity behind the task, lets ChooseWork pick the travel time, purpose and animations, and
 * takes the timing from the entity's own timer. GetFlightHeightTargetPosition then gives the hover
 * offset that suits the animation being performed. A bee without a task is left in the reset
 * state, with Idle as her purpose, and follows the idle behaviour instead. ResetValues is the
 * common way out of both work and pastimes.
 */
using System.Numerics;
using Amberlea.Garden;

namespace Amberlea.Bees;

/// <summary>What a gardener's action is for.</summary>
public enum DesiredAction
{
    Nurture = 0,
    Harvest = 1,
    Clear = 2,
    Idle = 3,
}

/// <summary>Flies a gardener to the plant, obstacle or weed of her task and lets her do the right work there.</summary>
public sealed partial class GardenBeeAI : BeeAIBase
{
    [Inject] private readonly BeeActionSettings _settings = null!;
    [Inject] private readonly BeeTaskTypeHelper _beeTaskTypeHelper = null!;
    [Inject] private readonly BaseTileGridView _gridView = null!;
    [Inject] private readonly GardenGridEntityViewListController _entityViews = null!;

    public DesiredAction CurrentDesiredAction { get; private set; } = DesiredAction.Idle;

    protected override Task InitialiseAsyncDependencies => _entityViews.GetInitialisationAwaiter();

    private ID BeeID => BeeView.Bee.BeeModel.EntityID;

    protected override void OnStart()
    {
        // Puts her within half a unit of the front door on each axis before the base class starts
        // anything.
        PlaceAt(GetRandomHiveLocation());
        base.OnStart();
    }

    /// <summary>Free bees leave the hive one by one. A busy one is at her work before the garden is shown.</summary>
    protected override Task WaitForPeriodOnStart() => CurrentTask is null ? Seconds(Random.Range(1f, 2.5f)) : Task.CompletedTask;

    protected override void ResetValues()
    {
        // A bee called to work in the middle of a pretended harvest leaves the flower here, so its
        // show can end.
        ExitIdleActionBeeHarvest();
        base.ResetValues();
        CurrentDesiredAction = DesiredAction.Idle;
    }

    protected override void ChangeCurrentAction()
    {
        // Clears first, so each early exit below, and an exception too, leaves her idle rather
        // than half way between two actions.
        ResetValues();
        if (CurrentTask is not { } taskID)
            return;

        if (!BeeTaskTypeHelper.IsTaskTypeProgressableEntity(_beeTaskTypeHelper.GetTaskType(taskID)))
            throw new ArgumentOutOfRangeException(nameof(CurrentTask), "The task type provided is not supported.");

        // Without a timer the work is done already, and the roster frees her in a moment.
        var entity = _beeTaskTypeHelper.GetProgressableEntityTask(taskID);
        if (entity.InteractionTimer is not { } timer)
            return;

        (var travelTime, CurrentDesiredAction, var animations) = ChooseWork(entity);
        // Frees the garden cell she claimed for a pastime, as her work takes her elsewhere.
        _entityViews.RemoveBeeLocation(BeeID);
        // Taken from the timer, since the task may have been running for a while when her view is
        // created.
        ActionSecondsElapsed = (float)timer.SecondsElapsed;
        PositionToTravelTo = CentreOf(entity);
        PositionToReturnTo = PositionToTravelTo + Scatter(2);
        // The flight is part of the timer's length: with a timer of 60 seconds and a flight of 5,
        // 55 are left for the work. The infinite PerformDuration set below must stay after this
        // call to be the value that counts.
        SetSubActionsDurations((float)timer.Duration, travelTime, (float)timer.Duration - travelTime);
        SetAnimationDataForAction(animations);

        // The end of her task ends her work. Frames and the timer may differ a little, and she must not turn away early.
        PerformDuration = float.PositiveInfinity;
        // The cast throws for any other kind of view, so a gardener who tends plants or weeds
        // needs a GardenBeeView.
        if (entity is not MineController)
            ((GardenBeeView)BeeView).SetCurrentPerformAction(CurrentPerformAction);
        // Set last, when her positions, times and animations are all in place.
        BeeIsBusy = true;
    }

    /// <summary>
    /// Returns the shim as X and the height as Y. The task is asked first, so an idle bee cooing at
    /// a decoration cruises and doesn't take the Coo offset meant for plants. Otherwise the first
    /// keyword found in the name of the current animation decides, and a name without one cruises
    /// too.
    /// </summary>
    protected override Vector2 GetFlightHeightTargetPosition()
    {
        // "PICKAXING" contains "AXING", so it's asked first.
        return CurrentTask is not { } taskID ? Cruising()
            : Performs("Massage") ? new(_settings.MassageXShim, GetMassageHeight(_beeTaskTypeHelper.GetTaskPlant(taskID)))
            : Performs("Coo") ? new(_settings.CooXShim, _settings.CooYHeight)
            : Performs("Sing") ? new(_settings.SingXShim, _settings.SingYHeight)
            : Performs("PICKAXING") ? new(_settings.PickaxingXShim, _settings.PickaxingYHeight)
            : Performs("AXING") ? new(_settings.AxingXShim, _settings.AxingYHeight)
            : Performs("SHEARING") ? new(_settings.ShearingXShim, _settings.ShearingYHeight)
            : Performs("SHOVELING") ? new(_settings.ShovellingXShim, _settings.ShovellingYHeight)
            : Performs("WATERING") ? new(_settings.WaterXShim, _settings.WaterYHeight)
            : Performs("HARVEST") ? new(_settings.HarvestXShim, _settings.HarvestYHeight)
            : Cruising();

        // Comparing with true makes a missing animation count as no match.
        bool Performs(string keyword) => CurrentPerformAction?.Contains(keyword, StringComparison.Ordinal) == true;

        Vector2 Cruising() => new(0, _settings.DefaultYHeight + GetNoise());
    }

    /// <summary>
    /// Stage indexes start at 0 while the settings count from one, so index 0 takes stage one. From
    /// index 4 on, she hovers at the cruising height.
    /// </summary>
    private float GetMassageHeight(PlantController plant) => plant.Model.CurrentStageIndex switch
    {
        0 => _settings.SeedlingStageOneYHeight,
        1 => _settings.SeedlingStageTwoYHeight,
        2 => _settings.SeedlingStageThreeYHeight,
        3 => _settings.SeedlingStageFourYHeight,
        _ => _settings.DefaultYHeight + GetNoise(),
    };

    private (float TravelTime, DesiredAction Action, BeeAIAnimationGroup Animations) ChooseWork(ProgressableEntityController entity)
    {
        var (nurture, harvest) = (_settings.NurtureTravelToTargetDuration, _settings.HarvestTravelToTargetDuration);
        // The first arm that fits wins, so the order matters. A plant still in its nurturing stage
        // is caught before the flower and crop arms and gets nurture work whatever its kind. A
        // tired flower has to be asked about before flowers in general. Whatever is left is
        // harvested with the shrub animations.
        return entity switch
        {
            MineController mine => (_settings.MineTravelToTargetDuration, DesiredAction.Clear, AnimationsFor(mine.MineType)),
            WeedController => (nurture, DesiredAction.Clear, _settings.ClearAnimations),
            PlantController plant when StageOf(plant) == FlowerStage.Nurturing =>
                (nurture, DesiredAction.Nurture, _settings.NurtureAnimations),
            FlowerController { Model.IsTired: true } =>
                (_settings.IdleHiveHangTravelToTargetDuration, DesiredAction.Harvest, _settings.IdleRefreshAnimations),
            FlowerController => (harvest, DesiredAction.Harvest, _settings.HarvestAnimations),
            CropController => (harvest, DesiredAction.Harvest, _settings.HarvestCropAnimations),
            _ => (harvest, DesiredAction.Harvest, _settings.HarvestShrubAnimations),
        };

        // A tree's stage is worked out from its visual stage index, while other plants report
        // their own.
        static FlowerStage StageOf(PlantController plant) =>
            plant is TreeController tree ? TreeStageHelper.GetTreeStage(tree.GetVisualTreeStageIndex()) : plant.Stage;
    }

    /// <summary>
    /// UNKNOWN throws while the work is being chosen, before the bee is given a place to fly to or
    /// marked busy.
    /// </summary>
    private BeeAIAnimationGroup AnimationsFor(MineType mineType) => mineType switch
    {
        MineType.Rock => _settings.ChopMineRockAnimations,
        MineType.Overgrowth => _settings.ChopMineOvergrowthAnimations,
        MineType.Log => _settings.ChopMineLogAnimations,
        MineType.UNKNOWN =>
            throw new ArgumentOutOfRangeException(nameof(mineType), $"The MineType provided {mineType} is not yet supported"),
    };

    private Vector2 CentreOf(GridEntityController entity) => _gridView.ConvertCellPositionToWorldPosition(entity.GridPosition);

    /// <summary>
    /// Each axis is drawn on its own, so the points fill a square: a reach of 2 gives offsets from
    /// -2 to 2 both ways.
    /// </summary>
    private Vector2 Scatter(float reach) => new(Random.Range(-reach, reach), Random.Range(-reach, reach));
}
