namespace Amberlea.Shop;

/// <summary>Shows the welcome basket, the first pack that a player gets.</summary>
public sealed class StarterPack01ShopPackDetailModalDialogView : ShopPackDialogView
{
    private Image _basket = null!;

    protected override IReadOnlyList<UiRect> ItemSources => [_basket.Rect];

    protected override void BuildContents(Image panel)
    {
        var band = panel.AddBand("Pack", height: 380);
        band.AddImage("Glow", "glow", Layout.Centre(760, 400));
        _basket = band.AddImage("Basket", "shop-welcome-basket", Layout.Centre(0, 0));
    }
}

public sealed class StarterPack01ShopPackDetailModalDialogSceneController()
    : ModalDialogSceneController("StarterPack01ShopPackDetailModalDialog");

[Scene("StarterPack01ShopPackDetailModalDialog")]
public sealed class StarterPack01ShopPackDetailModalDialogScene() : DialogScene<StarterPack01ShopPackDetailModalDialogView>(width: 1000);
