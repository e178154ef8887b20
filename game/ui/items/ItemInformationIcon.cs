/*
 * Builds a square slot for an item's picture alone, with the slot's parts put straight on the
 * panel and the showing left to the base class.
 */
namespace Amberlea.UI;

/// <summary>An item without a number.</summary>
public sealed class ItemInformationIcon : ItemInformationBase
{
    public static ItemInformationIcon Build(SceneObject parent)
    {
        var icon = parent.AddPanel("Item", Layout.Centre(SLOT_SIZE, SLOT_SIZE)).Add<ItemInformationIcon>();
        icon.BuildSlot(icon.Object);
        return icon;
    }

    public sealed class Factory : Factory<ItemAmount, ItemInformationIcon>;
}
