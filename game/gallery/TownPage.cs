/*
 * Opens the expedition panel and the order board in chosen states. Both abstract samples build on
 * ScreenSample, which adds their items before it calls OpenAsync; there they bring the game's
 * managers into the wanted state, open the panel and return its controller. The small classes at
 * the leaves supply only an expedition and what happens to it, or the type of board.
 */
using Amberlea.Expeditions;
using Amberlea.Overworld;
using static Amberlea.Overworld.OrderBoardSceneController;

namespace Amberlea.Gallery;

/// <summary>The panels that open over the map.</summary>
[Scene(LIST)]
public sealed class TownPage() : GalleryList(LIST)
{
    public const string LIST = KEY + "/Town";
}

/// <summary>The expedition panel for a story or a site.</summary>
/// <param name="prepare">Brings the expedition from its start to what is to be seen; without it nobody is sent.</param>
public abstract class ExpeditionSample(string id, Action<Expedition>? prepare = null)
    : ScreenSample("ITEM_NECTAR:60", "ITEM_HURRY_EXPEDITIONS:2", "ITEM_301:2", "DISCOVERY_SITE_GLOW:1")
{
    protected override async Task<SceneController> OpenAsync(Container game)
    {
        var (expeditions, panel) = (game.Resolve<ExpeditionManager>(), game.Resolve<ExpeditionPanelSceneController>());
        // An id found among the site expeditions gets its site made by the factory; any other is
        // taken for part of a campaign, and that whole campaign is added. Either way the
        // expedition must be among AllExpeditions afterwards, as it is looked up there next.
        if (game.Resolve<DataStore>().Get<SiteExpeditionData>().Contains(new(id)))
            game.Resolve<ExpeditionSite.Factory>().Create(new ID(id));
        else
            expeditions.AddCampaign(expeditions.GetCampaignID(new(id)));

        var expedition = expeditions.AllExpeditions[id];
        // Without prepare the trip is never started, so the panel opens with the expedition still
        // to be sent out.
        if (prepare is not null)
        {
            // Must come before prepare, whose actions rely on the Timer of a trip under way.
            expeditions.StartExpedition(expedition, [new("BEE_EXPLORER_01"), new("BEE_EXPLORER_03")]);
            prepare(expedition);
        }

        await panel.OpenMenuAsync(expedition);
        return panel;
    }
}

[Scene(TownPage.LIST + "/Ready")]
public sealed class ReadyExpeditionSample() : ExpeditionSample("C122_E002");

[Scene(TownPage.LIST + "/Discovery")]
public sealed class DiscoveryExpeditionSample() : ExpeditionSample("DISCOVER_FORESTFRIEND_001");

/// <summary>
/// Takes five minutes off the timer, to show a trip partly done, whereas the Success sample runs
/// the same trip to its end.
/// </summary>
[Scene(TownPage.LIST + "/UnderWay")]
public sealed class RunningExpeditionSample()
    : ExpeditionSample("SITE_GLOW", trip => trip.Timer!.HurryTimeByAmount(TimeSpan.FromMinutes(5)));

[Scene(TownPage.LIST + "/Success")]
public sealed class WonExpeditionSample() : ExpeditionSample("SITE_GLOW", trip => trip.Timer!.HurryTimerFully());

[Scene(TownPage.LIST + "/Failure")]
public sealed class FailedExpeditionSample() : ExpeditionSample("C017_E001", trip =>
{
    trip.Timer!.HurryTimerFully();
    /// <summary>
    /// Set after the timer has been run down, so that this result is the one standing when the
    /// panel opens.
    /// </summary>
    trip.WasSuccessful = false;
});

/// <summary>A board of orders, in a town with neighbours and for a player with vegetables and flowers.</summary>
public abstract class OrderBoardSample(OrderBoardType type) : ScreenSample(
    "UPGRADE_CLEARFOG_001:1", "UPGRADE_CLEARFOG_002:1", "FLOWER_101:1", "FLOWER_102:1", "FLOWER_103:1",
    "ITEM_101:9", "ITEM_102:9", "ITEM_103:4", "ITEM_CLIPPING_001:3", "ITEM_CLIPPING_002:1")
{
    protected override async Task<SceneController> OpenAsync(Container game)
    {
        var (town, board) = (game.Resolve<OverworldManager>(), game.Resolve<OrderBoardSceneController>());
        // Town and orders are initialised one after the other, and both before the checks below,
        // which work on what they have loaded.
        await town.InitialiseAsync();
        await game.Resolve<OrderManager>().InitialiseAsync();
        // The upgrades came in as plain items from ScreenSample, so the town is told to look
        // through the inventory before the orders are refreshed.
        town.CheckUpgradeInventory();
        game.Resolve<OrderManager>().CheckIfShouldTryToRefreshDisabledOrders();
        await board.OpenMenuAsync(type);
        return board;
    }
}

[Scene(TownPage.LIST + "/NoticeBoard")]
public sealed class NoticeBoardSample() : OrderBoardSample(OrderBoardType.BarterBoard);

/// <summary>
/// Has the same player and town as the notice board; only the type handed to OpenMenuAsync differs.
/// </summary>
[Scene(TownPage.LIST + "/Bouquets")]
public sealed class BouquetBoardSample() : OrderBoardSample(OrderBoardType.GardenStore);
