/*
 * Opens the collection book, or a single page of it, in a sample game. CollectionSample first
 * marks half of the plants as discovered and then opens one of two controllers, depending on
 * whether it was given an ID. The classes below choose the ID; the friend's page also prepares the
 * friend before it hands over to the base.
 */
using Amberlea.Collection;
using Amberlea.Friends;
using Amberlea.Garden;

namespace Amberlea.Gallery;

/// <summary>The collection book, and one page of each kind.</summary>
[Scene(LIST)]
public sealed class CollectionPage() : GalleryList(LIST)
{
    public const string LIST = KEY + "/Collection";
}

/// <summary>The book of a player who knows every second plant, or the page of an ID in it.</summary>
public abstract class CollectionSample(string? pageID = null) : ScreenSample
{
    protected override async Task<SceneController> OpenAsync(Container game)
    {
        // Takes the indices 0, 2, 4 and so on in the order of AllItemIDs, so known and unknown
        // plants alternate in the book.
        foreach (var plant in game.Resolve<DataStore>().Get<FlowerData>().AllItemIDs.Where((_, index) => index % 2 == 0))
            game.Resolve<GardenGridEntityListController>().MarkEntityAsDiscovered(plant, entityUniqueID: null);

        var (book, page) = (game.Resolve<CollectionUIContentSceneController>(), game.Resolve<CollectionUIInfoSceneController>());
        await (pageID is null ? book.OpenMenuAsync() : page.OpenMenuAsync(new(pageID)));
        // Has to be the controller opened above, chosen by the same test.
        return pageID is null ? book : page;
    }
}

[Scene(CollectionPage.LIST + "/Book")]
public sealed class CollectionBookSample : CollectionSample;

[Scene(CollectionPage.LIST + "/Bee")]
public sealed class BeePageSample() : CollectionSample("BEE_GARDENER_01");

[Scene(CollectionPage.LIST + "/Plant")]
public sealed class PlantPageSample() : CollectionSample("FLOWER_001");

[Scene(CollectionPage.LIST + "/Guest")]
public sealed class GuestPageSample() : CollectionSample("EventCharacter1");

[Scene(CollectionPage.LIST + "/Friend")]
public sealed class FriendPageSample() : CollectionSample(LULU)
{
    private const string LULU = "FORESTFRIEND_001";

    protected override Task<SceneController> OpenAsync(Container game)
    {
        // The discovery item, DISCOVERY_FORESTFRIEND_001, and the friend herself have to be there
        // before the base opens her page.
        game.Resolve<Inventory>().AddAmount(new ID("DISCOVERY_" + LULU), 1);
        game.Resolve<ForestFriend.Factory>().Create(new ID(LULU));
        return base.OpenAsync(game);
    }
}
