using System.Globalization;
using Amberlea.Bees;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Garden;

/// <summary>The nectar bowl: the gardeners fill it drop by drop from the flowers, also while the game is closed.</summary>
public sealed class NectarCollectionController : IInitialisable, ITickable
{
    private const string UPGRADE_TOKEN = "UPGRADE_NECTAR";
    private const float SECONDS_BETWEEN_UPDATES = 1;

    [Inject] private readonly Settings _settings = null!;
    [Inject] private readonly NectarCollectionModel _model = null!;
    [Inject] private readonly BeeListController _bees = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly TimeController _time = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly UpgradeModalDialogSceneController _upgradeDialog = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    [Inject] private readonly IClock _clock = null!;
    [Inject] private readonly IWaits _waits = null!;
    private readonly Initialisation _initialisation;
    private float _timeSinceLastUpdate;

    public NectarCollectionController() => _initialisation = new(SetUpAsync);

    public delegate void NectarCollectorUpdatedHandler(int oldAmount, int newAmount);

    public event NectarCollectorUpdatedHandler? OnNectarCollectorUpdated;

    public event Action<bool>? OnFastNectarStateChanged;

    public int CurrentCollectedNectar => _model.CurrentCollectedNectar;

    public long LastCollectedNectarUpdateTimeStamp => _model.LastCollectedNectarUpdateTimeStamp;

    public int FastNectarToCollect => _model.FastNectarToCollect;

    public int MaxNectarCollectionLimit { get; private set; }

    public bool IsFull => _initialisation.IsDone && CurrentCollectedNectar >= MaxNectarCollectionLimit;

    public ContextID NectarContextID => _settings.NectarContextID;

    /// <summary>The flower that is drawn from until it is tired.</summary>
    public FlowerController? LastFlowerHarvested { get; private set; }

    /// <summary>Of all gardeners together, busy or not.</summary>
    public float CurrentNectarCollectionPerMinute
    {
        get
        {
            var rate = 0f;

            // Asked every second; the interface would box its enumerator.
            foreach (var bee in (Dictionary<string, BeeController>)_bees.GardenerBees)
                rate += GetNectarPerMinForBeeRank(bee.Value.BeeModel.Rank);
            return rate;
        }
    }

    public void Initialize() => InitialiseAsync().Forget();

    public Task InitialiseAsync() => _initialisation.RunAsync();

    public void Tick()
    {
        if (!_initialisation.IsDone || (_timeSinceLastUpdate += _clock.Delta) < SECONDS_BETWEEN_UPDATES)
            return;

        _timeSinceLastUpdate = 0;
        UpdateNectarCollection();
    }

    public bool DoesRequireAttention() => IsFull;

    public float GetNectarPerMinForBeeRank(int beeRank) =>
        (_settings.BaseNectarPerBeePerMinute + (_settings.GardenerBeeBonusNectarPerRank * (beeRank - 1)))
        * (FastNectarToCollect > 0 ? _settings.FastNectarSpeedMultiplier : 1);

    /// <summary>Turns the time that has passed into nectar. Time without a gardener counts later, time without a flower never.</summary>
    public void UpdateNectarCollection()
    {
        var rate = CurrentNectarCollectionPerMinute;
        if (IsFull || rate == 0)
            return;

        var step = (long)(60 / rate);
        var now = _time.NowUnixTimestamp;

        // The clock may have been ahead when the bees' work was last counted.
        if (LastCollectedNectarUpdateTimeStamp > now)
            _model.LastCollectedNectarUpdateTimeStamp = now;
        var elapsed = now - LastCollectedNectarUpdateTimeStamp;
        var oldAmount = CurrentCollectedNectar;
        while (elapsed > step && !IsFull)
        {
            if (FindFlower() is not { } flower)
            {
                (_model.LastCollectedNectarUpdateTimeStamp, elapsed) = (now, 0);
                break;
            }

            if (flower.Model.IsTired)
                break;

            CollectOnce(flower, secondsAgo: elapsed);
            elapsed -= step;
        }

        if (LastFlowerHarvested is { Model.IsTired: true })
            LastFlowerHarvested = null;
        if (CurrentCollectedNectar == oldAmount)
            return;

        _model.LastCollectedNectarUpdateTimeStamp = now - elapsed;
        OnNectarCollectorUpdated?.Invoke(oldAmount, CurrentCollectedNectar);
    }

    /// <summary>Empties the bowl into the inventory. Nothing flies: the view does that when the liquid has drained.</summary>
    public void CollectFromNectarCollector()
    {
        var amount = CurrentCollectedNectar;
        if (amount == 0)
            return;

        _model.CurrentCollectedNectar = 0;
        _inventory.AddAmount(CurrencyType.NECTAR, amount);
        OnNectarCollectorUpdated?.Invoke(amount, 0);
        if (amount >= MaxNectarCollectionLimit)
            _model.LastCollectedNectarUpdateTimeStamp = _time.NowUnixTimestamp;
    }

    /// <summary>May fill the bowl beyond its capacity.</summary>
    public void GiveNectarForTutorial(int amountToGive)
    {
        var oldAmount = CurrentCollectedNectar;
        _model.CurrentCollectedNectar += amountToGive;
        OnNectarCollectorUpdated?.Invoke(oldAmount, CurrentCollectedNectar);
    }

    /// <summary>Lets one more bowl's worth be gathered at the fast rate.</summary>
    public void ApplyFastNectar()
    {
        _model.FastNectarToCollect += MaxNectarCollectionLimit;
        OnFastNectarStateChanged?.Invoke(true);
        UpdateNectarCollection();
    }

    private static bool IsUpgrade(ID token) => token.Value.Contains(UPGRADE_TOKEN, StringComparison.Ordinal);

    private async Task SetUpAsync()
    {
        await _waits.All(_bees.InitialiseAsync(), _inventory.InitialisationAwaiter, _time.InitialisationAwaiter, _garden.InitialiseAsync());
        if (LastCollectedNectarUpdateTimeStamp == 0)
            _model.LastCollectedNectarUpdateTimeStamp = _time.NowUnixTimestamp;
        MaxNectarCollectionLimit = CountCapacity();
        _model.CurrentCollectedNectar = SaveRestorer.LimitCount(CurrentCollectedNectar);
        _inventory.OnItemChanged += OnItemChanged;
    }

    /// <summary>Each kind of token counts once, however many of it are held.</summary>
    private int CountCapacity() => _settings.BaseMaxNectarInCollector
        + (_inventory.GetItems(InventoryCategoryType.UpgradeToken).Keys.Count(IsUpgrade) * _settings.NectarCapacityIncreasePerUpgrade);

    private FlowerController? FindFlower()
    {
        if (LastFlowerHarvested is not { Model.IsTired: false })
            LastFlowerHarvested = _garden.DoesGardenHaveHarvestableFlowers(out var flower) ? flower : null;
        return LastFlowerHarvested;
    }

    private void CollectOnce(FlowerController flower, long secondsAgo)
    {
        var amount = _settings.NectarPerCollection;
        flower.DeductNectar(Math.Min(amount, flower.Model.CurrentNectar), secondsAgo);
        _model.CurrentCollectedNectar += amount;
        if (FastNectarToCollect < 1)
            return;

        _model.FastNectarToCollect = Math.Max(0, FastNectarToCollect - amount);
        if (FastNectarToCollect == 0)
            OnFastNectarStateChanged?.Invoke(false);
    }

    private void OnItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (category != InventoryCategoryType.UpgradeToken || !IsUpgrade(itemID))
            return;

        var before = MaxNectarCollectionLimit;
        MaxNectarCollectionLimit = CountCapacity();
        if (MaxNectarCollectionLimit <= before)
            return;

        _dialogs.Enqueue(new UpgradeModalDialog(
            "NECTAR_COLLECTOR_UPGRADED",
            string.Format(CultureInfo.CurrentCulture, _texts.GetString("NECTAR_COLLECTOR_DESC"), before, MaxNectarCollectionLimit),
            [new("CONTINUE")],
            _upgradeDialog,
            ImagePath: "UPGRADE_NECTAR_ITEM",
            BodyImagePath: "UPGRADE_NECTAR_GLOW",
            PlusImagePath: "UPGRADE_NECTAR_PLUS",
            DecorImagePath: "NAV_GARDEN_ACTIVE"));
    }

    /// <param name="NectarPerCollection">What one collection adds, and the most that it takes from a flower.</param>
    public sealed record Settings(
        int BaseNectarPerBeePerMinute,
        float GardenerBeeBonusNectarPerRank,
        int BaseMaxNectarInCollector,
        int NectarPerCollection,
        ContextID NectarContextID,
        int NectarCapacityIncreasePerUpgrade,
        int FastNectarSpeedMultiplier);
}
