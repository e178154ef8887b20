using System.Numerics;
using Amberlea.Garden;
using Amberlea.Overworld;

namespace Amberlea.Tests.Overworld;

public sealed class StoreTests : IDisposable
{
    /// <summary>It's 23:00 for the player.</summary>
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(5, timeZone: TimeSpan.FromHours(-9));

    private StoreItemSpotListController Spots => _game.Get<StoreItemSpotListController>();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("BUILDING_GARDEN", "SPOT_GARDEN_02", StoreItemActionAfterPurchase.CLEAR)]
    [InlineData("BUILDING_DECORATION", "SPOT_DECORATION_01", StoreItemActionAfterPurchase.REFRESH)]
    [InlineData("BUILDING_CAFE", "SPOT_CAFE_01", StoreItemActionAfterPurchase.PERSIST)]
    public void The_exact_price_buys_and_less_leads_to_the_shop(string store, string spot, StoreItemActionAfterPurchase then)
    {
        Enter(store);
        var offer = Offer(spot)!;
        var (cost, held) = (Spots.GetCost(offer), _game.Amount(offer));
        Assert.Equal($"{cost.Amount}", _game.TextOf($"{spot}/Price"));
        _game.Tap($"{spot}/Price/Buy").Await("Dialog").Play().AcceptDialog().Await("ShopPanel").Play().PressBack().Play();
        Assert.Equal(held, _game.Amount(offer));

        _game.Give(cost.ItemID, cost.Amount).Play().Picture(store).Tap($"{spot}/Price/Buy");
        Assert.Equal((held + 1, "0"), (_game.Amount(offer), _game.TextOf("Tokens")));
        Assert.Equal(then == StoreItemActionAfterPurchase.CLEAR, Offer(spot) is null);
        AssertThatTheOffersAreShown();

        _game.PressBack().Await("GardenScene").Play();
        Assert.Null(_game.Get<BuildingSceneLookup>().GetLocationIDForOpenBuildingScene());
    }

    [Fact]
    public void A_click_on_the_goods_tells_about_them_and_buys_nothing()
    {
        Enter("BUILDING_CAFE").Give("ITEM_TOKEN_CAFE", 9);
        var shelf = _game.Find("SPOT_CAFE_02").Transform.Position.AsVector2();
        _game.TapAt(_game.Runtime.Drawing.MainCamera!.ToScreen(shelf + new Vector2(0, 0.5f)));
        Assert.EndsWith("GuideToolTipScene", _game.Screens, StringComparison.Ordinal);
        Assert.Equal(9, _game.Amount("ITEM_TOKEN_CAFE"));
    }

    [Fact]
    public void Wind_and_waves_stay_outside()
    {
        Enter("BUILDING_CAFE").Play(3);
        Assert.Equal(
            ["event:/Ambience/House"],
            _game.Runtime.Audio.Playing.Select(sound => sound.Path).Where(path => path.Contains("Ambience", StringComparison.Ordinal)));
    }

    [Fact]
    public void Every_price_is_in_the_window_whatever_its_shape()
    {
        Enter("BUILDING_CAFE");
        var camera = _game.Runtime.Drawing.MainCamera!;
        foreach (var (width, height) in new[] { (2560, 720), (540, 960), (1280, 720) })
        {
            _game.Resize(width, height);
            Assert.All(["SPOT_CAFE_01/Price", "SPOT_CAFE_03/Price"], price =>
            {
                var place = _game.Find(price).Transform.Position;
                Assert.True(camera.Seen.Contains(new Vector2(place.X, place.Y)), $"{price} is cut off at {width} x {height}.");
            });
        }

        Assert.Equal(720 / 128f, camera.Seen.Height, tolerance: 0.01f);
    }

    [Fact]
    public void A_new_lot_costs_two_amber_and_fills_what_was_sold_but_not_what_is_locked()
    {
        Enter("BUILDING_DECORATION").Give("ITEM_TOKEN_DECORATION", 20).Tap("SPOT_DECORATION_03/Price/Buy");
        var amber = _game.Amount("ITEM_HC");
        _game.Tap("Refresh");
        Assert.Equal((amber, null), (_game.Amount("ITEM_HC"), Offer("SPOT_DECORATION_03")));
        _game.Tap("Refresh");
        Assert.Equal((amber - 2, null), (_game.Amount("ITEM_HC"), Offer("SPOT_DECORATION_04")));
        Assert.NotNull(Offer("SPOT_DECORATION_03"));
        AssertThatTheOffersAreShown();

        // All of them are new, and the other stores keep theirs.
        var shown = Spots.AllStoreItemSpots.Values.Select(spot => spot.CurrentItemID).OfType<ID>().ToList();
        Spots.AddNewStoreItemSpot(new("SPOT_CAFE_03"));
        Spots.MarkStoreItemSpotAsSeen(new("SPOT_CAFE_03"));
        _game.Give("ITEM_HC", 2).Tap("Refresh").Tap("Refresh");
        Assert.True(Spots.AllStoreItemSpots[new("SPOT_CAFE_03")].Seen);
        Assert.DoesNotContain(true, shown.Zip(Spots.AllStoreItemSpots.Values, (before, spot) => before == spot.CurrentItemID));
    }

    [Fact]
    public void The_flower_spot_offers_only_flowers_that_have_bloomed_and_else_nothing()
    {
        var garden = _game.Get<GardenGridEntityListController>();
        garden.Model.AllDiscoveredEntities.Clear();
        garden.MarkEntityAsDiscovered(new("FLOWER_101"), entityUniqueID: null);
        Assert.Null(Spots.AddNewStoreItemSpot(new("SPOT_GARDEN_01")).CurrentItemID);

        garden.MarkEntityAsDiscovered(new("FLOWER_006"), entityUniqueID: null);
        Spots.RefreshAllStoreItemSpots();
        Assert.Equal(new ID("FLOWER_006"), Offer("SPOT_GARDEN_01"));
    }

    [Fact]
    public void What_was_bought_by_its_name_keeps_it()
    {
        Enter("BUILDING_GARDEN").Give("ITEM_TOKEN_GARDEN", 9);
        var (flower, pictures) = (Offer("SPOT_GARDEN_02")!, _game.Get<SpriteAddressProvider>());
        Assert.True(pictures.HasStandIn(flower));
        _game.Tap("SPOT_GARDEN_02/Price/Buy");
        Assert.False(pictures.HasStandIn(flower));
        Assert.False(_game.Restart().Get<SpriteAddressProvider>().HasStandIn(flower));
        Assert.False(_game.Get<GardenGridEntityListController>().IsEntityDiscovered(flower));
    }

    [Fact]
    public void Across_local_midnight_nothing_is_sold_but_what_is_shown()
    {
        const string SPOT = "SPOT_CAFE_03";
        Enter("BUILDING_CAFE").Give("ITEM_TOKEN_CAFE", 9);
        _game.Skip(TimeSpan.FromMinutes(55)).Play();
        Assert.True(Spots.AllStoreItemSpots[new(SPOT)].Seen);
        _game.Skip(TimeSpan.FromMinutes(10)).Play();
        Assert.False(Spots.AllStoreItemSpots[new(SPOT)].Seen);

        _game.Tap($"{SPOT}/Price/Buy");
        Assert.Equal(9, _game.Amount("ITEM_TOKEN_CAFE"));
        AssertThatTheOffersAreShown();

        // Nor does she pay to see what the new day has brought.
        var amber = _game.Amount("ITEM_HC");
        Spots.RefreshStoreItemSpot(new(SPOT));
        _game.Tap("Refresh").Tap("Refresh");
        Assert.Equal(amber, _game.Amount("ITEM_HC"));
        AssertThatTheOffersAreShown();

        var offer = Offer(SPOT);
        _game.Restart();
        Assert.Equal(offer, Offer(SPOT));
    }

    private HeadlessGame Enter(string store)
    {
        var interior = _game.Get<BuildingSceneLookup>().Get(new(store));
        interior.SwitchToSceneAsync().Forget();
        return _game.Until(() => interior.IsLoaded, store).Play(2);
    }

    private ID? Offer(string spot) => Spots.AllStoreItemSpots[new(spot)].CurrentItemID;

    private void AssertThatTheOffersAreShown()
    {
        var room = _game.Find("Offers").Scene;
        var offers = Spots.AllStoreItemSpots.Values.Where(spot => spot.CurrentItemID is not null).ToList();
        Assert.Equal(offers.Select(spot => spot.CurrentItemID), room.FindAll<StoreItemView>().Select(view => view.ItemID));
        Assert.Equal(offers.Count, room.FindAll<StoreItemListElement>().Count());
        Assert.All(offers, spot => Assert.True(spot.Seen));
    }
}
