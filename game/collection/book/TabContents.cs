using Amberlea.Bees;
using Amberlea.Friends;
using Amberlea.Garden;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>All bees by their job, whether the player has them or not.</summary>
public sealed class TabContentsBees : TabContentsBase
{
    protected override bool IsRebuiltOnLevelUp => true;

    protected override void BuildRows()
    {
        foreach (var job in Enum.GetValues<BeeJob>())
        {
            AddHeading($"{job}_PLURAL");
            var row = AddGrid(job.ToString(), columns: 4, cellHeight: 204);
            foreach (var bee in DataStore.Get<BeeData>().Items.Where(bee => bee.Job == job))
                BeeIconButton.Build(row, bee.ID);
        }
    }
}

/// <summary>All plants by their rarity. Trees are legendary.</summary>
public sealed class TabContentsPlants : TabContentsBase
{
    protected override void BuildRows()
    {
        foreach (var rarity in Enum.GetValues<RarityType>())
        {
            AddHeading(rarity.ToString());
            var row = AddGrid(rarity.ToString(), columns: 8, ItemInformationBase.SLOT_SIZE);
            var plants = DataStore.Get<FlowerData>().Items.Where(plant => plant.Rarity == rarity).Select(plant => plant.ID);
            foreach (var id in rarity == RarityType.Legendary ? plants.Concat(DataStore.Get<TreeData>().AllItemIDs) : plants)
                PlantIconButton.Build(row, id);
        }
    }
}

/// <summary>The three guests, then the forest friends.</summary>
public sealed class TabContentsFriends : TabContentsBase
{
    protected override bool IsRebuiltOnLevelUp => true;

    protected override void BuildRows()
    {
        var rows = AddGrid("Rows", columns: 2, cellHeight: 154, spacing: 10);
        foreach (var id in GuestCollectionData.GuestLookup.Keys)
            TabContentsRowGuests.Build(rows, id);
        foreach (var id in DataStore.Get<ForestFriendData>().AllItemIDs)
            TabContentsRowFriends.Build(rows, id);
    }
}

/// <summary>The bag: every item that the player has ever held, by kind and then by rarity.</summary>
public sealed class TabContentsInventory : TabContentsBase
{
    [Inject] private readonly DiscoveryController _discoveryController = null!;
    [Inject] private readonly Inventory _inventory = null!;

    protected override void BuildRows()
    {
        var known = DataStore.Get<ItemData>().Items
            .Where(item => _discoveryController.AllDiscoveredItems.Contains(item.ID))
            .OrderBy(item => item.Rarity)
            .ThenBy(item => item.ID)
            .ToLookup(item => item.SubCategory);
        foreach (var kind in Enum.GetValues<ItemSubCategory>())
        {
            AddHeading($"INVENTORY_{kind}");
            if (!known.Contains(kind))
            {
                Contents.AddPanel("Nothing yet", Layout.Centre(WIDTH, 52))
                    .AddText("Text", "COLLECTION_NOTHING_YET", TextStyle.Note.In(Palette.INK_SOFT), Layout.Fill(22, 0, WIDTH / 2, 0));
                continue;
            }

            var row = AddGrid(kind.ToString(), columns: 8, ItemInformationBase.SLOT_SIZE);
            foreach (var item in known[kind])
                InventoryIconButton.Build(row, item.ID, _inventory.GetAmount(item.ID));
        }
    }
}

/// <summary>The cutscenes in their groups. A group's name is a secret until its first scene has been seen.</summary>
public sealed class TabContentsCutscenes : TabContentsBase
{
    [Inject] private readonly CollectionUIInformation _information = null!;

    protected override void BuildRows()
    {
        foreach (var group in DataStore.Get<CutsceneCollectionData>().Items)
        {
            AddHeading(_information.HasCutsceneBeenUnlocked(group.CutsceneList[0].CutsceneID.Value) ? group.Name : "????");
            var grid = AddGrid(group.ID.Value, columns: 4, cellHeight: 116, spacing: 10);
            foreach (var cutscene in group.CutsceneList)
                CutsceneThumbnailItem.Build(grid, cutscene);
        }
    }
}
