/*
 * Sets a rectangle's size from what its content measures: an enabled layout group if there is one,
 * else a measured component of the object, such as a label. Switching on or changing a setting
 * only reports changed content; the size itself is set when Fit runs. A direction that isn't
 * fitted keeps its size.
 */
using System.Numerics;

namespace Engine;

/// <summary>Makes its object as large as what it shows: its text or its children.</summary>
public sealed class SizeFitter : Component
{
    private bool _fitsWidth = true;
    private bool _fitsHeight = true;
    private float _maxWidth = float.PositiveInfinity;
    private Vector2 _minSize;

    public bool FitsWidth
    {
        get => _fitsWidth;
        set => Change(ref _fitsWidth, value);
    }

    public bool FitsHeight
    {
        get => _fitsHeight;
        set => Change(ref _fitsHeight, value);
    }

    /// <summary>Wider text is broken.</summary>
    public float MaxWidth
    {
        get => _maxWidth;
        set => Change(ref _maxWidth, value);
    }

    public Vector2 MinSize
    {
        get => _minSize;
        set => Change(ref _minSize, value);
    }

    internal void Fit(UiRect rect)
    {
        if ((rect.Group is { Enabled: true } group ? group : rect.Object.Get<IMeasured>()) is not { } content)
            return;

        var size = rect.Size;
        // A width that isn't fitted is given, so text breaks at it and only the height follows.
        // MinSize wins over MaxWidth: with 320 against 300, short text gets 320.
        var wanted = content.Measure(_fitsWidth ? _maxWidth : size.X);
        rect.Size = new(_fitsWidth ? Math.Max(_minSize.X, wanted.X) : size.X, _fitsHeight ? Math.Max(_minSize.Y, wanted.Y) : size.Y);
    }

    protected override void OnSwitchedOn() => ((UiRect)Transform).ContentChanged();

    private void Change<T>(ref T field, T value)
    {
        field = value;
        (Object?.Transform as UiRect)?.ContentChanged();
    }
}
