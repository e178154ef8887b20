using Amberlea.Friends;
using Amberlea.Overworld;

namespace Amberlea.HUD;

/// <summary>A house, and what has become of it.</summary>
public sealed class OWStatusElementBuilding : OWStatusElementBase
{
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly OverworldManager _overworld = null!;

    private AttentionBadgeUI _attentionBadge = null!;
    private OverworldBuildingData _building = null!;

    public override AttentionLevel Attention => _attentionBadge.CurrentAttentionLevel;

    protected override ID LocationID => _building.ID;

    public static OWStatusElementBuilding Build(SceneObject parent)
    {
        var row = Build<OWStatusElementBuilding>(parent);
        row._attentionBadge = row.AddBadge();
        return row;
    }

    [Inject]
    public void Init(ID buildingID) =>
        (_building, Object.Name) = (_dataStore.Get<OverworldBuildingData>().Get(buildingID), buildingID.Value);

    protected override void OnStart()
    {
        Title.SetKeyAndUpdate(_building.Name);
        Portrait.LoadSpriteAsyncVoid(_building.ID.Value);
        RefreshDetails();
        Observe<ItemChangedHandler>(
            h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => RefreshDetails());
    }

    private void RefreshDetails()
    {
        var isRebuilt = _overworld.IsBuildingRebuilt(_building.ID);
        var state = _building switch
        {
            _ when !isRebuilt => "ABANDONED",
            { CanEnterBuilding: true } => "OPEN",
            { UpgradeTokenID: null } => "LIVED_IN",
            _ => "REBUILT",
        };
        Status.SetKeyAndUpdate(state);
        _attentionBadge.SetAttentionBadgeLevel(_overworld.GetAttentionLevelForBuilding(_building.ID));
        _attentionBadge.Object.Active &= isRebuilt && !_building.CanEnterBuilding;
    }

    public sealed class Factory : Factory<ID, OWStatusElementBuilding>;
}

/// <summary>A friend, and whether something waits at the friend's home.</summary>
public sealed class OWStatusElementFriend : OWStatusElementBase
{
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly ForestFriendManager _friends = null!;

    private ID _friendID = null!;
    private AttentionLevel _attention;

    public override AttentionLevel Attention => _attention;

    protected override ID LocationID => _friendID;

    public static OWStatusElementFriend Build(SceneObject parent) => Build<OWStatusElementFriend>(parent);

    [Inject]
    public void Init(ID friendID) => (_friendID, Object.Name) = (friendID, friendID.Value);

    protected override void OnStart()
    {
        Title.SetKeyAndUpdate(_dataStore.Get<ForestFriendData>().Get(_friendID).Name);
        Portrait.LoadSpriteAsyncVoid(_friendID.Value);
        RefreshDetails();
        Observe<ItemChangedHandler>(
            h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => RefreshDetails());
    }

    private void RefreshDetails()
    {
        _attention = _friends.GetAttentionLevelForForestFriend(_friendID);
        Status.SetKeyAndUpdate(_attention == AttentionLevel.None ? "AVAILABLE" : "NEW_GIFT");
    }

    public sealed class Factory : Factory<ID, OWStatusElementFriend>;
}

/// <summary>Announces something new by the key of its name, with a badge until it is tapped. No list has such rows yet.</summary>
public sealed class OWStatusElementExpansion : OWStatusElementBase
{
    private AttentionBadgeUI _attentionBadge = null!;
    private string _expansionID = null!;

    public override AttentionLevel Attention => _attentionBadge.CurrentAttentionLevel;

    public static OWStatusElementExpansion Build(SceneObject parent)
    {
        var row = Build<OWStatusElementExpansion>(parent);
        row._attentionBadge = row.AddBadge();
        return row;
    }

    [Inject]
    public void Init(string expansionID) => _expansionID = expansionID;

    protected override void OnStart()
    {
        Title.SetKeyAndUpdate(_expansionID);
        _attentionBadge.SetAttentionBadgeLevel(AttentionLevel.High);
    }

    protected override void HandleButtonClicked()
    {
        base.HandleButtonClicked();
        _attentionBadge.SetAttentionBadgeLevel(AttentionLevel.None);
    }

    public sealed class Factory : Factory<string, OWStatusElementExpansion>;
}
