using Quillon.Keystrand.Localisation;

namespace Amberlea.Shop;

/// <summary>One line of a pack's contents: the item's picture, how many, and its name.</summary>
public sealed class ShopItemSmallDetailView : Component
{
    [Inject] private readonly BasicDetailsProvider _details = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    private AddressableImage _icon = null!;
    private Label _name = null!;
    private ItemAmount _item;

    public UiRect Icon => _icon.Rect;

    public static ShopItemSmallDetailView Build(SceneObject parent)
    {
        var view = parent.AddPanel("Item", Layout.Centre(420, 76)).Add<ShopItemSmallDetailView>();
        view._icon = view.AddAddressableImage("Icon", Layout.Left(76, 76));
        view._name = view.AddLabel("Name", "", TextStyle.Body.At(0, 0.5f).Fitted(), Layout.Fill(90, 0, 0, 0));
        return view;
    }

    [Inject]
    public void Init(ItemAmount item) => _item = item;

    protected override void OnStart()
    {
        var details = _details.Get(_item.ItemID);
        var name = _texts.GetString(_item.Amount > 1 ? details.Plural : details.Name);
        _name.Text = LanguageConnectionOperator.GetPolishedConnectedLocalizedContent($"{_item.Amount} {name}", _texts.LanguageCode);
        _icon.LoadSpriteAsyncVoid(_item.ItemID);
    }

    public sealed class Factory : Factory<ItemAmount, ShopItemSmallDetailView>;
}
