namespace Amberlea.Shop;

/// <summary>Shows a pack beside the list of its contents, and how long its offer lasts.</summary>
public sealed class ShopPackDetailModalDialogView : ShopPackDialogView
{
    [Inject] private readonly ShopItemSmallDetailView.Factory _itemViews = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    private readonly List<UiRect> _itemIcons = [];
    private AddressableImage _icon = null!;
    private Countdown _countdown = null!;

    public SceneObject Contents { get; private set; } = null!;

    protected override IReadOnlyList<UiRect> ItemSources => _itemIcons;

    protected override void BuildContents(Image panel)
    {
        var band = panel.AddBand("Pack", height: 320);
        band.AddImage("Glow", "glow", Layout.Left(400, 340).Moved(40, 0));
        _icon = band.AddAddressableImage("Icon", Layout.Left(280, 280).Moved(100, 6));
        _countdown = Countdown.Build(band, Layout.BottomLeft(200, 0).Moved(140, -26));
        Contents = band.AddPanel("Contents", Layout.Fill(440, 16, 40, 16));
        Contents.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 10, Align = new(0.5f) });
    }

    protected override void ShowContents(ShopPackDetailModalDialog dialog)
    {
        _itemIcons.AddRange(dialog.ItemData.Select(item => _itemViews.Create(item).Icon));
        _icon.ShowOrHide(dialog.BodyImagePath);
        if (Offers.GetShopOfferTimer(dialog.ShopPackID) is { } timer)
            _countdown.Follow(() => timer.TimeRemaining, _timeHelper.GetEventCountdownTimeString);
    }
}

public sealed class ShopPackDetailModalDialogSceneController() : ModalDialogSceneController("ShopPackDetailModalDialog");

[Scene("ShopPackDetailModalDialog")]
public sealed class ShopPackDetailModalDialogScene() : DialogScene<ShopPackDetailModalDialogView>(width: 1000)
{
    public override void Bind(Bindings bindings) =>
        bindings.Factory<ShopItemSmallDetailView.Factory>().From(View.Contents, ShopItemSmallDetailView.Build);
}
