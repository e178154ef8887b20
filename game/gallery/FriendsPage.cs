/*
 * Lists the samples of the forest friends and opens the profile of one: the friend is created from
 * its ID and given a level and points before the panel opens, so that the card has some progress
 * to show.
 */
using Amberlea.Friends;

namespace Amberlea.Gallery;

/// <summary>What belongs to the forest friends outside their houses.</summary>
[Scene(LIST)]
public sealed class FriendsPage() : GalleryList(LIST)
{
    public const string LIST = KEY + "/Friends";
}

[Scene(FriendsPage.LIST + "/Profile")]
public sealed class FriendProfileSample() : ScreenSample
{
    protected override async Task<SceneController> OpenAsync(Container game)
    {
        var lulu = game.Resolve<ForestFriend.Factory>().Create(new ID("FORESTFRIEND_001"));
        lulu.FriendshipLevel = 2;
        lulu.FriendshipPoints = 30;
        var card = game.Resolve<ForestFriendProfilePanelSceneController>();
        await card.OpenMenuAsync(lulu);
        return card;
    }
}
