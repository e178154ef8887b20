using System.Numerics;

namespace Engine;

/// <summary>Picks a number by its handle's place on a bar. Without a handle it shows how far something has come.</summary>
public class Slider : Control
{
    private float _value;

    /// <summary>Raised whenever the value is set, by code too and even to what it was.</summary>
    public event Action<float>? OnChanged;

    /// <summary>Is shown up to the value.</summary>
    public Image? Fill { get; init; }

    public UiRect? Handle { get; init; }

    /// <summary>From 0 to 1.</summary>
    public float Value
    {
        get => _value;
        set
        {
            _value = Math.Clamp(value, 0, 1);
            Show();
            OnChanged?.Invoke(_value);
        }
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
        Value = (track.ToLocal(pointer.Position).X - track.Rect.X) / Math.Max(1, track.Width);
    }

    private void Show()
    {
        if (Fill is not null)
            Fill.Fill = Value;
        if (Handle is not null)
            (Handle.AnchorMin, Handle.AnchorMax) = (new Vector2(Value, Handle.AnchorMin.Y), new Vector2(Value, Handle.AnchorMax.Y));
    }
}
