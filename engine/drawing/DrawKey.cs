namespace Engine;

/// <summary>Where something stands in the order of drawing. Later ones are drawn in front.</summary>
public readonly record struct DrawKey : IComparable<DrawKey>
{
    private readonly ulong _high;
    private readonly ulong _low;
    private readonly int _within;

    private DrawKey(ulong high, ulong low, int within = 0) => (_high, _low, _within) = (high, low, within);

    /// <summary>
    /// A thing in the world: by sorting layer, then order in it, then depth (smaller in front), then height on the
    /// screen (lower in front), then age (younger in front).
    /// </summary>
    public static DrawKey World(int layer, int order, float depth, float y, int id) =>
        new(Rough(0, layer, order) | ~Rising(depth), ((ulong)~Rising(y) << 32) | (uint)id);

    /// <summary>Something on a canvas over the whole world: by the canvas' order, then by the place within it.</summary>
    public static DrawKey Screen(int canvasOrder, int place) => new(Rough(1, 0, canvasOrder), (uint)place);

    /// <summary>The same place, with an order among those that share it.</summary>
    public DrawKey Within(int order) => new(_high, _low, order);

    public int CompareTo(DrawKey other) =>
        _high != other._high
            ? _high.CompareTo(other._high)
            : _low != other._low ? _low.CompareTo(other._low) : _within.CompareTo(other._within);

    private static ulong Rough(ulong stage, int layer, int order) =>
        (stage << 63) | (
            (ulong)(Math.Clamp(layer, -0x4000, 0x3FFF) + 0x4000) << 48) | ((ulong)(Math.Clamp(order, -0x8000, 0x7FFF) + 0x8000) << 32);

    /// <summary>Bits that rise with the number.</summary>
    private static uint Rising(float value)
    {
        var bits = BitConverter.SingleToUInt32Bits(value + 0f);
        return (bits & 0x80000000) != 0 ? ~bits : bits | 0x80000000;
    }
}
