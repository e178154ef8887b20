using System.Globalization;
using Amberlea.Collections;
using Amberlea.Hive;
using Amberlea.Save;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Levels;

/// <summary>
/// Turns star dust into levels, and remembers what the player has discovered and which recipes she knows.
/// A level is reached inside the call that brought the star dust, so whoever hears of that later sees the new level.
/// </summary>
public sealed class MilestoneManager : IGameInitialisationCompleteListener
{
    public const int LEVEL_TO_STOP_ONBOARDING_ANALYTICS = 6;
    public const int LEVEL_TO_UNLOCK_CAMERA = 3;
    public const int LEVEL_TO_SHOW_HURRY_BUTTON = 3;
    public const int LEVEL_HIVE_UNLOCKED = 3;
    public const int LEVEL_OVERWORLD_UNLOCKED = 4;

    public static readonly ID STARTING_HIVE_UPGRADE_ID = new("UPGRADE_HIVE_001");

    /// <summary>The story that begins with level 1.</summary>
    public static readonly ID CAMPAGIN_KICKOFF_ID = new("C_CLEARFOG_E001");

    private readonly PlayerProgressionModel _model;
    private readonly MellixAccountProvider _accountProvider;
    private readonly DataStore _dataStore;
    private readonly Inventory _inventory;
    private readonly ItemManager _itemManager;
    private readonly AnalyticsManager _analyticsManager;
    private readonly Initialisation _initialisation;

    public MilestoneManager(
        PlayerProgressionModel model,
        MellixAccountProvider accountProvider,
        DataStore dataStore,
        Inventory inventory,
        ItemManager itemManager,
        AnalyticsManager analyticsManager,
        BasicDetailsProvider basicDetailsProvider,
        IWaits waits)
    {
        (_model, _accountProvider, _dataStore) = (model, accountProvider, dataStore);
        (_inventory, _itemManager, _analyticsManager) = (inventory, itemManager, analyticsManager);
        _initialisation = new(async () =>
        {
            await waits.All(dataStore.InitialisationAwaiter, inventory.InitialisationAwaiter, basicDetailsProvider.InitialiseAsync());

            // A save that has lost its level goes on with the one that others see, or all rewards would be given anew.
            if (RecordOf(PlayerLevel) is null || (PlayerLevel == 0 && inventory.HasAny(HiveManager.FIRST_CRAFTER_ID)))
                PlayerLevel = Math.Max(0, accountProvider.PublicData.Level);
            ShouldShowInitialCutscene = ShouldShowGardenIntroCutscene = PlayerLevel == 0;
        });
    }

    public delegate void OnPlayerLevelChangedHandler(int oldLevel, int newLevel);

    public event OnPlayerLevelChangedHandler? OnPlayerLevelChanged;

    public event Action? OnRecipeSeen;

    public int PlayerLevel
    {
        get => _model.PlayerLevel;
        private set => _accountProvider.PublicData.Level = _model.PlayerLevel = value;
    }

    public bool CanShowPlantHurry => PlayerLevel >= LEVEL_TO_SHOW_HURRY_BUTTON;

    public ReadOnlySet<ID> DiscoveredItems => new(_model.AllDiscoveredItems);

    /// <summary>Set for a new player; whoever plays the cutscene clears it.</summary>
    public bool ShouldShowInitialCutscene { get; set; }

    /// <inheritdoc cref="ShouldShowInitialCutscene"/>
    public bool ShouldShowGardenIntroCutscene { get; set; }

    public int NextShipmentEventCutsceneIndex
    {
        get => _model.NextShipmentEventCutsceneIndex;
        set => _model.NextShipmentEventCutsceneIndex = value;
    }

    public Task InitialiseAsync() => _initialisation.RunAsync();

    public void OnGameInitialisationCompleted() => FollowInventoryAsync().Forget();

    public int GetCurrentXP() => _inventory.GetAmount(CurrencyType.XP);

    /// <returns>The star dust that leads from this level to the next.</returns>
    public int GetXPTargetForLevel(int level) => RecordOf(Math.Min(level, GetCurrentMaxLevel() - 1))?.XPToLevelUp
        ?? throw new ArgumentException(
            $"MilestoneManager GetXPTargetForLevel:  currentLevelID not found: {GetLevelIDForLevel(level)}. Over max level?",
            nameof(level));

    public float GetXPProgressToNextLevel()
    {
        var target = GetXPTargetForLevel(PlayerLevel);
        return target == 0 ? 0 : Math.Min(1, (float)GetCurrentXP() / target);
    }

    /// <returns>How many levels have a record, counting level 0.</returns>
    public int GetCurrentMaxLevel() => _dataStore.Get<LevelUpRewardData>().Items.Count;

    public static ID GetLevelIDForLevel(int level) => new($"LEVEL_{level.ToString("000", CultureInfo.InvariantCulture)}");

    public static ContextID GenerateLevelUpRewardContextID(int index) =>
        new($"LevelUpReward_{index.ToString(CultureInfo.InvariantCulture)}");

    /// <summary>Rises as far as the star dust reaches. At the last level it is kept.</summary>
    public void CheckForLevelUp()
    {
        while (RecordOf(PlayerLevel) is { } level && RecordOf(PlayerLevel + 1) is { } next && GetCurrentXP() >= level.XPToLevelUp)
        {
            if (level.XPToLevelUp > 0)
                _inventory.RemoveAmount(CurrencyType.XP, level.XPToLevelUp);

            var oldLevel = PlayerLevel;
            var newLevel = PlayerLevel = oldLevel + 1;
            OnPlayerLevelChanged?.Invoke(oldLevel, newLevel);
            CLog.Log($"Level {newLevel} Reached");
            ProcessLevelUpUnlock(newLevel, next);
        }
    }

    public void AddRecipeToUseLookup(ID recipeID) => _model.RecipeUseStatsModels.TryAdd(recipeID, new() { RecipeID = recipeID });

    public void SetRecipeToSeen(ID recipeID)
    {
        AddRecipeToUseLookup(recipeID);
        _model.RecipeUseStatsModels[recipeID].HasSeen = true;
        OnRecipeSeen?.Invoke();
    }

    public void IncrementRecipeUse(ID recipeID)
    {
        AddRecipeToUseLookup(recipeID);
        _model.RecipeUseStatsModels[recipeID].NumberTimesUsed++;
    }

    public bool IsRecipeSeen(ID recipeID) => _model.RecipeUseStatsModels.GetValueOrDefault(recipeID)?.HasSeen ?? false;

    /// <returns>0 as long as the recipe wasn't looked at.</returns>
    public int GetRecipeNumUses(ID recipeID) =>
        _model.RecipeUseStatsModels.GetValueOrDefault(recipeID) is { HasSeen: true } stats ? stats.NumberTimesUsed : 0;

    private async Task FollowInventoryAsync()
    {
        await InitialiseAsync();
        _inventory.OnItemChanged += HandleItemChanged;
        CheckForLevelUp();
    }

    private void HandleItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        var isGain = oldAmount < newAmount;
        if (isGain && itemID == CurrencyType.XP)
            CheckForLevelUp();
        if (isGain && category == InventoryCategoryType.Recipe)
            AddRecipeToUseLookup(itemID);
        _model.AllDiscoveredItems.Add(itemID);
    }

    private void ProcessLevelUpUnlock(int newLevel, LevelUpRewardData record)
    {
        var rewards = record.RewardItems;
        for (var i = 0; i < rewards?.Count; i++)
            _itemManager.AddAmount(rewards[i], GenerateLevelUpRewardContextID(i));

        _analyticsManager.LogEvent("LevelUp", [new("Level", newLevel.ToString(CultureInfo.InvariantCulture))]);
    }

    private LevelUpRewardData? RecordOf(int level) =>
        _dataStore.Get<LevelUpRewardData>().TryGet(GetLevelIDForLevel(level), out var record) ? record : null;
}
