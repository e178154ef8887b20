namespace Amberlea.UI;

/// <summary>Shows a column page by page and glides from one to the next.</summary>
public sealed class CustomScrollView : Component
{
    private const float SCROLL_SPEED = 20;

    private float _verticalPadding;
    private float _targetPosition;

    public required UiRect Viewport { get; init; }

    /// <summary>Holds the column; its upper edge moves.</summary>
    public required LineLayout Contents { get; init; }

    private UiRect ContentsRect => (UiRect)Contents.Transform;

    private float MinPosition => -_verticalPadding;

    private float MaxPosition => _verticalPadding + ContentsRect.Height - Viewport.Height;

    public void ScrollUp() => ScrollTo(_targetPosition - Viewport.Height);

    public void ScrollDown() => ScrollTo(_targetPosition + Viewport.Height);

    protected override void OnStart()
    {
        _verticalPadding = Contents.Spacing / 2;
        _targetPosition = -_verticalPadding;
        Move(_targetPosition - ContentsRect.OffsetMax.Y);
    }

    // A long frame would carry the glide beyond its target.
    protected override void OnFrame(float delta) => Move((_targetPosition - ContentsRect.OffsetMax.Y) * Math.Min(1, delta * SCROLL_SPEED));

    private void ScrollTo(float position) =>
        _targetPosition = position < MinPosition ? MinPosition : position > MaxPosition ? MaxPosition : position;

    private void Move(float way) => ContentsRect.AnchoredPosition += new System.Numerics.Vector2(0, way);
}
