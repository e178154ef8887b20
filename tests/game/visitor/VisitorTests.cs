using System.Numerics;
using Amberlea.Tests.Hive;
using Amberlea.Visitor;

namespace Amberlea.Tests.Visitor;

public sealed class VisitorTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(4, timeZone: TimeSpan.FromHours(-7));

    private HCCharacterController Odile => _game.Get<HCCharacterController>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void She_pays_once_until_local_midnight_and_for_up_to_three_missed_days()
    {
        int Rent()
        {
            var before = _game.Amount("ITEM_HC");
            Odile.TryCollectReward();
            return _game.Amount("ITEM_HC") - before;
        }

        var local = _game.Get<TimeController>().Now.AddHours(-7);
        Assert.Equal((4, 0), (Rent(), Rent()));
        _game.Restart(after: local.Date.AddDays(1) - local - TimeSpan.FromMinutes(1));
        Assert.Equal(0, Rent());
        _game.Skip(TimeSpan.FromMinutes(1));
        Assert.Equal(4, Rent());
        _game.Restart(after: TimeSpan.FromDays(2.5));
        Assert.Equal(8, Rent());
        _game.Restart(after: TimeSpan.FromDays(10));
        Assert.Equal(12, Rent());
    }

    [Fact]
    public void Her_button_leads_to_the_rent_and_a_word_and_her_present_waits_on_the_next_visit()
    {
        var amber = _game.Amount("ITEM_HC");
        _game.Play().Picture("odile-button").Tap("OdileWaits").Await("HiveScene").Play(2);
        Assert.Throws<InvalidOperationException>(() => _game.Find("Present/Gift"));

        _game.TapStanding("Rent").Await("QuipScene").Play(2).Picture("odile-quip");
        Assert.Equal(amber + 4, _game.Amount("ITEM_HC"));
        Assert.Throws<InvalidOperationException>(() => _game.Find("Rent"));

        // She slides out of the screen before it closes.
        _game.Play(2).TapAt(new(640, 360));
        Assert.Contains("QuipScene", _game.Picture("odile-leaves").Screens, StringComparison.Ordinal);
        Assert.DoesNotContain("QuipScene", _game.Play(0.5).Screens, StringComparison.Ordinal);

        _game.Restart().EnterHive().Picture("odile-present").TapStanding("Present/Gift", height: 0.3f).Await("ModalDialog").Play();
        Assert.False(Odile.IsRandomGiftReady);
        _game.Picture("odile-gift").Restart().Play();
        Assert.True(((UiRect)_game.Find("OdileWaits").Transform).WorldRect.Right < 0);
    }

    [Fact]
    public void Her_button_lures_no_new_player_into_a_hive_that_has_no_way_out_yet()
    {
        using var game = HeadlessGame.New().Play(2);

        Assert.True(game.Get<HCCharacterController>().IsDailyRewardReady);
        Assert.True(((UiRect)game.Find("OdileWaits").Transform).WorldRect.Right < 0);
    }

    [Fact]
    public void Of_the_scenes_that_are_due_she_plays_the_first_and_none_comes_twice()
    {
        _game.Restart(after: TimeSpan.FromDays(5)).EnterHive().TapStanding("Odile").Await("CutsceneScene").Play();
        Assert.Equal(4, Odile.Model.LastDayCutsceneViewed);
        Assert.Empty(Odile.TakeDueCutscenes());
    }

    [Fact]
    public void She_takes_up_the_next_pastime_every_three_hours_and_is_seen_in_all_her_animations()
    {
        var figure = _game.EnterHive().Find("Odile").Get<HCCharacterView>()!.Skeleton;
        var place = _game.Find("Odile").Transform;
        var home = place.Position;
        List<bool> isAway = [];
        HashSet<string> seen = [];
        void Watch(int seconds)
        {
            for (var step = 0; step < 2 * seconds; step++)
            {
                _game.Frames(5, seconds: 0.1);
                seen.Add(figure.Playing()!.Animation.Name);
                isAway.Add(Vector3.Distance(place.Position, home) > 0.1f);
            }
        }

        Watch(10);
        Odile.TryCollectReward();
        List<HCCharacterAnimationState> pastimes = [];
        for (var round = 0; round < 7; round++)
        {
            Odile.DailyRewardCooldownTimer!.ExtendTimeByAmount(TimeSpan.FromHours(4));
            isAway.Clear();
            Watch(240);
            Assert.True(isAway.SkipWhile(away => !away).Contains(false), "From each pastime she sets off on a stroll, and comes home.");
            pastimes.Add(Odile.Model.AnimationState);
            _game.Skip(TimeSpan.FromHours(3));
        }

        Assert.Equal([.. Enum.GetValues<HCCharacterAnimationState>(), HCCharacterAnimationState.STUDY], pastimes);
        Assert.Equal(figure.Data.Animations.Keys.Order(), seen.Order());
    }
}
