/*
 * Shows one item of the palette with its stock and badges, and turns gestures on it into a tap, a
 * scroll or a new draggable item. Entries are pooled: `Build` makes the parts once, and each
 * `Spawn` goes through `OnSpawned`, which fills them in for an item. `OnDragBegan` decides what a
 * drag is, and `_isScrolling` holds that decision until the drag ends. The stock figure and the
 * selection change only when the owner calls their methods.
 */
using System.Globalization;
using System.Numerics;
using Amberlea.Tutorials;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Garden;

/// <summary>One kind of seedling or decoration in the palette. A drag to the side picks one up; a drag up or down scrolls.</summary>
public sealed class PlaceableEntityMenuItem : Component
{
    public static readonly Vector2 SIZE = new(150, 158);

    /// <summary>A drag scrolls if it goes sideways by less than this share of its height.</summary>
    private const float SCROLL_SLANT = 0.3f;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly PlaceableEntityDraggableItem.Factory _draggableItemFactory = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly AnalyticsManager _analytics = null!;
    [Inject] private readonly AudioController _audio = null!;

    private AddressableImage _itemIconImage = null!;
    private Image _selectedOutline = null!;
    private Label _amountText = null!;
    private Image _eventMarker = null!;
    private RaritySparkles _raritySparkles = null!;
    private SceneObject _newLabel = null!;
    private Button _rotateButton = null!;
    /// <summary>
    /// Handed over at each spawn. Scrolling drags are passed on to it, since the entry itself
    /// receives the input.
    /// </summary>
    private ScrollView _scrollView = null!;
    /// <summary>
    /// Chosen with the rotate button and given to the draggable item, so the item is placed the way
    /// the entry shows it.
    /// </summary>
    private RotationDirection _rotationDirection;
    /// <summary>
    /// True from the start of a scrolling drag to its end. It stays false for a pick-up and for a
    /// drag that was refused.
    /// </summary>
    private bool _isScrolling;

    /// <summary>
    /// Raised once the draggable item exists and has taken over the pointer; scrolling does not
    /// raise it.
    /// </summary>
    public event Action<PlaceableEntityMenuItem>? OnItemDragStarted;

    public event Action<PlaceableEntityMenuItem>? OnItemTapped;

    public ID ItemID { get; private set; } = null!;

    public static PlaceableEntityMenuItem Build(SceneObject parent)
    {
        var entry = parent.AddPanel("Entry", Layout.Centre(SIZE.X, SIZE.Y)).Add<PlaceableEntityMenuItem>();
        entry._selectedOutline = entry.AddImage("Selected", "ui-soft", Layout.Fill());
        entry._selectedOutline.Color = Palette.HONEY.Shade;
        var card = entry.AddImage("Card", "ui-card", Layout.Fill(4));
        entry._itemIconImage = card.AddAddressableImage("Icon", Layout.Fill(12, 12, 12, 18));
        entry._raritySparkles = RaritySparkles.Build(card);
        entry._amountText = card.AddLabel("Amount", "", TextStyle.Outlined.At(1, 0).OneLine(), Layout.BottomRight(90, 44).Moved(-14, 8));
        entry._eventMarker = card.AddImage("Event", "icon-calendar", Layout.BottomLeft(46, 46).Moved(8, 8));

        var label = card.AddImage("New", "ui-soft", Layout.TopLeft(76, 36).Moved(4, -4));
        (label.Color, label.BorderScale, entry._newLabel) = (Palette.BERRY.Base, 0.6f, label.Object);
        label.AddText("Text", "PLACEMENT_NEW", TextStyle.Badge.OneLine(), Layout.Fill(6, 0, 6, 2));

        // Shares its corner with the event marker. They do not collide, because `OnSpawned` shows
        // this one only for decorations and the marker only for other items.
        entry._rotateButton = card.AddButton("Rotate", "", ButtonStyle.Of("ui-round"), Layout.BottomLeft(62, 62));
        entry._rotateButton.AddImage("Icon", "icon-rotate", Layout.Centre(38, 38).Moved(0, 1));
        // Subscribed here and not in `OnSpawned`, or a reused entry would turn several times for
        // each click.
        entry._rotateButton.OnClicked += entry.RotateButtonClick;
        return entry;
    }

    /// <summary>
    /// Reads the stock at the moment of the call, so it must be called again whenever the amount
    /// changes.
    /// </summary>
    public void UpdateQuantityText() => _amountText.Text = _inventory.GetAmount(ItemID).ToString(CultureInfo.InvariantCulture);

    public void SetSelected(bool isSelected) => _selectedOutline.Enabled = isSelected;

    public void RotateButtonClick() => Face(RotationDirectionHelper.GetNextRotation(_rotationDirection));

    protected override void OnTapped()
    {
        // Keeps the second tap of a double click from raising the event again.
        if (Object.Runtime.Input.IsDoubleClick)
            return;

        _audio.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
        OnItemTapped?.Invoke(this);
    }

    protected override void OnDragBegan(Pointer pointer)
    {
        // Leaves `_isScrolling` false, so the rest of a refused drag does nothing.
        if (!Draggable.CanPickUp(Object.Runtime.Input, pointer))
            return;

        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        // With 100 up and 20 sideways, 30 > 20 scrolls; with 40 sideways, 30 > 40 fails and the
        // item is picked up. A purely sideways drag gives 0 on the left and so always picks up.
        _isScrolling = way.Y * SCROLL_SLANT > way.X;
        if (_isScrolling)
        {
            _scrollView.BeginDrag(pointer);
            return;
        }

        // The new item takes over the pointer, so from here on it handles the move and the drop,
        // not this entry.
        _draggableItemFactory.Create(ItemID, _rotationDirection).TakeOverInputEvent(pointer);
        OnItemDragStarted?.Invoke(this);
        if (_tutorials.IsPlantSeedlingsStep)
            _analytics.LogEvent("StartSeedlingDrag", [new("ItemID", ItemID.Value)]);
        _audio.FireAndForget("event:/SFX/GardenScene/Flower_Pickup");
    }

    protected override void OnDragged(Pointer pointer)
    {
        if (_isScrolling)
            _scrollView.Drag(pointer);
    }

    protected override void OnDragEnded(Pointer pointer)
    {
        // Only a drag that was begun on the scroll view may be ended there.
        if (_isScrolling)
            _scrollView.EndDrag(pointer);
        _isScrolling = false;
    }

    private void OnSpawned(ID itemID, ScrollView scrollView)
    {
        (ItemID, Object.Name, _scrollView, _isScrolling) = (itemID, itemID, scrollView, false);
        var isDecoration = _inventory.GetItemCategory(itemID) == InventoryCategoryType.Decoration;
        // Decorations are ruled out first, because they have no entry in the flower data to look
        // up.
        _eventMarker.Enabled = !isDecoration && _dataStore.Get<FlowerData>().Get(itemID).IsEventTransientCrop;
        _itemIconImage.LoadSpriteAsyncVoid(_spriteAddressProvider.GetItemAddress(itemID, useDiscoveredState: true));
        // The category is checked first here as well, so decoration data is looked up only for
        // decorations.
        _rotateButton.Object.Active = isDecoration && _dataStore.Get<DecorationData>().Get(itemID).IsRotatable;
        _newLabel.Active = !_garden.IsEntityDiscovered(itemID);
        if (_basicDetailsProvider.TryGetRarity(itemID, out var rarity))
            _raritySparkles.SetSparkleRarity(rarity);
        // A reused entry may still be turned the way its last item was, so the direction and the
        // mirrored icon are reset together.
        Face(RotationDirection.LEFT);
        UpdateQuantityText();
        SetSelected(false);
    }

    private void Face(RotationDirection direction)
    {
        _rotationDirection = direction;
        // Turning is shown by mirroring: LEFT is drawn as it is, with a scale of 1, and any other
        // direction is flipped with -1.
        _itemIconImage.Transform.LocalScale = new(direction == RotationDirection.LEFT ? 1 : -1, 1, 1);
    }

    public sealed class Pool : Pool<PlaceableEntityMenuItem>
    {
        /// <summary>
        /// Use this overload: the entry from the plain `Spawn()` has no item or scroll view of its
        /// own until `OnSpawned` has run.
        /// </summary>
        public PlaceableEntityMenuItem Spawn(ID itemID, ScrollView scrollView)
        {
            var entry = Spawn();
            entry.OnSpawned(itemID, scrollView);
            return entry;
        }

        /// <summary>
        /// Empties the icon on the way back to the pool, so that the next item does not start out
        /// with the last one's picture.
        /// </summary>
        protected override void OnDespawned(PlaceableEntityMenuItem item) => item._itemIconImage.Clear();
    }
}
