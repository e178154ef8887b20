using System.Globalization;
using Amberlea.Bees;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Expeditions;

/// <summary>
/// A trip of explorer bees: ready, then in progress, then complete until it's collected. When its time is over, the power of the bees
/// decides whether it succeeded and whether it brings its bonus.
/// </summary>
public abstract class Expedition(ExpeditionModel model)
{
    /// <summary>With less than this share of the power at hand an expedition isn't pointed out to the player.</summary>
    private const float WORTHWHILE_POWER_SHARE = 0.25f;

    [Inject] private readonly Timer.Factory _timerFactory = null!;
    [Inject] private readonly Timer.ExistingFactory _timerExistingFactory = null!;
    [Inject] private readonly BeeListController _beeManager = null!;
    [Inject] private readonly ItemManager _itemManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly IRandom _random = null!;
    [Inject] private readonly ExpeditionManager _expeditionManager = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;

    public delegate void ExpeditionChangedHandler(ID expeditionID);

    public event ExpeditionChangedHandler? OnExpeditionStarted;

    /// <summary>The time is over and the result is known.</summary>
    public event ExpeditionChangedHandler? OnExpeditionComplete;

    /// <summary>The player collects it. It is still registered, and nothing is paid yet.</summary>
    public event ExpeditionChangedHandler? OnExpeditionCompleteConfirmed;

    public ID ExpeditionID => model.ExpeditionID;

    public ExpeditionType ExpeditionType => model.ExpeditionType;

    /// <summary>The key of a text, as is the description.</summary>
    public string Name { get; private set; } = "";

    public string Description { get; private set; } = "";

    public ID LocationID { get; private set; } = null!;

    public string? LocationIcon { get; private set; }

    /// <summary>In seconds.</summary>
    public int Duration { get; private set; }

    /// <summary>With so much power it can't fail.</summary>
    public int BeePower { get; private set; }

    /// <summary>With so much power the bonus is certain.</summary>
    public int BeePowerBonus { get; private set; }

    public ReadOnlyItemCollection CostItems { get; private set; } = null!;

    public ReadOnlyItemCollection RewardItems { get; private set; } = null!;

    public ReadOnlyItemCollection? BonusRewardItems { get; private set; }

    public bool HasRewardBonus => BonusRewardItems is not null;

    public IReadOnlyList<ID> AssignedBees => model.AssignedBees;

    public int AssignedBeePower { get; private set; }

    /// <summary>From 0 to 1, as is the chance of the bonus.</summary>
    public float SuccessPercentage { get; private set; }

    public float SuccessPercentageBonus { get; private set; }

    /// <summary>There is one only while the bees are away.</summary>
    public Timer? Timer
    {
        get;
        private set => (field, model.TimerData) = (value, value?.Model);
    }

    public bool IsInProgress => Timer is not null;

    public bool IsComplete => model.IsComplete;

    /// <summary>Its time ran out before this start of the game, so nobody was told of its end.</summary>
    public bool HasEndedWhileClosed { get; private set; }

    public bool WasCollected => model.WasCollected;

    public bool WasSuccessful
    {
        get => model.ExpeditionSuccess;
        set => model.ExpeditionSuccess = value;
    }

    public bool WasSuccessfulBonus
    {
        get => model.BonusSuccess;
        protected set => model.BonusSuccess = value;
    }

    public virtual bool CanStart => !IsInProgress && !IsComplete;

    public virtual bool CanInteract => true;

    protected ExpeditionManager Manager => _expeditionManager;

    protected Inventory Inventory => _inventory;

    protected AnalyticsManager Analytics => _analyticsManager;

    /// <summary>Names the place on the screen from which a reward flies: first the main rewards, then the bonus, counted from 0.</summary>
    public static ContextID GenerateRewardContextID(int index) => new($"ExpeditionReward_{index.ToString(CultureInfo.InvariantCulture)}");

    public static string GetExpeditionTypeName(ID expeditionType) => expeditionType.Value.ToUpperInvariant();

    public static float CalculateSuccessChance(int assignedBeePowerTotal, int requiredBeePower) =>
        requiredBeePower < 1 ? 0 : Math.Min((float)assignedBeePowerTotal / requiredBeePower, 1);

    public static void CalculateSuccessChances(
        int assignedTotalBeePower, int requiredPower, int requiredPowerBonus, out float successChance, out float successChanceBonus)
    {
        successChance = CalculateSuccessChance(assignedTotalBeePower, requiredPower);
        successChanceBonus = successChance < 1 ? 0 : CalculateSuccessChance(assignedTotalBeePower - requiredPower, requiredPowerBonus);
    }

    public virtual AttentionLevel GetAttentionLevel() => CanStartAndCanAfford() ? AttentionLevel.High : AttentionLevel.None;

    public bool CanStartAndCanAfford() =>
        CanStart
        && _inventory.HasAmount(CostItems)
        && _beeManager.GetCurrentAvailableExplorerBeePower() >= BeePower * WORTHWHILE_POWER_SHARE;

    /// <summary>Screens go through <see cref="ExpeditionManager.StartExpedition"/>, which tells everybody else.</summary>
    /// <exception cref="InvalidOperationException">Nothing has changed.</exception>
    public void StartExpedition(IReadOnlyList<ID> assignedBees)
    {
        CheckStart(assignedBees);

        // The timer comes first: a bee whose task has none takes it for done.
        Timer = _timerFactory.Create(Duration, OnTimerComplete);
        foreach (var bee in assignedBees)
            _beeManager.AssignTask(bee.Value, ExpeditionID.Value);

        model.WasCollected = false;
        model.AssignedBees.AddRange(assignedBees);
        UpdateBeePower();
        UpdateSuccessChances();
        _inventory.RemoveItems(CostItems);
        OnExpeditionStarted?.Invoke(ExpeditionID);
        _analyticsManager.LogEvent("ExpeditionStarted", [new("ExpeditionID", ExpeditionID.Value)]);
    }

    public void UpdateBeePower() => AssignedBeePower = AssignedBees.Sum(bee => _beeManager.AllBees[bee.Value].Power);

    public void UpdateSuccessChances()
    {
        CalculateSuccessChances(AssignedBeePower, BeePower, BeePowerBonus, out var success, out var bonus);
        (SuccessPercentage, SuccessPercentageBonus) = (success, bonus);
    }

    /// <summary>Rolls against the chances that the bees had when they left.</summary>
    public void DetermineExpeditionSuccessAndBonusSuccess()
    {
        if (IsComplete)
            return;

        UpdateBeePower();
        if (!WasSuccessful && AssignedBeePower < BeePower)
        {
            WasSuccessful = Roll(SuccessPercentage);
            return;
        }

        WasSuccessful = true;
        if (HasRewardBonus && AssignedBeePower > BeePower)
            WasSuccessfulBonus = AssignedBeePower >= BeePowerBonus || Roll(SuccessPercentageBonus);
    }

    /// <summary>Collects the expedition: it goes or becomes ready again, and pays what it has won.</summary>
    /// <param name="showsSequenceOnCollect">The caller has something to show afterwards, so nobody else should.</param>
    public void MarkMissionCompleteAndRewardPlayer(bool showsSequenceOnCollect)
    {
        _audioController.FireAndForget("event:/SFX/OverworldScene/" + (WasSuccessful ? "Expedition_Success" : "Expedition_Failure"));
        _analyticsManager.LogEvent("ExpeditionClaimed", [new("ExpeditionID", ExpeditionID.Value)]);

        // A site forgets its result and may rise a level before it has paid.
        var (rewards, bonusRewards, wasSuccessful, hasWonBonus) = (RewardItems, BonusRewardItems, WasSuccessful, WasSuccessfulBonus);
        OnExpeditionCompleteConfirmed?.Invoke(ExpeditionID);
        OnCompleteConfirmed(showsSequenceOnCollect);
        if (wasSuccessful)
            Pay(rewards, firstIndex: 0);
        if (hasWonBonus && bonusRewards is not null)
            Pay(bonusRewards, firstIndex: rewards.Count);
        model.WasCollected = true;
    }

    protected void SetFromData(
        string name,
        string description,
        ID locationID,
        int duration,
        int beePower,
        int beePowerBonus,
        ReadOnlyItemCollection costItems,
        ReadOnlyItemCollection rewardItems,
        ReadOnlyItemCollection? bonusItems,
        ExpeditionType expeditionType,
        string? locationIcon)
    {
        (Name, Description, LocationID, LocationIcon) = (name, description, locationID, locationIcon);
        (Duration, BeePower, BeePowerBonus) = (duration, beePower, beePowerBonus);
        (CostItems, RewardItems, BonusRewardItems) = (costItems, rewardItems, bonusItems);
        model.ExpeditionType = expeditionType;
    }

    /// <summary>Goes on with a trip that the save has kept. One that ended meanwhile is complete when this returns.</summary>
    protected void Resume()
    {
        if (model.TimerData is { } saved)
        {
            UpdateBeePower();
            UpdateSuccessChances();
            Timer = _timerExistingFactory.Resume(saved, OnTimerComplete);
            HasEndedWhileClosed = IsComplete;
        }

        if (IsInProgress || IsComplete)
            UpdateSuccessChances();
    }

    /// <summary>Makes it ready again. The result of the last trip stays.</summary>
    protected void Cleanup()
    {
        model.AssignedBees.Clear();
        model.IsComplete = false;
        (AssignedBeePower, SuccessPercentage, SuccessPercentageBonus) = (0, 0, 0);
    }

    protected virtual void OnCompleteConfirmed(bool showsSequenceOnCollect) => Manager.Destroy(ExpeditionID, showsSequenceOnCollect);

    private void OnTimerComplete()
    {
        Timer = null;
        DetermineExpeditionSuccessAndBonusSuccess();
        model.IsComplete = true;
        OnExpeditionComplete?.Invoke(ExpeditionID);
    }

    private void CheckStart(IReadOnlyList<ID> bees)
    {
        if (IsInProgress)
            throw new InvalidOperationException("Cannot start an expedition that is already in progress!");
        if (IsComplete)
            throw new InvalidOperationException("Cannot start an expedition that is already complete!");
        if (AssignedBees.Count > 0)
            throw new InvalidOperationException("Cannot start an expedition that already has Bees assigned (must already be in progress)!");
        if (bees.Distinct().Count() < bees.Count || !bees.All(IsFree))
            throw new InvalidOperationException("Cannot start an expedition with a bee that is not free!");
        if (!_inventory.HasAmount(CostItems))
            throw new InvalidOperationException("Cannot start an expedition whose cost is not held!");
    }

    private bool IsFree(ID beeID) => _beeManager.AllBees.TryGetValue(beeID.Value, out var bee) && !bee.BeeModel.HasTask;

    private bool Roll(float chance) => _random.Unit() <= chance;

    private void Pay(ReadOnlyItemCollection items, int firstIndex)
    {
        for (var i = 0; i < items.Count; i++)
            _itemManager.AddAmount(items[i], GenerateRewardContextID(firstIndex + i));
    }
}
