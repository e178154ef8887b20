using Quillon.Keystrand.Localisation;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

/// <summary>
/// Offers the two ways to fill one crate: from the inventory, or with amber for what is missing. It lives for one showing.
/// </summary>
public sealed class SelectedItemRequirementPanel : Component
{
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly ViewContextListController _anchors = null!;
    [Inject] private readonly HapticFeedbackController _haptics = null!;
    [Inject] private readonly AudioController _audio = null!;
    private PanelFrame _frame = null!;
    private ShipmentItemRequirementCard _card = null!;
    private Button _loadButton = null!;
    private AmberButton _buyButton = null!;
    private ShipmentEventController _shipment = null!;
    private ItemRequirement _crate = null!;
    private Transform _origin = null!;

    public static SelectedItemRequirementPanel Build(Canvas canvas)
    {
        var panel = canvas.Object.Add<SelectedItemRequirementPanel>();
        var frame = panel._frame = PanelFrame.Build(
            canvas, title: "", "ui-panel", Layout.Centre(900, 620).Moved(200, -24), body: Layout.Fill(40, 78, 40, 48), ribbonWidth: 660);
        var band = frame.Body.AddImage("Card", "ui-card", Layout.Fill(0, 6, 0, 130));
        band.AddImage("Glow", "glow", Layout.Centre(560, 380));
        var enlarged = band.AddPanel("Enlarged", Layout.Centre(0, 0).Moved(0, -8));
        enlarged.Transform.LocalScale = new(1.6f);
        panel._card = ShipmentItemRequirementCard.Build(enlarged, "Crate", Layout.Centre(0, 0), opensGuide: true);

        var buttons = frame.Body.AddPanel("Buttons", Layout.BottomStrip(104));
        buttons.Add(new LineLayout { Spacing = 24, Align = new(0.5f) });
        panel._loadButton = buttons.AddTextButton("Load", "SHIPMENT_LOAD", ButtonStyle.Primary, Layout.Centre(370, 104));
        panel._buyButton = AmberButton.Build(buttons, "Buy", "TOP_UP", Layout.Centre(370, 104));
        panel._buyButton.Button.FloatingHelpTextOffset = new(0, -118); // Below the panel's edge.
        return panel;
    }

    [Inject]
    public void Init(ShipmentEventController shipment, ItemRequirement crate, Transform origin) =>
        (_shipment, _crate, _origin) = (shipment, crate, origin);

    public void RequestClose() => _frame.RequestClose();

    protected override void OnStart()
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        _frame.Title.SetKeyAndUpdate(_dataStore.Get<ItemData>().Get(_crate.Item.ItemID).Name);
        _frame.OnCloseRequested += () => CloseAsync().Forget();
        _loadButton.OnClicked += () => Fill(_shipment.CommitItems);
        _buyButton.Button.OnClicked += () => Fill(_shipment.HCTopupRequirement);
        Observe<Action<bool>>(h => _shipment.OnActionReadinessChanged += h, h => _shipment.OnActionReadinessChanged -= h, _ => Refresh());
        Refresh();
    }

    private void Refresh()
    {
        _card.SetupFromRequirement(_crate);
        _card.Button.Enabled = false;
        if (_frame.IsClosing)
            return;

        var price = _shipment.GetHCTopupCostForRequirement(_crate);
        _loadButton.Interactable = _shipment.CanCommit(_crate);
        _buyButton.Object.Active = !_inventory.HasAmount(_crate.Item);
        _buyButton.ShowPrice(price, _inventory.HasAmount(CurrencyType.HC, price));
    }

    private void Fill(Action<ItemRequirement, Row, int> fill)
    {
        if (_frame.IsClosing)
            return;

        _frame.RequestClose();
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _haptics.PlayHapticPatternPreset(HapticPreset.SoftImpact);
        var row = _shipment.Model.Rows[_crate.RowIndex];
        var start = new ViewContext(new(((UiRect)_origin).WorldRect.Centre, 0), isWorldSpace: false);
        using (_anchors.CreateViewContextProviderScope(ShipmentEventController.SELECTED_ITEM_CONTEXT_ID, Object, () => start))
            fill(_crate, row, _crate.RowIndex);
        if (_crate.IsSatisfied && !row.IsComplete)
            _audio.FireAndForget("event:/SFX/Other/Event_Load_Item");
    }

    private async Task CloseAsync()
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        await Await(_frame.AnimateOutAsync());
        Object.Destroy();
    }

    /// <summary>Makes one for a crate, whose bonuses fly from the given place.</summary>
    public sealed class Factory : Factory<ShipmentEventController, ItemRequirement, Transform, SelectedItemRequirementPanel>;
}
