using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Friends;
using Amberlea.Garden;

namespace Amberlea.Simulation;

/// <summary>The collection book: the pages that are new, and the chores that are done.</summary>
internal sealed class Reading(Player player) : Activity(player)
{
    [Inject] private readonly CollectionUIInformation _information = null!;
    [Inject] private readonly BeeListController _bees = null!;
    [Inject] private readonly BeeChoreListController _chores = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly ForestFriendManager _friends = null!;
    [Inject] private readonly CollectionUIContentSceneController _book = null!;
    [Inject] private readonly CollectionUIInfoSceneController _page = null!;

    public override void Play()
    {
        ID[] known =
        [
            .. _bees.AllBees.Values.Select(bee => bee.BeeModel.EntityID),
            .. _garden.DiscoveredEntitiesIDs.Where(id => Inventory.GetItemCategory(id) != InventoryCategoryType.Decoration),
            .. _friends.ForestFriendCollection.Keys.Where(_information.IsFriendRevealed),
            .. GuestCollectionData.GuestLookup.Keys.Where(_information.IsGuestDiscovered),
        ];
        var pages = Array.FindAll(known, id => !_information.HasIDBeenViewed(id) || HasChoreToClaim(id));
        if (pages.Length == 0)
            return;

        Hands.GoTo(Place.Garden);
        Hands.Await(_book, () => Hands.TryTap("Book"));
        foreach (var id in pages)
        {
            Hands.Await(_page, () => _page.OpenMenuAsync(id).Forget());
            Did(Deed.OpenPage);
            while (HasChoreToClaim(id))
            {
                Hands.Tap("State/Claim");
                Did(Deed.ClaimChore);
                Hands.SeeWhatHappens();
            }

            Hands.Close(_page);
        }

        Hands.Close(_book);
    }

    private bool HasChoreToClaim(ID id) => _bees.AllBees.GetValueOrDefault(id.Value) is { } bee && _chores.DoesBeeHaveChoresToClaim(bee);
}
