using System.Numerics;

namespace Amberlea.HUD;

/// <summary>The two letterbox bars. They grow in from the upper and the lower edge.</summary>
public sealed class LetterboxingViewManager : Component
{
    /// <summary>The share of the screen's height that each bar covers.</summary>
    public const float BAR_HEIGHT = 0.12f;

    private const float BAR_ANIMATION_TIME = 0.75f;

    private Image _barTopScreen = null!;
    private Image _barBottomScreen = null!;

    public static LetterboxingViewManager Build(Canvas canvas)
    {
        var bars = canvas.Object.Add<LetterboxingViewManager>();
        bars._barTopScreen = canvas.AddImage("Top", Layout.TopStrip(0), Palette.DIM);
        bars._barBottomScreen = canvas.AddImage("Bottom", Layout.BottomStrip(0), Palette.DIM);
        bars._barTopScreen.TakesTaps = bars._barBottomScreen.TakesTaps = false;
        return bars;
    }

    public Task ShowBars() => GrowAsync(BAR_HEIGHT, BAR_ANIMATION_TIME);

    public Task HideBarsAsync() => HideBars(BAR_ANIMATION_TIME);

    public Task HideBars(float duration) => GrowAsync(height: 0, duration);

    protected override void OnStart() => ShowBars().Forget();

    private Task GrowAsync(float height, float duration)
    {
        Tweens.Kill(this);
        return Await(Tweens.Sequence(this)
            .Append(_barTopScreen.AnchorsTo(new(0, 1 - height), Vector2.One, duration))
            .Join(_barBottomScreen.AnchorsTo(Vector2.Zero, new(1, height), duration)));
    }
}
