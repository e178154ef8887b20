namespace Amberlea.Garden;

/// <summary>The nectar bowl: the gardeners fill it drop by drop from the flowers, also while the game is closed.</summary>
public sealed class NectarCollectionController(
    NectarCollectionController.Settings settings,
    NectarCollectionModel model,
    TimeController timeController,
    Inventory inventory) : IInitialisable
{
    public delegate void NectarCollectorUpdatedHandler(int oldAmount, int newAmount);

    public event NectarCollectorUpdatedHandler? OnNectarCollectorUpdated;

    public event Action<bool>? OnFastNectarStateChanged;

    public int CurrentCollectedNectar => model.CurrentCollectedNectar;

    public int FastNectarToCollect => model.FastNectarToCollect;

    public int MaxNectarCollectionLimit { get; private set; } = settings.BaseMaxNectarInCollector;

    public bool IsFull => CurrentCollectedNectar >= MaxNectarCollectionLimit;

    public ContextID NectarContextID => settings.NectarContextID;

    public void Initialize() => InitialiseAsync().Forget();

    // TODO: gathering, upgrades
    public Task InitialiseAsync() => timeController.InitialisationAwaiter;

    public bool DoesRequireAttention() => IsFull;

    public float GetNectarPerMinForBeeRank(int beeRank) =>
        (settings.BaseNectarPerBeePerMinute + (settings.GardenerBeeBonusNectarPerRank * (beeRank - 1)))
        * (FastNectarToCollect > 0 ? settings.FastNectarSpeedMultiplier : 1);

    public void CollectFromNectarCollector()
    {
        var amount = model.CurrentCollectedNectar;
        model.CurrentCollectedNectar = 0;
        inventory.AddAmount(CurrencyType.NECTAR, amount);
        OnNectarCollectorUpdated?.Invoke(amount, 0);
    }

    public void GiveNectarForTutorial(int amountToGive)
    {
        model.CurrentCollectedNectar += amountToGive;
        OnNectarCollectorUpdated?.Invoke(CurrentCollectedNectar - amountToGive, CurrentCollectedNectar);
    }

    public void ApplyFastNectar()
    {
        model.FastNectarToCollect += MaxNectarCollectionLimit;
        OnFastNectarStateChanged?.Invoke(true);
    }

    public sealed record Settings(
        int BaseNectarPerBeePerMinute,
        float GardenerBeeBonusNectarPerRank,
        int BaseMaxNectarInCollector,
        int NectarPerCollection,
        ContextID NectarContextID,
        int NectarCapacityIncreasePerUpgrade,
        int FastNectarSpeedMultiplier);
}
