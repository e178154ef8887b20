using System.Numerics;

namespace Amberlea.Bees;

/// <summary>The phases of a bee's action, in the order in which they are played.</summary>
public enum SubAction
{
    Start = 0,
    Travel = 1,
    Perform = 2,
    Return = 3,
    End = 4,
    Final = 5,
}

/// <summary>The animation drawn for each phase of an action; a phase may have none.</summary>
public readonly record struct ActionAnimationData(
    string? StartAnimationName,
    string? TravelAnimationName,
    string? PerformAnimationName,
    string? ReturnAnimationName,
    string? EndAnimationName,
    string? FinalAnimationName);

/// <summary>
/// Acts out what a bee does, on the object of her <see cref="Bees.BeeView"/>. A subclass says where she flies, for how long
/// and with which animations; a behaviour tree plays the phases and begins anew whenever her task changes. It's only a show:
/// the task's own timer decides when the work is done.
/// </summary>
public abstract class BeeAIBase : Component
{
    private const float NOISE_MIN = 0.02f;
    private const float NOISE_MAX = 0.05f;
    private const float SETTLE_DURATION = 1;

    private ActionAnimationData _actionAnimationData;
    private BehaviourTree? _behaviour;
    private Tween? _flight;
    private bool _actionsDataHasBeenSet;

    public event Action? OnBeeActionStart;

    public event Action? OnBeeActionFinish;

    public float StartDuration { get; protected set; }
    public float TravelDuration { get; protected set; }
    public float PerformDuration { get; protected set; }
    public float ReturnDuration { get; protected set; }
    public float EndDuration { get; protected set; }
    public float FinalDuration { get; protected set; }

    public Vector2 StartingPosition { get; protected set; }
    public Vector2 PositionToTravelTo { get; protected set; }
    public Vector2 PositionToReturnTo { get; protected set; }

    /// <summary>What she looks at when she has arrived. Without it she keeps the direction of her flight.</summary>
    public Vector2? PointOfInterest { get; protected set; }

    /// <summary>How often she travels, performs and returns.</summary>
    public int ActionLoops { get; protected set; } = 1;

    /// <summary>The action is that of a task. The subclass sets it when it has set the action up.</summary>
    public bool BeeIsBusy { get; protected set; }

    public string? CurrentTask => BeeView.Bee.BeeModel.CurrentTask;

    protected BeeView BeeView => field ??= Object.Get<BeeView>()!;

    /// <summary>The perform animation that was drawn last.</summary>
    protected string? CurrentPerformAction { get; private set; }

    /// <summary>How long the task had already run when its action was set up.</summary>
    protected float ActionSecondsElapsed { get; set; }

    protected virtual Task InitialiseAsyncDependencies => Task.CompletedTask;

    protected virtual Ease FlightEase => Ease.InOutSine;

    protected IRandom Random => Object.Runtime.Looks;

    protected Vector2 GroundPosition => Transform.Position.AsVector2();

    public void ChangeSubAction(SubAction subAction)
    {
        if (CurrentTask is not null && !_actionsDataHasBeenSet)
            return;

        var animations = _actionAnimationData;
        switch (subAction)
        {
            case SubAction.Start when animations.StartAnimationName is { } name:
                OnBeeActionStart?.Invoke();
                BeeView.SetBeeAnimation(name, loop: false);
                break;
            case SubAction.Travel when TravelDuration != 0 && animations.TravelAnimationName is { } name:
                BeeView.SetBeeAnimation(name, loop: true);
                MoveToTarget(PositionToTravelTo, TravelDuration);
                AnimateBeeFlightHeight(TravelDuration);
                break;
            case SubAction.Perform when PerformDuration != 0 && animations.PerformAnimationName is { } name:
                BeeView.SetBeeAnimation(name, loop: true);
                if (PointOfInterest is { } place)
                    LookAt(place);
                AnimateBeeFlightHeight(SETTLE_DURATION);
                break;
            case SubAction.Return when ReturnDuration != 0 && animations.ReturnAnimationName is { } name:
                BeeView.SetBeeAnimation(name, loop: true);
                MoveToTarget(PositionToReturnTo, ReturnDuration);
                break;
            case SubAction.End when animations.EndAnimationName is { } name:
                BeeView.SetBeeAnimation(name, loop: false);
                break;
            case SubAction.Final:
                OnBeeActionFinish?.Invoke();
                if (animations.FinalAnimationName is { } final)
                    BeeView.SetBeeAnimation(final, loop: false);
                break;
            case < SubAction.Start or > SubAction.Final:
                throw new ArgumentException($"'{subAction}' is not valid.");
        }
    }

    /// <summary>Sets up the action for the bee's present task, or for none. Begin with <see cref="ResetValues"/>.</summary>
    protected abstract void ChangeCurrentAction();

    /// <summary>Where her figure hovers, measured from her place on the ground.</summary>
    protected abstract Vector2 GetFlightHeightTargetPosition();

    protected virtual Task WaitForPeriodOnStart() => Task.CompletedTask;

    /// <summary>One pastime of a free bee. It's begun again whenever it ends.</summary>
    protected virtual BehaviourNode BuildIdleBehaviour() => Hover();

    protected virtual void ResetValues()
    {
        StartingPosition = PositionToTravelTo = PositionToReturnTo = GroundPosition;
        StartDuration = TravelDuration = PerformDuration = ReturnDuration = EndDuration = FinalDuration = 0;
        PointOfInterest = null;
        ActionLoops = 1;
        _actionAnimationData = default;
        BeeIsBusy = false;
    }

    /// <summary>Shortens the phases by what has passed of the task, and puts the bee where she has got to by now.</summary>
    protected void SetSubActionsDurations(float totalDuration, float travelTime, float performTime)
    {
        var elapsed = ActionSecondsElapsed;
        TravelDuration = Limit(travelTime - elapsed, travelTime);
        PerformDuration = Limit(travelTime + performTime - elapsed, performTime);
        ReturnDuration = Limit(totalDuration - elapsed, travelTime);
        _actionsDataHasBeenSet = true;
        if (ReturnDuration == 0)
            return;

        if (PerformDuration == 0)
            PlaceAt(Vector2.Lerp(PositionToReturnTo, PositionToTravelTo, ReturnDuration / travelTime));
        else if (TravelDuration == 0)
            PlaceAt(StartingPosition = PositionToTravelTo);
        else
            PlaceAt(Vector2.Lerp(PositionToTravelTo, StartingPosition, TravelDuration / travelTime));

        // Not Math.Clamp, which refuses the negative perform time of a task that is shorter than its flight.
        static float Limit(float seconds, float most) => seconds < 0 ? 0 : Math.Min(seconds, most);
    }

    /// <summary>Draws each phase's animation. Start, End and Final last as long as theirs.</summary>
    protected void SetAnimationDataForAction(BeeAIAnimationGroup animationPool)
    {
        var start = Draw(animationPool.Start) is { } drawn && ActionSecondsElapsed < drawn.Seconds ? drawn : null;
        var (perform, end, final) = (Draw(animationPool.Perform), Draw(animationPool.End), Draw(animationPool.Final));
        _actionAnimationData = new(
            start?.Name, Draw(animationPool.Travel)?.Name, perform?.Name, Draw(animationPool.Return)?.Name, end?.Name, final?.Name);
        CurrentPerformAction = perform?.Name ?? CurrentPerformAction;
        StartDuration = start?.Seconds ?? StartDuration;
        EndDuration = end?.Seconds ?? EndDuration;
        FinalDuration = final?.Seconds ?? FinalDuration;

        SkeletonAnimation? Draw(IReadOnlyList<string> names) =>
            names.Count == 0 ? null : BeeView.FindAnimation(names[Random.Below(names.Count)]);
    }

    /// <summary>A little up or down, so that no two bees fly at quite the same height.</summary>
    protected float GetNoise() => (Random.Below(2) == 1 ? -1 : 1) * Random.Range(NOISE_MIN, NOISE_MAX);

    protected void PlaceAt(Vector2 position)
    {
        Transform.Position = new(position, 0);
        BeeView.SortedView.UpdateZPosition();
    }

    protected void LookAt(Vector2 place) => BeeView.Face(right: GroundPosition.X < place.X);

    /// <summary>Plays the action that has been set up. Each phase reads its duration when it begins.</summary>
    /// <param name="beforeReturn">What she came for is done.</param>
    /// <param name="afterEachLoop">May choose other places for the next loop.</param>
    protected BehaviourNode PlayAction(Action? beforeReturn = null, Action? afterEachLoop = null)
    {
        var loopsLeft = 0;
        var loop = Behave.InOrder(
            Phase(SubAction.Travel, () => TravelDuration),
            Phase(SubAction.Perform, () => PerformDuration),
            Behave.Do(_ => beforeReturn?.Invoke()),
            Phase(SubAction.Return, () => ReturnDuration),
            Behave.Do(_ => afterEachLoop?.Invoke()),
            Behave.Check(_ => --loopsLeft <= 0));
        return Behave.InOrder(
            Behave.Do(_ => loopsLeft = ActionLoops),
            Phase(SubAction.Start, () => StartDuration),
            Behave.Repeat(loop, until: true),
            Phase(SubAction.End, () => EndDuration),
            Phase(SubAction.Final, () => FinalDuration));

        BehaviourNode Phase(SubAction phase, Func<float> seconds) => Behave.InOrder(
            Behave.Do(_ => ChangeSubAction(phase)),
            Behave.Try(Behave.If(_ => seconds() > 0, Behave.Wait(_ => seconds()))));
    }

    protected override void OnStart()
    {
        var bee = BeeView.Bee;
        Observe<Action>(h => bee.OnTaskSet += h, h => bee.OnTaskSet -= h, RestartBehaviour);
        BeeView.SetBeeSkeletonAnimationPosition(new(GetFlightHeightTargetPosition(), 0));
        BeginAsync().Forget();
    }

    protected override void OnFrame(float delta) => _behaviour?.Step(delta);

    /// <summary>The task's timer has run on while the game stood still.</summary>
    protected override void OnPauseChanged(bool isPaused)
    {
        if (!isPaused && _behaviour is not null)
            RestartBehaviour();
    }

    /// <summary>Sets her action up anew, as far into it as its time has come.</summary>
    protected void RestartBehaviour()
    {
        _behaviour ??= new(Behave.FirstOf(
            Behave.If(_ => BeeIsBusy, Behave.InOrder(PlayAction(), Hover())),
            Behave.Repeat(BuildIdleBehaviour())));
        _behaviour.Stop(success: false);
        _flight?.Kill();
        ChangeCurrentAction();
        _behaviour.Start();
    }

    private static BehaviourNode Hover() => Behave.Wait(_ => float.PositiveInfinity);

    private async Task BeginAsync()
    {
        await Await(InitialiseAsyncDependencies);
        await Await(WaitForPeriodOnStart());

        // A task that came during the wait is being played already, and setting it up again would make her jump.
        if (_behaviour is null)
            RestartBehaviour();
    }

    private void MoveToTarget(Vector2 target, float duration)
    {
        _flight?.Kill();
        target.Y += GetNoise();
        LookAt(target);
        _flight = this.MoveTo(target, duration, FlightEase).OnStep(BeeView.SortedView.UpdateZPosition);
    }

    private void AnimateBeeFlightHeight(float duration)
    {
        Tweens.Kill(BeeView.SkeletonTransform);
        BeeView.SkeletonTransform.MoveLocalTo(GetFlightHeightTargetPosition(), duration, Ease.InOutSine);
    }
}
