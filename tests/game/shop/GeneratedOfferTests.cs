/*
 * Checks which pack GeneratedOfferRules picks for a player in a given need. The constructor
 * removes the reasons for an offer, and each test brings back one lack and reads Choice before and
 * after. Null means that no pack fits. Time, stock and the saved list of recent offers are what
 * the tests change, always in their own game.
 */
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Shop;
using Amberlea.Tests.Garden;
using Amberlea.Tests.Overworld;
using static Amberlea.HUD.PowerItemsHUDSceneAssistant;
using static Amberlea.Shop.ShopOfferController;
using static Amberlea.Tests.Events.EventPlay;

namespace Amberlea.Tests.Shop;

/// <summary>Each test begins with a player who lacks nothing, and whose last offer was too recent for a random one.</summary>
public sealed class GeneratedOfferTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(6).GoOn();

    public GeneratedOfferTests()
    {
        foreach (var item in new[] { WATER_ITEM_ID, FAST_NECTAR_ITEM_ID, HURRY_EXPEDITIONS_ITEM_ID, SHEARS_ITEM_ID })
            _game.Set(item, 1);
        // Axe and pickaxe stay at 0, because the pack of three tools is offered only to a player
        // who has none of them. The shears set above keep it away until a test removes them.
        _game.Set(AXE_ITEM_ID, 0).Set(PICKAXE_ITEM_ID, 0).Set(NECTAR, 50);
        Saved.LastGeneratedOfferStartTime = _game.Now;
    }

    private ShopOfferModel Saved => _game.Bucket<ShopOfferModel>();

    /// <summary>
    /// Asks the rules anew at each read, so two reads may differ once the choice is random.
    /// </summary>
    private ID? Choice => _game.Get<GeneratedOfferRules>().ChoosePack();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Tunes_are_for_a_player_whose_flowers_could_pay_for_the_story_that_she_cannot_afford()
    {
        // Nectar is all that any story lacks.
        var expeditions = _game.Get<ExpeditionManager>();
        expeditions.AddCampaign(new("C002"));
        // With all other costs in stock, setting nectar to 0 leaves it as the one thing missing.
        foreach (var trip in expeditions.AllExpeditions.Values.ToList())
            _game.Get<Inventory>().AddItems(trip.CostItems);
        _game.Set(FAST_NECTAR_ITEM_ID, 0).Set(NECTAR, 0);
        Assert.Null(Choice);

        _game.Bloom(Gardening.DAISY, 8, 7);
        Assert.Contains(Choice, new[] { SKU_LTO_FASTNECTAR_01, SKU_LTO_FASTNECTAR_02 });

        // With 50 nectar a story can be paid for, so the reason for the offer is gone.
        _game.Set(NECTAR, 50);
        Assert.Null(Choice);

        // Nectar that waits in the collector counts against the offer too, even before it's
        // collected.
        _game.Set(NECTAR, 0).Get<NectarCollectionController>().GiveNectarForTutorial(1);
        Assert.Null(Choice);
    }

    [Fact]
    public void Wind_is_for_a_player_whose_explorers_are_all_away_for_twenty_minutes_more()
    {
        // Trips of 25 minutes start above the limit of twenty. Six minutes later 19 are left, and
        // the offer must be gone.
        _game.Set(HURRY_EXPEDITIONS_ITEM_ID, 0)
            .Change<StoryExpeditionData>(stories => [.. stories.Select(story => story with { ExpeditionTime = 25 * 60 })]);
        var expeditions = _game.Get<ExpeditionManager>();
        expeditions.AddCampaign(new("C002"));
        Assert.Null(Choice);

        expeditions.StartExpedition(expeditions.AllExpeditions["C002_E001"], [new("BEE_EXPLORER_01")]);
        Assert.Equal(SKU_LTO_HURRYEXPEDITIONS_01, Choice);

        _game.Skip(TimeSpan.FromMinutes(6));
        Assert.Null(Choice);
    }

    [Fact]
    public void A_full_garden_brings_shears_and_after_those_all_three_tools_unless_she_has_one()
    {
        _game.Set(SHEARS_ITEM_ID, 0).Discover(Gardening.RADISH);
        Assert.Null(Choice);

        List<Vector2Int> free = [];
        _game.Views.GetAvailablePlantingTiles(free);
        // Plants on each free tile, since the shears are meant for a garden with no room left.
        free.ForEach(cell => _game.Plant(Gardening.RADISH, cell.X, cell.Y));
        _game.Play();
        Assert.Equal(SKU_LTO_SHEARS_01, Choice);

        // A pack among the last few isn't repeated, which lets the next fitting one through.
        Saved.LastFewGeneratedOffers.Add(SKU_LTO_SHEARS_01);
        Assert.Equal(SKU_LTO_MINECLEARING_01, Choice);

        _game.Give(AXE_ITEM_ID);
        Assert.Null(Choice);

        // The need is the same as before, but in the hive the garden's tools aren't offered.
        _game.Set(AXE_ITEM_ID, 0).Open("HiveScene");
        Assert.Null(Choice);
    }

    [Fact]
    public void After_sixty_hours_any_pack_may_come_but_the_last_three()
    {
        // Four offers in a row push the first, SKU_LTO_HC_01, out of the last three, so it's
        // possible again below.
        foreach (var sku in new[] { SKU_LTO_HC_01, SKU_LTO_SHEARS_01, SKU_LTO_FASTNECTAR_01, SKU_LTO_WATERINGCANS_01 })
            _game.Get<ShopOfferController>().ActivateGeneratedOffer(sku);
        _game.GoOn().Skip(TimeSpan.FromHours(59));
        Assert.Null(Choice);

        _game.Skip(TimeSpan.FromHours(2));
        HashSet<ID?> possible = [SKU_LTO_HC_01, SKU_LTO_FASTNECTAR_02, SKU_LTO_HURRYEXPEDITIONS_01, SKU_LTO_MINECLEARING_01];
        // If the four packs are drawn evenly, the chance that 200 draws miss one is far below one
        // in a billion. The set fails on a missing pack as well as on a forbidden one.
        Assert.Equal(possible, Enumerable.Range(0, 200).Select(_ => Choice).ToHashSet());

        // Without obstacles there's nothing to clear, so the tools leave the draw. The keys are
        // copied because Destroy changes the collection.
        foreach (var obstacle in _game.Garden.AllMineControllers.Keys.ToList())
            _game.Garden.Destroy(obstacle);
        possible.Remove(SKU_LTO_MINECLEARING_01);
        Assert.Equal(possible, Enumerable.Range(0, 200).Select(_ => Choice).ToHashSet());
    }
}
