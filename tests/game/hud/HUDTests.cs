using System.Numerics;
using Amberlea.Cutscenes;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.HUD;
using Amberlea.Levels;

namespace Amberlea.Tests.HUD;

public sealed class HUDTests
{
    [Fact]
    public void Buttons_come_as_the_player_grows()
    {
        using var game = HeadlessGame.New().Play();
        game.Get<ModalDialogController>().AddDialogStash(this);
        Assert.Equal("", Buttons(game));

        foreach (var (level, buttons) in new[] { (2, "Trowel"), (3, "Garden Hive Trowel"), (4, "Garden Hive Map Trowel") })
        {
            while (game.Get<MilestoneManager>().PlayerLevel < level)
                game.Give("ITEM_XP");
            Assert.Equal(buttons, Buttons(game.Play()));
        }
    }

    [Fact]
    public void A_double_click_travels_once_and_badges_tell_only_of_other_worlds()
    {
        using var game = HeadlessGame.AtLevel(4).Play();
        game.Get<CutsceneSceneController>().CutscenesEnabled = false;
        Assert.Equal((true, false), (HasBadge("Hive"), HasBadge("Garden")));
        var (hive, map) = (game.Middle("Travel/Hive"), game.Middle("Travel/Map"));

        foreach (var click in new[] { hive, hive, map })
        {
            game.Runtime.Input.Press(0, click);
            game.Frames().Runtime.Input.Release(0, click);
            game.Frames();
        }

        Assert.Equal("HiveScene", game.Play(5).Screens);
        Assert.Single(game.Lines, line => line.Text == "Scene Load starting for HiveScene");
        Assert.False(HasBadge("Hive"));
        Assert.Equal("HiveScene", game.Tap("Travel/Hive").Screens);

        bool HasBadge(string button) => game.Find($"Travel/{button}").Get<HUDButton>()!.Badge.CurrentAttentionLevel == AttentionLevel.High;
    }

    [Fact]
    public void A_round_button_takes_the_clicks_on_its_picture_and_badge_and_none_beside_them()
    {
        using var game = HeadlessGame.AtLevel(5).Play();
        game.Find("Travel/Map").Get<HUDButton>()!.Badge.SetAttentionBadgeLevel(AttentionLevel.High);
        var place = ((UiRect)game.Play().Find("Travel/Map").Transform).WorldRect;
        foreach (var (x, y, hit) in new[]
        {
            (-0.4f, 0, "Map"), (0, 0.43f, "Map"), (0.42f, 0.4f, "Map"),
            (-0.47f, 0, null), (-0.35f, 0.35f, null), (0.35f, -0.35f, null), (0, -0.5f, "Backing"),
        })
        {
            var found = game.Runtime.Canvases.Hit(place.Centre + (new Vector2(x, y) * place.Width));
            Assert.Equal((x, y, hit), (x, y, found?.FindAbove<HUDButton>()?.Object.Name ?? found?.Name));
        }
    }

    [Theory]
    [InlineData("Nectar")]
    [InlineData("Amber")]
    public void A_click_on_a_counter_does_not_go_to_the_world_behind_it(string counter)
    {
        using var game = HeadlessGame.AtLevel(4).Play();
        Assert.Equal(counter, game.Runtime.Canvases.Hit(game.Middle(counter))?.Name);
        Assert.Equal("Icon", game.Runtime.Canvases.Hit(game.Middle($"{counter}/Icon") - new Vector2(10, 0))?.Name);
    }

    [Fact]
    public void The_HUDs_make_way_for_cutscenes_gifts_and_the_edit_menu_and_come_back()
    {
        using var game = HeadlessGame.AtLevel(4).Play();
        var all = Buttons(game);
        Assert.Contains("Book", all, StringComparison.Ordinal);

        game.Get<CutsceneSceneController>().StartCutsceneAsync("CUTSCENE_LEVEL_005", displayAsOverlay: true).Forget();
        Assert.Equal("", Buttons(game.Play(3)));
        Assert.Equal(all, Buttons(game.Tap("Skip").Play(3)));

        game.Get<ForestFriendManager>().OnItemGiftedToFriend(new("ITEM_124"));
        Assert.Equal("", Buttons(game));
        game.Get<ForestFriendManager>().FriendshipAnimationEnd();
        Assert.Equal(all, Buttons(game));

        Assert.Equal("Trowel", Buttons(game.Tap("Trowel").Play()));
        Assert.Equal(all, Buttons(game.Tap("Trowel").Play()));
        Assert.False(game.Get<GardenPlacementMenuSceneController>().IsLoadingOrLoaded);
    }

    [Theory]
    [InlineData("hide", false)]
    [InlineData("show hide", false)]
    [InlineData("show wait hide blink show", true)]
    [InlineData("show wait hide blink show wait hide", false)]
    [InlineData("show show hide hide", false)]
    public void Letterbox_bars_follow_their_orders_however_fast_these_come(string orders, bool endsWithBars)
    {
        using var game = HeadlessGame.AtLevel(4).Play();
        var letterbox = game.Get<LetterboxingViewHUDSceneController>();
        foreach (var order in orders.Split(' '))
        {
            if (order is "wait" or "blink")
                game.Play(order == "wait" ? 1 : 0.3);
            else
                (order == "show" ? letterbox.ShowLetterBoxingAsync() : letterbox.HideLetterBoxingAsync()).Forget();
        }

        game.Play(3);
        Assert.Equal((endsWithBars, endsWithBars), (letterbox.IsLoadingOrLoaded, Buttons(game) == ""));
    }

    [Fact]
    public void The_cloud_shows_while_the_server_is_out_of_reach()
    {
        using var game = HeadlessGame.AtLevel(4).Play();
        var cloud = game.Get<OfflineHUDSceneController>().Scene!.At("Canvas/Area/Holder/Offline")!;
        Assert.False(cloud.Active);

        game.Runtime.Device.HasNetwork = false;
        game.Until(() => cloud.Active, "the cloud");
        game.Runtime.Device.HasNetwork = true;
        game.Until(() => !cloud.Active, "the end of the cloud");
    }

    [Theory]
    [InlineData("SettingsPanel")]
    [InlineData("HiveScene")]
    public void What_opens_in_a_short_gap_of_the_network_notices_its_end(string screen)
    {
        using var game = HeadlessGame.AtLevel(4).Play();
        game.Runtime.Device.HasNetwork = false;
        game.Open(screen).Play();
        Assert.False(IsOnline());
        game.Runtime.Device.HasNetwork = true;
        game.Until(IsOnline, "the way back to the server");

        bool IsOnline() => screen == "SettingsPanel" ? game.Find("Logout").Get<Button>()!.Interactable : !game.Has("Offline");
    }

    /// <summary>The round buttons that can be seen, by name. The one for the settings is always there, and left out.</summary>
    private static string Buttons(HeadlessGame game) => string.Join(' ', game.Runtime.Scenes.Loaded
        .SelectMany(scene => scene.FindAll<HUDButton>())
        .Where(button => button.IsOn && button.Object.Name != "Settings" && button.Transform.WorldScale.X > 0)
        .Where(button => new Rect(Vector2.Zero, game.Runtime.Screen.Size).Contains(button.Transform.Position.AsVector2()))
        .Select(button => button.Object.Name)
        .Order());
}
