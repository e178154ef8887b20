using System.Globalization;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Overworld;
using Amberlea.Shop;
using Amberlea.Tests.Core;
using Amberlea.Tests.Events;
using Amberlea.Tests.Garden;
using Amberlea.Tests.Hive;
using Amberlea.Tests.Overworld;
using Amberlea.Tests.Save;
using Amberlea.Visitor;
using Newtonsoft.Json.Linq;

namespace Amberlea.Tests.Time;

public sealed class ClockAheadTests
{
    /// <summary>Ten years, to the same day of the week.</summary>
    private static readonly TimeSpan AHEAD = TimeSpan.FromDays(522 * 7);

    [Fact]
    public void A_late_game_goes_on_in_every_feature_once_a_clock_that_was_ten_years_ahead_is_put_right()
    {
        using var game = GrownGame.Late();
        game.Restart(after: AHEAD).GoOn().Frames(210, seconds: 0.1);
        Assert.NotNull(game.Director.SnailEventController);
        BeginAllThatTakesTime(game);

        game.Restart(after: -AHEAD).GoOn().Frames(210, seconds: 0.1);
        Assert.Empty(DatesAhead(game.Save, game.Now.AddDays(3)));

        game.Restart(after: TimeSpan.FromDays(1)).GoOn().Play();
        var (odile, orders, friends) = (game.Get<HCCharacterController>(), game.Get<OrderManager>(), game.Get<ForestFriendManager>());
        Assert.True(game.Get<NectarCollectionController>().CurrentCollectedNectar > 0);
        Assert.True(game.Clover.Model.IsAwaitingInteractionCooldownRewardCollection);
        Assert.True(game.Hive is { IsHoneyBundleReady: true, IsSeedsBundleReady: true });
        Assert.True(odile is { IsDailyRewardReady: true, IsRandomGiftReady: true });
        Assert.DoesNotContain(orders.OrderBoardOrders.Concat(orders.GardenStoreOrders), o => o.OrderState == OrderInfoState.Cooldown);
        Assert.All(friends.ForestFriendCollection.Values, friend => Assert.False(friend.NextRequestTimer is { IsComplete: false }));
        Assert.Contains(game.Get<ExpeditionManager>().AllExpeditions.Values, trip => trip.IsComplete);
        Assert.InRange(game.Get<ShopOfferController>().TimeSinceLastOffer, TimeSpan.FromDays(1), TimeSpan.FromDays(2));
    }

    private static void BeginAllThatTakesTime(HeadlessGame game)
    {
        var (odile, orders, trips) = (game.Get<HCCharacterController>(), game.Get<OrderManager>(), game.Get<ExpeditionManager>());
        game.Clover.Interact();
        game.Get<NectarCollectionController>().CollectFromNectarCollector();
        game.Hive.GiveHoneyBundle();
        game.Hive.GiveSeedsBundle();
        odile.TryCollectReward();
        odile.GiveRandomGift(out _);
        odile.GetAnimationState();
        foreach (var order in orders.OrderBoardOrders.Concat(orders.GardenStoreOrders))
            orders.RejectOrder(order.OrderID);
        foreach (var friend in game.Get<ForestFriendManager>().ForestFriendCollection.Values)
            friend.CreateNewNextRequestTimer();
        game.Send(trips.ExpeditionStories.Keys.First().Value);
        trips.StartExpeditionAdCooldownTimer();
        game.Get<ShopOfferController>().ActivateGeneratedOffer(ShopOfferController.SKU_LTO_HC_01);
        game.Play();
    }

    /// <summary>All that the save dates later than this, whether as a date or in Unix seconds.</summary>
    private static IEnumerable<string> DatesAhead(JObject save, DateTime latest) =>
        from value in save.Descendants().OfType<JValue>()
        where value.Path != "HiveStateData.CurrentDayID"

        // Each event keeps its own dates, so that what it has given comes only once.
        && !value.Path.StartsWith("EventData.EventGroups", StringComparison.Ordinal)
        let date = value.Type switch
        {
            JTokenType.String when DateTime.TryParse(
                (string)value!, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var time) => time,
            JTokenType.Integer when (long)value is > 1_000_000_000 and < 10_000_000_000 => DateTime.UnixEpoch.AddSeconds((long)value),
            _ => DateTime.MinValue,
        }
        where date > latest
        select $"{value.Path} = {value}";
}
