using Amberlea.Bees;
using Amberlea.CollectionUI;
using Amberlea.DataManagement.DataStoreSystem;
using Amberlea.Events;
using Amberlea.Events.SnailEvent;
using Amberlea.Expeditions;
using Amberlea.ForestFriends;
using Amberlea.Garden.Decoration;
using Amberlea.Garden.Flower;
using Amberlea.Garden.Mine;
using Amberlea.Garden.Tree;
using Amberlea.GridEntities;
using Amberlea.HCCharacter;
using Amberlea.Items;
using Amberlea.MergeGridSystem;
using Amberlea.Overworld;
using Amberlea.Overworld.Store;
using Amberlea.Recipes;
using Amberlea.Shop;
using Amberlea.Social.StatisticsManagement;

namespace Amberlea.DataManagement.Loading;

/// <summary>Loads every kind of record that the game knows.</summary>
public sealed class MellixDataStoreLoader : DataStoreLoader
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
        LoadDataFile<FlowerData>();
        LoadDataFile<MineData>();
        LoadDataFile<TreeData>();
        LoadDataFile<RecipeData>();
        LoadDataFile<RecipeGroupData>();
        LoadDataFile<HiveStationData>();
        LoadDataFile<OverworldSectionData>();
        LoadDataFile<OverworldBuildingData>();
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
}
