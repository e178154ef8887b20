using System.Globalization;
using Quillon.Keystrand.Localisation;

namespace Amberlea.UI;

/// <summary>
/// A button with its price in amber on it. What the player can pay takes a second tap; what she can't, answers at the first.
/// </summary>
public sealed class AmberButton : Component
{
    private const float PRICE_WIDTH = 136;
    private static readonly ButtonStyle STYLE =
        new("ui-button-premium", TextStyle.Outlined.Rimmed(Palette.VIOLET.Rim));

    private Image _priceTag = null!;
    private Label _price = null!;
    private Layout _captionBesidePrice;
    private bool? _confirms;

    public ConfirmationButton Button { get; private set; } = null!;

    /// <param name="priceScale">Less than 1 on a narrow button, so that the caption keeps its room.</param>
    public static AmberButton Build(IPlaced parent, string name, string captionKey, Layout layout, float priceScale = 1)
    {
        var button = parent.AddTextButton<ConfirmationButton>(name, captionKey, STYLE, layout);
        button.ConfirmableColor = Palette.HONEY.Light;
        var amber = button.Object.Add<AmberButton>();
        amber.Button = button;
        amber._captionBesidePrice = Layout.Fill(26 * priceScale, 6, (PRICE_WIDTH + 26) * priceScale, 14);
        amber._priceTag = button.AddImage("Price", "ui-counter", Layout.Right(PRICE_WIDTH, 56).Moved(-20 * priceScale, 5));
        amber._priceTag.Transform.LocalScale = new(priceScale);
        amber._priceTag.AddImage("Amber", CurrencyType.HC, Layout.Left(52, 52).Moved(4, 2));
        amber._price = amber._priceTag.AddLabel("Text", "", TextStyle.Counter.OneLine(), Layout.Fill(52, 0, 12, 5));
        return amber;
    }

    /// <param name="price">Nothing is shown for less than 1.</param>
    public void ShowPrice(int price, bool canAfford)
    {
        _priceTag.Object.Active = price > 0;
        _price.Text = price.ToString(CultureInfo.InvariantCulture);
        _price.Color = canAfford ? Palette.INK : Palette.UNAFFORDABLE;
        Button.Label!.Rect.Apply(price > 0 ? _captionBesidePrice : Layout.Fill(26, 6, 26, 14));

        // Setting it anew would forget a first tap.
        if (_confirms != canAfford)
            Button.EnableConfirmation(canAfford, moveSpeed: 1);
        _confirms = canAfford;
    }
}
