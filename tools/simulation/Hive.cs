using Amberlea.Data;
using Amberlea.Garden;
using Amberlea.Items;
using Amberlea.Recipes;

namespace Amberlea.Simulation;

/// <summary>The merge table and the workshop.</summary>
internal sealed class Hive(Player player)
{
    private const double HONEY_SECONDS = 3600;
    private const double SEED_SECONDS = 7200;
    private const string RESEARCH = "RECIPEGROUP_RESEARCH";
    private const string TOOLS = "RECIPEGROUP_MINECLEARING";

    /// <summary>She buys the missing pieces of one recipe a day, if they cost no more than this.</summary>
    private const int TREAT = 15;

    private readonly Counter _table = [];
    private readonly List<List<(string Item, int Amount)>> _stored = [];
    private readonly HashSet<string> _wantedChains = [];
    private double _nextHoney;
    private double _nextSeeds;
    private int _lastTreat = -1;

    /// <summary>What the open tasks ask for, down to the last ingredient.</summary>
    public Counter Needed { get; } = [];

    /// <summary>The part of it that is made only to be given away.</summary>
    public Counter Presents { get; } = [];

    private Design Design => player.Design;

    private int Room => Design.MergeTable.ExpansionGroups.Where(s => player.Has(s.Key)).Sum(s => s.Value.Count) - _table.Values.Sum();

    public void Store(List<(string Item, int Amount)> things) => _stored.Add(things);

    /// <summary>One entry of each selection, and now and then a part for a tool.</summary>
    public List<(string Item, int Amount)> Unpack(ItemBundleData bundle)
    {
        var contents = new[] { bundle.ItemSelection1, bundle.ItemSelection2, bundle.ItemSelection3 }
            .Where(s => s?.Count > 0).Select(s => player.Luck.Pick(s!)).Select(i => (i.ItemID.Value, i.Amount)).ToList();
        if (player.Luck.NextDouble() > .4 || player.Today.ToolParts > 9)
            return contents;

        player.Today.ToolParts++;
        contents.Add((player.Luck.NextDouble() switch { <= .65 => "ITEM_030", <= .7 => "ITEM_031", <= .95 => "ITEM_032", _ => "ITEM_033" }, 1));
        return contents;
    }

    public void Plan()
    {
        Needed.Clear();
        Presents.Clear();
        _wantedChains.Clear();
        _wantedChains.Add(Design.ChainOf("ITEM_002b"));

        var todo = new Stack<(string Item, int Amount)>(player.Town.OpenCosts()
            .Concat(Design.Recipes.Values.Where(r => GroupOf(r) == RESEARCH && player.Has(r.ID)).SelectMany(r => r.RequiredItems))
            .Select(i => (i.ItemID.Value, i.Amount)));
        foreach (var recipe in player.Neighbours.Wishes().Select(RecipeFor).OfType<RecipeData>())
        {
            todo.Push((recipe.ResultID, 1));
            Presents[recipe.ResultID]++;
        }

        while (todo.TryPop(out var next))
        {
            var (item, amount) = next;
            Needed[item] += amount;
            var missing = Needed[item] - player.Things[item];
            if (missing <= 0)
                continue;

            if (Design.Recipes.Values.FirstOrDefault(r => r.ResultID == item && player.Has(r.ID) && GroupOf(r) != RESEARCH) is { } recipe)
            {
                foreach (var part in recipe.RequiredItems)
                    todo.Push((part.ItemID, part.Amount * Math.Min(amount, missing)));
            }

            _wantedChains.Add(Design.ChainOf(item));
        }
    }

    public int Work()
    {
        var acts = player.Has("UPGRADE_HIVE_001") ? OpenBundles() : 0;
        var pages = OpenPages();
        foreach (var recipe in Design.Recipes.Values.Where(r => pages.Contains(GroupOf(r)) && player.Has(r.ID)).OrderBy(r => GroupOf(r) != RESEARCH).ToList())
        {
            while (player.HasAll(recipe.RequiredItems) && player.Has(recipe.ID) && IsWorthIt(recipe))
            {
                Craft(recipe);
                acts++;
            }
        }

        return acts + Treat(pages);
    }

    private string GroupOf(RecipeData recipe) => Design.GroupOf[recipe.ID];

    /// <summary>What could answer a wish that nothing in the inventory answers.</summary>
    private RecipeData? RecipeFor(string wish) => Design.Recipes.Values.FirstOrDefault(r => player.Has(r.ID) && Design.Items.TryGetValue(r.ResultID, out var made) && Neighbours.Answers(made, wish));

    private int OpenBundles()
    {
        var acts = 0;
        if (_nextHoney <= player.Now && Room >= 10)
        {
            Put(Unpack(Design.Bundles["BUNDLE_HONEY"]));
            _nextHoney = player.Now + HONEY_SECONDS;
            acts++;
        }

        if (_nextSeeds <= player.Now && Room >= 8)
        {
            Put(Unpack(Design.Bundles[player.Level < 4 ? "BUNDLE_SEEDS_TUTORIAL" : "BUNDLE_SEEDS"]));
            _nextSeeds = player.Now + SEED_SECONDS;
            acts++;
        }

        acts += Merge();
        while (_stored.Count > 0 && Room >= 9)
        {
            if (Put(_stored[0]))
                _stored.RemoveAt(0);
            acts += 1 + Merge();
        }

        return acts;
    }

    /// <returns>False when something did not fit; it stays in the bundle.</returns>
    private bool Put(List<(string Item, int Amount)> bundle)
    {
        while (bundle.Count > 0)
        {
            var (item, amount) = bundle[0];
            bundle.RemoveAt(0);
            if (!Design.CanMerge(item))
            {
                player.Things[item] += amount;
                continue;
            }

            var fits = Math.Min(amount, Room);
            _table[item] += fits;
            if (fits == amount)
                continue;

            bundle.Add((item, amount - fits));
            return false;
        }

        return true;
    }

    /// <summary>Fives whenever they are there; threes when something is wanted or the table fills up.</summary>
    private int Merge()
    {
        var merges = 0;
        for (; ; merges++)
        {
            var items = _table.Where(t => t.Value >= 3).OrderBy(t => t.Key, StringComparer.Ordinal).ToList();
            var isPerfect = items.Exists(t => t.Value >= 5);
            var item = isPerfect ? items.Find(t => t.Value >= 5).Key : items.Find(t => Room < 12 || IsSeed(t.Key) || _wantedChains.Contains(Design.ChainOf(t.Key))).Key;
            if (item is null)
                return merges;

            _table[item] -= isPerfect ? 5 : 3;
            player.Credit(player.Bees["BEE_CRAFTER_01"], 1, isPerfect ? ["MERGE_ITEM", $"MERGE_ITEM_{item}", "PERFECT_MERGE_ITEM"] : ["MERGE_ITEM", $"MERGE_ITEM_{item}"]);
            for (var i = 0; i < (isPerfect ? 2 : 1); i++)
            {
                var result = IsSeed(item) ? Vegetable(Design.Items[item].Rarity) : Design.Items[item].MergeResultID!.Value;
                if (Design.CanMerge(result))
                    _table[result]++;
                else
                    player.Give(result);
            }
        }
    }

    private static bool IsSeed(string item) => item.StartsWith("ITEM_FLOWER", StringComparison.Ordinal);

    /// <summary>Mostly one that the player knows, now and then a new one.</summary>
    private string Vegetable(RarityType rarity)
    {
        var all = Design.Plants.Values.Where(p => p is { Group: FlowerGroup.CROP, IsEventTransientCrop: false } && p.Rarity == rarity).Select(p => p.ID.Value).ToLookup(player.Knows);
        var (known, unknown) = (all[true].ToList(), all[false].ToList());
        return player.Luck.Pick(known.Count == 0 || (unknown.Count > 0 && player.Luck.NextDouble() < .015) ? unknown : known);
    }

    private HashSet<string> OpenPages()
    {
        var pages = new HashSet<string>();
        foreach (var station in Design.Stations.Values.Where(s => player.Has(s.BeeID)))
        {
            pages.UnionWith(station.StartingRecipeGroups.Select(g => g.Value));
            pages.UnionWith((station.RecipeGroupForUnlock ?? []).Zip(station.RecipeGroupUpgradeToken ?? []).Where(p => player.Has(p.Second)).Select(p => p.First.Value));
        }

        return pages;
    }

    private bool IsWorthIt(RecipeData recipe) => GroupOf(recipe) switch
    {
        RESEARCH => true,
        TOOLS => recipe.ResultID.Value is "ITEM_034" or "ITEM_035" or "ITEM_036" || (player.Things["ITEM_030"] > 4 && player.Things["ITEM_024"] > 2 + Needed["ITEM_024"]),
        _ => player.Things[recipe.ResultID] < Needed[recipe.ResultID]
            || (player.Things[recipe.ResultID] < 3 && recipe.RequiredItems.All(p => player.Things[p.ItemID] - p.Amount >= Needed[p.ItemID] + 3)),
    };

    private void Craft(RecipeData recipe)
    {
        player.Pay(recipe.RequiredItems);
        if (recipe.IsOneOff)
            player.Things[recipe.ID]--;
        var page = new ID(GroupOf(recipe));
        var station = Design.Stations.Values.First(s => s.StartingRecipeGroups.Concat(s.RecipeGroupForUnlock ?? []).Contains(page));
        player.Credit(player.Bees[station.BeeID], 1, page == RESEARCH ? ["COMPLETE_RESEARCH"] : ["CRAFT_ITEM", $"CRAFT_ITEM_{recipe.ID}"]);
        player.Give(recipe.ResultID);
    }

    private int Treat(HashSet<string> pages)
    {
        var today = (int)(player.Now / Player.DAY);
        if (player.Things["ITEM_HC"] < 40 || _lastTreat == today)
            return 0;

        foreach (var recipe in Design.Recipes.Values.Where(r => r.CanPayToTopUp && player.Has(r.ID) && pages.Contains(GroupOf(r)) && (r.IsOneOff || player.Things[r.ResultID] < Needed[r.ResultID])))
        {
            var missing = recipe.RequiredItems.Where(p => player.Things[p.ItemID] < p.Amount).Select(p => new ItemAmount(p.ItemID, p.Amount - player.Things[p.ItemID])).ToList();
            var price = missing.Sum(m => Math.Max(1, (int)Math.Round(m.Amount * Design.Items[m.ItemID].HCCost)));
            if (price is 0 or > TREAT)
                continue;

            _lastTreat = today;
            player.Pay([new(CurrencyType.HC, price)]);
            foreach (var part in missing)
                player.Things[part.ItemID] += part.Amount;
            Craft(recipe);
            return 1;
        }

        return 0;
    }
}
