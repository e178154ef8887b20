using Amberlea.Shop;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Overworld;

/// <summary>The bubble from behind the counter: it names what is on offer, and for a little amber brings out other things.</summary>
public sealed class StoreItemSummary : Component
{
    public const int HC_COST = 2;

    private const float INNER_WIDTH = 306;

    [Inject] private readonly StoreItemSpotListController _spots = null!;
    [Inject] private readonly StoreItemListElement.Factory _rowFactory = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ShopPrompt _shopPrompt = null!;

    private SceneObject _title = null!;
    private SceneObject _comeBackText = null!;
    private AmberButton _refreshButton = null!;

    /// <summary>The store has other offers than it shows.</summary>
    public event Action? OnItemsRefresh;

    public SceneObject Rows { get; private set; } = null!;

    /// <summary>The store's goods.</summary>
    public IReadOnlyList<StoreItemView> Views { get; set; } = [];

    /// <summary>A new day has brought other goods than those on show. They cost nothing to see.</summary>
    private bool IsOutdated => Views.Any(view => view.ItemID != _spots.AllStoreItemSpots[view.StoreItemSpotID].CurrentItemID);

    public static StoreItemSummary Build(IPlaced parent)
    {
        var bubble = parent.AddImage("Offers", "ui-speech", Layout.TopStrip(0));
        var summary = bubble.Object.Add<StoreItemSummary>();
        bubble.Object.Add(new LineLayout { IsColumn = true, Spacing = 6, Padding = new(0, 20, 0, 28), Align = new(0.5f, 1) });
        bubble.Object.Add(new SizeFitter { FitsWidth = false });
        bubble.AddImage("Tail", "ui-speech-tail", Layout.BottomLeft(0, 0).Moved(-36, 60).Loose());

        summary._title = bubble.AddText("Title", "STORE_OFFERS", TextStyle.Subheading.OneLine(), Layout.Centre(INNER_WIDTH, 44)).Object;
        summary.Rows = bubble.AddPanel("Rows", Layout.Centre(INNER_WIDTH, 0));
        summary.Rows.Add(new LineLayout { IsColumn = true, Stretches = true });
        summary.Rows.Add(new SizeFitter { FitsWidth = false });
        var farewell = TextStyle.Body.At(0.5f, 0.5f).Fitted();
        summary._comeBackText = bubble.AddText("ComeBack", "STORE_COME_BACK", farewell, Layout.Centre(INNER_WIDTH - 20, 150)).Object;
        summary._refreshButton = AmberButton.Build(
            bubble, "Refresh", "STORE_REFRESH", Layout.Centre(INNER_WIDTH + 8, 84), priceScale: 0.75f);
        summary._refreshButton.Button.FloatingHelpTextOffset = new(-380, 0);
        summary._refreshButton.Button.OnClicked += summary.HandleTopUpButton;
        return summary;
    }

    public void Setup(IReadOnlyList<ID> offers)
    {
        Rows.DestroyChildren();
        foreach (var offer in offers)
            _rowFactory.Create(offer);
        _title.Active = Rows.Active = offers.Count > 0;
        _comeBackText.Active = offers.Count == 0;
    }

    protected override void OnStart()
    {
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => RefreshUI());
        RefreshUI();
    }

    private void RefreshUI() => _refreshButton.ShowPrice(HC_COST, canAfford: _inventory.HasAmount(CurrencyType.HC, HC_COST));

    private void HandleTopUpButton()
    {
        if (!IsOutdated)
        {
            if (!_shopPrompt.TryPayAmber(HC_COST, "RefreshStoreItemList"))
                return;

            foreach (var view in Views)
                _spots.RefreshStoreItemSpot(view.StoreItemSpotID);
        }

        OnItemsRefresh?.Invoke();
    }
}

/// <summary>A row of the bubble. A tap opens the item's guide.</summary>
public sealed class StoreItemListElement : Component
{
    private const float HEIGHT = 62;

    [Inject] private readonly BasicDetailsProvider _details = null!;
    [Inject] private readonly GuideTooltipSceneController _guide = null!;

    private AddressableImage _itemIcon = null!;
    private LocalisedText _itemText = null!;
    private ID _itemID = null!;

    public static StoreItemListElement Build(SceneObject parent)
    {
        var row = parent.AddImage("Offer", Layout.Centre(0, HEIGHT), Color.Clear).Object.Add<StoreItemListElement>();
        row._itemIcon = row.AddAddressableImage("Icon", Layout.Left(58, 58));
        row._itemText = row.AddText("Name", "", TextStyle.Note.At(0, 0.5f).Fitted() with { LineHeight = 0.9f }, Layout.Fill(66, 0, 42, 0));
        row.AddImage("Info", "icon-info", Layout.Right(40, 40));
        row.Object.Add(new Button()).OnClicked += () => row._guide.OpenMenuAsync(row._itemID, isOnShow: true).Forget();
        return row;
    }

    [Inject]
    public void Init(ID itemID) => _itemID = itemID;

    protected override void OnStart()
    {
        _itemIcon.LoadSpriteAsyncVoid(_itemID);
        _itemText.SetKeyAndUpdate(_details.Get(_itemID).Name);
    }

    public sealed class Factory : Factory<ID, StoreItemListElement>;
}
