using System.Globalization;

namespace Amberlea.UI;

/// <summary>How many of one item the player has, for panels that cover the HUD. A tap opens the guide.</summary>
public sealed class ItemCounter : Component
{
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly GuideTooltipSceneController _guide = null!;
    [Inject] private readonly AudioController _audio = null!;
    private AddressableImage _icon = null!;
    private Label _amount = null!;

    /// <summary>Set it before the counter starts.</summary>
    public ID ItemID { get; set; } = CurrencyType.HC;

    /// <param name="layout">Of the counter with its icon, which stands out at the left.</param>
    public static ItemCounter Build(IPlaced parent, string name, Layout layout, string picture = "ui-counter-premium")
    {
        var counter = parent.AddPanel(name, layout).Add<ItemCounter>();
        var pill = counter.AddImage("Pill", picture, Layout.Fill(42, 0, 0, 0));
        counter._amount = pill.AddLabel("Amount", "", TextStyle.Counter.At(1, 0.5f).OneLine(), Layout.Fill(48, 0, 28, 6));
        counter._icon = counter.AddAddressableImage("Icon", Layout.Left(84, 84).About(0.5f, 0.5f).Moved(0, 2));
        return counter;
    }

    protected override void OnStart()
    {
        _icon.LoadSpriteAsyncVoid(ItemID);
        Show(_inventory.GetAmount(ItemID));
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, itemID, _, amount) =>
        {
            if (itemID == ItemID)
                Show(amount);
        });
    }

    protected override void OnTapped()
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
        _guide.OpenMenuAsync(ItemID).Forget();
    }

    private void Show(int amount) => _amount.Text = amount.ToString(CultureInfo.InvariantCulture);
}
