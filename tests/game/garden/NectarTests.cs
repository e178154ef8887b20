/*
 * Follows nectar from the flowers into the bowl and from there to the player, both in play and
 * over time away. PlantDaisies sets the supply, Wait lets time pass, and the results are read from
 * the controller (Bowl) and from what is drawn (View and the labels). The test framework makes a
 * new instance for each case, so each starts with its own game, which Dispose closes.
 */
using System.Numerics;
using Amberlea.Garden;
using static Amberlea.Tests.Garden.Gardening;

namespace Amberlea.Tests.Garden;

/// <summary>The only gardener draws one nectar every 30 seconds, a daisy holds 6 and rests for 20 minutes, and the bowl holds 25.</summary>
public sealed class NectarTests : IDisposable
{
    private const string UPGRADE = "UPGRADE_NECTARCOLLECTOR_001";

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(4);

    /// <summary>
    /// Looked up at each use, so after a restart it gives the controller of the new session.
    /// </summary>
    private NectarCollectionController Bowl => _game.Get<NectarCollectionController>();

    private NectarCollectorView View => _game.Runtime.Scenes.Find<NectarCollectorView>()!;

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// 305 seconds are ten full draws of 30. Two daisies hold 12 and can give them all, one runs
    /// dry at 6, and after a whole day the bowl's 25 is the limit.
    /// </summary>
    [Theory]
    [InlineData(2, 305, 10)]
    [InlineData(1, 305, 6)]
    [InlineData(0, 305, 0)]
    [InlineData(1, 86400, 25)]
    public void Time_away_gives_what_play_would_have_given(int daisies, int seconds, int nectar)
    {
        PlantDaisies(daisies);
        _game.Restart(after: TimeSpan.FromSeconds(seconds)).Play(0.1);
        // Just after the return the liquid may still be rising, so any level up to the final one
        // is right.
        Assert.InRange(View.LiquidLevel, 0, nectar / 25f);
        _game.Play(1.4);
        Assert.Equal(nectar, Bowl.CurrentCollectedNectar);
        Assert.Equal($"{nectar}/25", _game.TextOf("Labels/Amount"));
    }

    [Fact]
    public void A_tap_empties_a_full_bowl_and_the_time_that_it_stood_full_is_lost()
    {
        Assert.Equal("No flower is ready", _game.TextOf("Labels/Sign/Text"));
        // Five daisies hold 30, enough to fill the bowl without waiting for a rest.
        PlantDaisies(5);
        // 25 draws of 30 seconds are 750 seconds, or 12.5 minutes, shown rounded up.
        Assert.Equal("Full in 13 minutes", _game.TextOf("Labels/Sign/Text"));
        var held = _game.Amount("ITEM_NECTAR");

        Wait(3600).Picture("nectar-full");
        Assert.Equal(("Collect", 1), (_game.TextOf("Labels/Sign/Text"), View.LiquidLevel));
        _game.Tap("Bowl/Liquid").Play(3);
        Assert.Equal((held + 25, 0, 0), (_game.Amount("ITEM_NECTAR"), Bowl.CurrentCollectedNectar, View.LiquidLevel));
        // After an hour at the brim, 30 seconds give just one nectar: nothing was saved up while
        // the bowl was full.
        Wait(30);
        Assert.Equal(1, Bowl.CurrentCollectedNectar);
        _game.Tap("Labels/Amount");
        Assert.Equal(0, Bowl.CurrentCollectedNectar);
    }

    [Theory]
    [InlineData(10, 0.5f)]
    [InlineData(11, 0.85f)]
    public void A_flower_before_the_bowl_or_its_sign_takes_its_own_taps(int column, float share)
    {
        var flower = _game.Bloom(DAISY, column, 7);
        _game.Play();
        var picture = _game.ViewOf<FlowerView>(flower).Picture.SpriteRenderer.Bounds;
        // Picks a point inside the flower's picture: share of its width from the left and 0.6 of
        // its height from the bottom.
        var head = _game.Runtime.Drawing.MainCamera!.ToScreen(picture.Min + (picture.Size * new Vector2(share, 0.6f)));
        Assert.Same(flower, _game.Runtime.Input.Find(head)?.FindAbove<FlowerView>()?.Entity);
    }

    [Fact]
    public void An_ornament_before_the_bowl_doesnt_keep_the_player_from_it()
    {
        _game.Get<DecorationController.NewFactory>().Create(new("DECORATION_005"), new(10, 7), RotationDirection.LEFT);
        _game.Play();
        var middle = _game.Runtime.Drawing.MainCamera!.ToScreen(View.Object.Find<PolygonShape>()!.Bounds.Centre);
        // In the same cell as the flower in the test before, an ornament lets the touch through to
        // the bowl.
        Assert.Same(View, _game.Runtime.Input.Find(middle)?.FindAbove<NectarCollectorView>());
    }

    [Fact]
    public void Time_without_a_flower_is_not_credited_to_the_first_one()
    {
        Wait(3600);
        PlantDaisies(1);
        Wait(5);
        // Had the empty hour been credited, the daisy would have given all of its 6 at once.
        Assert.Equal(0, Bowl.CurrentCollectedNectar);
    }

    [Fact]
    public void Fast_nectar_lasts_for_one_bowl()
    {
        PlantDaisies(6);
        Bowl.ApplyFastNectar();
        Wait(70).Picture("nectar-fast");
        // Ten nectar in some 72 seconds is about one every 7, and 25 - 10 = 15 fast ones remain.
        Assert.Equal((10, "Speedy: 15"), (Bowl.CurrentCollectedNectar, _game.TextOf("Sign/Fast/Text")));
        Bowl.CollectFromNectarCollector();
        // The remaining 15 take about 105 seconds at 7 each. Emptying the bowl early did not end
        // the speed; now the rate is back at 2 a minute.
        Wait(105);
        Assert.Equal((0, 2), (Bowl.FastNectarToCollect, Bowl.CurrentNectarCollectionPerMinute));
    }

    [Fact]
    public void An_upgrade_raises_the_capacity_once()
    {
        _game.Give(UPGRADE).Await("Upgrade").Play().Picture("nectar-upgrade").Tap("Accept").Play();
        _game.Give(UPGRADE).Play();
        // The second gift opens no dialog, so the garden is the only screen, and the capacity
        // stays at 40.
        Assert.Equal(("GardenScene", "0/40"), (_game.Screens, _game.TextOf("Labels/Amount")));
        Assert.Equal(40, _game.Restart().Get<NectarCollectionController>().MaxNectarCollectionLimit);
    }

    private void PlantDaisies(int count)
    {
        // Fills rows of three from (6, 6): the fifth daisy, i = 4, lands on (7, 7). Up to six stay
        // clear of the seedling on (7, 8).
        for (var i = 0; i < count; i++)
            _game.Bloom(DAISY, 6 + (i % 3), 6 + (i / 3));
    }

    /// <summary>The bowl looks once a second.</summary>
    private HeadlessGame Wait(int seconds) => _game.Skip(TimeSpan.FromSeconds(seconds)).Play(2.1);
}
