using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Overworld;
using Amberlea.Recipes;
using Amberlea.Tutorials;

namespace Amberlea.Simulation;

/// <summary>What stories, ruins, research, friends and the open hint ask of the player, down to the last ingredient.</summary>
internal sealed class Needs
{
    private static readonly ID HONEY = new("ITEM_002b");

    /// <summary>For each hint, what it waits for and where that comes from.</summary>
    private static readonly ID[][] HINTS =
    [
        .. File.ReadLines(Path.Combine(ContentFolder.Find(), "..", "data", "hints.tsv")).Skip(1)
            .Select(row => row.Split('\t', ';').Skip(1).Select(id => new ID(id)).ToArray()),
    ];

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ExpeditionManager _expeditions = null!;
    [Inject] private readonly OverworldManager _overworld = null!;
    [Inject] private readonly ForestFriendManager _friends = null!;
    [Inject] private readonly RecipeManager _recipes = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;

    private readonly Tally<ID> _needed = [];
    private readonly Tally<ID> _presents = [];
    private readonly HashSet<ID> _wantedChains = [];

    public IEnumerable<ID> Missing => _needed.Keys.Where(item => Spare(item) < 0);

    /// <summary>The places, trips and things that the open hint speaks of.</summary>
    public IReadOnlyList<ID> Hinted => HINTS.ElementAtOrDefault(_tutorials.HintTutorial!.CurrentStepIndex) ?? [];

    public IEnumerable<ItemData> Held => _inventory.GetItems(InventoryCategoryType.Item).Keys.Select(Items.Get);

    public IEnumerable<OverworldBuildingData> Ruins => _overworld.GetDiscoveredUnbuiltBuildings()
        .Select(_dataStore.Get<OverworldBuildingData>().Get).Where(ruin => !ruin.RebuildViaCamapign);

    private DataProvider<ItemData> Items => _dataStore.Get<ItemData>();

    public int Of(ID item) => _needed[item];

    /// <summary>Without what is made only to be given away.</summary>
    public int OwnOf(ID item) => _needed[item] - _presents[item];

    /// <returns>Below zero for what is missing.</returns>
    public int Spare(ID item) => _inventory.GetAmount(item) - _needed[item];

    /// <summary>Whether merging it leads to something that is missing.</summary>
    public bool LeadsToMissing(ID item) => _wantedChains.Contains(EndOfChain(item));

    public void Plan()
    {
        _needed.Clear();
        _presents.Clear();
        _wantedChains.Clear();
        _wantedChains.Add(EndOfChain(HONEY));

        var recipes = _dataStore.Get<RecipeData>();
        var known = _dataStore.Get<RecipeGroupData>().Items
            .SelectMany(page => _recipes.GetDiscoveredRecipesForRecipeGroup(page.ID)!.Select(id => (Page: page.ID, Recipe: id)))
            .ToLookup(entry => entry.Page == RecipeManager.RECIPEGROUP_RESEARCH_ID, entry => recipes.Get(entry.Recipe));
        var (research, crafts) = (known[true], known[false].ToList());
        var todo = new Stack<ItemAmount>(
        [
            .. _expeditions.ExpeditionStories.Values.Where(story => story.CanStart).SelectMany(story => story.CostItems),
            .. Ruins.SelectMany(ruin => ruin.RebuildCost!),
            .. research.SelectMany(recipe => recipe.RequiredItems),
            .. Hinted.Where(Items.Contains).Select(item => new ItemAmount(item, _inventory.GetAmount(item) + 1)),
        ]);
        foreach (var wish in _friends.ForestFriendCollection.Values.SelectMany(friend => friend.ActiveRequests))
        {
            if (Held.Any(wish.DoesItemFulfillRequest))
                continue;

            if (crafts.Find(recipe => Items.TryGet(recipe.ResultID, out var made) && wish.DoesItemFulfillRequest(made)) is { } present)
            {
                todo.Push(new(present.ResultID, 1));
                _presents[present.ResultID]++;
            }
        }

        while (todo.TryPop(out var next))
        {
            _needed[next.ItemID] += next.Amount;
            var missing = Math.Min(next.Amount, -Spare(next.ItemID));
            if (missing <= 0)
                continue;

            _wantedChains.Add(next.ItemID);
            foreach (var part in crafts.Find(recipe => recipe.ResultID == next.ItemID)?.RequiredItems ?? new([]))
                todo.Push(new(part.ItemID, part.Amount * missing));
        }
    }

    private ID EndOfChain(ID item) => Items.TryGet(item, out var data) && data.MergeResultID is { } next ? EndOfChain(next) : item;
}
