using Quillon.Extensions;

namespace Amberlea.Core;

/// <summary>A blocker that stands in its scene from the beginning. It fades in with the scene.</summary>
public class InputBlocker : Component, IInputBlocker
{
    protected const float FADE_DURATION = 0.4f;

    private static readonly Color DIM = Palette.DIM;

    public new event Action? OnTapped;

    public required Image BlockerImage { get; init; }

    /// <summary>In seconds; 0 to be there at once.</summary>
    public float FadeInDuration { get; init; } = FADE_DURATION;

    /// <summary>Covers all that the parent covers.</summary>
    public static InputBlocker Build(IPlaced parent, float opacity)
    {
        var image = parent.AddImage("Blocker", Layout.Fill(), DIM.WithAlpha(opacity));
        return image.Object.Add(new InputBlocker { BlockerImage = image });
    }

    public void SetOpacity(float opacity) => BlockerImage.SetAlpha(opacity);

    public void SetColour(Color colour) => BlockerImage.Color = colour;

    public Tween DOFade(float endValue, float duration) => BlockerImage.FadeTo(endValue, duration);

    public Task Close() => Close(FADE_DURATION);

    /// <inheritdoc cref="IInputBlocker.Close"/>
    public async Task Close(float duration)
    {
        await AnimateOutAsync(duration);
        Object.Destroy();
    }

    public Task AnimateOutAsync(float duration) => Await(DOFade(0, duration));

    protected static Image AddImage(IPlaced parent) => parent.Transform.Object.Add(new Image { Color = DIM });

    protected void ListenOnly(Action? tappedAction) => OnTapped = tappedAction;

    protected override void OnCreated() => Object.Add(new Taps(this));

    protected override void OnStart()
    {
        var opacity = BlockerImage.Alpha;
        if (opacity <= 0 || FadeInDuration <= 0)
            return;

        SetOpacity(0);
        DOFade(opacity, FadeInDuration);
    }

    /// <summary>Hears the taps, since the blocker's own event has the name of the step.</summary>
    private sealed class Taps(InputBlocker blocker) : Component
    {
        protected override void OnTapped()
        {
            // It was meant for the card that is open over this blocker's panel.
            if (!Object.Runtime.Scenes.Loaded.Any(scene => scene.Find<ClosesAtClickOutside>()?.LiesOver(Object) == true))
                blocker.OnTapped?.Invoke();
        }
    }
}
