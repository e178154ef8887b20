using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Levels;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>What the guide says about an item.</summary>
/// <param name="Text">What it's good for, and below that how to get it.</param>
/// <param name="Picture">None for things that have no picture of their own.</param>
/// <param name="LocationIcon">Shows the place where it comes from.</param>
/// <param name="Ingredients">What it's made of, or what it grows on.</param>
/// <param name="Destination">None while the player can do nothing to get it.</param>
/// <param name="IsCrafted">The ingredients are those of a recipe.</param>
public sealed record GuideEntry(
    string Title,
    string Text,
    string? Picture = null,
    string? LocationIcon = null,
    IReadOnlyList<ItemAmount>? Ingredients = null,
    GuideDestination? Destination = null,
    bool IsCrafted = false);

/// <summary>Knows how the player can get each item, as things stand for her now.</summary>
public sealed class ItemGuide(
    DataStore dataStore,
    InventoryCategoryLookup categories,
    BasicDetailsProvider details,
    SpriteAddressProvider pictures,
    Inventory inventory,
    MilestoneManager milestones,
    GardenGridEntityListController garden,
    HiveManager hive,
    ExpeditionManager expeditions,
    OverworldManager overworld,
    ILocalisationProvider texts)
{
    private static readonly GuideDestination GARDEN = new(GuideScene.Garden);

    /// <inheritdoc cref="GuideTooltipSceneController.OpenMenuAsync"/>
    public GuideEntry Describe(ID itemID, bool isOnShow = false) => categories[itemID] switch
    {
        InventoryCategoryType.Currency or InventoryCategoryType.Item => DescribeItem(itemID),
        InventoryCategoryType.Flower => DescribePlant(itemID, isSecret: !isOnShow && pictures.HasStandIn(itemID)),
        InventoryCategoryType.ItemBundle or InventoryCategoryType.Recipe =>
            DescribeOther(itemID) with { Picture = pictures.GetItemAddress(itemID, true) },
        _ => DescribeOther(itemID),
    };

    /// <summary>Whether there would be nothing to see yet.</summary>
    public bool IsUndiscovered(GuideDestination? destination) => destination?.Place is { } place
        && (expeditions.ExpeditionSites.GetValueOrDefault(place) is { IsDiscovered: false }
            || (dataStore.Get<OverworldBuildingData>().Contains(new(place)) && !overworld.IsBuildingDiscovered(new(place))));

    private GuideEntry DescribeOther(ID itemID)
    {
        var item = details.Get(itemID);
        return new(texts.GetString(item.Name), Join(item.UseDescription, texts.GetString(item.GetDescription)));
    }

    private GuideEntry DescribePlant(ID itemID, bool isSecret) => new(
        texts.GetString(details.GetUndiscoveredName(itemID, isDiscovered: !isSecret)),
        texts.GetString(isSecret ? "UNKNOWN_PLANT_USE_DESCRIPTION" : "PLANT_USE_DESCRIPTION"),
        pictures.GetItemAddress(itemID, useDiscoveredState: isSecret));

    private GuideEntry DescribeItem(ID itemID)
    {
        var item = dataStore.Get<ItemData>().TryGet(itemID, out var found)
            ? found
            : throw new InvalidOperationException($"ItemData should for {itemID} should not be null.");
        var shown = details.Get(itemID);
        var home = HomeOf(item);
        var source = item.SourceIDs?.Select(id => SayHowToGet(id, item, home) ?? SayWhereToFind(id, home))
            .FirstOrDefault(s => s is not null);
        var destination = source is not null ? source.Destination
            : home?.Scene == GuideScene.Shop || (item.SourceIDs is not null && !IsUndiscovered(home)) ? home
            : null;
        return new(
            texts.GetString(item.Name),
            Join(shown.UseDescription, source?.Text ?? texts.GetString(shown.GetDescription)),
            pictures.GetItemAddress(itemID, true),
            destination is null ? null : IconOf(destination),
            destination is null || source is null ? null : IngredientsOf(source.ID),
            destination,
            source is not null && categories[source.ID] == InventoryCategoryType.Recipe);
    }

    /// <summary>Where the item's record says that it comes from. What exists only for an event has no place of its own.</summary>
    private static GuideDestination? HomeOf(ItemData item)
    {
        var place = item.IsEventTransientItem ? null : item.LocationID?.Value;
        return item.SceneID?.Value switch
        {
            "GARDEN" => GARDEN,
            "HIVE" => new(GuideScene.Hive, place),
            "HIVEWORKSHOP" => new(GuideScene.Hive, "STATION_RESEARCH"),
            "OVERWORLD" => new(GuideScene.Overworld, place),
            "SHOP" => new(GuideScene.Shop, place),
            _ => null,
        };
    }

    private Source? SayHowToGet(ID source, ItemData item, GuideDestination? home) => categories[source] switch
    {
        InventoryCategoryType.Flower => SayHowToGrow(source),
        InventoryCategoryType.ItemBundle when hive.HoneyProcessedItemBundleData.BundleID == source =>
            Say(source, "ITEM_002_GET", new(GuideScene.Hive, "HONEY")),
        InventoryCategoryType.ItemBundle when hive.ProcessedItemBundleDataList.Any(bundle => bundle.BundleID == source) =>
            Say(source, "GENERIC_BUNDLES_GET_DESCRIPTION", new(GuideScene.Hive, "MERGE")),
        InventoryCategoryType.Recipe when item is { LocationID: { } place, IsEventTransientItem: false } => item.SceneID?.Value switch
        {
            "HIVEWORKSHOP" => Say(source, "ITEM_CRAFT_IN_HIVE_GENERIC", home),
            "HIVE" when milestones.DiscoveredItems.Contains(source) => Say(source, "ITEM_CRAFT_IN_HIVE_GENERIC", home),
            "HIVE" => Say(source, "ITEM_DO_EXPEDITIONS_GENERIC", destination: null),
            "OVERWORLD" => SayWhereToCraft(source, place, home),
            _ => null,
        },
        _ => null,
    };

    private Source SayHowToGrow(ID plant)
    {
        if (pictures.HasStandIn(plant))
            return Say(plant, "GENERIC_DISCOVER_PLANT_DESCRIPTION", destination: null);
        if (garden.GetIsPlantPlanted(plant))
            return Say(plant, "GENERIC_GARDEN_HARVEST_GET_DESCRIPTION", GARDEN);
        if (inventory.HasAny(plant))
            return Say(plant, "GENERIC_GARDEN_PLANT_GET_DESCRIPTION", GARDEN);

        return dataStore.Get<FlowerData>().Get(plant).IsEventTransientCrop
            ? Say(plant, "GENERIC_GARDEN_PLANT_GET_DESCRIPTION", destination: null)
            : Say(plant, "GENERIC_GARDEN_BUY_GET_DESCRIPTION", new(GuideScene.Overworld, BuildingSceneLookup.GARDEN_STORE));
    }

    private Source? SayWhereToCraft(ID recipe, ID buildingID, GuideDestination? home) =>
        !dataStore.Get<OverworldBuildingData>().TryGet(buildingID, out var building) ? null
        : overworld.IsBuildingRebuilt(buildingID) ? Say(recipe, "GENERIC_BUILDING_GET_DESCRIPTION", home, building.Name)
        : overworld.IsBuildingDiscovered(buildingID) ? Say(recipe, "GENERIC_RUIN_GET_DESCRIPTION", home)
        : Say(recipe, "GENERIC_LOCKED_BUILDING_GET_DESCRIPTION", destination: null);

    private Source? SayWhereToFind(ID source, GuideDestination? home) =>
        home?.Place is not { } place || !dataStore.Get<SiteExpeditionData>().TryGet(new(place), out var site) ? null
        : !expeditions.ExpeditionSites.ContainsKey(place) ? Say(source, "GENERIC_LOCKED_SITE_GET_DESCRIPTION", destination: null)
        : Say(source, "GENERIC_SITE_GET_DESCRIPTION", IsUndiscovered(home) ? null : home, site.Name);

    private string IconOf(GuideDestination destination) => destination.Scene switch
    {
        GuideScene.Garden => "NavigationIcon_Garden",
        GuideScene.Hive => "NavigationIcon_Hive",
        GuideScene.Shop => "icon-shop",
        GuideScene.Overworld => (destination.Place is { } place ? PictureOf(new(place)) : null) ?? "icon-map",
    };

    /// <returns>None for a place on the map that the player doesn't know.</returns>
    private string? PictureOf(ID place)
    {
        if (expeditions.ExpeditionSites.TryGetValue(place.Value, out var site))
            return OverworldExpeditionSiteView.GetSpriteName(place, site.CurrentLevel);

        return !dataStore.Get<OverworldBuildingData>().Contains(place) || !overworld.IsBuildingDiscovered(place) ? null
            : overworld.IsBuildingRebuilt(place) ? place.Value
            : $"{place}_LOCKED";
    }

    private ReadOnlyItemCollection IngredientsOf(ID source) =>
        dataStore.Get<RecipeData>().TryGet(source, out var recipe) ? recipe.RequiredItems
        : categories[source] is InventoryCategoryType.ItemBundle or InventoryCategoryType.Flower ? new([new(source, 1)])
        : new([]);

    /// <param name="name">The key of a name that the sentence takes.</param>
    private Source Say(ID source, string key, GuideDestination? destination, string? name = null) =>
        new(source, texts.GetString(key).Replace("{0}", texts.GetString(name), StringComparison.Ordinal), destination);

    private string Join(string? useDescription, string howToGet) => $"{texts.GetString(useDescription)}\n{howToGet}".Trim();

    private sealed record Source(ID ID, string Text, GuideDestination? Destination);
}
