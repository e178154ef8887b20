using Amberlea.Friends;
using Amberlea.Overworld;

namespace Amberlea.Simulation;

/// <summary>The forest friends: she calls on who has news, and on who wishes for something that she can spare.</summary>
internal sealed class Befriending(Player player) : Activity(player)
{
    /// <summary>Of what she needs herself she keeps at most so many from her friends.</summary>
    private const int MOST_KEPT = 2;

    /// <summary>A wish that she couldn't answer for so long she turns down, to hear another.</summary>
    private static readonly TimeSpan PATIENCE = TimeSpan.FromHours(20);

    [Inject] private readonly ForestFriendManager _friends = null!;
    [Inject] private readonly OverworldSceneController _map = null!;
    [Inject] private readonly BuildingSceneLookup _interiors = null!;
    [Inject] private readonly ForestFriendGiftingMenuSceneController _giftingMenu = null!;

    private readonly Dictionary<ID, DateTimeOffset> _wishesSince = [];

    public override void Play()
    {
        var found = _friends.ForestFriendCollection.Values.Where(friend => _friends.IsForestFriendDiscovered(friend.EntityID)).ToList();
        foreach (var friend in found)
        {
            if (friend.ActiveRequests is [{ IsStoryLineRequest: false }])
                _wishesSince.TryAdd(friend.EntityID, Player.Now);
            else
                _wishesSince.Remove(friend.EntityID);

            var hasNews = friend.FriendshipLevel == 0 || friend.NextVisitBoon != VisitBoon.None;
            if (hasNews || ChoosePresent(friend) is not null || IsHopeless(friend))
                Visit(friend);
        }
    }

    private void Visit(ForestFriend friend)
    {
        var house = _interiors.Get(friend.EntityID);
        Hands.GoTo(Place.Map);
        Hands.Await(house, () => Hands.TryTapInWorld(_map.TargetComponent.GetOverworldLocationView(friend.EntityID).Object));
        Did(Deed.VisitFriend);
        Listen();
        while (ChoosePresent(friend) is { } present)
        {
            Hands.Await(_giftingMenu, () => Hands.TryTap("Gifts"));
            Hands.Tap(present.ID.Value);
            Hands.Tap("Gift/Give");
            Hands.Until(() => !_giftingMenu.IsLoadingOrLoaded, "the gift to be taken");
            _wishesSince.Remove(friend.EntityID);
            Did(Deed.GiveGift);
            Listen();
        }

        if (IsHopeless(friend))
        {
            Hands.Until(() => friend.ActiveRequests.Count == 0, "the wish to go", () =>
                Hands.TryTap(Hands.Find<ForestFriendRequestElement>()?.Object.Find<ConfirmationButton>()?.Object));
            Did(Deed.TurnDownWish);
        }

        Hands.Until(() => _map.IsLoadingOrLoaded, "the way out of the house", () => Hands.TryTap("Back"));
    }

    private bool IsHopeless(ForestFriend friend) => friend.ActiveRequests is [{ IsStoryLineRequest: false }]
        && _wishesSince.TryGetValue(friend.EntityID, out var since) && Player.Now - since > PATIENCE;

    /// <summary>A line is followed by hearts, and those by dialogs.</summary>
    private void Listen()
    {
        Hands.SeeWhatHappens();
        Hands.SeeWhatHappens();
    }

    /// <summary>The best answer that isn't needed elsewhere. Friends who are family already get only what they ask for.</summary>
    private ItemData? ChoosePresent(ForestFriend friend)
    {
        var isFamily = friend.FriendshipLevel == DataStore.Get<ForestFriendData>().Get(friend.EntityID).Levels.Count;
        return Needs.Held
            .Where(item => friend.ActiveRequests.Exists(wish => wish.DoesItemFulfillRequest(item))
                || (item.SpecialForestFriendGift && !isFamily))
            .Where(item => item.FriendshipPoints > 0 && Inventory.GetAmount(item.ID) > Math.Min(MOST_KEPT, Needs.OwnOf(item.ID)))
            .MaxBy(item => item.FriendshipPoints * (_friends.DoesItemContainPreferredTraits(item.ID, friend.EntityID) ? 2 : 1));
    }
}
