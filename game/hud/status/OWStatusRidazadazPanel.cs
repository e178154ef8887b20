using Amberlea.Friends;
using Amberlea.Overworld;

namespace Amberlea.HUD;

/// <summary>The town's list: the houses that the player has found, the stores first, and the friends that she has met.</summary>
public sealed class OWStatusRidazadazPanel : OWStatusPanel
{
    [Inject] private readonly OverworldManager _overworld = null!;
    [Inject] private readonly ForestFriendManager _friends = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly OWStatusElementBuilding.Factory _buildingFactory = null!;
    [Inject] private readonly OWStatusElementFriend.Factory _friendFactory = null!;

    protected override void Setup()
    {
        Audio.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        Heading.SetKeyAndUpdate("TOWN_TITLE");
        EmptyText.SetKeyAndUpdate("TOWN_EMPTY");
        EmptyText.AddImage("Cloud", "map-cloud", Layout.Centre(0, 0).Moved(0, 190)).TakesTaps = false;
        AddSection("REBUILD", CreateBuildingRows);
        AddSection("FOREST_FRIEND_PLURAL", CreateFriendRows);
        Observe<Action>(h => _overworld.OnBuildingUnlock += h, h => _overworld.OnBuildingUnlock -= h, UpdateUI);
        Observe<ItemChangedHandler>(h => Inventory.OnItemChanged += h, h => Inventory.OnItemChanged -= h, (category, _, _, _) =>
        {
            if (category == InventoryCategoryType.DiscoveryToken)
                UpdateUI();
        });
    }

    private IEnumerable<OWStatusElementBase> CreateBuildingRows(OWStatusSection section)
    {
        List<ID> buildings = [.. _overworld.GetDiscoveredUnbuiltBuildings(), .. _overworld.GetDiscoveredRebuiltBuildings()];
        section.Object.Active = buildings.Count > 0;
        return buildings.OrderByDescending(id => _dataStore.Get<OverworldBuildingData>().Get(id).CanEnterBuilding)
            .Select(_buildingFactory.Create);
    }

    private IEnumerable<OWStatusElementBase> CreateFriendRows(OWStatusSection section)
    {
        section.Object.Active = _friends.ForestFriendCollection.Count > 0;
        return _friends.ForestFriendCollection.Keys.Where(_friends.IsForestFriendDiscovered).Select(_friendFactory.Create);
    }
}

public sealed class OverworldRidazadazStatusHUDSceneController() : OWStatusSceneController("OverworldRidazadazStatusHUD");

[Scene("OverworldRidazadazStatusHUD")]
public sealed class OverworldRidazadazStatusHUD : OWStatusScene<OWStatusRidazadazPanel>;
