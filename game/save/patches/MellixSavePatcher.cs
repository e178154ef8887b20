using System.Globalization;
using Amberlea.App;
using Amberlea.Collection;
using Amberlea.Expeditions;
using Amberlea.Hive;
using Amberlea.Levels;

namespace Amberlea.Save;

/// <summary>
/// What the game's patchers share. They name campaigns, tokens and cutscenes as these were called at the time; what has no
/// record any more is not put into the save.
/// </summary>
public abstract class MellixSavePatcher(int version, string? messageKey = null) : ISavePatcher<MellixGameData>
{
    private static readonly ID EXPLORER_BEE = new("BEE_EXPLORER_01");

    [Inject] private readonly PackagedRecords _records = null!;

    public int Version => version;

    public string? MessageKey => messageKey;

    public abstract void ApplyPatch(MellixGameData gameData);

    protected static TBucket Bucket<TBucket>(MellixGameData gameData, string fieldName)
        where TBucket : class => SavePatcherHelper.GetDataBucket<TBucket>(gameData, fieldName)
            ?? throw new InvalidOperationException($"Failed to get {typeof(TBucket).FullName} when applying patch.");

    protected static HiveStateModel Hive(MellixGameData gameData) => Bucket<HiveStateModel>(gameData, "_hiveStateModel");

    protected static ExpeditionListModel Expeditions(MellixGameData gameData) =>
        Bucket<ExpeditionListModel>(gameData, "_expeditionListModel");

    protected static PlayerProgressionModel Progression(MellixGameData gameData) =>
        Bucket<PlayerProgressionModel>(gameData, "_playerProgressionModel");

    protected static InventoryItems Held(MellixGameData gameData, InventoryCategoryType category) =>
        Bucket<InventoryCategories>(gameData, "_inventoryCategories")[category];

    protected static bool HoldsToken(MellixGameData gameData, string token) =>
        Held(gameData, InventoryCategoryType.UpgradeToken).ContainsKey(new(token));

    /// <summary>Tells a player who has finished every campaign from one who has begun none.</summary>
    protected static bool HoldsExplorer(MellixGameData gameData) => Held(gameData, InventoryCategoryType.Bee).ContainsKey(EXPLORER_BEE);

    /// <summary>How far the story has come: 68 for "C068", 0 without a numbered campaign. Side campaigns end in A, B or C.</summary>
    protected int FindHighestCampaignNumber(MellixGameData gameData, bool countsSideCampaigns = false)
    {
        var highest = Expeditions(gameData).ExpeditionCampaignModels.Values
            .Select(campaign => campaign.CampaignID.Value)
            .Where(id => countsSideCampaigns || id is not [.., 'A' or 'B' or 'C'])
            .Select(id => int.TryParse([.. id.Where(char.IsAsciiDigit)], CultureInfo.InvariantCulture, out var number) ? number : 0)
            .DefaultIfEmpty()
            .Max();
        Log.Info($"{GetType().Name}: Highest Campaign number found: {highest}");
        return highest;
    }

    /// <summary>Gives a player who had run out of story the campaigns that were added.</summary>
    protected void ContinueStoryWith(MellixGameData gameData, params string[] campaigns)
    {
        if (FindHighestCampaignNumber(gameData) != 0 || !HoldsExplorer(gameData))
            return;

        foreach (var campaign in campaigns)
            AddCampaign(gameData, campaign);
    }

    protected void AddCampaign(MellixGameData gameData, string campaign)
    {
        if (_records.HasCampaign(new(campaign)))
            Expeditions(gameData).ExpeditionCampaignModels.TryAdd(campaign, new(new(campaign)));
    }

    protected void AddToken(MellixGameData gameData, string token)
    {
        if (_records.HasUpgradeToken(new(token)))
            Held(gameData, InventoryCategoryType.UpgradeToken).TryAdd(new(token), 1);
    }

    protected void UnlockCutscene(MellixGameData gameData, string cutscene)
    {
        if (_records.HasCutscene(new(cutscene)))
            Bucket<CollectionUIInfoModel>(gameData, "_collectionUIInfoModel").UnlockedCutsceneIDs.Add(cutscene);
    }
}
