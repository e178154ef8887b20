using System.Numerics;
using Amberlea.Bees;
using Amberlea.Core;
using Amberlea.Data;
using Amberlea.Garden;
using Engine;

namespace Amberlea.Bench;

/// <summary>The garden of a player who has cleared it and filled it with plants of every sort and with ornaments.</summary>
internal sealed class FullGarden
{
    private const int NECTAR_IN_BOWL = 17;

    private static readonly Vector2 MIDDLE = new(0, 3.5f);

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
        ['a'] = "FLOWER_001",
        ['b'] = "FLOWER_002",
        ['c'] = "FLOWER_003",
        ['d'] = "FLOWER_004",
        ['u'] = "FLOWER_005",
        ['m'] = "FLOWER_007",
        ['l'] = "FLOWER_008",
        ['e'] = "FLOWER_009",
        ['i'] = "FLOWER_010",
        ['o'] = "FLOWER_011",
        ['r'] = "FLOWER_016",
        ['h'] = "FLOWER_024",
        ['s'] = "FLOWER_023",
        ['1'] = "FLOWER_101",
        ['5'] = "FLOWER_103",
        ['2'] = "FLOWER_104",
        ['7'] = "FLOWER_107",
        ['A'] = "TREE_001",
        ['P'] = "TREE_002",
        ['S'] = "DECORATION_001",
        ['T'] = "DECORATION_002",
        ['y'] = "DECORATION_003",
        ['L'] = "DECORATION_005",
        ['B'] = "DECORATION_006",
        ['w'] = "DECORATION_009",
        ['F'] = "DECORATION_013",
    };

    private readonly Container _game;
    private readonly GardenGridEntityListController _garden;

    public FullGarden(Container game)
    {
        _game = game;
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

        _game.Resolve<NectarCollectionController>().GiveNectarForTutorial(NECTAR_IN_BOWL);
    }

    /// <summary>Sows a seedling on every cell that is left, of each kind in turn.</summary>
    public void FillFreeCells()
    {
        var (cells, kinds) = (new List<Vector2Int>(), _game.Resolve<DataStore>().Get<FlowerData>().Items.ToList());
        kinds.RemoveAll(kind => kind.IsEventTransientCrop);
        _game.Resolve<Scenes>().Find<GardenGridEntityViewListController>()!.GetAvailablePlantingTiles(cells);
        foreach (var (i, cell) in cells.Index())
            Put(kinds[i % kinds.Count].ID, cell);
    }

    public void ShowWhole() =>
        _game.Resolve<CameraController>().AutoPanZoomSequence(MIDDLE, endZoom: 0.72f, duration: 0, Ease.Linear, "bench");

    public void SendBees()
    {
        var bees = _game.Resolve<BeeListController>();
        var work = _garden.AllPlants.Where(plant => plant is CropController { IsIdle: true, Model.IsAwaitingRewardCollection: false });
        var idle = bees.GardenerBees.Values.Where(bee => !bee.BeeModel.HasTask);
        foreach (var (bee, plant) in idle.Zip(work.DistinctBy(plant => plant.ItemID)))
        {
            plant.Interact();
            bees.AssignTask(bee, plant.EntityID);
        }
    }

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
}
