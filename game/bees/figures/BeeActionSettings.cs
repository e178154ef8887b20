/*
 * Holds the tuning numbers and animation names that GardenBeeAI reads when it sets up a bee's task
 * or pastime. The durations become the lengths of her flights and actions, each pair of shim and
 * height becomes the hover offset for one kind of work, and the groups name the animations for
 * each phase. The numbers are set on creation and fixed afterwards, and one that is left out is
 * zero. The animation groups are built in here and have no init accessor, so changing them means
 * editing this record.
 */
namespace Amberlea.Bees;

/// <summary>
/// How long the bees' actions take, in seconds, and where a bee hovers meanwhile, in world units: a height above the foot of
/// what she works on, and a shim along her line of sight, negative to stay in front of it.
/// </summary>
public sealed record BeeActionSettings
{
    public float DefaultYHeight { get; init; }
    /// <summary>
    /// The four stage heights belong to the plant's stage indexes 0 to 3, so a plant at index 2
    /// takes SeedlingStageThreeYHeight. A higher index falls back to DefaultYHeight plus noise.
    /// </summary>
    public float SeedlingStageOneYHeight { get; init; }
    public float SeedlingStageTwoYHeight { get; init; }
    public float SeedlingStageThreeYHeight { get; init; }
    public float SeedlingStageFourYHeight { get; init; }
    public float MassageXShim { get; init; }
    public float HarvestXShim { get; init; }
    /// <summary>
    /// Serves twice: as the hover height while HARVEST is performed for a task, and as the offset
    /// above a flower's centre when an idle bee pretends to harvest.
    /// </summary>
    public float HarvestYHeight { get; init; }
    public float SingXShim { get; init; }
    public float SingYHeight { get; init; }
    public float CooXShim { get; init; }
    public float CooYHeight { get; init; }
    public float WaterXShim { get; init; }
    public float WaterYHeight { get; init; }
    public float AxingXShim { get; init; }
    public float AxingYHeight { get; init; }
    public float ShearingXShim { get; init; }
    public float ShearingYHeight { get; init; }
    public float PickaxingXShim { get; init; }
    public float PickaxingYHeight { get; init; }
    public float ShovellingXShim { get; init; }
    public float ShovellingYHeight { get; init; }

    public float NurtureTravelToTargetDuration { get; init; }
    public float NurturePerformActionDuration { get; init; }
    /// <summary>
    /// Shared by harvest tasks and the pretended harvest of an idle bee, so a change shows in both.
    /// </summary>
    public float HarvestTravelToTargetDuration { get; init; }
    public float HarvestPerformActionDuration { get; init; }
    public float FastNectarHarvestTravelToTargetDuration { get; init; }
    public float FastNectarHarvestPerformActionDuration { get; init; }
    public float RefreshTiredTravelToTargetDuration { get; init; }
    public float RefreshTiredPerformActionDuration { get; init; }
    public float MineTravelToTargetDuration { get; init; }
    public float MinePerformActionDuration { get; init; }

    public float IdleForageTravelToTargetDuration { get; init; }
    public float IdleForagePerformActionDuration { get; init; }
    public float IdleForageReturnFromTargetDuration { get; init; }
    public float IdleInteractTravelToTargetDuration { get; init; }
    public float IdleInteractPerformActionDuration { get; init; }
    public int IdleInteractActionLoops { get; init; }
    public float IdleInspectTravelToTargetDuration { get; init; }
    /// <summary>
    /// The upper end of a random length that starts at 1 second: with 4 here, a bee inspects for 1
    /// to 4 seconds. IdleHiveHangPerformActionDuration works the same way.
    /// </summary>
    public float IdleInspectPerformActionDuration { get; init; }
    public float IdleHiveHangTravelToTargetDuration { get; init; }
    public float IdleHiveHangPerformActionDuration { get; init; }
    public int IdleHiveHangActionLoops { get; init; }

    /// <summary>
    /// BeeView throws when asked to play a name the skeleton lacks. GardenBeeAI also finds the
    /// hover offset by searching the name for a keyword, minding case, so a renamed animation may
    /// drop to the cruising height.
    /// </summary>
    public BeeAIAnimationGroup NurtureAnimations { get; } = Flown("Sing", "Massage", "Coo");
    public BeeAIAnimationGroup HarvestAnimations { get; } = Flown("HARVEST") with { Return = ["Carry"] };
    public BeeAIAnimationGroup HarvestCropAnimations { get; } = Flown("HARVEST");
    public BeeAIAnimationGroup HarvestShrubAnimations { get; } = Flown("HARVEST");
    public BeeAIAnimationGroup IdleRefreshAnimations { get; } = Flown("WATERING");
    public BeeAIAnimationGroup ClearAnimations { get; } = Flown("SHOVELING");
    public BeeAIAnimationGroup ChopMineOvergrowthAnimations { get; } = Flown("SHEARING");
    public BeeAIAnimationGroup ChopMineRockAnimations { get; } = Flown("PICKAXING");
    public BeeAIAnimationGroup ChopMineLogAnimations { get; } = Flown("AXING");
    public BeeAIAnimationGroup InspectionAnimations { get; } = Flown("Idle");
    public BeeAIAnimationGroup IdleHiveHangAnimations { get; } = Flown("Idle", "Sleep");
    public BeeAIAnimationGroup IdleForageAnimations { get; } = Flown("Coo");
    public BeeAIAnimationGroup IdleInteractionAnimations { get; } = Flown("Wave");
    public BeeAIAnimationGroup ExpeditionAnimations { get; } = Flown("Idle") with { Return = ["Carry"] };

    /// <summary>
    /// Flown("Idle", "Sleep") gives Fly for the way there and back and a choice of Idle or Sleep in
    /// between. Start, End and Final stay empty.
    /// </summary>
    private static BeeAIAnimationGroup Flown(params string[] perform) => new() { Travel = ["Fly"], Perform = perform, Return = ["Fly"] };
}

/// <summary>The animations of the bee's figure from which each phase of an action draws one.</summary>
public sealed record BeeAIAnimationGroup
{
    public IReadOnlyList<string> Start { get; init; } = [];
    public IReadOnlyList<string> Travel { get; init; } = [];
    public IReadOnlyList<string> Perform { get; init; } = [];
    public IReadOnlyList<string> Return { get; init; } = [];
    public IReadOnlyList<string> End { get; init; } = [];
    public IReadOnlyList<string> Final { get; init; } = [];
}
