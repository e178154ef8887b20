using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Events;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.HUD;
using Amberlea.Ledger;
using Amberlea.Levels;
using Amberlea.Mail;
using Amberlea.Overworld;
using Amberlea.Services;
using Amberlea.Shop;
using Amberlea.Tutorials;
using Amberlea.Visitor;
using Quillon.Keystrand.Data;

namespace Amberlea.App;

/// <summary>Binds the parts of the save. Only the save itself and the owners that are named here get them.</summary>
public static class MellixGlobalDataBucketInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        bindings.Bind<SaveRestorer>();
        BindDataBucket<InventoryCategories>(bindings, typeof(Inventory));
        BindDataBucket<CheatTimeModel>(bindings, typeof(CheatTimeController));
        BindDataBucket<HardCurrencyTransactionModel>(bindings, typeof(HardCurrencyTransactionController));
        BindDataBucket<MailModel>(bindings, typeof(MailController));
        BindDataBucket<DebugModel>(bindings, typeof(DebugHUDSceneAssistant));
        bindings.Bind<PlayerProgressionModel>().OnlyFor(typeof(MilestoneManager), typeof(MellixGameData), typeof(DiscoveryController));
        BindDataBucket<CollectionUIInfoModel>(bindings, typeof(CollectionUIInformation));
        BindDataBucket<BeeListModel>(bindings, typeof(BeeListController));
        BindDataBucket<GardenGridEntityListModel>(bindings, typeof(GardenGridEntityListController));
        BindDataBucket<ForestFriendListModel>(bindings, typeof(ForestFriendManager));
        BindDataBucket<OverworldModel>(bindings, typeof(OverworldManager));
        BindDataBucket<StoreItemSpotListModel>(bindings, typeof(StoreItemSpotListController));
        BindDataBucket<ExpeditionListModel>(bindings, typeof(ExpeditionManager));
        BindDataBucket<OrderListModel>(bindings, typeof(OrderManager));
        BindDataBucket<StatisticsModel>(bindings, typeof(StatisticsController));
        BindDataBucket<HiveStateModel>(bindings, typeof(HiveManager));
        bindings.Bind<MergeGridModel>().OnlyFor(typeof(HiveStateModel), typeof(MergeGridController));
        bindings.Bind<MergeTableOfferModel>().OnlyFor(typeof(HiveStateModel), typeof(MergeGridOfferController));
        BindDataBucket<MicroEventDirectorModel>(bindings, typeof(MicroEventDirector));
        BindDataBucket<EventDirectorModel>(bindings, typeof(EventDirector), typeof(EventEndOfferController));
        BindDataBucket<TutorialListModel>(bindings, typeof(TutorialManager));
        BindDataBucket<NectarCollectionModel>(bindings, typeof(NectarCollectionController));
        BindDataBucket<ShopOfferModel>(bindings, typeof(ShopOfferController));
        BindDataBucket<HCCharacterModel>(bindings, typeof(HCCharacterController));
        BindDataBucket<RewardVideoABTestModel>(bindings, typeof(RewardVideoABTestController));
    }

    /// <summary>A bucket that is an <see cref="IGlobalRestartable"/> is also reset by every restart.</summary>
    private static void BindDataBucket<TDataBucket>(Bindings bindings, params Type[] owners)
        where TDataBucket : class, IDataBucket =>
        bindings.Bind<TDataBucket>().AndInterfaces().OnlyFor([typeof(MellixGameData), .. owners, typeof(IRestartController)]);
}
