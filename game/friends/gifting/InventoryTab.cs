namespace Amberlea.Friends;

public interface IInventoryMenuFilter
{
    /// <returns>Whether the item belongs to the tab.</returns>
    bool Filter(ID itemID);
}

/// <summary>A tab for a list of items. The gifting menu is short enough to do without.</summary>
public abstract class InventoryTab : Component, IInventoryMenuFilter
{
    public delegate void OnTabSelectedHandler(InventoryTab tab);

    public event OnTabSelectedHandler? OnTabSelected;

    public required Button Button { get; init; }

    public abstract bool Filter(ID itemID);

    public void SetTabSelected(bool selected)
    {
        Button.Interactable = !selected;
        Button.Face?.Color = selected ? Color.White : Palette.CARD_LINE;
    }

    protected override void OnStart() => Button.OnClicked += () => OnTabSelected?.Invoke(this);
}

public sealed class DefaultInventoryTab : InventoryTab
{
    public override bool Filter(ID itemID) => true;
}

public sealed class GiftableItemTab : InventoryTab
{
    [Inject] private readonly DataStore _dataStore = null!;

    public override bool Filter(ID itemID) => _dataStore.Get<ItemData>().Get(itemID).FriendshipPoints > 0;
}
