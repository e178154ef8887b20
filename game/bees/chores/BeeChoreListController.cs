using System.Globalization;
using Amberlea.Garden;
using Quillon.Extensions;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Bees;

/// <summary>Credits finished work to the bees' chores, pays for claimed ones and lets a bee rise when all of hers are claimed.</summary>
public sealed class BeeChoreListController
{
    public const int XP_FOR_CLAIMING_CHORE = 5;

    /// <summary>From this rank on no chores are shown.</summary>
    public const int TOP_RANK = 5;

    private readonly BeeController.Settings _beeSettings;
    private readonly Lazy<NectarCollectionController> _nectarCollectionController;
    private readonly BeeListController _beeListController;
    private readonly BeeTaskTypeHelper _beeTaskTypeHelper;
    private readonly BeeAnnouncer _announcer;
    private readonly ItemManager _itemManager;
    private readonly AnalyticsManager _analyticsManager;
    private readonly ILocalisationProvider _localisationProvider;
    private readonly Initialisation _initialisation;

    public BeeChoreListController(
        BeeController.Settings beeSettings,
        Lazy<NectarCollectionController> nectarCollectionController,
        BeeListController beeListController,
        BeeTaskTypeHelper beeTaskTypeHelper,
        BeeAnnouncer announcer,
        ItemManager itemManager,
        AnalyticsManager analyticsManager,
        ILocalisationProvider localisationProvider)
    {
        _beeSettings = beeSettings;
        _nectarCollectionController = nectarCollectionController;
        _beeListController = beeListController;
        _beeTaskTypeHelper = beeTaskTypeHelper;
        _announcer = announcer;
        _itemManager = itemManager;
        _analyticsManager = analyticsManager;
        _localisationProvider = localisationProvider;
        _initialisation = new(UpdateAllRanksAsync);
        beeListController.OnPreloadBeeTasks += Listen;
    }

    public delegate void BeeStateChanged(ID beeID);

    /// <summary>Comes before the rank is checked and the star dust is paid.</summary>
    public event BeeStateChanged? OnBeeChoreClaimed;

    /// <summary>The bee has her new rank, but still the chores of the old one.</summary>
    public event BeeStateChanged? OnBeeRankUp;

    /// <summary>Ends when every bee has a rank and its chores.</summary>
    public Task InitialiseAsync() => _initialisation.RunAsync();

    /// <summary>Gives a new bee her first rank; raises one that has claimed all her chores by one rank.</summary>
    public void UpdateBeeRank(BeeController bee)
    {
        if (bee.BeeModel.Rank == 0)
        {
            bee.BeeModel.Rank = 1;
            RebuildChores(bee);
        }

        CheckIfBeeCanRankUp(bee);
    }

    /// <summary>Pays whatever the chore's progress is: offer the claim only for a finished chore, and only once.</summary>
    /// <param name="viewContextID">The anchor from which the star dust flies.</param>
    public void MarkBeeChoreAsClaimed(BeeController bee, string generatedChoreID, ContextID viewContextID)
    {
        if (!bee.BeeModel.BeeChores.TryGetValue(generatedChoreID, out var chore))
            throw new InvalidOperationException("Cannot claim a chore reward that doesn't exist.");

        chore.RewardCollected = true;
        OnBeeChoreClaimed?.Invoke(bee.BeeModel.EntityID);
        UpdateBeeRank(bee);
        _itemManager.AddAmount(CurrencyType.XP, XP_FOR_CLAIMING_CHORE, viewContextID);
    }

    public bool DoesBeeHaveChoresToClaim(BeeController bee) => bee.BeeModel.Rank < TOP_RANK && bee.RankData.BeeChoreDataList.Any(data =>
        bee.BeeModel.BeeChores.GetValueOrDefault(data.GeneratedID) is { RewardCollected: false } chore
        && chore.CurrentProgress >= data.Target);

    /// <summary>A free gardener; the more of her open chores the work fits, the likelier. Reserves nobody.</summary>
    public BeeController? SuggestGardenBeeForTask(ProgressableEntityController entity)
    {
        var choreIDs = ChoreMatcher.GetChoreIDsForEntityTask(entity);
        var free = _beeListController.GardenerBees.Values.Where(bee => !bee.BeeModel.HasTask).ToList();
        var matching =
            from bee in free
            from choreID in choreIDs
            where bee.BeeModel.BeeChores.GetValueOrDefault(choreID.Value) is { RewardCollected: false }
            select bee;
        return matching.RandomItem() ?? free.RandomItem();
    }

    public int GetBeePowerForRank(int rank) => _beeSettings.GetPowerForRank(rank);

    /// <summary>What a rank brings, as a localised sentence; empty where it brings nothing.</summary>
    /// <param name="asImprovement">Compares it with the rank before.</param>
    public string GetBeeBonusDescriptionForRank(BeeController bee, int rank, bool asImprovement)
    {
        if (rank == 1 && !asImprovement)
            return "";

        var previous = Math.Max(0, rank - 1);
        return bee.Job switch
        {
            BeeJob.Gardener when asImprovement => _localisationProvider.GetString("GARDENER_RANK_UP", Nectar(rank), Nectar(previous)),
            BeeJob.Gardener => _localisationProvider.GetString("GARDENER_RANK_INFO", Nectar(rank)),
            BeeJob.Explorer when asImprovement => _localisationProvider.GetString("EXPLORER_RANK_UP", Power(previous), Power(rank)),
            BeeJob.Explorer => _localisationProvider.GetString("EXPLORER_RANK_INFO", Power(rank)),
            BeeJob.Crafter => "",
        };

        string Nectar(int atRank) =>
            _nectarCollectionController.Value.GetNectarPerMinForBeeRank(atRank).ToString(CultureInfo.InvariantCulture);

        string Power(int atRank) => GetBeePowerForRank(atRank).ToString(CultureInfo.InvariantCulture);
    }

    private static void RebuildChores(BeeController bee)
    {
        bee.BeeModel.BeeChores.Clear();
        foreach (var data in bee.RankData.BeeChoreDataList)
            bee.BeeModel.BeeChores.Add(data.GeneratedID, new(data.GeneratedID));
    }

    private void Listen()
    {
        _beeListController.OnEntityTaskCompleted += CreditEntityTask;
        _beeListController.OnExpeditionTaskCompleted += CreditExpedition;
        _beeListController.OnBeeCreated += beeID => UpdateBeeRank(_beeListController.AllBees[beeID.Value]);
        InitialiseAsync().Forget();
    }

    private async Task UpdateAllRanksAsync()
    {
        await _beeListController.InitialiseAsync();
        foreach (var bee in _beeListController.AllBees.Values)
            UpdateBeeRank(bee);
    }

    private void CheckIfBeeCanRankUp(BeeController bee)
    {
        var (model, chores) = (bee.BeeModel, bee.RankData.BeeChoreDataList);

        // The design may have gained chores since the game was saved.
        foreach (var data in chores)
            model.BeeChores.TryAdd(data.GeneratedID, new(data.GeneratedID));

        if (model.Rank >= bee.Data.Levels.Count || !chores.All(data => model.BeeChores[data.GeneratedID].RewardCollected))
            return;

        model.Rank++;
        OnBeeRankUp?.Invoke(model.EntityID);
        _announcer.AnnounceNewRank(bee, GetBeeBonusDescriptionForRank(bee, model.Rank, asImprovement: true));
        RebuildChores(bee);
        _analyticsManager.LogEvent(
            "BeeRankUp", [new("BeeID", model.EntityID), new("Rank", model.Rank.ToString(CultureInfo.InvariantCulture))]);
    }

    private void CreditEntityTask(ID beeID, string? taskID)
    {
        if (taskID is null)
            return;

        var choreIDs = ChoreMatcher.GetChoreIDsForEntityTask(_beeTaskTypeHelper.GetProgressableEntityTask(taskID));
        _beeListController.AllBees[beeID.Value].AddBeeProgressToChores(choreIDs, amount: 1);
    }

    private void CreditExpedition(ID beeID, string? taskID)
    {
        if (taskID is null)
            return;

        var (bee, expedition) = (_beeListController.AllBees[beeID.Value], _beeTaskTypeHelper.GetTaskExpedition(taskID));
        bee.AddBeeProgressToChores(ChoreMatcher.GetChoreIDsForExpedition(expedition), amount: 1);
        bee.AddBeeProgressToChoreIfItExists(ChoreLocalizationKey.IDTravelTime, expedition.Duration);
    }
}
