using System.Numerics;

namespace Engine;

/// <summary>Picks a number by its handle's place on a bar. Without a handle it shows how far something has come.</summary>
public class Slider : Control
{
    private float _value;
    private float _minimum;
    private float _maximum = 1;

    /// <summary>Raised whenever the value is set, by code too and even to what it was.</summary>
    public event Action<float>? OnChanged;

    public float Minimum
    {
        get => _minimum;
        set => (_minimum, Value) = (value, _value);
    }

    public float Maximum
    {
        get => _maximum;
        set => (_maximum, Value) = (value, _value);
    }

    public bool IsWhole { get; set; }

    /// <summary>Is shown up to the value.</summary>
    public Image? Fill { get; init; }

    public UiRect? Handle { get; init; }

    public float Value
    {
        get => _value;
        set
        {
            // Not Math.Clamp: it fails when the maximum is set before the minimum.
            var wanted = IsWhole ? MathF.Round(value) : value;
            _value = wanted > _maximum ? _maximum : wanted < _minimum ? _minimum : wanted;
            Show();
            OnChanged?.Invoke(_value);
        }
    }

    /// <summary>The value's place between its ends, from 0 to 1.</summary>
    public float Share
    {
        get => _maximum <= _minimum ? 0 : (_value - _minimum) / (_maximum - _minimum);
        set => Value = _minimum + (value * (_maximum - _minimum));
    }

    protected override void OnCreated() => Show();

    protected override void OnPointerDown(Pointer pointer) => Follow(pointer);

    protected override void OnDragged(Pointer pointer) => Follow(pointer);

    private void Follow(Pointer pointer)
    {
        if (Handle is null || !IsUsable)
            return;

        // The handle runs on its parent, which may be shorter than what can be touched.
        var track = Handle.Object.Parent!.Transform as UiRect ?? (UiRect)Transform;
        Share = (track.ToLocal(pointer.Position).X - track.Rect.X) / Math.Max(1, track.Width);
    }

    private void Show()
    {
        if (Fill is not null)
            Fill.Fill = Share;
        if (Handle is not null)
            (Handle.AnchorMin, Handle.AnchorMax) = (new Vector2(Share, Handle.AnchorMin.Y), new Vector2(Share, Handle.AnchorMax.Y));
    }
}
