namespace Amberlea.Cutscenes;

/// <summary>
/// Something on the stage that scripts move. A movement runs as a routine that ends with it, or at once if the script
/// doesn't want to wait. Movements never stop each other.
/// </summary>
public abstract class StageView : Component
{
    /// <param name="begin">Begins the movement, in the routine's first step.</param>
    protected Routine Animate(Func<Tween> begin, bool waitForCompletion, Action? onCompleteAction = null)
    {
        return StartRoutine(Steps());

        IEnumerator<Wait> Steps()
        {
            var tween = begin();
            if (onCompleteAction is not null)
                tween.OnCompleted(onCompleteAction);
            if (waitForCompletion)
                yield return tween;
        }
    }

    /// <summary>Moves the view away and destroys it a frame later.</summary>
    protected Routine Exit(Func<Tween> begin, bool waitForCompletion) =>
        Animate(begin, waitForCompletion, () => DestroyInAFrame());

    /// <summary>Fades the view out where it is and destroys it a frame later, or destroys it at once.</summary>
    protected Routine Exit(ViewTransitionTypes transitionType, float duration, bool waitForCompletion, params ITinted[] graphics)
    {
        switch (transitionType)
        {
            case ViewTransitionTypes.Move or ViewTransitionTypes.Fade:
                return Exit(() => FadeAll(graphics, 0, duration), waitForCompletion);
            case ViewTransitionTypes.Instant:
                DestroyInAFrame();
                return StartRoutine(Nothing());
            default:
                throw new ArgumentOutOfRangeException(nameof(transitionType), transitionType, null);
        }

        static IEnumerator<Wait> Nothing()
        {
            yield break;
        }
    }

    protected Tween FadeAll(IEnumerable<ITinted> graphics, float alpha, float duration)
    {
        var fades = Tweens.Sequence(this);
        foreach (var graphic in graphics)
            fades.Join(graphic.FadeTo(alpha, duration));
        return fades;
    }

    protected Routine DestroyInAFrame()
    {
        return StartRoutine(Steps());

        IEnumerator<Wait> Steps()
        {
            yield return Wait.Frame;
            Object.Destroy();
        }
    }
}
