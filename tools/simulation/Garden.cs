using Amberlea.Bees;
using Amberlea.Garden;
using Amberlea.Items;

namespace Amberlea.Simulation;

/// <summary>Plants, obstacles and the nectar bowl.</summary>
internal sealed class Garden
{
    private const int VISIT_SECONDS = 7;
    private const int CLEARING_SECONDS = 10;
    private const double WEED_SECONDS = 5400;

    /// <summary>The two old trees stand behind the brambles: they can be reached when so few obstacles are left.</summary>
    private static readonly Dictionary<int, string> TREES_BEHIND = new() { [50] = "TREE_001", [35] = "TREE_002" };

    private readonly Player _player;
    private readonly List<Plant> _plants = [];
    private readonly List<MineData> _obstacles;
    private readonly Counter _clearing = [];
    private int _freeCells;
    private int _bowl;
    private double _lastGathered;
    private double _nextWeed;

    public Garden(Player player)
    {
        _player = player;
        _lastGathered = player.Now;

        // What one tool clears goes first.
        _obstacles = [.. player.Design.ObstaclesAtStart.Select(o => player.Design.Obstacles[o]).OrderBy(o => o.NumHarvests).ThenByDescending(o => o.MineType == MineType.Overgrowth).ThenByDescending(o => o.MineType)];
        _freeCells = player.Design.OpenCells - _obstacles.Sum(CellsOf) - 8; // the trees stand on eight
    }

    public int ObstaclesLeft => _obstacles.Count;
    public int PlantCount => _plants.Count;
    public int GrownPlants => _plants.Count(p => p.IsGrown);
    public int FreeCells => _freeCells;

    private double NectarPerMinute => _player.Bees.Values.Where(b => b.Job == BeeJob.Gardener).Sum(b => 2 + (.25 * (b.Rank - 1)));
    private int BowlSize => 25 + (15 * _player.Things.Count(t => t.Key.StartsWith("UPGRADE_NECTAR", StringComparison.Ordinal) && t.Value > 0));

    /// <summary>How many there are of each flower.</summary>
    public Counter Flowers()
    {
        var flowers = new Counter();
        foreach (var plant in _plants.Where(p => p.Group == FlowerGroup.FLOWER))
            flowers[plant.ID]++;
        return flowers;
    }

    /// <summary>Something that stands in the garden without having been planted.</summary>
    public void Add(string id) => _plants.Add(new(id, _player.Design.Plants.GetValueOrDefault(id), _player.Design.Trees.GetValueOrDefault(id)) { ReadyAt = _player.Now });

    public int Tend()
    {
        var acts = _plants.ToList().Count(Collect);
        foreach (var bee in _player.FreeBees(BeeJob.Gardener).ToList())
        {
            if (SendToPlant(bee) || SendToObstacle(bee))
                acts++;
        }

        if (_player.Level >= 2)
            acts += PlantSeedlings();
        return acts + EmptyBowl();
    }

    public int Weed()
    {
        if (_nextWeed > _player.Now)
            return 0;

        _nextWeed = _player.Now + WEED_SECONDS;
        _player.Give("ITEM_NECTAR", 2);
        var gardeners = _player.Bees.Values.Where(b => b.Job == BeeJob.Gardener).ToList();
        _player.Credit(gardeners.Find(b => b.Chores.Any(c => c.ChoreID == "CLEAR_WEED")) ?? gardeners[0], 1, "CLEAR_WEED");
        return 1;
    }

    public void Decorate()
    {
        foreach (var decoration in _player.Design.Decorations.Keys.Where(_player.Has).Where(_ => _freeCells > 14))
        {
            _player.Things[decoration]--;
            _freeCells--;
        }
    }

    private int CellsOf(MineData obstacle) => _player.Design.CellsOf[obstacle.FootprintID];

    private bool Collect(Plant plant)
    {
        if (plant.Work is { } work && plant.ReadyAt <= _player.Now)
        {
            plant.Work = null;
            var kind = $"{work.Kind}_{plant.GroupName}";
            _player.Give("ITEM_XP");
            _player.Credit(work.Bee, 1, kind, $"{kind}_{plant.Rarity.ToString().ToUpperInvariant()}", $"{kind}_{plant.ID}");
            if (plant.Tree is { } tree)
                Grow(plant, tree);
            else
                Finish(plant, plant.Flower!, work.Kind);
            return true;
        }

        if (plant is not { IsGrown: true, Group: FlowerGroup.FLOWER, Work: null } || plant.SprigAt > _player.Now)
            return false;

        _player.Give(plant.Flower!.ClippingID!);
        plant.SprigAt = _player.Now + Player.DAY;
        return true;
    }

    private void Grow(Plant plant, TreeData tree)
    {
        var stage = tree.Stages[plant.Stage];
        plant.Visits++;
        if (stage.NumFruit > 0)
            _player.Give(tree.FruitReward, stage.NumFruit);
        if (stage.NurtureSteps > 0 && plant.Visits >= stage.NurtureSteps)
            (plant.Stage, plant.Visits) = (plant.Stage + 1, 0);
    }

    private void Finish(Plant plant, FlowerData kind, string work)
    {
        switch (work)
        {
            case "NURTURE" when ++plant.Visits >= kind.NurtureSteps:
                plant.IsGrown = true;
                plant.SprigAt = _player.Now + Player.DAY;
                plant.HarvestsLeft = kind.NumHarvests;
                _player.LookAt(plant.ID);
                break;
            case "HARVEST":
                _player.Give(kind.ItemPerHarvest!);
                if (kind.Group != FlowerGroup.CROP)
                    break;

                // A harvest leaves a seed of the next rarity, the best ones a drop of amber.
                _player.Give(kind.Rarity == RarityType.Legendary ? "ITEM_HC" : $"ITEM_FLOWER_{(kind.Rarity + 1).ToString().ToUpperInvariant()}a");
                if (--plant.HarvestsLeft == 0)
                {
                    _plants.Remove(plant);
                    _freeCells++;
                }

                break;
            case "REFRESH":
                (plant.Nectar, plant.TiredUntil) = (kind.NectarCapacity, 0);
                break;
        }
    }

    private bool SendToPlant(WorkingBee bee)
    {
        foreach (var plant in _plants.Where(p => p.Work is null && p.ReadyAt <= _player.Now).OrderBy(p => p.Group == FlowerGroup.CROP ? 0 : p.Tree is null ? 1 : 2))
        {
            if (WorkAt(plant) is not var (kind, rest))
                continue;

            plant.Work = (kind, bee);
            plant.ReadyAt = _player.Now + VISIT_SECONDS + rest;
            bee.BusyUntil = _player.Now + VISIT_SECONDS;
            return true;
        }

        return false;
    }

    private (string Kind, int Cooldown)? WorkAt(Plant plant)
    {
        if (plant.Tree is { } tree)
            return (plant.Stage > 1 ? "HARVEST" : "NURTURE", tree.Stages[plant.Stage].NurtureCooldown);

        var kind = plant.Flower!;
        if (!plant.IsGrown)
            return ("NURTURE", _player.Level < 4 ? 3 : kind.NurtureCooldown);
        if (kind.Group != FlowerGroup.FLOWER)
            return ("HARVEST", kind.Group == FlowerGroup.SHRUB ? kind.HarvestCooldown : 0);
        if (plant.Nectar > 0 || plant.TiredUntil <= _player.Now + 300 || !_player.Has("ITEM_001"))
            return null;

        _player.Things["ITEM_001"]--;
        return ("REFRESH", 0);
    }

    private bool SendToObstacle(WorkingBee bee)
    {
        if (_player.Level < 4 || _obstacles.Find(o => _player.HasAll(o.HarvestCost)) is not { } obstacle)
            return false;

        _player.Pay(obstacle.HarvestCost);
        _player.Today.Tools++;
        bee.BusyUntil = _player.Now + CLEARING_SECONDS;
        _player.Give(obstacle.HarvestReward);
        _player.Credit(bee, 1, "CLEAR_MINE", $"CLEAR_MINE_{obstacle.MineType.ToString().ToUpperInvariant()}");
        if (++_clearing[obstacle.ID] % obstacle.NumHarvests != 0)
            return true;

        _obstacles.Remove(obstacle);
        _freeCells += CellsOf(obstacle);
        if (TREES_BEHIND.TryGetValue(_obstacles.Count, out var tree))
            Add(tree);
        return true;
    }

    private int PlantSeedlings()
    {
        var acts = 0;
        foreach (var seedling in _player.Things.Keys.Where(_player.Design.Plants.ContainsKey).OrderBy(p => _player.Design.Plants[p].Group == FlowerGroup.CROP).ToList())
        {
            for (; _player.Has(seedling) && _freeCells > 3; acts++)
            {
                _player.Things[seedling]--;
                _freeCells--;
                Add(seedling);
            }
        }

        Decorate();
        return acts;
    }

    private int EmptyBowl()
    {
        Gather();
        var worthIt = _player.Level < 4 ? 1 : _player.Things["ITEM_NECTAR"] < 10 ? 3 : 8;
        if (_bowl < worthIt)
            return 0;

        _player.Give("ITEM_NECTAR", _bowl);
        _bowl = 0;
        _lastGathered = _player.Now;
        return 1;
    }

    /// <summary>Brings the bowl up to now: the gardeners empty one flower after the other, and empty flowers rest.</summary>
    private void Gather()
    {
        var secondsPerDrop = 60 / NectarPerMinute;
        var drops = (int)((_player.Now - _lastGathered) / secondsPerDrop);
        var flowers = _plants.Where(p => p is { IsGrown: true, Group: FlowerGroup.FLOWER }).ToList();
        foreach (var flower in flowers.Where(f => f.Nectar < 1 && f.TiredUntil <= _player.Now))
            flower.Nectar = flower.Flower!.NectarCapacity;

        for (var i = 1; i <= drops && _bowl < BowlSize && flowers.Find(f => f.Nectar > 0) is { } flower; i++)
        {
            _bowl++;
            if (--flower.Nectar > 0)
                continue;

            var rest = flower.Flower!.HarvestCooldown - ((drops - i) * secondsPerDrop);
            if (rest <= 0)
                flower.Nectar = flower.Flower.NectarCapacity;
            else
                flower.TiredUntil = _player.Now + rest;
        }

        if (drops > 0)
            _lastGathered = _player.Now;
    }

    private sealed class Plant(string id, FlowerData? flower, TreeData? tree)
    {
        public string ID => id;
        public FlowerData? Flower => flower;
        public TreeData? Tree => tree;
        public FlowerGroup Group => flower?.Group ?? FlowerGroup.UNKNOWN;
        public string GroupName => tree is null ? Group.ToString() : "TREE";
        public RarityType Rarity => flower?.Rarity ?? RarityType.Legendary;
        public bool IsGrown { get; set; }
        public int Visits { get; set; }
        public int Stage { get; set; }
        public double ReadyAt { get; set; }
        public (string Kind, WorkingBee Bee)? Work { get; set; }
        public int HarvestsLeft { get; set; }
        public int Nectar { get; set; } = flower?.NectarCapacity ?? 0;
        public double TiredUntil { get; set; }
        public double SprigAt { get; set; }
    }
}
