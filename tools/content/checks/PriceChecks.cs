/*
 * Checks that values, prices and sources fit together and adds a fault to the row that breaks a
 * rule. Run tests the items itself, hands recipes, stores and sources to a helper each, and ends
 * with the merge offers and the shipments' fallback list. The helpers only read the tables and
 * don't depend on each other's order. HCValue is treated as a thing's worth and HCCost as its
 * price, and MergeChecks.CanMerge tells whether an item has a next step.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Checks;

/// <summary>Whatever is counted, asked for, bought or cleared has a value and a price, and somebody can get hold of it.</summary>
internal static class PriceChecks
{
    public static void Run(ContentTables tables, Faults faults)
    {
        var items = tables["items"];
        foreach (var item in items.Rows)
        {
            var (id, value, cost) = (item["ID"], item.Number("HCValue"), item.Number("HCCost"));
            faults.AddIf(
                item["ComesFrom"].Length == 0 || item["GoesTo"].Length == 0, item, $"Say where {id} comes from and what it is for.");
            faults.AddIf(
                item["ItemTypes"].Length > 0 && (value <= 0 || cost <= 0), item, $"{id} can be asked for and needs a value and a price.");
            faults.AddIf(MergeChecks.CanMerge(item) && value <= 0, item, $"{id} can be cleared for nectar and needs a value.");
            // A cost of zero means no price and passes; with a value of 5, a cost of 4 is a fault
            // and a cost of 5 is not.
            faults.AddIf(cost > 0 && cost < value, item, $"{id} costs less than it is worth.");
        }

        faults.AddIf(
            items["ITEM_NECTAR"].Number("HCValue") <= 0, items["ITEM_NECTAR"], "Nectar needs a value: cleared items are paid in it.");
        CheckRecipes(tables, faults);
        CheckStores(tables, faults);
        CheckSources(tables, faults);

        foreach (var offer in tables["merge_offers"].Rows)
            faults.AddIf(
                items[offer["OfferedItem"]].Number("HCCost") <= 0 || !MergeChecks.CanMerge(items[offer["OfferedItem"]]),
                offer,
                $"{offer["OfferedItem"]} has no price or no next step, so nobody would buy it.");
        var fallback = tables.Setting("FallbackRequirementItems");
        // Repeated entries count once and mergeable ones not at all: A, A, B, C, D passes if none
        // of them merges, A, A, B, C fails.
        faults.AddIf(
            fallback.List("Value").Distinct().Count(i => !MergeChecks.CanMerge(items[i])) < 4,
            fallback,
            "Shipments need four different things to ask for that don't merge.");
    }

    private static void CheckRecipes(ContentTables tables, Faults faults)
    {
        var items = tables["items"];
        foreach (var recipe in tables["recipes"].Rows)
        {
            var parts = recipe.Amounts("RequiredItems");
            // Matters only where missing parts can be bought. A part that isn't in the items table
            // counts as having no price.
            foreach (var (part, _) in parts.Where(p => recipe.Flag("CanPayToTopUp") && (items.Find(p.Item)?.Number("HCCost") ?? 0) <= 0))
                faults.Add(recipe, $"{part} has no price, so a missing one can't be bought.");

            // Results that aren't items have no HCValue to compare, and recipes of these two
            // groups are exempt.
            if (items.Find(recipe["ResultID"]) is not { } result || recipe["Group"] is "RECIPEGROUP_RESEARCH" or "RECIPEGROUP_MINECLEARING")
                continue;

            // Two parts worth 1.5 each and one worth 4 make 7, so the result needs at least 7. The
            // tiny margin below keeps rounding in the sum from causing a fault.
            var worth = parts.Sum(p => (items.Find(p.Item)?.Number("HCValue") ?? 0) * p.Amount);
            faults.AddIf(result.Number("HCValue") < worth - 1e-6, recipe, $"{result["ID"]} is worth less than its parts ({worth}).");
        }
    }

    private static void CheckStores(ContentTables tables, Faults faults)
    {
        foreach (var spot in tables["store_spots"].Rows)
        {
            // A flower spot ignores its own ItemPool and sells all plants of the group FLOWER that
            // have a StoreCost.
            var sellsFlowers = spot["PoolType"] == "FLOWER";
            var pool = sellsFlowers
                ? tables["plants"].Rows.Where(p => p["Group"] == "FLOWER" && p["StoreCost"].Length > 0).Select(p => p["ID"]).ToArray()
                : spot.List("ItemPool");
            faults.AddIf(pool.Length == 0, spot, $"{spot["ID"]} has nothing to sell.");
            faults.AddIf(sellsFlowers && !pool.Contains("FLOWER_003"), spot, "The first flower needs a price, or the store can be empty.");
            // The column is looked for before it is read, because not each table of things that
            // can be held need have a StoreCost.
            foreach (var item in pool
                .Where(i => tables.Held(i) is not { } sold || !sold.Table.Columns.Contains("StoreCost") || sold["StoreCost"].Length == 0))
                faults.Add(spot, $"{item} has no price.");
        }
    }

    private static void CheckSources(ContentTables tables, Faults faults)
    {
        // Collects the item types that buildings, friends or shipments may ask for; only items of
        // these types need a source.
        var asked = tables["buildings"].Rows.SelectMany(r => r.List("OrderItemTypes"))
            .Concat(tables["friends"].Rows.SelectMany(r => r.List("LegalItemTypes")))
            .Concat(tables["shipments"].Rows.SelectMany(r => r.List("RequirementItemTypes"))).ToHashSet();
        // An item with an empty source list is faulted too, since All holds for an empty list. One
        // source that is neither bundle nor tree is enough to pass. Event items are skipped.
        foreach (var item in tables["items"].Rows
            .Where(item => !item.Flag("IsEventTransientItem") && item.List("ItemTypes").Any(asked.Contains)))
            faults.AddIf(
                item.List("SourceIDs").All(source => tables["bundles"].Has(source) || tables["trees"].Has(source)),
                item,
                $"{item["ID"]} comes only from bundles or trees, which nobody holds: it would never count as attainable, and nobody would ask for it.");
    }
}
