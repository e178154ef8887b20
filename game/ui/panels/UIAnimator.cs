using System.Numerics;

namespace Amberlea.UI;

public enum AnimationIn
{
    FromRight = 0,
    FromBottom = 1,
    ScaleIn = 2,
}

public enum AnimationOut
{
    ToLeft = 0,
    ToRight = 1,
    ToTop = 2,
    ToBottom = 3,
    ScaleOut = 4,
}

/// <summary>Lets a panel slide or pop on the screen and off it, with its sounds. It moves the holder, which rests at 0.</summary>
public sealed class UIAnimator : Component
{
    [Inject] private readonly AudioController _audioController = null!;

    public AnimationIn AnimationInType { get; init; }

    public float AnimateInDuration { get; init; } = 0.3f;

    public Ease AnimateInEase { get; init; } = Ease.OutCubic;

    /// <summary>How far an ease that goes beyond its end does so.</summary>
    public float Overshoot { get; init; } = Eases.OVERSHOOT;

    public AnimationOut AnimationOutType { get; init; }

    public float AnimateOutDuration { get; init; } = 0.3f;

    public Ease AnimateOutEase { get; init; } = Ease.InCubic;

    public required Canvas ParentCanvas { get; init; }

    public required UiRect MovementHolder { get; init; }

    public float CanvasScale => ParentCanvas.Scale;

    private Vector2 ScreenSize => Object.Runtime.Screen.Size;

    public float GetAnimationInDuration() => AnimateInDuration;

    public float GetAnimationOutDuration() => AnimateOutDuration;

    /// <summary>Where the holder begins to come in, in pixels of the screen.</summary>
    public Vector2 GetInitialPosition(AnimationIn animationType) => animationType switch
    {
        AnimationIn.FromRight => new((CanvasScale * MovementHolder.Width * 0.5f) + ScreenSize.X, MovementHolder.Position.Y),
        AnimationIn.FromBottom => new(MovementHolder.Position.X, -((CanvasScale * MovementHolder.Height * 0.5f) + ScreenSize.Y)),
        AnimationIn.ScaleIn => Vector2.Zero,
        _ => throw new ArgumentOutOfRangeException(nameof(animationType), animationType, "There is no such way in."),
    };

    /// <summary>Where the holder ends when it goes out, on its axis and in units of the canvas.</summary>
    public float GetFinalPosition(AnimationOut animationType)
    {
        var beyond = (new Vector2(MovementHolder.Width, MovementHolder.Height) * 0.5f) + (ScreenSize / CanvasScale);
        return animationType switch
        {
            AnimationOut.ToLeft => -beyond.X,
            AnimationOut.ToRight => beyond.X,
            AnimationOut.ToTop => beyond.Y,
            AnimationOut.ToBottom => -beyond.Y,
            AnimationOut.ScaleOut => 0,
            _ => throw new ArgumentOutOfRangeException(nameof(animationType), animationType, "There is no such way out."),
        };
    }

    public void SetToInitialSizeOrPosition(bool setBoth) => SetToInitialSizeOrPosition(AnimationInType, setBoth);

    /// <summary>Puts the holder where it begins to come in.</summary>
    /// <param name="setBoth">
    /// Also put right what another way of coming in or going out has left: the place of one that grows, the size of one that slides.
    /// </param>
    public void SetToInitialSizeOrPosition(AnimationIn animationInType, bool setBoth)
    {
        if (animationInType == AnimationIn.ScaleIn)
        {
            if (setBoth)
                MovementHolder.Position = Vector3.Zero;
            MovementHolder.LocalScale = Vector3.Zero;
            return;
        }

        var start = GetInitialPosition(animationInType);
        if (setBoth)
            MovementHolder.LocalScale = Vector3.One;
        MovementHolder.Position = new(start, 0);
    }

    public void AnimateIn() => AnimateInAsync().Forget();

    public void AnimateIn(AnimationIn animationType, float duration, Ease ease) => AnimateInAsync(animationType, duration, ease).Forget();

    public Task AnimateInAsync() => AnimateInAsync(AnimationInType, AnimateInDuration, AnimateInEase);

    public async Task AnimateInAsync(AnimationIn animationType, float duration, Ease ease)
    {
        SetToInitialSizeOrPosition(animationType, false);
        _audioController.FireAndForget("event:/SFX/BasicUI/Panel_Slide_In");
        var move = animationType switch
        {
            AnimationIn.FromRight => MovementHolder.MoveLocalXTo(0, duration),
            AnimationIn.FromBottom => MovementHolder.MoveLocalYTo(0, duration),
            AnimationIn.ScaleIn => MovementHolder.ScaleTo(1, duration),
        };
        await Await(move.With(ease, Overshoot));
    }

    public Task AnimateOutAsync() => AnimateOutAsync(AnimateOutDuration);

    public Task AnimateOutAsync(float duration) => AnimateOutAsync(AnimationOutType, duration, AnimateOutEase);

    public async Task AnimateOutAsync(AnimationOut animationType, float duration, Ease ease)
    {
        // It may still be on its way in.
        Tweens.Kill(MovementHolder);
        var end = GetFinalPosition(animationType);
        _audioController.FireAndForget("event:/SFX/BasicUI/Panel_Slide_Out");
        await Await(animationType switch
        {
            AnimationOut.ToLeft or AnimationOut.ToRight => MovementHolder.MoveLocalXTo(end, duration, ease),
            AnimationOut.ToTop or AnimationOut.ToBottom => MovementHolder.MoveLocalYTo(end, duration, ease),
            AnimationOut.ScaleOut => MovementHolder.ScaleTo(0, duration, ease),
        });
    }

    protected override void OnDestroyed() => Tweens.Kill(MovementHolder);
}
