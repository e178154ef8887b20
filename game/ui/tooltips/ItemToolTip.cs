using System.Globalization;
using Amberlea.Garden;
using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>
/// What there is to know about a plant or a decoration before it's put into the garden. Plants that the player has not met
/// keep it to themselves.
/// </summary>
public sealed class ItemToolTip : Component
{
    private const string UNKNOWN_VALUE = "????";

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly InventoryCategoryLookup _inventoryCategoryLookup = null!;

    private LocalisedText _itemName = null!;
    private AddressableImage _itemImage = null!;
    private RaritySparkles _raritySparkles = null!;
    private Image _timeLabelImage = null!;
    private LocalisedText _timeCostLabel = null!;
    private AddressableImage _costImage = null!;
    private LocalisedText _costLabel = null!;

    public ID ItemID { get; private set; } = null!;

    public static ItemToolTip Build(SceneObject parent)
    {
        var card = parent.AddImage("Item", "ui-tooltip", Layout.Centre(330, 380));
        var tip = card.Object.Add<ItemToolTip>();
        card.AddImage("Glow", "glow", Layout.Top(260, 240).Moved(0, -50));
        tip._itemImage = card.AddAddressableImage("Picture", Layout.Top(200, 190).Moved(0, -84));
        tip._raritySparkles = RaritySparkles.Build(card.AddPanel("Light", Layout.Top(270, 230).Moved(0, -64)));
        tip._itemName = card.AddText(
            "Name", "", TextStyle.Subheading.Fitted() with { LineHeight = 0.9f }, Layout.Top(280, 60).Moved(0, -18));

        tip._costImage = card.AddAddressableImage("Yield icon", Layout.BottomLeft(52, 52).Moved(26, 28));
        tip._costLabel = card.AddText("Yield", "", TextStyle.Detail.At(0, 0.5f).OneLine(), Layout.BottomLeft(66, 52).Moved(84, 28));
        tip._timeLabelImage = card.AddImage("Time icon", "icon-clock", Layout.BottomLeft(48, 48).Moved(158, 30));
        tip._timeCostLabel = card.AddText("Time", "", TextStyle.Detail.At(0, 0.5f).OneLine(), Layout.BottomLeft(102, 52).Moved(212, 28));
        return tip;
    }

    [Inject]
    public void Init(ID itemID) => ItemID = itemID;

    protected override void OnStart()
    {
        _timeLabelImage.Enabled = false;
        switch (_inventoryCategoryLookup[ItemID])
        {
            case InventoryCategoryType.Decoration: ShowDecoration(_dataStore.Get<DecorationData>().Get(ItemID)); break;
            case InventoryCategoryType.Flower: ShowPlant(_dataStore.Get<FlowerData>().Get(ItemID)); break;
            case var category: throw new InvalidOperationException($"Item ID ({ItemID}) category type {category} is not supported");
        }
    }

    private void ShowDecoration(DecorationData decoration)
    {
        _itemImage.LoadSpriteAsyncVoid(ItemID);
        _raritySparkles.SetSparkleRarity(decoration.Rarity);
        _costLabel.Object.Active = _timeCostLabel.Object.Active = false;
        _itemName.SetKeyAndUpdate(decoration.Name);
    }

    private void ShowPlant(FlowerData plant)
    {
        var isKnown = !_spriteAddressProvider.HasStandIn(ItemID);
        var (yield, amount) = plant.Group == FlowerGroup.FLOWER ? (CurrencyType.NECTAR, plant.NectarCapacity) : (plant.ItemPerHarvest, 1);

        _costImage.LoadSpriteAsyncVoid(isKnown ? yield! : "hint-question-mark");
        _costLabel.SetTextExplicit(isKnown ? amount.ToString(CultureInfo.InvariantCulture) : UNKNOWN_VALUE);
        _raritySparkles.SetSparkleRarity(plant.Rarity);
        _itemImage.LoadSpriteAsyncVoid(isKnown ? $"{ItemID}_Active" : _spriteAddressProvider.GetItemAddress(ItemID, useDiscoveredState: true));
        _timeCostLabel.SetTextExplicit(
            isKnown ? _timeHelper.GetPreviewTimeString(TimeSpan.FromSeconds(plant.NurtureCooldown), includeSeconds: true) : UNKNOWN_VALUE);
        _timeLabelImage.Enabled = true;
        _itemName.SetKeyAndUpdate(_basicDetailsProvider.GetUndiscoveredName(ItemID, isKnown));
    }

    public sealed class Factory : Factory<ID, ItemToolTip>;
}
