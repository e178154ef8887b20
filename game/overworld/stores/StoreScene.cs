using System.Numerics;
using Amberlea.HUD;

namespace Amberlea.Overworld;

/// <summary>
/// A store from inside: one picture of a room with a shelf and a counter, and the goods on them. Places are pixels of that picture from its
/// middle, with y running down. They keep clear of the HUDs in the narrowest window.
/// </summary>
/// <param name="places">Where the store's spots stand, in the order of its record.</param>
public abstract class StoreScene(ID buildingID, ID tokenID, string room, params Vector2[] places) : SceneDescription
{
    protected const float SHELF = -30;
    protected const float COUNTER = 226;

    private const float PIXELS_PER_UNIT = 128;

    /// <summary>Shows 720 pixels of the room's height.</summary>
    private const float ZOOM = 0.469f;

    private static readonly Vector2 ROOM_SIZE = new(1760, 740);

    private WorldBounds _bounds = null!;
    private StoreItemSummary _summary = null!;

    public override void Build(Scene scene)
    {
        var assistant = scene.Add("Store").Add(new StoreSceneAssistant { BuildingID = buildingID, CameraStartingZoom = ZOOM });
        _bounds = scene.Add("Bounds").Add(new WorldBounds { Size = ROOM_SIZE / PIXELS_PER_UNIT });
        scene.Add("Room").Add(new SpriteRenderer { Picture = scene.Runtime.Pictures.Find(room), OrderInLayer = -1 });

        var spotIDs = scene.Container.Resolve<DataStore>().Get<OverworldBuildingData>().Get(buildingID).StoreItemSpots ?? [];
        var views = spotIDs.Zip(
            places, (id, at) => StoreItemView.Build(scene.Add(id.Value, new Vector3(at.X, -at.Y, 0) / PIXELS_PER_UNIT), id));

        var canvas = scene.AddCanvas("Canvas", CanvasOrder.SIDE_PANEL);
        var side = canvas.AddPanel("Side", HUDPlaces.RightPanel);
        _summary = StoreItemSummary.Build(side);
        if (buildingID == BuildingSceneLookup.GARDEN_STORE)
            GardenStoreOrderButton.Build(side, Layout.Bottom(330, 100));
        StoreHUDBits.Build(canvas, tokenID);
        assistant.Function = StoreFunctionGeneric.Build(canvas, [.. views], _summary);
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Instance(_bounds);
        bindings.Instance(new SceneAudioSettings { MusicTrack = "event:/Music/Store", AmbienceTrack = "event:/Ambience/House" });
        bindings.Bind<SceneAudioResolver>().AndInterfaces();
        bindings.Factory<StoreItemListElement.Factory>().From(_summary.Rows, StoreItemListElement.Build);
        ConfirmationButton.Install(bindings);
    }
}

[Scene("StoreGardenScene")]
public sealed class StoreGardenScene() : StoreScene(
    BuildingSceneLookup.GARDEN_STORE,
    StoreItemSpotListController.ITEM_TOKEN_GARDEN,
    "store-garden",
    new(-280, COUNTER), new(-50, COUNTER), new(180, COUNTER), new(65, SHELF), new(-165, SHELF));

[Scene("StoreDecorationScene")]
public sealed class StoreDecorationScene() : StoreScene(
    BuildingSceneLookup.DECORATION_STORE,
    StoreItemSpotListController.ITEM_TOKEN_DECORATION,
    "store-decoration",
    new(-200, COUNTER), new(100, COUNTER), new(-165, SHELF), new(65, SHELF));

[Scene("StoreCafeScene")]
public sealed class StoreCafeScene() : StoreScene(
    BuildingSceneLookup.CAFE,
    StoreItemSpotListController.ITEM_TOKEN_CAFE,
    "store-cafe",
    new(-280, COUNTER), new(-50, COUNTER), new(180, COUNTER));

/// <summary>Holds the camera still in a store, and has the goods on their shelves before the store is seen.</summary>
public sealed class StoreSceneAssistant : PlaceholderGameSceneAssistant
{
    [Inject] private readonly OverworldManager _overworldManager = null!;

    public required ID BuildingID { get; init; }

    public StoreFunctionGeneric Function { get; set; } = null!;

    public override async Task LoadCriticalAssets()
    {
        await Await(_overworldManager.InitialiseAsync());
        _overworldManager.SetUpShopItemSpotsForBuilding(BuildingID);
        Function.RefreshAllItems();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        CameraController.AddPlayerInputBlocker(this);
        ShowAllGoods();
        Observe(h => Object.Runtime.Screen.OnResized += h, h => Object.Runtime.Screen.OnResized -= h, ShowAllGoods);
    }

    protected override void OnDestroyed() => CameraController.RemovePlayerInputBlocker(this);

    /// <summary>Nobody can move the view, so every price is in it, whatever the window's shape. Beyond the room it's dark.</summary>
    private void ShowAllGoods()
    {
        const float WIDTH = 5.35f;
        var window = Object.Runtime.Screen.Size;
        var zoom = Math.Max(CameraStartingZoom, CameraController.ZoomToShow(WIDTH * window.Y / window.X));
        CameraController.Setup(CameraStartingBounds, CameraStartingPosition, zoom, CameraMaxZoomConstraint);
    }
}
