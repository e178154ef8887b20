using System.Globalization;

namespace Amberlea.UI;

/// <summary>How many there are of an item, in ink on a pill at the corner of its cell. A rimmed "1" can't be read on paper.</summary>
public sealed class AmountTag : Component
{
    private const float HEIGHT = 52;

    private Label _text = null!;

    /// <param name="inset">From the parent's lower right corner.</param>
    public static AmountTag Build(IPlaced parent, float inset)
    {
        var pill = parent.AddImage("Amount", "ui-counter", Layout.BottomRight(HEIGHT, HEIGHT).Moved(-inset, inset));
        pill.TakesTaps = false;
        pill.Object.Add(new LineLayout { Align = new(0.5f), Padding = new(16, 0, 16, 4) });
        pill.Object.Add(new SizeFitter { FitsHeight = false, MinSize = new(HEIGHT + 6, 0) });
        var tag = pill.Object.Add<AmountTag>();
        tag._text = pill.AddLabel("Text", "", TextStyle.Counter with { Wraps = false }, Layout.Centre(0, 0));
        tag._text.Object.Add<SizeFitter>();
        tag.Object.Active = false;
        return tag;
    }

    /// <param name="least">Nothing is shown for a smaller amount.</param>
    public void Show(int amount, int least = 1)
    {
        _text.Text = amount.ToString(CultureInfo.InvariantCulture);
        Object.Active = amount >= least;
    }
}
