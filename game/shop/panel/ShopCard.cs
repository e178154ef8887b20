using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Shop;

/// <summary>A parcel on the shelf: its picture opens its dialog, and its button takes it. This is the small kind.</summary>
public class ShopCard : Component
{
    /// <summary>With the gap to its neighbours.</summary>
    public static readonly Vector2 SIZE = new(330, 326);

    private const float GAP = 8;
    private const double LEAVING_SECONDS = 0.3;

    [Inject] private readonly ShopOfferController _offers = null!;
    [Inject] private readonly ShopPackHandout _handout = null!;
    [Inject] private readonly ShopPackDialogs _dialogs = null!;
    private LocalisedText _name = null!;
    private AddressableImage _picture = null!;
    private Button _pictureButton = null!;
    private Button _takeButton = null!;
    private bool _isRemoved;

    public event Action? OnTaken;

    public event Action<ID>? OnCardDestroyed;

    public ID SkuID => Pack.ID;

    protected static TextStyle DescriptionStyle => TextStyle.Note.At(0.5f, 0.5f).Fitted().Balanced();

    protected ShopPackData Pack { get; private set; } = null!;

    protected ShopOfferController Offers => _offers;

    protected Image Paper { get; private set; } = null!;

    /// <summary>Where the contents fly from.</summary>
    protected virtual IReadOnlyList<UiRect> ItemSources => [_picture.Rect];

    public static ShopCard Build(SceneObject parent) =>
        Build<ShopCard>(
            parent, "shop-card-small", SIZE, picture: Layout.Top(160, 160).Moved(0, -58), nameStrip: Layout.TopStrip(44, 22).Moved(0, -18));

    [Inject]
    public void Init(ShopPackData pack) => (Pack, Object.Name) = (pack, pack.ID);

    protected static TCard Build<TCard>(SceneObject parent, string paper, Vector2 size, Layout picture, Layout nameStrip)
        where TCard : ShopCard, new()
    {
        var card = parent.AddPanel("Card", Layout.Centre(size.X, size.Y)).Add<TCard>();
        card.Paper = card.AddImage("Paper", paper, Layout.Bottom(size.X - (2 * GAP), size.Y - GAP));
        card._name = card.Paper.AddText("Name", "", TextStyle.Subheading.OneLine(), nameStrip);
        card._picture = card.Paper.AddAddressableImage("Picture", picture.About(0.5f, 0.5f));
        card._pictureButton = card._picture.Object.Add<Button>();
        card._takeButton = card.Paper.AddTextButton("Take", "BUY", ButtonStyle.Primary, Layout.Bottom(236, 82).Moved(0, 20));
        return card;
    }

    protected override void OnStart()
    {
        _name.SetKeyAndUpdate(Pack.Name);
        _picture.ShowOrHide(Pack.IconImagePath);
        _pictureButton.OnClicked += () => _dialogs.Show(
            SkuID, _dialogs.HasOwnDialog(SkuID) ? null : _ => RemoveIfUsedUp(), isOver: () => _offers.IsUsedUp(Pack));
        _takeButton.OnClicked += () =>
        {
            if (!_isRemoved)
                Take();
        };
    }

    protected virtual void Take()
    {
        _handout.Give(Pack, ItemSources);
        Tweens.Kill(_picture.Transform, complete: true);
        _picture.Shake();
        OnTaken?.Invoke();
        RemoveIfUsedUp();
    }

    /// <summary>Shrinks away, so that the others close the gap.</summary>
    protected void Remove()
    {
        if (_isRemoved || IsGone)
            return;

        _isRemoved = true;
        _pictureButton.Enabled = false;
        OnCardDestroyed?.Invoke(SkuID);
        Paper.ScaleTo(0, LEAVING_SECONDS, Ease.InBack);
        this.ResizeTo(Vector2.Zero, LEAVING_SECONDS, Ease.InOutCubic).After(LEAVING_SECONDS / 2).OnCompleted(Object.Destroy);
    }

    private void RemoveIfUsedUp()
    {
        if (_offers.IsUsedUp(Pack))
            Remove();
    }

    public sealed class Factory : Factory<ShopPackData, ShopCard>;
}
