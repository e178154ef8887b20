namespace Amberlea.UI;

/// <summary>Lets a sprite's opacity pulse slowly.</summary>
public sealed class EbbSpriteRenderEffect : Component
{
    public required SpriteRenderer SpriteRenderer { get; init; }

    public float EbbLowEnd { get; init; } = 0.5f;

    public float EbbHighEnd { get; init; } = 1;

    /// <summary>Seconds from one end to the other.</summary>
    public float EbbTime { get; init; } = 0.8f;

    protected override void OnStart()
    {
        SpriteRenderer.Color = SpriteRenderer.Color.WithAlpha(EbbLowEnd);
        SpriteRenderer.FadeTo(EbbHighEnd, EbbTime, Ease.InOutSine).RepeatForever(backAndForth: true);
    }

    protected override void OnDestroyed() => Tweens.Kill(SpriteRenderer);
}
