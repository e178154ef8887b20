using System.Globalization;
using System.Numerics;

namespace Amberlea.Overworld;

/// <summary>
/// One spot of a store: the thing on its shelf, which opens its guide, and below it the price tag that buys it. Its origin lies on the
/// shelf.
/// </summary>
public sealed class StoreItemView : Component
{
    /// <summary>Plants are shown at twice their size in their planter; this makes the pair fit between two shelves.</summary>
    private const float PLANTER_SCALE = 0.66f;

    [Inject] private readonly StoreItemSpotListController _spots = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly BasicDetailsProvider _details = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly ViewContextListController _viewContexts = null!;
    [Inject] private readonly GuideTooltipSceneController _guide = null!;

    private SceneObject _display = null!;
    private AddressableSpriteRenderer _background = null!;
    private AddressableSpriteRenderer _foreground = null!;
    private AddressableImage _costItemImage = null!;
    private Label _costText = null!;
    private ItemAmount _cost;

    /// <summary>The player wanted to buy what the spot no longer offers.</summary>
    public event Action? OnOfferOutdated;

    public required ID StoreItemSpotID { get; init; }

    /// <summary>What is shown.</summary>
    public ID? ItemID { get; private set; }

    private ContextID ViewContextID => new(StoreItemSpotID.Value);

    public static StoreItemView Build(SceneObject root, ID spotID)
    {
        var view = root.Add(new StoreItemView { StoreItemSpotID = spotID });
        view._display = root.AddChild("Display");
        root.Add(new BoxShape { Offset = new(0, 0.62f), Size = new(1.2f, 1.24f) });
        var shadow = view._display.AddChild("Shadow", new Vector3(0.04f, 0, 0));
        shadow.Add(new SpriteRenderer { Picture = root.Runtime.Pictures.Find("store-shadow") });
        view._background = AddLayer("Background", order: 1);
        view._foreground = AddLayer("Foreground", order: 2);

        var tag = root.AddWorldCanvas("Price", new(0, -0.36f), new(190, 88), sortOrder: 3);
        var button = tag.AddButton("Buy", "", ButtonStyle.Secondary, Layout.Fill());
        button.JoinsDoubleClick = true;
        view._costItemImage = button.AddAddressableImage("Token", Layout.Left(68, 68).Moved(24, 5));
        view._costText = button.AddLabel("Cost", "", TextStyle.Button.OneLine(), Layout.Fill(92, 0, 24, 10));
        button.OnClicked += view.HandleBuyButtonTapped;
        root.Active = false;
        return view;

        AddressableSpriteRenderer AddLayer(string name, int order) =>
            view._display.AddChild(name).Add(new SpriteRenderer { OrderInLayer = order }).Object.Add<AddressableSpriteRenderer>();
    }

    /// <param name="itemID">Nothing leaves the shelf empty.</param>
    public void Setup(ID? itemID)
    {
        var isChange = ItemID is not null;
        ItemID = itemID;
        Object.Active = itemID is not null;
        if (itemID is null)
            return;

        _cost = _spots.GetCost(itemID);
        _costText.Text = _cost.Amount.ToString(CultureInfo.InvariantCulture);
        _costItemImage.LoadSpriteAsyncVoid(_spriteAddressProvider.GetItemAddress(_cost.ItemID, useDiscoveredState: true));
        ShowAffordability();
        ShowItem(itemID);
        if (!isChange)
            return;

        _display.Transform.LocalScale = Vector3.Zero;
        _display.ScaleTo(1, 0.3, Ease.OutBack);
    }

    protected override void OnCreated()
    {
        _viewContexts.Register(ViewContextID, Object, () => new(Transform.Position + new Vector3(0, 0.5f, 0), isWorldSpace: true));
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, itemID, _, _) =>
        {
            if (itemID == _cost.ItemID)
                ShowAffordability();
        });
    }

    protected override void OnTapped() => _guide.OpenMenuAsync(ItemID!, isOnShow: true).Forget();

    private static void Show(AddressableSpriteRenderer layer, Layer? content)
    {
        layer.Clear();
        if (content is not var (key, height, scale))
            return;

        (layer.Transform.LocalPosition, layer.Transform.LocalScale) = (new(0, height, 0), new(scale, scale, 1));
        layer.LoadSpriteAsyncVoid(key);
    }

    private void ShowItem(ID itemID)
    {
        var icon = _spriteAddressProvider.GetItemAddress(itemID, useDiscoveredState: true);
        (Layer? Background, Layer? Foreground) look = _details.GetStoreDisplayTypeForItem(itemID) switch
        {
            StoreItemSpotDisplayType.Planter =>
                (new("StoreItemDisplay_Planter", 0.14f, 1.1f), new($"{itemID}_Active", 0.4f, 2 * PLANTER_SCALE)),
            StoreItemSpotDisplayType.Generic => (new("StoreItemDisplay_Generic", 0.12f, 1), new(icon, 0.76f, 1)),
            StoreItemSpotDisplayType.DisplayVersionOfItem => (new($"StoreItemDisplay_{itemID}", 0, 1), null),
            StoreItemSpotDisplayType.ItemIcon or null => (new(itemID.Value, 0.5f, 1.25f), null),
        };
        Show(_background, look.Background);
        Show(_foreground, look.Foreground);
    }

    private void ShowAffordability() => _costText.Color = _inventory.HasAmount(_cost) ? Palette.AFFORDABLE : Palette.UNAFFORDABLE;

    private void HandleBuyButtonTapped()
    {
        // The offers are drawn anew at midnight, and nobody is told.
        if (_spots.AllStoreItemSpots[StoreItemSpotID].CurrentItemID == ItemID)
            _spots.AttemptStoreItemPurchase(StoreItemSpotID, ViewContextID);
        else
            OnOfferOutdated?.Invoke();
    }

    /// <param name="Height">Of the picture's pivot above the shelf.</param>
    private readonly record struct Layer(string Key, float Height, float Scale);
}
