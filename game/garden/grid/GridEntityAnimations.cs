using System.Numerics;

namespace Amberlea.Garden;

/// <summary>
/// Moves an entity's picture about its foot, one animation at a time, and plays reactions over it: notes, hearts, petals.
/// </summary>
public abstract class GridEntityAnimations : Component
{
    private const float SETTLE_DURATION = 0.1f;

    private GridEntityView _view = null!;
    private SkeletonRenderer _reactions = null!;
    private Tween? _activeDelayedCall;
    private Tween? _activeDelayedReaction;

    /// <summary>What moves the pivot, or is waiting to.</summary>
    public Tween? ActiveEntityAnimation
    {
        get => field is { IsOver: false } ? field : null;
        private set;
    }

    /// <summary>Tints the reactions.</summary>
    public Color ReactionColor { get; set; } = Color.White;

    protected bool CanShowEffects { get; private set; } = true;

    /// <summary>A reaction is repeated over it.</summary>
    protected bool IsReacting => _reactions.Enabled && _reactions.Skeleton?.Playing() is { Loops: true };

    protected SceneObject Pivot => _view.RendererPivot;

    /// <summary>Adds the animations beside their view.</summary>
    public static TAnimations Build<TAnimations>(GridEntityView view)
        where TAnimations : GridEntityAnimations, new()
    {
        var animations = view.Object.Add<TAnimations>();
        animations._view = view;
        animations._reactions = view.Object.AddChild("Reactions").Add(
            new SkeletonRenderer { SortingLayer = GardenLayers.EFFECTS, Enabled = false });
        return animations;
    }

    /// <summary>Chooses the animation for the entity's present state.</summary>
    public virtual void ChangeAnimation()
    {
    }

    public SkeletonEntry PlayReactionAnimation(string skinName, string animationName, bool isLooping)
    {
        _reactions.Show(Object.Runtime.Skeletons.Find("plant-reaction"), skinName);
        _reactions.Enabled = true;
        ShowReactions();
        return _reactions.Skeleton!.Play(animationName, isLooping);
    }

    public void PlayReactionAnimationAfterDelay(string skinName, string animationName, bool isLooping, float delayToStart)
    {
        _activeDelayedReaction?.Kill();
        if (delayToStart <= 0)
            PlayReactionAnimation(skinName, animationName, isLooping);
        else
            _activeDelayedReaction = Tweens.Call(
                this, delayToStart, () => PlayReactionAnimation(skinName, animationName, isLooping)).Unscaled();
    }

    /// <summary>Stops everything, and lets the picture come to rest.</summary>
    public void KillAnimation()
    {
        StopPivot();
        _activeDelayedReaction?.Kill();
        _reactions.Enabled = false;
        Settle();
    }

    /// <summary>The edit menu wants the garden still.</summary>
    public void SetEffectsVisibility(bool showEffects)
    {
        CanShowEffects = showEffects;
        ShowReactions();
        if (showEffects)
        {
            ChangeAnimation();
            return;
        }

        StopPivot();
        _activeDelayedReaction?.Kill();
        (Pivot.Transform.LocalRotation, Pivot.Transform.LocalScale) = (0, Vector3.One);
    }

    /// <summary>The entity is tugged to and fro, pulled out and fades.</summary>
    public Tween PlantFinalClearingAnimation()
    {
        Pivot.Transform.LocalRotation = 0;
        return Play(Tweens.Sequence(this)
            .Append(Pivot.TurnTo(6, 0.1, Ease.OutSine))
            .Append(Pivot.TurnTo(-6, 0.1, Ease.InOutSine))
            .Append(Pivot.TurnTo(10, 0.15, Ease.OutSine))
            .Append(Pivot.ScaleTo(new Vector2(0.65f, 1.7f), 0.6, Ease.InSine))
            .Join(Pivot.TurnTo(0, 0.15, Ease.OutSine))
            .Join(_view.Picture.SpriteRenderer.FadeTo(0, 0.4, Ease.InQuint))
            .Join(_view.Shadow.FadeTo(0, 0.4, Ease.InQuint)));
    }

    /// <summary>Lets a sequence on the pivot take the place of whatever moves it.</summary>
    protected Tween Play(Tween animation)
    {
        StopPivot();
        return ActiveEntityAnimation = animation;
    }

    /// <summary>Repeats a sequence that begins and ends at rest.</summary>
    protected void Loop(Tween animation, float delay = 0)
    {
        // Every run starts from what the first one found, so the pivot comes to rest before.
        Play(animation.After(Math.Max(delay, 1.5f * SETTLE_DURATION)).RepeatForever());
        Settle();
    }

    /// <summary>Calls something later, unless another animation begins before.</summary>
    protected void CallAfter(float delay, Action call)
    {
        _activeDelayedCall?.Kill();
        _activeDelayedCall = Tweens.Call(this, delay, call).Unscaled();
    }

    private void StopPivot()
    {
        ActiveEntityAnimation?.Kill();
        _activeDelayedCall?.Kill();
        Tweens.Kill(Pivot.Transform);
    }

    private void Settle()
    {
        if (Pivot.Transform.LocalScale != Vector3.One)
            Pivot.ScaleTo(1, SETTLE_DURATION);
        if (Pivot.Transform.LocalRotation != 0)
            Pivot.TurnTo(0, SETTLE_DURATION);
    }

    private void ShowReactions() => _reactions.Color = ReactionColor.WithAlpha(CanShowEffects ? 1 : 0);
}
