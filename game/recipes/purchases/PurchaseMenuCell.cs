using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Recipes;

/// <summary>A row of the purchase menu: one thing, what it costs and the button that buys it.</summary>
public sealed class PurchaseMenuCell : Component
{
    private const float HEIGHT = 184;
    private const float COST_SCALE = 0.8f;
    private const float BUTTON_WIDTH = 200;
    private const float COSTS_WIDTH = 400;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly AnalyticsManager _analyticsManager = null!;
    [Inject] private readonly ItemInformationReward.Factory _itemInformationRewardFactory = null!;
    [Inject] private readonly HapticFeedbackController _hapticFeedbackController = null!;
    [Inject] private readonly DataStoreHelper _dataStoreHelper = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;

    private AddressableImage _resultIconImage = null!;
    private Label _titleText = null!;
    private Label _subTitleText = null!;
    private Button _craftButton = null!;
    private AttentionBadgeUI _attentionBadgeUI = null!;
    private SceneObject _craftingRecipeTransform = null!;
    private PurchaseMenu.PuchaseMenuItem _puchaseMenuItem;

    public static PurchaseMenuCell Build(SceneObject parent)
    {
        var card = parent.AddImage("Offer", "ui-card-light", Layout.Top(0, HEIGHT));
        var cell = card.Object.Add<PurchaseMenuCell>();
        var slot = card.AddImage("Result", "ui-slot", Layout.Left(150, 150).Moved(16, 0));
        cell._resultIconImage = slot.AddAddressableImage("Icon", Layout.Centre(110, 110).Moved(0, 4));
        var texts = card.AddPanel("Texts", Layout.Fill(184, 18, BUTTON_WIDTH + COSTS_WIDTH + 50, 18));
        cell._titleText = texts.AddLabel("Title", "", TextStyle.Heading.At(0, 0.5f).OneLine(), Layout.TopStrip(48));
        cell._subTitleText = texts.AddLabel("Use", "", TextStyle.Caption.At(0, 1).Fitted(), Layout.Fill(0, 52, 0, 0));
        var costs = card.AddPanel("Costs", Layout.Right(COSTS_WIDTH / COST_SCALE, 160).Moved(-BUTTON_WIDTH - 36, 0));
        costs.Transform.LocalScale = new(COST_SCALE, COST_SCALE, 1);
        costs.Add(new LineLayout { Spacing = 8, Align = new(1, 0.5f) });
        cell._craftingRecipeTransform = costs;
        cell._craftButton = card.AddTextButton("Buy", "BUY", ButtonStyle.Primary, Layout.Right(BUTTON_WIDTH, 88).Moved(-20, 0));
        cell._attentionBadgeUI = AttentionBadgeUI.Build(cell._craftButton, Layout.TopRight(52, 52).Moved(8, 14));
        return cell;
    }

    [Inject]
    public void Init(PurchaseMenu.PuchaseMenuItem puchaseMenuItem) => _puchaseMenuItem = puchaseMenuItem;

    /// <summary>Takes the cost and gives the thing, if the player still has it all.</summary>
    public void HandlePurchaseButton()
    {
        var (itemID, cost) = _puchaseMenuItem;
        if (!_inventory.HasAmount(cost))
            return;

        Log.Info($"But button pressed{itemID}");
        _hapticFeedbackController.PlayHapticPatternPreset(HapticPreset.Selection);
        _inventory.RemoveItems(cost);
        _inventory.AddAmount(itemID, 1);
        _analyticsManager.LogEvent("ItemPurchased", [new("ItemID", itemID)]);
    }

    protected override void OnCreated() => _craftButton.OnClicked += HandlePurchaseButton;

    protected override void OnStart()
    {
        var (itemID, cost) = _puchaseMenuItem;
        _resultIconImage.LoadSpriteAsyncVoid(_spriteAddressProvider.GetItemAddress(itemID, true));
        var details = _dataStoreHelper.GetBasicDataDetailsForID(itemID);
        var name = _localisationProvider.GetString(details.Name);
        _titleText.Text = _inventory.GetAmount(itemID) is > 0 and var held ? $"{name} ({held})" : name;
        _subTitleText.Text = _localisationProvider.GetString(details.UseDescription);
        foreach (var item in cost)
            _itemInformationRewardFactory.Create(item).Object.SetParent(_craftingRecipeTransform, keepPlace: false);

        var isAffordable = _inventory.HasAmount(cost);
        _craftButton.Interactable = isAffordable;
        _attentionBadgeUI.SetAttentionBadgeLevel(isAffordable ? AttentionLevel.Low : AttentionLevel.None);
    }

    public sealed class Factory : Factory<PurchaseMenu.PuchaseMenuItem, PurchaseMenuCell>;
}
