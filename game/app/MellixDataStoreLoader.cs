using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Events;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Amberlea.Services;
using Amberlea.Shop;
using Amberlea.Visitor;
using Quillon.Keystrand.DLC;

namespace Amberlea.App;

/// <summary>Loads every kind of record that the game knows. A downloaded file replaces the packaged one as a whole.</summary>
public sealed class MellixDataStoreLoader(DLCDataManager dlcDataManager, EncryptionProvider encryption, Device device, FrameContext frames)
    : DataStoreLoader
{
    protected override void LoadAllData()
    {
        LoadDataFile<ItemData>();
        LoadDataFile<ItemTypeTagData>();
        LoadDataFile<DiscoveryTokenData>();
        LoadDataFile<UpgradeTokenData>();
        LoadDataFile<ItemBundleData>();
        LoadDataFile<LevelUpRewardData>();
        LoadDataFile<BeeData>();
        LoadDataFile<FootprintData>();
        LoadDataFile<GardenCellData>();
        LoadDataFile<FlowerData>();
        LoadDataFile<MineData>();
        LoadDataFile<TreeData>();
        LoadDataFile<RecipeData>();
        LoadDataFile<RecipeGroupData>();
        LoadDataFile<HiveStationData>();
        LoadDataFile<OverworldSectionData>();
        LoadDataFile<OverworldBuildingData>();
        LoadDataFile<OverworldPlaceData>();
        LoadDataFile<StoreItemSpotData>();
        LoadDataFile<ForestFriendData>();
        LoadDataFile<StoryExpeditionData>();
        LoadDataFile<SiteExpeditionData>();
        LoadDataFile<CampaignData>();
        LoadDataFile<ShopPackData>();
        LoadDataFile<DecorationData>();
        LoadDataFile<EventGroupData>();
        LoadDataFile<RewardPoolData>();
        LoadDataFile<CutsceneCollectionData>();
        LoadDataFile<MergeGridData>();
        LoadDataFile<HCCharacterData>();
        LoadDataFile<MergeGridOfferData>();
        LoadDataFile<SnailEventData>();
        LoadDataFile<AchievementData>();
    }

    protected override DataLoader<TData> GetDataLoader<TData>() => JsonHelper.FromJson<TData>;

    protected override async Task<string?> LoadRawTextFromFileAsync(string fileAddress, CancellationToken cancellationToken)
    {
        if (!dlcDataManager.ManifestContains(fileAddress))
            return await base.LoadRawTextFromFileAsync(fileAddress, cancellationToken);

        string text;
        try
        {
            var path = Path.Combine(device.DataFolder, $"{fileAddress}.json");
            text = await frames.Outside(() => File.ReadAllTextAsync(path, cancellationToken));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or OperationCanceledException)
        {
            throw new InvalidOperationException($"Unable to load DLC text file from provided file address {fileAddress}", exception);
        }

        return encryption.Decrypt(text);
    }
}
