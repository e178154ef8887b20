using Quillon.Keystrand.Localisation;

namespace Amberlea.Shop;

/// <summary>A parcel with room for its description.</summary>
public sealed class ShopTallCard : ShopCard
{
    private LocalisedText _description = null!;

    public static new ShopTallCard Build(SceneObject parent)
    {
        var card = Build<ShopTallCard>(
            parent,
            "shop-card-tall",
            SIZE with { Y = 2 * SIZE.Y },
            picture: Layout.Top(240, 240).Moved(0, -110),
            nameStrip: Layout.TopStrip(44, 22).Moved(0, -52));
        card._description = card.Paper.AddText("Description", "", DescriptionStyle, Layout.Fill(30, 366, 30, 116));
        return card;
    }

    protected override void OnStart()
    {
        base.OnStart();
        _description.SetKeyAndUpdate(Pack.Description ?? "");
    }

    public new sealed class Factory : Factory<ShopPackData, ShopTallCard>;
}
