using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.HUD;
using Amberlea.Overworld;

namespace Amberlea.Tutorials;

/// <summary>Where the arrow points for the steps of the main tutorial, wherever the player has wandered. Asked after every frame.</summary>
public sealed class HelpArrowTargets(
    Inventory inventory,
    GardenGridEntityListController garden,
    NectarCollectionController nectarBowl,
    GardenSceneController gardenScene,
    HiveSceneController hiveScene,
    OverworldSceneController overworldScene,
    GardenPlacementMenuSceneController placementMenu,
    HiveSceneBackButtonHUDSceneController mergeTableBackButton)
{
    private static readonly ContextID TROWEL = GardenToolsHUDSceneAssistant.FLOWER_MODE_UI_BUTTON_CONTEXTID;

    private ReadOnlyInventoryItems? _seedlings;
    private (FlowerController Flower, ContextID Anchor)[] _flowers = [];

    private bool HasSeedlings => (_seedlings ??= inventory.GetItems(InventoryCategoryType.Flower)).Count > 0;

    private bool HasNoFlowers => garden.AllFlowerControllers.Count == 0;

    public ContextID? FlowerToTend() => YoungFlower(static flower => flower.CanInteract);

    public ContextID? FlowerWithReward() => YoungFlower(static flower => flower.Model.IsAwaitingRewardCollection);

    public ContextID? NectarBowl() => gardenScene.IsLoaded && nectarBowl.CurrentCollectedNectar >= 1 ? nectarBowl.NectarContextID : null;

    public ContextID? Trowel() => placementMenu.IsLoaded ? null : TROWEL;

    public ContextID? ToHive() => Travel(hiveScene, NavigationHUDSceneAssistant.HIVE_UI_BUTTON_CONTEXTID);

    public ContextID? ToOverworld() => Travel(overworldScene, NavigationHUDSceneAssistant.OVERWORLD_UI_BUTTON_CONTEXTID);

    public ContextID? ToGarden() => Travel(gardenScene, NavigationHUDSceneAssistant.GARDEN_UI_BUTTON_CONTEXTID);

    public ContextID? PlantVegetables() => ToGarden() ?? Trowel();

    public ContextID? NectarForHive() => ToGarden() ?? ((placementMenu.IsLoaded ? !HasSeedlings : HasNoFlowers) ? TROWEL : null);

    public ContextID? NectarForFog() => ToGarden() ?? ((HasSeedlings ? HasNoFlowers : placementMenu.IsLoaded) ? TROWEL : null);

    /// <summary>The edit menu and the merge table hide the travel buttons, so they have to be left first.</summary>
    private ContextID? Travel(SceneController destination, ContextID button) => destination.IsLoaded ? null
        : placementMenu.IsLoaded ? TROWEL
        : mergeTableBackButton.IsLoaded ? HiveSceneBackButtonHUDSceneAssistant.MERGEMODE_BACK_UI_BUTTON_CONTEXTID
        : button;

    private ContextID? YoungFlower(Func<FlowerController, bool> isWanted)
    {
        if (!gardenScene.IsLoaded)
            return null;

        // Flowers only ever come during these steps. The copy spares each frame an enumerator and a new anchor.
        if (_flowers.Length != garden.AllFlowerControllers.Count)
            _flowers = [.. garden.AllFlowerControllers.Values.Select(flower => (flower, new ContextID(flower.EntityID)))];

        foreach (var (flower, anchor) in _flowers)
        {
            if (flower is { CachedEntityIsOpenState: true, Stage: FlowerStage.Nurturing } && isWanted(flower))
                return anchor;
        }

        return null;
    }
}
