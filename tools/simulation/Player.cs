using Amberlea.Bees;
using Amberlea.Items;

namespace Amberlea.Simulation;

/// <summary>One bee and what she is busy with.</summary>
internal sealed class WorkingBee(BeeData bee)
{
    public string ID => bee.ID;
    public BeeJob Job => bee.Job;
    public int Rank { get; set; } = 1;
    public double BusyUntil { get; set; }
    public Counter Work { get; } = [];
    public HashSet<string> DoneChores { get; } = [];
    public IReadOnlyList<BeeChoreData> Chores => bee.Levels[Rank - 1].BeeChoreDataList;
}

/// <summary>
/// A typical player with ordinary luck: she comes at her hours, does whatever there is to do and takes no parcels.
/// Everything that she owns is here; the garden, the hive and the town are her places.
/// </summary>
internal sealed class Player
{
    public const double DAY = 86400;

    private const int CHORE_DUST = 5;
    private const int FIRST_LOOK_DUST = 5;

    private readonly HashSet<string> _lookedAt = [];
    private readonly List<(Func<bool> IsDue, string Item, Func<int> Amount)> _guideGifts;

    public Player(Design design, int seed)
    {
        (Design, Luck) = (design, new Random(seed));
        Journal = new() { Begin = Now };
        Garden = new(this);
        Hive = new(this);
        Town = new(this);
        Neighbours = new(this);
        Things["ITEM_HC"] = 20;
        Give("BEE_GARDENER_01");
        Garden.Add("FLOWER_003");
        _guideGifts =
        [
            (() => Level >= 1, "ITEM_XP", () => 2),
            (() => Garden.GrownPlants >= 2, "ITEM_XP", () => 7),
            (() => Has("UPGRADE_HIVE_001"), "FLOWER_101", () => 1),
            (() => Has("UPGRADE_HIVE_001") && Level == 3 && Garden.PlantCount > 3, "ITEM_XP", () => Math.Max(1, 17 - Things["ITEM_XP"])),
        ];
    }

    public Design Design { get; }
    public Random Luck { get; }
    public Journal Journal { get; }
    public Garden Garden { get; }
    public Hive Hive { get; }
    public Town Town { get; }
    public Neighbours Neighbours { get; }

    /// <summary>Seconds since the midnight before the first visit.</summary>
    public double Now { get; set; } = 18 * 3600;

    public int Level { get; private set; }
    public Counter Things { get; } = [];
    public Dictionary<string, WorkingBee> Bees { get; } = [];
    public DayEntry Today => Journal.Day(Now);

    public bool Has(string item) => Things[item] > 0;

    public bool HasAll(IEnumerable<ItemAmount>? cost) => cost?.All(c => Things[c.ItemID] >= c.Amount) ?? true;

    public void Pay(IEnumerable<ItemAmount>? cost)
    {
        foreach (var (item, amount) in (cost ?? []).Select(c => (c.ItemID.Value, c.Amount)))
        {
            Things[item] -= amount;
            Today.Spent[item] += amount;
            if (Things[item] < 0)
                throw new InvalidOperationException($"The player paid {item} that she didn't have.");
        }
    }

    public void Give(IEnumerable<ItemAmount>? items)
    {
        foreach (var item in items ?? [])
            Give(item.ItemID, item.Amount);
    }

    public void Give(ItemAmount item) => Give(item.ItemID, item.Amount);

    public void Give(string item, int amount = 1)
    {
        if (Design.CanMerge(item))
        {
            Hive.Store([(item, amount)]);
            return;
        }

        if (Design.Bundles.TryGetValue(item, out var bundle))
        {
            for (var i = 0; i < amount; i++)
                Hive.Store(Hive.Unpack(bundle));
            return;
        }

        Things[item] += amount;
        Today.Gained[item] += amount;
        if (Design.Bees.TryGetValue(item, out var bee) && Bees.TryAdd(item, new(bee)))
            LookAt(item);
        if (item == "ITEM_XP")
            RiseInLevel();
    }

    /// <summary>The first look at a page of the collection book is worth some star dust.</summary>
    public void LookAt(string thing)
    {
        if (_lookedAt.Add(thing) && Level >= 4)
            Give("ITEM_XP", FIRST_LOOK_DUST);
    }

    public bool Knows(string thing) => _lookedAt.Contains(thing);

    /// <summary>Counts work for a bee's chores; with all of them done she rises in rank.</summary>
    public void Credit(WorkingBee bee, int amount, params IEnumerable<string> kinds)
    {
        foreach (var kind in kinds)
            bee.Work[kind] += amount;

        var chores = bee.Chores;
        foreach (var chore in chores)
        {
            var kind = chore.DetailArg is null ? chore.ChoreID.Value : $"{chore.ChoreID}_{chore.DetailArg}";
            if (bee.Work[kind] >= chore.Target && bee.DoneChores.Add(kind))
                Give("ITEM_XP", CHORE_DUST);
        }

        if (chores.Count == 0 || bee.DoneChores.Count < chores.Count)
            return;

        bee.Rank++;
        bee.Work.Clear();
        bee.DoneChores.Clear();
    }

    public IEnumerable<WorkingBee> FreeBees(BeeJob job) => Bees.Values.Where(b => b.Job == job && b.BusyUntil <= Now);

    /// <summary>Plays whenever it is time, until the story and the levels are at their end.</summary>
    public Player Play(Rhythm rhythm)
    {
        for (var day = 0; day < rhythm.Days; day++)
        {
            foreach (var (hour, minutes) in day == 0 ? Rhythm.FIRST_DAY : rhythm.Visits)
            {
                Now = Math.Max(Now, (day * DAY) + (hour * 3600));
                Visit(minutes);
                if (Level >= Design.Levels.Count - 1 && Town.HasFinishedStory)
                    return this;
            }
        }

        return this;
    }

    private void RiseInLevel()
    {
        while (Things["ITEM_XP"] >= Design.Levels[Level].XPToLevelUp)
        {
            Things["ITEM_XP"] -= Design.Levels[Level].XPToLevelUp;
            Level++;
            Journal.Levels.Add(new(Now, Things["ITEM_NECTAR"], Things["ITEM_HC"], Garden.PlantCount, Town.StoriesDone));
            Journal.Note(Now, $"level {Level}");
            if (Level == 1)
                Town.Begin("C_CLEARFOG_E001");
            Give(Design.Levels[Level].RewardItems);
        }
    }

    private void Visit(int minutes)
    {
        var (begin, end) = (Now, Now + (minutes * 60));
        var (acts, idle) = (0, 0);
        while (Now < end && idle < 100)
        {
            Journal.EverHeld.UnionWith(Things.Where(t => t.Value > 0).Select(t => t.Key));
            Hive.Plan();
            var done = Garden.Tend();
            if ((int)(Now - begin) % 60 < 10)
                done += LookAround();

            acts += done;
            idle = done == 0 ? idle + 10 : 0;
            Now += 10;
        }

        Journal.Day(begin).Acts += acts;
        Journal.Day(begin).Seconds += Now - begin;
        Journal.NoteVisit(acts);
    }

    /// <summary>Once a minute she leaves the garden and looks into the other places.</summary>
    private int LookAround()
    {
        var acts = 0;
        if (Level >= 3 || Has("BEE_CRAFTER_01"))
            acts += Hive.Work();
        if (Level >= 4)
            acts += Town.Visit() + Neighbours.Visit();
        if (Level >= 3)
            acts += Neighbours.VisitGuest();
        if (Level >= 5)
            acts += Garden.Weed();
        if (Level < 4)
            FollowGuide();
        Neighbours.Shop();
        return acts;
    }

    /// <summary>The first guided tour hands out what its next step needs.</summary>
    private void FollowGuide()
    {
        if (_guideGifts.Count == 0 || !_guideGifts[0].IsDue())
            return;

        var (_, item, amount) = _guideGifts[0];
        _guideGifts.RemoveAt(0);
        Give(item, amount());
    }
}

/// <summary>When and how long somebody plays.</summary>
internal sealed record Rhythm(string Name, int Days, IReadOnlyList<(double Hour, int Minutes)> Visits, double EarliestEnd, double LatestEnd)
{
    public static readonly IReadOnlyList<(double Hour, int Minutes)> FIRST_DAY = [(18, 35), (21.5, 10)];

    public static readonly Rhythm CALM = new("four short visits a day", 30, [(8, 8), (12.5, 8), (18, 10), (21.5, 10)], 14, 21);
    public static readonly Rhythm EVENING = new("two visits a day", 60, [(7.5, 6), (20, 28)], 21, 45);
}
