/*
 * Names the files to load and decides where each text comes from. An address in the DLC manifest
 * is read from the device's data folder and decrypted; any other goes to the base class, which
 * loads the packaged asset. The base class then parses the text with the delegate from
 * GetDataLoader and fills the DataStore.
 */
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
using Engine;
using Quillon.Keystrand.DLC;

namespace Amberlea.DataManagement.Loading;

/// <summary>Loads every kind of record that the game knows. A downloaded file replaces the packaged one as a whole.</summary>
public sealed class MellixDataStoreLoader(DLCDataManager dlcDataManager, EncryptionProvider encryption, Device device, FrameContext frames) : DataStoreLoader
{
    protected override void LoadAllData()
    {
        // Each call only starts a load, so the order here doesn't settle which file is done first,
        // and no loader may count on another's records being there. A new kind of record needs a
        // line here before DataStore.Get can find it. A type listed twice would make Populate
        // throw.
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

    /// <summary>
    /// FromJson returns a finished array, so its errors come up inside the try of
    /// LoadDataFileAsync.
    /// </summary>
    protected override DataLoader<TData> GetDataLoader<TData>() => JsonHelper.FromJson<TData>;

    protected override async Task<string?> LoadRawTextFromFileAsync(string fileAddress, CancellationToken cancellationToken)
    {
        // The manifest alone decides. Once it lists an address, a file that is missing or
        // unreadable throws below, and the packaged one isn't tried in its place.
        if (!dlcDataManager.ManifestContains(fileAddress))
            return await base.LoadRawTextFromFileAsync(fileAddress, cancellationToken);

        string text;
        try
        {
            // For ItemData this is ItemData.json, directly in the data folder.
            var path = Path.Combine(device.DataFolder, $"{fileAddress}.json");
            text = await frames.Outside(() => File.ReadAllTextAsync(path, cancellationToken));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or OperationCanceledException)
        {
            // Cancellation is wrapped like a failed read, so callers see an
            // InvalidOperationException with the cause inside.
            throw new InvalidOperationException($"Unable to load DLC text file from provided file address {fileAddress}", exception);
        }

        // Only downloaded text is decrypted; packaged text is returned as it is. This stands
        // outside the try, so an exception from Decrypt goes up unwrapped.
        return encryption.Decrypt(text);
    }
}
