using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Overworld;

namespace Amberlea.Tests.Friends;

public sealed class FriendTests : IDisposable
{
    private const string BERRY = "ITEM_124";
    private const string JAM = "ITEM_411";

    private static readonly ID LULU = new("FORESTFRIEND_001");

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(2, timeZone: TimeSpan.FromHours(-5));

    private ForestFriendManager Friends => _game.Get<ForestFriendManager>();

    private ForestFriend Lulu => Friends.ForestFriendCollection[LULU];

    private ForestFriendChatPanel Chat => _game.Runtime.Scenes.Find<ForestFriendChatPanel>()!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_first_visit_leads_from_the_meeting_to_a_gift_and_the_next_wish_takes_four_hours()
    {
        _game.Play(2).Get<ForestFriend.Factory>().Create(LULU);
        Enter(LULU).Await("UpgradeModalDialog").Play().Picture("friend-level").AcceptDialog();
        Assert.Equal((1, 2), (Lulu.FriendshipLevel, _game.Amount("ITEM_TOKEN_DECORATION")));
        _game.Await("CutsceneScene").Play().Get<Amberlea.Cutscenes.CutsceneSceneController>().CloseCutsceneAsync().Forget();
        _game.Await("RequestModalDialog", () => _game.AcceptDialog()).Play().Picture("friend-wish").AcceptDialogs().Play();
        Assert.Equal("Bring me: Hawthorn berry", _game.TextOf("Wish/Text"));
        Assert.False(_game.Find("Wish").At("Clear")!.Active);

        _game.Tap("Gifts").Picture("friend-no-gifts");
        Assert.StartsWith("Friends take", _game.TextOf("Menu/Nothing"), StringComparison.Ordinal);
        _game.Give(BERRY).Give("ITEM_101").Play(0.1).Tap(BERRY).Picture("friend-gift").Tap("Give").Picture("friend-tick");
        _game.Until(() => Chat.IsWaitingForTap, "her answer").Picture("friend-answer").Tap("Chat/Root/Bubble").Play(0.6)
            .Picture("friend-hearts").Play(2);
        Assert.Equal((0, 1, 0), (_game.Amount(BERRY), _game.Amount("ITEM_101"), Lulu.ActiveRequests.Count));
        Assert.True(Lulu.FriendshipPoints > 0);
        _game.Tap("Back").Await("GardenScene");

        _game.Restart(after: TimeSpan.FromHours(3.9)).Play(2);
        Assert.Equal(VisitBoon.None, Lulu.NextVisitBoon);
        Assert.Equal(
            VisitBoon.Request, _game.Skip(TimeSpan.FromMinutes(7)).Get<ForestFriendManager>().ForestFriendCollection[LULU].NextVisitBoon);
    }

    [Fact]
    public void Gifts_and_wishes_are_kept_when_the_game_is_closed_under_their_dialogs()
    {
        _game.Play(2).Get<ForestFriend.Factory>().Create(LULU);
        Enter(LULU).Await("UpgradeModalDialog").Restart().Play(2);
        Assert.Equal((BERRY, true), Lulu.ActiveRequests.Select(wish => ((string)wish.RequestID, wish.IsStoryLineRequest)).Single());

        Lulu.ActiveRequests.Clear();
        Lulu.FriendshipPoints = 1;
        Lulu.NextVisitBoon = VisitBoon.Gift;
        var gifts = Friends.GetLevelData(LULU).VisitRewards.Select(gift => (string)gift.ItemID).ToList();
        var before = gifts.Sum(_game.Amount);
        Enter(LULU).Await("LargeItemFeedbackModalDialog", TapLineAway).Restart().Play(2);
        Assert.True(gifts.Sum(_game.Amount) > before);
        Assert.False(Assert.Single(Lulu.ActiveRequests).IsStoryLineRequest);
    }

    [Fact]
    public void A_wish_that_is_told_while_the_gifts_are_open_brings_its_cards()
    {
        _game.Play(2).Give(JAM);
        Meet(LULU, level: 2).ActiveRequests.Add(new() { RequestID = new(BERRY) });
        Enter(LULU).Play().Tap("Gifts").Play();
        Assert.True(_game.Has("Menu/Nothing"));
        Friends.AddRequestForForestFriend(LULU, new(JAM), isStorylineRequest: false);
        _game.Await("RequestModalDialog").AcceptDialogs().Play();
        Assert.Equal((true, false), (_game.Has(JAM), _game.Has("Menu/Nothing")));
    }

    [Fact]
    public void What_she_loves_counts_twice_and_the_surplus_leads_on_to_her_story()
    {
        var plain = _game.Get<DataStore>().Get<ItemData>().Get(new(JAM)).FriendshipPoints;
        Meet(LULU, level: 2).FriendshipPoints = 49;
        _game.Give(JAM);
        Assert.Equal(2 * plain, Friends.ItemGivenToForestFriend(new(JAM), LULU));
        Assert.Equal((3, (2 * plain) - 1), (Lulu.FriendshipLevel, Lulu.FriendshipPoints));
        Assert.Contains("C_FRIEND_001", Json.Write(_game.Bucket<ExpeditionListModel>()), StringComparison.Ordinal);
    }

    [Fact]
    public void A_posy_calls_for_a_visit_until_she_is_family_and_an_open_wish_even_then()
    {
        _game.Play(2).Give("ITEM_423");
        Meet(LULU, level: 4);
        Assert.Equal(AttentionLevel.High, Friends.GetInventoryAttentionLevelForForestFriend(LULU));
        Lulu.FriendshipLevel = 5;
        Assert.Equal(AttentionLevel.None, Friends.GetInventoryAttentionLevelForForestFriend(LULU));

        _game.Give(JAM);
        Lulu.ActiveRequests.Add(new() { RequestID = new(JAM) });
        Assert.Equal(AttentionLevel.High, Friends.GetInventoryAttentionLevelForForestFriend(LULU));
        Friends.ItemGivenToForestFriend(new(JAM), LULU);
        _game.Give(JAM).Skip(TimeSpan.FromHours(5));
        Assert.Equal((AttentionLevel.None, 0), (Friends.GetInventoryAttentionLevelForForestFriend(LULU), Lulu.ActiveRequests.Count));
        Assert.NotEqual(VisitBoon.Request, Lulu.NextVisitBoon);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    public void The_heart_fills_up_with_the_gift_that_brings_the_next_level(int points)
    {
        _game.Play(2).Give(JAM);
        Meet(LULU, level: 1).ActiveRequests.Add(new() { RequestID = new(JAM) });
        Lulu.FriendshipPoints = points;
        var target = Friends.GetLevelData(LULU).TargetPoints;
        Enter(LULU).Play().Tap("Gifts").Tap(JAM).Tap("Give").Until(() => Chat.IsWaitingForTap, "her answer").Tap("Chat/Root/Bubble");
        var heart = _game.Find("Friendship/Heart/Filling").Transform;
        Assert.Equal((2, (float)points / target), (Lulu.FriendshipLevel, heart.LocalScale.X));
        _game.Play(2.3);
        Assert.Equal(1, heart.LocalScale.X);
    }

    [Fact]
    public void A_friend_is_glad_of_a_click_and_the_heart_takes_none_while_it_is_hidden()
    {
        _game.Play(2);
        Meet(LULU, level: 1);
        Enter(LULU).Play();
        var friend = _game.Find("Friend").Get<SkeletonRenderer>()!;
        Assert.Equal("ForestFriendLulu", _game.TapAt(_game.Middle("Friendship")).Play().Screens);
        Assert.Equal("Idle", friend.Skeleton!.Playing()!.Animation.Name);

        _game.TapAt(_game.Runtime.Drawing.MainCamera!.ToScreen(friend.Bounds.Centre));
        Assert.Equal("Happy", friend.Skeleton.Playing()!.Animation.Name);
        _game.Play(3);
        Assert.Equal("Idle", friend.Skeleton.Playing()!.Animation.Name);
    }

    [Fact]
    public void At_local_midnight_two_of_four_friends_have_a_gift_and_two_a_greeting()
    {
        _game.Play(2);
        var friends = Enumerable.Range(1, 4).Select(i => Meet(new($"FORESTFRIEND_00{i}"), level: 1)).ToList();

        // The game began at 03:00 on the device's clock.
        _game.Skip(TimeSpan.FromHours(20.9)).Play(2);
        Assert.All(friends, friend => Assert.Equal(VisitBoon.None, friend.NextVisitBoon));
        _game.Skip(TimeSpan.FromHours(0.2)).Play(2);
        Assert.Equal(
            [VisitBoon.Quip, VisitBoon.Quip, VisitBoon.Gift, VisitBoon.Gift], friends.Select(friend => friend.NextVisitBoon).Order());
    }

    [Theory]
    [InlineData(0.1)]
    [InlineData(1.5)]
    [InlineData(3)]
    [InlineData(5.5)]
    [InlineData(9)]
    public void A_gift_during_the_hello_and_the_back_key_at_any_moment_leave_nothing_held(double seconds)
    {
        _game.Play(2).Give(JAM);
        Meet(LULU, level: 2).NextVisitBoon = VisitBoon.Quip;
        Lulu.ActiveRequests.Add(new() { RequestID = new(JAM) });
        Enter(LULU).Until(() => Chat.IsWaitingForTap, "the hello").Tap("Gifts").Tap(JAM).Picture("friend-hello-and-menu").Tap("Give")
            .Picture("friend-perfect");
        var end = _game.Runtime.Clock.SecondsSinceStart + seconds;
        _game.Until(() => _game.Runtime.Clock.SecondsSinceStart >= end, "the moment", TapLineAway);

        var wasInMenu = _game.Screens.Contains("InventoryMenu", StringComparison.Ordinal);
        _game.PressBack().Play();
        if (wasInMenu)
            _game.Until(
                () => _game.Runtime.Scenes.Find<ForestFriendFunctionGeneric>()!.Object.At("Back")!.Active,
                "the way back",
                TapLineAway).Tap("Back");
        _game.Await("GardenScene").AcceptDialogs().Until(() => _game.Get<ModalDialogController>().CanDisplayDialog, "room for dialogs");
        Assert.Equal((0, 1), (_game.Amount(JAM), Lulu.GiftedItemLookup[JAM]));
        Assert.Contains("Collection", _game.Play().Tap("Book").Play().Screens, StringComparison.Ordinal);
    }

    [Fact]
    public void Every_home_can_be_visited_and_hands_over_the_gift_of_the_day()
    {
        _game.Play(2);
        foreach (var data in _game.Get<DataStore>().Get<ForestFriendData>().Items)
        {
            var gifts = data.Levels[0].VisitRewards.Select(gift => (string)gift.ItemID).ToList();
            var before = gifts.Sum(_game.Amount);
            var friend = Meet(data.ID, level: 1);
            friend.NextVisitBoon = VisitBoon.Gift;
            friend.ActiveRequests.Add(new() { RequestID = data.LegalItemTypes[0] });
            Enter(data.ID).Until(() => gifts.Sum(_game.Amount) > before, "the gift", () =>
            {
                TapLineAway();
                _game.AcceptDialog();
            });
            _game.Play().Picture($"home-{data.ID}").Tap("Wish/Clear").Tap("Wish/Clear");
            Assert.Empty(friend.ActiveRequests);
            _game.PressBack().Await("GardenScene").Play();
        }

        Assert.DoesNotContain(_game.Lines, line => line.Level is LogLevel.Warning or LogLevel.Error);
    }

    private ForestFriend Meet(ID id, int level)
    {
        var friend = _game.Get<ForestFriend.Factory>().Create(id);
        friend.FriendshipLevel = level;
        return friend;
    }

    private HeadlessGame Enter(ID friend)
    {
        var entering = _game.Get<BuildingSceneLookup>().Get(friend).SwitchToSceneAsync();
        return _game.Until(() => entering.IsCompleted, "the house");
    }

    private void TapLineAway()
    {
        if (_game.Runtime.Scenes.Find<ForestFriendChatPanel>() is { IsWaitingForTap: true })
            _game.Tap("Chat/Root/Bubble");
    }
}
