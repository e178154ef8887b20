namespace Amberlea.Events;

/// <summary>The bare picture of an item, in a crate or as a reward. A tap opens the guide.</summary>
public sealed class ShipmentSelectedItemIcon : ItemInformationBase
{
    public static ShipmentSelectedItemIcon Build(IPlaced parent, Layout layout, bool opensGuide = true)
    {
        var area = parent.AddImage("Item", layout.About(0.5f, 0.5f), Color.Clear);
        var icon = area.Object.Add(new ShipmentSelectedItemIcon { UseUndiscoveredSprite = false });
        icon.UseParts(area, area.AddAddressableImage("Icon", Layout.Fill()), RaritySparkles.Build(area.Object), area.Object.Add<Button>());
        icon.SetButtonTappable(opensGuide);
        return icon;
    }

    public void Show(ItemAmount item)
    {
        ItemAmount = item;
        ShowItem();
    }

    protected override Task LoadAndShowSpriteAsync(string addressableKey) => IconImage.LoadSpriteAsync(addressableKey, token: Destroyed);
}
