using System.Diagnostics;
using System.Numerics;
using Amberlea.App;
using Amberlea.Bees;
using Amberlea.Core;
using Amberlea.Data;
using Amberlea.Desktop;
using Amberlea.Dialogs;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Items;
using Engine;

namespace Amberlea.Bench;

/// <summary>The real game of a player who has cleared her garden and filled it with plants of every sort and with ornaments.</summary>
internal sealed class FullGarden : IDisposable
{
    private const string LEVEL = "20";
    private const int NECTAR_IN_BOWL = 17;
    private const double FRAME = 1 / 60.0;
    private const int LONGEST_WAIT = 6000;

    private static readonly Vector2 MIDDLE = new(0, 3.3f);

    /// <summary>
    /// From above, the hive's corner last in the first row. A large thing stands by its lower left cell and covers the "+".
    /// </summary>
    private static readonly string[] PLAN =
    [
        "++.dddb..###",
        "A+.dbbbL.###",
        "h..mmaa..###",
        "S..........#",
        ".22.oooo....",
        ".22.eeee..++",
        ".55.llll..F+",
        ".55.iiii...r",
        ".........y.r",
        "...111.7..++",
        "Lu.111.7.wP+",
        "ac.....B+.Ts",
    ];

    private static readonly Dictionary<char, string> ITEMS = new()
    {
        ['a'] = "FLOWER_001", ['b'] = "FLOWER_002", ['c'] = "FLOWER_003", ['d'] = "FLOWER_004", ['u'] = "FLOWER_005", ['m'] = "FLOWER_007",
        ['l'] = "FLOWER_008", ['e'] = "FLOWER_009", ['i'] = "FLOWER_010", ['o'] = "FLOWER_011", ['r'] = "FLOWER_016",
        ['h'] = "FLOWER_024", ['s'] = "FLOWER_023",
        ['1'] = "FLOWER_101", ['5'] = "FLOWER_103", ['2'] = "FLOWER_104", ['7'] = "FLOWER_107",
        ['A'] = "TREE_001", ['P'] = "TREE_002",
        ['S'] = "DECORATION_001", ['T'] = "DECORATION_002", ['y'] = "DECORATION_003", ['L'] = "DECORATION_005", ['B'] = "DECORATION_006",
        ['w'] = "DECORATION_009", ['F'] = "DECORATION_013",
    };

    private readonly Runtime _runtime;
    private readonly Start _start;
    private readonly Container _game;
    private readonly GardenGridEntityListController _garden;

    public FullGarden(Runtime runtime)
    {
        _runtime = runtime;
        _start = new(runtime, Options.Read(["--scene", "GardenScene", "--level", LEVEL]), BuildSettings.Read());
        Until(() => runtime.Scenes.Find<GameCoreSceneAssistant>() is not null);
        _game = runtime.Scenes.Find<GameCoreSceneAssistant>()!.Object.Scene.Container;
        _game.Resolve<ModalDialogController>().AddDialogStash(this);
        Until(() => _start.IsOpen);

        foreach (var bee in _game.Resolve<DataStore>().Get<BeeData>().Items.Where(bee => bee.Job == BeeJob.Gardener))
            _game.Resolve<Inventory>().AddAmount(bee.ID, 1);

        _garden = _game.Resolve<GardenGridEntityListController>();
        foreach (var entity in _garden.AllEntities.ToList())
        {
            _garden.RegisterModifiedTile(entity.GridPosition);
            _garden.Destroy(entity.EntityID);
        }

        foreach (var (row, line) in PLAN.Index())
        {
            foreach (var (x, mark) in line.Index().Where(cell => ITEMS.ContainsKey(cell.Item)))
                Grow(Put(new(ITEMS[mark]), new(x, PLAN.Length - 1 - row)) as PlantController);
        }
    }

    /// <summary>Arranges the moment for a picture: all of the garden in sight, and the bees at their work.</summary>
    public void Pose()
    {
        ShowWhole();
        _game.Resolve<NectarCollectionController>().GiveNectarForTutorial(NECTAR_IN_BOWL);
        Play(seconds: 8);
        SendBees();
        Play(seconds: 4);
    }

    /// <summary>Sows a seedling on every cell that is left, of each kind in turn.</summary>
    public void FillFreeCells()
    {
        var (cells, kinds) = (new List<Vector2Int>(), _game.Resolve<DataStore>().Get<FlowerData>().Items.ToList());
        kinds.RemoveAll(kind => kind.IsEventTransientCrop);
        _runtime.Scenes.Find<GardenGridEntityViewListController>()!.GetAvailablePlantingTiles(cells);
        foreach (var (i, cell) in cells.Index())
            Put(kinds[i % kinds.Count].ID, cell);
        Play(seconds: 8);
    }

    public void ShowWhole() =>
        _game.Resolve<CameraController>().AutoPanZoomSequence(MIDDLE, endZoom: 0.785f, duration: 0, Ease.Linear, "bench");

    public void SendBees()
    {
        var bees = _game.Resolve<BeeListController>();
        var work = _garden.AllPlants.Where(plant => plant is CropController { IsIdle: true, Model.IsAwaitingRewardCollection: false });
        foreach (var (bee,
            plant) in bees.GardenerBees.Values.Where(bee => !bee.BeeModel.HasTask).Zip(work.DistinctBy(plant => plant.ItemID)))
        {
            plant.Interact();
            bees.AssignTask(bee, plant.EntityID);
        }
    }

    /// <returns>The seconds for which the garden loads behind its cover, on the way back from the hive.</returns>
    public double MeasureLoad()
    {
        var (garden, watch) = (_game.Resolve<GardenSceneController>(), new Stopwatch());
        Await(_game.Resolve<HiveSceneController>().SwitchToSceneAsync());
        garden.OnSceneLoadStarted += watch.Start;
        garden.OnSceneLoaded += watch.Stop;
        Await(garden.SwitchToSceneAsync());
        garden.OnSceneLoadStarted -= watch.Start;
        garden.OnSceneLoaded -= watch.Stop;
        return watch.Elapsed.TotalSeconds;

        void Await(Task change)
        {
            Until(() => change.IsCompletedSuccessfully);
            Play(seconds: 2);
        }
    }

    public void Dispose() => _start.Dispose();

    /// <summary>Brings a plant to its last stage.</summary>
    private static void Grow(PlantController? plant)
    {
        while (plant is not null && plant.Model.CurrentStageIndex < plant.SequenceModel.LastElementIndex)
            plant.SequenceModel.CountSingleInteraction();
    }

    private GridEntityController Put(ID item, Vector2Int cell)
    {
        var data = _game.Resolve<DataStore>();
        _garden.MarkEntityAsDiscovered(item, entityUniqueID: null);
        if (data.Get<DecorationData>().Contains(item))
            return _game.Resolve<DecorationController.NewFactory>().Create(item, cell, RotationDirection.LEFT);

        return (data.Get<FlowerData>().TryGet(item, out var plant) ? plant.Group : FlowerGroup.UNKNOWN) switch
        {
            FlowerGroup.FLOWER => _game.Resolve<FlowerController.NewFactory>().Create(item, cell),
            FlowerGroup.CROP => _game.Resolve<CropController.NewFactory>().Create(item, cell),
            FlowerGroup.SHRUB => _game.Resolve<ShrubController.NewFactory>().Create(item, cell),
            FlowerGroup.UNKNOWN => _game.Resolve<TreeController.NewFactory>().Create(item, cell),
        };
    }

    private void Play(double seconds)
    {
        for (var frame = 0; frame < seconds / FRAME; frame++)
            _runtime.Frame(FRAME);
    }

    private void Until(Func<bool> condition)
    {
        for (var frames = 0; !condition(); frames++)
        {
            if (frames > LONGEST_WAIT)
                throw new TimeoutException($"The game is stuck at {string.Join(", ", _runtime.Scenes.Loaded)}.");

            _start.Step();
            _runtime.Frame(FRAME);
            if (_runtime.Context.HasOutsideWork)
                Thread.Sleep(millisecondsTimeout: 5);
        }
    }
}
