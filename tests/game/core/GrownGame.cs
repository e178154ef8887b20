using Amberlea.Bees;
using Amberlea.Hive;
using Amberlea.Overworld;
using Amberlea.Tests.Events;
using Amberlea.Tests.Garden;
using Amberlea.Tests.Hive;
using Amberlea.Tutorials;

namespace Amberlea.Tests.Core;

/// <summary>Games in which every screen has something to do, while a timed event runs.</summary>
internal static class GrownGame
{
    /// <summary>Half the map is open, one store is a ruin, and the purse runs empty soon.</summary>
    public static HeadlessGame Middle() => Grow(level: 8, stock: 4, EventPlay.MARKET, token => token.Value is
        "UPGRADE_CLEARFOG_001" or "UPGRADE_CLEARFOG_002" or "UPGRADE_CLEARFOG_003" or
        "DISCOVERY_SITE_WALNUT" or "DISCOVERY_SITE_WOOD" or "DISCOVERY_FORESTFRIEND_001" or "DISCOVERY_BUILDING_DECORATION" or
        "DISCOVERY_BUILDING_NOTICEBOARD" or "UPGRADE_BUILDING_NOTICEBOARD" or "DISCOVERY_BUILDING_GARDEN" or "UPGRADE_BUILDING_GARDEN" or
        "BEE_GARDENER_02" or "BEE_EXPLORER_02" or "BEE_CRAFTER_02" or "UPGRADE_MERGETABLE_001");

    /// <summary>Every bee, place and page, and plenty of everything.</summary>
    public static HeadlessGame Late() => Grow(level: 17, stock: 40, EventPlay.FAIR, _ => true);

    private static HeadlessGame Grow(int level, int stock, DateTime day, Func<ID, bool> has)
    {
        var game = HeadlessGame.AtLevel(level);
        var data = game.Get<DataStore>();
        ID[] tokens =
            [.. data.Get<DiscoveryTokenData>().AllItemIDs, .. data.Get<UpgradeTokenData>().AllItemIDs, .. data.Get<BeeData>().AllItemIDs];
        foreach (var token in tokens.Where(has))
            game.Set(token.Value, 1);
        game.Get<OverworldManager>().CheckUpgradeInventory();

        foreach (var item in data.Get<ItemData>().Items.Where(item => !item.IsEventTransientItem && item.ID != CurrencyType.XP))
            game.Give(item.ID.Value, game.Get<MergeHelper>().IsMergeable(item.ID) ? 1 : stock);
        foreach (var thing in new[] { Gardening.DAISY, Gardening.SHRUB, Gardening.RADISH, "TREE_001", "DECORATION_001", "DECORATION_009" })
            game.Give(thing, 2);
        game.Give(EventPlay.AMBER, 10 * stock).Give(EventPlay.NECTAR, 100 * stock).Give("BUNDLE_WOOD", 2);
        game.Lay(AtTheTable.DROP, "0,0 1,0 -1,1 0,-2").Lay(AtTheTable.COMB, "0,1 -1,0 2,0 0,2");

        game.Bloom(Gardening.DAISY, 8, 8);
        game.Plant(Gardening.RADISH, 9, 7);
        game.Bucket<TutorialListModel>().HintTutorialModel.CurrentIndex = 0;
        return game.RestartAt(day.AddMinutes(1));
    }
}
