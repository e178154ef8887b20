using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;
using Quillon.Kilnwork;

namespace Amberlea.UI;

/// <summary>The card that tells what an item is good for, how to get it and what it takes.</summary>
public sealed class GuideTooltip : Card
{
    private const float FULL_HEIGHT = 660;
    private const float FOOTER_HEIGHT = 212;
    private const float WHOLE_WIDTH = 876;
    private const float DIM = 0.5f;
    private const float FADE_OUT_DURATION = 0.4f;

    [Inject] private readonly ItemGuide _itemGuide = null!;
    [Inject] private readonly GuideTravel _travel = null!;
    [Inject] private readonly ItemInformationReward.Factory _itemFactory = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly BuildConfiguration _buildConfiguration = null!;

    private UIAnimator _uiAnimator = null!;
    private InputBlocker _inputBlocker = null!;
    private LocalisedText _itemTitleText = null!;
    private AddressableImage _locationImage = null!;
    private Label _useDescriptionText = null!;
    private SceneObject _slot = null!;
    private AddressableImage _itemImage = null!;
    private UiRect _guideTooltipPanel = null!;
    private SceneObject _footerTransform = null!;
    private LocalisedText _footerText = null!;
    private Button _closeButton = null!;
    private Button _devButton = null!;
    private Button _travelButton = null!;

    /// <summary>Where the things stand that the item is made of.</summary>
    internal SceneObject CraftingPanelItemHolder { get; private set; } = null!;

    public static GuideTooltip Build(Canvas canvas)
    {
        var guide = canvas.Object.Add<GuideTooltip>();
        guide._inputBlocker = InputBlocker.Build(canvas, DIM);
        var holder = canvas.AddPanel("Holder", Layout.Centre(1000, FULL_HEIGHT));
        guide._uiAnimator = canvas.Object.Add(new UIAnimator
        {
            ParentCanvas = canvas,
            MovementHolder = (UiRect)holder.Transform,
            AnimationInType = AnimationIn.FromRight,
            AnimateInEase = Ease.OutBack,
            AnimationOutType = AnimationOut.ToRight,
            AnimateOutDuration = 0.2f,
        });

        var panel = holder.AddImage("Card", "ui-panel", Layout.Centre(1000, FULL_HEIGHT));
        guide._guideTooltipPanel = panel.Rect;
        guide._itemTitleText = panel.AddRibbon("", 660);
        guide._closeButton = panel.AddCloseButton();

        var slot = panel.AddImage("Slot", "ui-slot", Layout.TopLeft(290, 290).Moved(64, -86));
        slot.AddImage("Glow", "glow", Layout.Fill(-20));
        guide._slot = slot.Object;
        guide._itemImage = slot.AddAddressableImage("Item", Layout.Centre(200, 200).Moved(0, 6));
        guide._useDescriptionText = panel.AddLabel(
            "Text", "", TextStyle.Body.At(0, 0.5f) with { MinSize = 20, LineHeight = 1.1f, IsBalanced = true },
            Layout.TopRight(550, 290).Moved(-62, -90));
        guide._devButton = panel.AddButton("Give Items", "Give Items", ButtonStyle.Secondary, Layout.BottomRight(220, 76).Moved(0, -88));
        guide.BuildFooter(panel);
        return guide;
    }

    public void Setup(ID itemID, bool isOnShow = false)
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        var entry = _itemGuide.Describe(itemID, isOnShow);
        _analyticsManager.LogEvent("GuideTooltipOpened", [new("ItemID", itemID)]);
        _devButton.OnClicked += () =>
            _inventory.AddAmount(itemID, _inventory.GetItemCategory(itemID) == InventoryCategoryType.Currency ? 100 : 1);
        Show(entry);
        _uiAnimator.AnimateIn();
    }

    /// <summary>Lets the card and the shade behind it go from the view.</summary>
    public override Task AnimateOutAsync() =>
        Object.Runtime.Waits.All(_uiAnimator.AnimateOutAsync(), _inputBlocker.AnimateOutAsync(FADE_OUT_DURATION));

    protected override void OnCreated()
    {
        _uiAnimator.SetToInitialSizeOrPosition(false);
        _devButton.Object.Active = _buildConfiguration.EnableDeveloperFeatures;
        _closeButton.OnClicked += () =>
        {
            _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
            RequestClose();
        };
        _inputBlocker.OnTapped += RequestClose;
    }

    protected override void OnDestroyed() => _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");

    private void BuildFooter(Image panel)
    {
        var footer = panel.AddImage("Footer", "ui-card", Layout.BottomStrip(FOOTER_HEIGHT, 50).Moved(0, 52));
        _footerTransform = footer.Object;
        _locationImage = footer.AddAddressableImage("Place", Layout.TopLeft(130, 124).Moved(47, -10));
        _travelButton = footer.AddTextButton("Travel", "GUIDE_TRAVEL", ButtonStyle.Primary, Layout.BottomLeft(200, 76).Moved(12, 6));
        _footerText = footer.AddText("Caption", "", TextStyle.Caption.At(0.5f, 1), Layout.Fill(220, 10, 26, 10));
        CraftingPanelItemHolder = footer.AddPanel("Ingredients", Layout.Fill(204, 34, 10, 0));
        CraftingPanelItemHolder.Add(new LineLayout { Spacing = 14, Align = new(0.5f) });
    }

    private void Show(GuideEntry entry)
    {
        _itemTitleText.SetTextExplicit(entry.Title);
        _useDescriptionText.Text = entry.Text;
        if (entry.Picture is { } picture)
            _itemImage.LoadSpriteAsyncVoid(picture);
        else
            LeaveSlotToText();

        _footerTransform.Active = entry.Destination is not null;
        if (entry.Destination is not { } destination)
        {
            _guideTooltipPanel.Height = FULL_HEIGHT - FOOTER_HEIGHT;
            return;
        }

        if (entry.LocationIcon is { } place)
            _locationImage.LoadSpriteAsyncVoid(place);
        ShowCaption(entry, destination);
        foreach (var ingredient in entry.Ingredients ?? [])
            _itemFactory.Create(ingredient);
        _travelButton.Object.Active = _travel.CanGoTo(destination) && !_itemGuide.IsUndiscovered(destination);
        _travelButton.OnClicked += () => Travel(destination);
    }

    /// <summary>Says what the things in the footer are or, if there are none, what its picture shows.</summary>
    private void ShowCaption(GuideEntry entry, GuideDestination destination)
    {
        if (entry.Ingredients is { Count: > 0 })
        {
            _footerText.SetKeyAndUpdate(entry.IsCrafted ? "GUIDE_MADE_OF" : "GUIDE_COMES_FROM");
            return;
        }

        _footerText.Label!.Style = TextStyle.Notice.Fitted();
        _footerText.SetKeyAndUpdate(destination.Scene switch
        {
            GuideScene.Garden => "GUIDE_IN_GARDEN",
            GuideScene.Hive => "GUIDE_IN_HIVE",
            GuideScene.Overworld => "GUIDE_ON_MAP",
            GuideScene.Shop => "GUIDE_IN_SHOP",
        });
    }

    private void Travel(GuideDestination destination)
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _travelButton.RemoveListeners();
        RequestClose();
        _travel.GoTo(destination);
    }

    private void LeaveSlotToText()
    {
        _slot.Active = false;
        _useDescriptionText.Rect.Width = WHOLE_WIDTH;
        _useDescriptionText.Style = _useDescriptionText.Style.At(0.5f, 0.5f);
    }
}
