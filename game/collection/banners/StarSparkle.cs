namespace Amberlea.Collection;

/// <summary>A star that twinkles for as long as it exists.</summary>
public sealed class StarSparkle : Component
{
    private const float START_DELAY_RANGE = 1;
    private const float FADE_DURATION = 0.3f;
    private const float LOOP_DELAY = 0.5f;

    public static StarSparkle Build(IPlaced parent, Layout layout) =>
        parent.AddImage("Star", "particle-sparkle", layout).Object.Add<StarSparkle>();

    protected override void OnStart()
    {
        var image = Object.Get<Image>()!;
        image.Color = Palette.SUN.Base.WithAlpha(0);
        Tweens.Sequence(this)
            .Append(image.FadeTo(1, FADE_DURATION, Ease.InOutSine))
            .Append(image.FadeTo(0, FADE_DURATION, Ease.InOutSine))
            .Interval(LOOP_DELAY)
            .After(Object.Runtime.Looks.Range(0, START_DELAY_RANGE))
            .RepeatForever();
    }
}
