using Quillon.Keystrand.Localisation;

namespace Amberlea.Shop;

/// <summary>A large parcel that lists its contents. If it is on offer it tells for how long, and goes with the offer.</summary>
public sealed class ShopPackFeatureCard : ShopCard
{
    [Inject] private readonly ShopItemSmallDetailView.Factory _itemViews = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    private readonly List<UiRect> _itemIcons = [];
    private AddressableImage[] _titleImages = null!;
    private SceneObject _contents = null!;
    private LocalisedText _description = null!;
    private Countdown _countdown = null!;

    protected override IReadOnlyList<UiRect> ItemSources => _itemIcons;

    public static new ShopPackFeatureCard Build(SceneObject parent)
    {
        var card = Build<ShopPackFeatureCard>(
            parent,
            "shop-card-featured",
            2 * SIZE,
            picture: Layout.TopLeft(240, 240).Moved(34, -134),
            nameStrip: Layout.TopStrip(50, 116).Moved(0, -58));
        var paper = card.Paper;
        card._titleImages =
        [
            paper.AddAddressableImage("Title image", Layout.TopLeft(72, 72).Moved(40, -46)),
            paper.AddAddressableImage("Title image", Layout.TopRight(72, 72).Moved(-40, -46)),
        ];
        card._countdown = Countdown.Build(paper, Layout.TopLeft(200, 0).Moved(54, -372));
        card._contents = paper.AddPanel("Contents", Layout.Fill(290, 140, 26, 226));
        card._contents.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 10, Align = new(0.5f) });
        card._description = paper.AddText("Description", "", DescriptionStyle, Layout.BottomStrip(100, 44).Moved(0, 110));
        return card;
    }

    protected override void OnStart()
    {
        base.OnStart();
        Observe<Action<ID>>(h => Offers.OnShopOfferDeactivated += h, h => Offers.OnShopOfferDeactivated -= h, sku =>
        {
            if (sku == SkuID)
                Remove();
        });
        _description.SetKeyAndUpdate(Pack.Description ?? "");
        foreach (var image in _titleImages)
            image.LoadSpriteAsyncVoid(Pack.Items[0].ItemID);
        foreach (var view in Pack.Items.Select(_itemViews.Create))
        {
            view.Object.SetParent(_contents, keepPlace: false);
            _itemIcons.Add(view.Icon);
        }

        if (Offers.GetShopOfferTimer(SkuID) is { } timer)
            _countdown.Follow(() => timer.TimeRemaining, _timeHelper.GetEventCountdownTimeString);
    }

    protected override void Take()
    {
        base.Take();
        if (Offers.GetShopOfferTimer(SkuID) is not null)
            Offers.DeactivateShopOffer(SkuID);
    }

    public new sealed class Factory : Factory<ShopPackData, ShopPackFeatureCard>;
}
