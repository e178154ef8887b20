namespace Amberlea.Garden;

/// <summary>Lets the player see through an entity that hides what she is busy with, and click the young plant behind it.</summary>
public class SheerPicture : Component
{
    private const float FADE_PER_SECOND = 3;

    private bool _hidesYoungPlant;
    private float _opacity = 1;

    public required GridEntityView View { get; init; }

    protected virtual bool IsInTheWay => _hidesYoungPlant;

    /// <summary>How much is left of the picture. A bloom stays so for hours, and must not fade into the grass.</summary>
    protected virtual float LeastOpacity => 0.75f;

    /// <summary>A young plant stands behind the picture. It has to say so in every frame.</summary>
    public void UncoverInThisFrame(GridEntityView youngPlant) => _hidesYoungPlant |= Covers(youngPlant);

    protected override void OnAfterFrame()
    {
        var isInTheWay = IsInTheWay;
        View.TakesTapsOnPicture = !isInTheWay || !_hidesYoungPlant;
        _hidesYoungPlant = false;
        if (!isInTheWay && _opacity == 1)
            return;

        var step = FADE_PER_SECOND * Object.Runtime.Clock.Delta;
        _opacity = Math.Clamp(_opacity + (isInTheWay ? -step : step), LeastOpacity, 1);
        Show(_opacity);
    }

    protected virtual void Show(float opacity)
    {
        var picture = View.Picture.SpriteRenderer;
        picture.Color = picture.Color.WithAlpha(opacity);
    }

    protected bool Covers(GridEntityView? view) => view.Exists()
        && view.Transform.Position.Y > Transform.Position.Y
        && View.Picture.SpriteRenderer.Bounds.Contains(view.Picture.SpriteRenderer.Bounds.Centre);
}
