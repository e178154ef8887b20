/*
 * Lays out a card with an item's name, picture, amount and soil, and fills it when it starts.
 * Build places the parts as shares of the panel, so they grow and shrink with it. Init stores the
 * options and has to run before the start, because ShowAsync reads them to fit the texts, choose
 * name and soil, show the item and fade it in. GetIconAddress and SetupForPlants both ask
 * IsFullPlant, which keeps the picture and the soil in step.
 */
using System.Globalization;
using System.Numerics;
using Amberlea.Garden;
using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>A card with the item's name that fills a cell of a grid. Plants can stand on it as they will in the garden.</summary>
public sealed class ItemInformationLarge : ItemInformationBase
{
    /// <summary>The width of the cell for which the card is laid out.</summary>
    public const float BASE_CELL_SIZE = 360;

    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;

    private Label _itemNameText = null!;
    private LocalisedText _itemNameLocalisedText = null!;
    private SceneObject _amountContainer = null!;
    private Image _amountBackground = null!;
    private Label _amountText = null!;
    private Label _animatedText = null!;
    private Image _normalDirtPatch = null!;
    private Image _eventDirtPatch = null!;
    /// <summary>
    /// Null leaves the text and the counter as they were built.
    /// </summary>
    private float? _cellWidth;
    private bool _showFullPlant;
    private float _fadeInDelay;
    private float _fadeInDuration;

    /// <summary>
    /// Needs the option, an item and an entry in the flower data; anything else is drawn without
    /// soil.
    /// </summary>
    private bool IsFullPlant => _showFullPlant && ItemAmount is { } item && _dataStore.Get<FlowerData>().Contains(item.ItemID);

    public static ItemInformationLarge Build(SceneObject parent)
    {
        var panel = parent.AddPanel("Item", Layout.Centre(BASE_CELL_SIZE, BASE_CELL_SIZE));
        var card = panel.Add<ItemInformationLarge>();
        var background = panel.AddImage("Card", "ui-card", Layout.Fill(6));
        panel.AddImage("Glow", "glow", Share(0.04f, 0.02f, 0.96f, 0.86f)).TakesTaps = false;
        card._normalDirtPatch = Patch("Soil", "MOUND_FLOWER");
        card._eventDirtPatch = Patch("Event soil", "MOUND_CROP");
        var icon = panel.AddAddressableImage("Icon", Share(0.16f, 0.12f, 0.84f, 0.74f));
        // Hands over the card's own background, icon, sparkles and button, where the smaller
        // widgets call BuildSlot.
        card.UseParts(
            background, icon, RaritySparkles.Build(panel.AddPanel("Light", Share(0.02f, 0.08f, 0.98f, 0.8f))), panel.Add(new Button()));
        card._itemNameLocalisedText = panel.AddText(
            "Name", "", TextStyle.Subheading.Fitted() with { LineHeight = 0.9f }, Share(0.08f, 0.76f, 0.92f, 0.95f));
        card._itemNameText = card._itemNameLocalisedText.Label!;
        card._animatedText = panel.AddText(
            "Moves", "ITEM_CARD_MOVES", TextStyle.Amount with { Size = 24 }, Share(0.06f, 0.05f, 0.66f, 0.17f)).Label!;
        card._amountContainer = panel.AddPanel("Amount", Share(0.7f, 0.03f, 0.97f, 0.2f));
        card._amountBackground = card._amountContainer.AddImage("Backing", "ui-counter", Layout.Fill());
        card._amountText = card._amountContainer.AddLabel("Text", "", TextStyle.Counter.OneLine(), Layout.Fill(10, 4, 10, 8));
        return card;

        Image Patch(string name, string picture)
        {
            var patch = panel.AddPanel(name, Share(0.1f, 0.03f, 0.9f, 0.26f)).Add(new Image { KeepsShape = true, TakesTaps = false });
            patch.Picture = panel.Runtime.Pictures.Find(picture);
            return patch;
        }
    }

    /// <summary>
    /// The parameters stand in the factory's order; three are numbers and two are flags, so their
    /// types alone would not reveal a swap. Missing or negative times become 0, and a duration of 0
    /// means no fading.
    /// </summary>
    [Inject]
    public void Init(
        float? cellWidth = null,
        float? fadeInDelay = null,
        float? fadeInDuration = null,
        bool showFullPlant = false,
        bool useUndiscoveredSprite = true)
    {
        _cellWidth = cellWidth;
        _showFullPlant = showFullPlant;
        UseUndiscoveredSprite = useUndiscoveredSprite;
        (_fadeInDelay, _fadeInDuration) = (Math.Max(0, fadeInDelay ?? 0), Math.Max(0, fadeInDuration ?? 0));
    }

    protected override void OnStart() => ShowAsync().Forget();

    protected override string? GetIconAddress()
    {
        if (ItemAmount is not { ItemID: var itemID })
            return null;

        // Comes before the look at decorations, so a full plant is always drawn in its active
        // stage.
        if (IsFullPlant)
            return _spriteAddressProvider.GetEntityAddress(itemID, GrowStage.Active, 0, RotationDirection.LEFT);

        // A decoration that stands still is drawn as the thing itself. An animated one gets its
        // item picture, and never the undiscovered one, since that is asked for only where no
        // decoration was found.
        return _dataStore.Get<DecorationData>().TryGet(itemID, out var decoration) && !decoration.IsAnimated
            ? _spriteAddressProvider.GetEntityAddress(itemID, GrowStage.Seedling, 0, RotationDirection.LEFT)
            : _spriteAddressProvider.GetItemAddress(itemID, UseUndiscoveredSprite && decoration is null);
    }

    protected override Task LoadAndShowSpriteAsync(string addressableKey) => IconImage.LoadSpriteAsync(addressableKey, token: Destroyed);

    /// <summary>
    /// The numbers are fractions of the parent, measured from its lower left corner, with no fixed
    /// size added. On a panel of 360 the icon's 0.16 to 0.84 makes it 244.8 wide.
    /// </summary>
    private static Layout Share(float left, float bottom, float right, float top) =>
        new(new(left, bottom), new(right, top), new(0.5f), Vector2.Zero, Vector2.Zero);

    private async Task ShowAsync()
    {
        if (ItemAmount is not { } item)
            return;

        // Only asks whether the item is known. Without details the card stays as it was built,
        // with no name, icon or fading.
        if (!_basicDetailsProvider.TryGet(item.ItemID, out _))
            return;

        if (_cellWidth is { } width)
            FitInto(width);
        var isSecret = UseUndiscoveredSprite && _spriteAddressProvider.HasStandIn(item.ItemID);
        _itemNameLocalisedText.SetKeyAndUpdate(_basicDetailsProvider.GetUndiscoveredName(item.ItemID, isDiscovered: !isSecret));
        // A single item gets no counter, though its text is still written.
        _amountContainer.Active = item.Amount > 1;
        _amountText.Text = item.Amount.ToString(CultureInfo.InvariantCulture);
        _animatedText.Object.Active = _dataStore.Get<DecorationData>().TryGet(item.ItemID, out var decoration) && decoration.IsAnimated;
        SetupForPlants(item.ItemID);
        ShowItem();
        if (_fadeInDuration > 0)
            await FadeInAsync();
    }

    /// <summary>Keeps name and amount legible in a smaller cell.</summary>
    private void FitInto(float cellWidth)
    {
        // Above 1 for cells narrower than 360. A cell of 240 gives 1.5, so the name's size grows
        // by half while its least size falls to two thirds, which leaves more room for fitting
        // long names.
        var shrinking = BASE_CELL_SIZE / cellWidth;
        var style = _itemNameText.Style;
        _itemNameText.Style = style with { MinSize = style.MinSize / shrinking, Size = style.Size * shrinking };
        if (shrinking <= 1)
            return;

        // The counter grows by only 0.8 of the surplus: 1.5 gives 1.4. Its lower right corner
        // stays put, so its left anchor moves from 0.7 to 0.592 and its top from 0.2 to 0.268.
        var growth = 1 + (0.8f * (shrinking - 1));
        var rect = (UiRect)_amountContainer.Transform;
        var (min, max) = (rect.AnchorMin, rect.AnchorMax);
        rect.AnchorMin = min with { X = max.X - (growth * (max.X - min.X)) };
        rect.AnchorMax = max with { Y = min.Y + (growth * (max.Y - min.Y)) };
    }

    private void SetupForPlants(ID itemID)
    {
        var isFullPlant = IsFullPlant;
        // Get is reached only after IsFullPlant has found the ID in the same data. At most one of
        // the two patches is switched on.
        var isEventCrop = isFullPlant && _dataStore.Get<FlowerData>().Get(itemID).IsEventTransientCrop;
        _eventDirtPatch.Object.Active = isEventCrop;
        _normalDirtPatch.Object.Active = isFullPlant && !isEventCrop;
        // Lowers the icon's bottom from 0.12 to 0.1, deeper into the soil, which reaches from 0.03
        // to 0.26.
        if (isFullPlant)
            IconImage.Rect.AnchorMin = IconImage.Rect.AnchorMin with { Y = 0.1f };
    }

    private async Task FadeInAsync()
    {
        Graphic[] faded = [_itemNameText, IconImage, _amountBackground, _amountText, _normalDirtPatch, _eventDirtPatch, _animatedText];
        // Remembered before all is set to 0, so that each part returns to its own opacity instead
        // of to 1.
        var alphas = faded.Select(g => g.Alpha).ToArray();
        foreach (var graphic in faded)
            graphic.Alpha = 0;
        if (_fadeInDelay > 0)
            await Seconds(_fadeInDelay);

        // The fades are started and not awaited. The moving label follows half a second after the
        // rest.
        foreach (var (graphic, alpha) in faded.Zip(alphas))
            graphic.FadeTo(alpha, _fadeInDuration).After(graphic == _animatedText ? 0.5 : 0);
    }

    public sealed class Factory : Factory<ItemAmount, float, float, float, bool, bool, ItemInformationLarge>
    {
        /// <param name="cellSize">The width of the cell that the card fills.</param>
        /// <param name="fadeInDuration">0 to show the card at once.</param>
        /// <param name="showFullPlant">Plants stand on soil as they do when they have grown up.</param>
        /// <param name="useUndiscoveredSprite">Plants that the player has not met are shown by a stand-in.</param>
        public override ItemInformationLarge Create(
            ItemAmount itemAmount,
            float cellSize,
            float fadeInDelay,
            float fadeInDuration,
            bool showFullPlant,
            bool useUndiscoveredSprite) =>
            base.Create(itemAmount, cellSize, fadeInDelay, fadeInDuration, showFullPlant, useUndiscoveredSprite);
    }
}
