using Quillon.Keystrand.Localisation;

namespace Amberlea.Shop;

/// <summary>Shows Rick's letter: it unrolls, and he greets the player.</summary>
public sealed class PremiumIslandShopPackDetailModalDialogView : ShopPackDialogView
{
    private const string RICK = "FORESTFRIEND_010";

    private SkeletonImage _parchment = null!;
    private SkeletonImage _rick = null!;
    private Label _greeting = null!;

    protected override IReadOnlyList<UiRect> ItemSources => [_parchment.Rect];

    protected override void BuildContents(Image panel)
    {
        var band = panel.AddBand("Pack", height: 380);
        band.AddImage("Sea", "shop-letter-sea", Layout.Fill(0, 4, 0, 4));
        _rick = band.AddPanel("Rick", Layout.BottomLeft(0, 0).Moved(210, 16)).Add<SkeletonImage>();
        _parchment = band.AddPanel("Parchment", Layout.Right(600, 330).Moved(-20, 0).About(0.5f, 0.5f)).Add<SkeletonImage>();
        var ink = TextStyle.Body.At(0.5f, 0.5f).Fitted().Balanced();
        _greeting = _parchment.AddText("Greeting", "SHOP_LETTER_GREETING", ink, Layout.Fill(90, 44, 90, 150)).Label!;
    }

    protected override void ShowContents(ShopPackDetailModalDialog dialog)
    {
        var figures = Object.Runtime.Skeletons;
        _parchment.Show(figures.Find("parchment"));
        _parchment.Skeleton!.Play("Rolled");
        _rick.Show(figures.Find("friend"), RICK);
        _rick.Skeleton!.Play("RickGreetingsBanner_IDLE", loop: true);
        _greeting.Alpha = 0;
        Tweens.Sequence(this)
            .Interval(0.5)
            .Call(() => _parchment.Skeleton.Play("PremiumIsland_ParchementBanner"))
            .Interval(0.5)
            .Append(_greeting.FadeTo(1, 0.25))
            .Call(() => _rick.Skeleton.Play("RickGreetingsBanner_GREET"))
            .Interval(1.33)
            .Call(() => _rick.Skeleton.Play("RickGreetingsBanner_IDLE", loop: true));
    }
}

public sealed class PremiumIslandShopPackDetailModalDialogSceneController()
    : ModalDialogSceneController("PremiumIslandShopPackDetailModalDialog");

[Scene("PremiumIslandShopPackDetailModalDialog")]
public sealed class PremiumIslandShopPackDetailModalDialogScene() : DialogScene<PremiumIslandShopPackDetailModalDialogView>(width: 1100);
