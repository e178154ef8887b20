using Amberlea.App;
using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Core;
using Amberlea.Cutscenes;
using Amberlea.Data;
using Amberlea.Dialogs;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.HUD;
using Amberlea.Items;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Amberlea.Shop;
using Engine;
using Gatewise.Managers;

namespace Amberlea.Bench;

internal enum World
{
    Garden,
    Hive,
    Map,
}

/// <summary>The real game in the window, at its end or as a player has kept it.</summary>
internal sealed class LateGame
{
    /// <summary>Long enough for a panel to come in, or for a stage to be set.</summary>
    private const double GLANCE = 0.7;

    private readonly BenchWindow _window;
    private readonly Container _game;
    private FullGarden? _garden;

    public LateGame(BenchWindow window)
    {
        _window = window;
        window.Until(() => window.Runtime.Scenes.Find<GameCoreSceneAssistant>() is not null);
        _game = window.Runtime.Scenes.Find<GameCoreSceneAssistant>()!.Object.Scene.Container;
        Get<ModalDialogController>().AddDialogStash(this);
        window.Until(() => Get<GardenSceneController>().IsLoaded && !IsCovered);
    }

    /// <summary>Takes the place of the player's own once it is asked for.</summary>
    public FullGarden Garden => _garden ??= new(_game);

    private bool IsCovered => Get<SceneTransitionSceneControllerBase>().IsLoadingOrLoaded;

    public T Get<T>()
        where T : class => _game.Resolve<T>();

    public List<FrameCost> Await(Task task)
    {
        var frames = _window.Until(() => task.IsCompleted);
        return task.IsCompletedSuccessfully ? frames : throw new InvalidOperationException("The game has refused a step.", task.Exception);
    }

    /// <summary>Opens and rebuilds all of the town, calls every bee, and fills the merge table to the last cell.</summary>
    public void Complete()
    {
        GiveOnce(Data<BeeData>().Select(bee => bee.ID));
        OpenTown();
        FillTable();
    }

    /// <returns>The seconds until the world was drawn behind the cover, which then fades.</returns>
    public double TravelTo(World world)
    {
        var change = world switch
        {
            World.Garden => Get<GardenSceneController>().SwitchToSceneAsync,
            World.Hive => Get<HiveSceneController>().SwitchToSceneAsync,
            World.Map => (Func<Task>)Get<OverworldSceneController>().SwitchToSceneAsync,
        };
        var seconds = Measures.Milliseconds(() => Await(change())) / 1000;
        _window.Until(() => !IsCovered);
        return seconds;
    }

    /// <summary>Brings as much of the world into sight as a player can.</summary>
    public void ShowWhole(World world)
    {
        switch (world)
        {
            case World.Garden:
                Garden.ShowWhole();
                Garden.SendBees();
                break;
            case World.Hive:
                Get<HiveManager>().EnterMergeMode(isEnteringMergeMode: true);
                break;
            case World.Map:
                var camera = Get<CameraController>();
                camera.AutoZoomSequence(camera.MaxZoom, duration: 0, Ease.Linear, "bench");
                break;
        }
    }

    /// <returns>The milliseconds of work in the longest frame between the start of a save and the server's answer.</returns>
    public double Save()
    {
        Task<bool> save = null!;
        var start = Measures.Milliseconds(() => save = Get<IPersistenceManager>().SaveGameAsync());
        var frames = Await(save);
        return save.Result ? Math.Max(start + frames[0].Work, frames.Max(frame => frame.Work)) : throw new IOException("The save failed.");
    }

    /// <summary>Goes through the houses, the panels that need no occasion, and the beginning of every cutscene of the book.</summary>
    public void OpenEverything()
    {
        TravelTo(World.Hive);
        var recipes = Get<WorkshopRecipeBookSceneController>();
        foreach (var station in Data<HiveStationData>())
            Glance(recipes.OpenMenuAsync(station.ID), recipes.CloseMenuAsync);

        TravelTo(World.Map);
        foreach (var list in _game.All<SceneController>().OfType<OWStatusSceneController>())
            Glance(list.OpenMenuAsync(), list.CloseMenuAsync);
        foreach (var board in Enum.GetValues<OrderBoardSceneController.OrderBoardType>())
            Glance(Get<OrderBoardSceneController>().OpenMenuAsync(board), Get<OrderBoardSceneController>().CloseMenuAsync);
        foreach (var house in _game.All<SceneController>().OfType<BuildingSceneController>())
        {
            Glance(house.SwitchToSceneAsync(), () =>
            {
                Get<ISceneControllerBackNavigator>().NavigateBack();
                _window.Until(() => Get<OverworldSceneController>().IsLoaded && !IsCovered);
                return Task.CompletedTask;
            });
        }

        TravelTo(World.Garden);
        Glance(Get<ShopPanelSceneController>().OpenMenuAsync(), Get<ShopPanelSceneController>().CloseMenuAsync);
        Glance(Get<CollectionUIContentSceneController>().OpenMenuAsync(), Get<CollectionUIContentSceneController>().CloseMenuAsync);
        Glance(Get<GardenPlacementMenuSceneController>().OpenMenuAsync(), Get<GardenPlacementMenuSceneController>().CloseMenuAsync);
        var cutscenes = Get<CutsceneSceneController>();
        foreach (var cutscene in Data<CutsceneCollectionData>().SelectMany(group => group.CutsceneList))
            Glance(cutscenes.StartCutsceneAsync(cutscene.CutsceneID.Value, displayAsOverlay: true), cutscenes.CloseCutsceneAsync);
    }

    private void Glance(Task opening, Func<Task> close)
    {
        Await(opening);
        _window.Play(GLANCE);
        Await(close());
    }

    private void OpenTown()
    {
        GiveOnce(Data<OverworldSectionData>().Select(quarter => quarter.UpgradeToken));
        Get<OverworldManager>().CheckUpgradeInventory();
        GiveOnce(Data<DiscoveryTokenData>().Select(token => token.ID));
        GiveOnce(Data<OverworldBuildingData>().Select(house => house.UpgradeTokenID).OfType<ID>());
        foreach (var house in Data<OverworldBuildingData>())
            Get<OverworldManager>().SetUpShopItemSpotsForBuilding(house.ID);
    }

    private void FillTable()
    {
        GiveOnce(HiveManager.MERGE_TABLE_UPGRADES.Union(HiveManager.HIVE_UPGRADES));
        var (table, kinds) = (Get<MergeGridController>(), Data<ItemData>().Where(item => item.MergeResultID is not null).ToList());
        foreach (var (i, cell) in table.GetAllEmptyCells().Index())
            table.SetItem(cell, kinds[i % kinds.Count].ID);
    }

    private void GiveOnce(IEnumerable<ID> tokens)
    {
        var inventory = Get<Inventory>();
        foreach (var token in tokens.Where(token => !inventory.HasAny(token)))
            inventory.AddAmount(token, 1);
    }

    private IEnumerable<T> Data<T>()
        where T : BaseData => Get<DataStore>().Get<T>().Items;
}
