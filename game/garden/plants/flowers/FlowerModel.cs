using Amberlea.Bees;
using Amberlea.Progression;

namespace Amberlea.Garden;

/// <summary>What the save keeps of a flower beyond its growth: its nectar and its next sprig, which is called a clipping.</summary>
public sealed class FlowerModel : PlantModel
{
    [Saved] private int _currentNectar;

    public FlowerModel()
    {
    }

    public FlowerModel(ID itemID, Vector2Int gridPosition, FlowerProgressionSequenceModel sequence)
        : base(itemID, gridPosition) => ProgressionSequenceModel = sequence;

    public event Action? OnCurrentNectarUpdated;

    [Saved(Reuse = true)] public override FlowerProgressionSequenceModel ProgressionSequenceModel { get; } = new();

    [Saved(SkipDefault = true)] public bool IsClippingReady { get; set; }

    [Saved("NextClippingTimer", SkipDefault = true)] public TimerBaseModel? NextClippingTimerModel { get; set; }

    [Saved("EmptyNectarCooldownTimer", SkipDefault = true)] public TimerBaseModel? EmptyNectarCooldownTimerModel { get; set; }

    /// <summary>From the design data; not saved.</summary>
    public int NectarCapacity { get; set; }

    public int CurrentNectar
    {
        get => _currentNectar;
        set
        {
            _currentNectar = value;
            OnCurrentNectarUpdated?.Invoke();
        }
    }

    public bool IsTired => CurrentNectar < 1;

    public void RefillNectar()
    {
        CurrentNectar = NectarCapacity;
        OnCurrentNectarUpdated?.Invoke();
    }
}

/// <summary>A flower is a seedling, and then in bloom for good. A visit to one in bloom waters it.</summary>
public sealed class FlowerProgressionSequenceModel : PlantSequenceModel
{
    public static readonly ID WATER = new("ITEM_001");

    public FlowerProgressionSequenceModel()
    {
    }

    public FlowerProgressionSequenceModel(
        IReadOnlyList<PlantSequenceElement> sequence, int currentElementIndex = 0, int interactionCount = 0)
        : base(sequence, currentElementIndex, interactionCount)
    {
    }

    public static IReadOnlyList<PlantSequenceElement> CreateProgressionSequence(FlowerData data, BeeActionSettings bees) =>
    [
        Seedling(data, FlowerGroup.FLOWER, bees),
        new(
            ESTABLISHED,
            ENDLESS,
            bees.RefreshTiredTravelToTargetDuration + bees.RefreshTiredPerformActionDuration,
            data.HarvestCooldown,
            InteractionReward: HarvestReward(data),
            Cost: new(WATER, 1)),
    ];
}

/// <summary>Tells how far a flower has come.</summary>
public sealed class FlowerProgressionSequenceController(ProgressionSequenceModel<PlantSequenceElement> model)
    : ProgressionSequenceControllerBase<PlantSequenceElement>(model)
{
    public sealed class Factory : Factory<ProgressionSequenceModel<PlantSequenceElement>, FlowerProgressionSequenceController>;
}
