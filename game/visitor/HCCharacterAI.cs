using System.Numerics;

namespace Amberlea.Visitor;

/// <summary>
/// What Odile does all day: she keeps at her pastime for a good minute, flies somewhere for a change and comes home again.
/// While her rent waits she sits in her chair and looks up.
/// </summary>
public sealed class HCCharacterAI : Component
{
    private const float FLIGHT_SPEED = 1.5f;
    private const float NEAR = 0.01f;

    [Inject] private readonly HCCharacterSettings _settings = null!;
    [Inject] private readonly HCCharacterInSceneLocations _locations = null!;
    [Inject] private readonly HCCharacterController _controller = null!;
    private BehaviourTree _tree = null!;
    private Vector3 _destination;

    public required HCCharacterView View { get; init; }

    public bool NeedsAttention => View.NeedsAttention;

    public Vector3 HomeLocation => _locations.HomeLocation.Position;

    public Vector2 IdleOffset => _settings.IdleOffset;

    private float DistanceToDestination => Vector2.Distance(Transform.Position.AsVector2(), _destination.AsVector2());

    public HCCharacterAnimationState GetAnimationState() => _controller.GetAnimationState();

    public Vector2 GetHCCharacterOffset() => _controller.Model.AnimationState switch
    {
        HCCharacterAnimationState.STUDY => _settings.StudyOffset,
        HCCharacterAnimationState.KNIT => _settings.KnitOffset,
        HCCharacterAnimationState.SLEEP => _settings.SleepOffset,
        HCCharacterAnimationState.READING => _settings.ReadingOffset,
        HCCharacterAnimationState.YOGA => _settings.YogaOffset,
        HCCharacterAnimationState.ENVELOPE => _settings.EnvelopeOffset,
    };

    /// <returns>Seconds.</returns>
    public float GetCharacterAnimationDurations(string animationName) => View.Skeleton.Data.Find(animationName)?.Seconds
        ?? throw new ArgumentOutOfRangeException(
            nameof(animationName), $"No animation duration found for the animation name {animationName}");

    protected override void OnStart()
    {
        _tree = new(Behave.Repeat(Behave.FirstOf(
            Behave.If(_ => NeedsAttention, AwaitThePlayer()),
            Behave.While(_ => !NeedsAttention, Behave.InOrder(FlyHome(), PassTheTime(), Stroll())))));
        _tree.Start();
    }

    protected override void OnFrame(float delta) => _tree.Step(delta);

    private BehaviourNode AwaitThePlayer() => Behave.InOrder(
        FlyHome(),
        Settle(() => IdleOffset),
        Behave.Try(Behave.While(_ => NeedsAttention, Behave.Repeat(Play(_settings.AttentionAnimation, _settings.IdleAnimation)))),
        Play(_settings.ReactionAnimation, _settings.IdleAnimation));

    private BehaviourNode PassTheTime() => Behave.InOrder(
        Behave.Do(variables => variables.Set(GetAnimationState())),
        Settle(GetHCCharacterOffset),
        Behave.FirstOf([.. Enum.GetValues<HCCharacterAnimationState>().Select(state =>
            Behave.If(variables => variables.Get<HCCharacterAnimationState>() == state, Pastime(state)))]));

    private BehaviourNode Pastime(HCCharacterAnimationState state) => state switch
    {
        HCCharacterAnimationState.STUDY => Behave.InOrder(
            Dwell(_settings.StudyAnimation, _settings.StudyReactionAnimation, rounds: 3),
            Dwell(_settings.StudySnoozeAnimation, _settings.StudySnoozeReactionAnimation, rounds: 1),
            Play(_settings.StudyAnimation, _settings.StudyEndAnimation)),
        HCCharacterAnimationState.KNIT => Dwell(_settings.KnitAnimation, _settings.KnitBlinkAnimation, rounds: 8),
        HCCharacterAnimationState.SLEEP =>
            Behave.InOrder(Loop(_settings.SleepingAnimation, least: 20, most: 30), Play(_settings.IdleYawnAnimation)),
        HCCharacterAnimationState.READING => Times(3, () => Behave.InOrder(
            Dwell(_settings.ReadingAnimation, _settings.ReadingBlinkAnimation, rounds: 1),
            Dwell(_settings.ReadingAnimation, _settings.ReadingTurnAnimation, rounds: 1))),
        HCCharacterAnimationState.YOGA => Behave.InOrder(
            Play(_settings.PreYogaAnimation1, _settings.PreYogaAnimation2),
            Dwell(_settings.YogaSet1Animation1, _settings.YogaSet1Animation2, rounds: 2),
            Dwell(_settings.YogaSet2Animation1, _settings.YogaSet2Animation2, rounds: 2),
            Play(_settings.PostYogaAnimation1, _settings.PostYogaAnimation2)),
        HCCharacterAnimationState.ENVELOPE => Times(3, () => Behave.InOrder(
            Dwell(_settings.EnvelopeAnimation, _settings.EnvelopeSideEyeAnimation, rounds: 1),
            Dwell(_settings.EnvelopeAnimation, _settings.EnvelopeStareAnimation, rounds: 1))),
    };

    private BehaviourNode Stroll() => Behave.If(_ => _locations.GetRandomLocation(out _destination), Behave.InOrder(
        Settle(() => IdleOffset),
        Fly(),
        Dwell(_settings.IdleAnimation, _settings.BubbleAnimation, rounds: 1),
        Play(_settings.IdleAnimation, _settings.IdleYawnAnimation)));

    private BehaviourNode FlyHome() => Behave.InOrder(Behave.Do(_ => _destination = HomeLocation), Fly());

    private BehaviourNode Fly() => Behave.Try(Behave.If(_ => DistanceToDestination > NEAR, Behave.InOrder(
        Behave.Do(_ =>
        {
            View.SetCharacterAnimation(_settings.FlyingAnimation, shouldAnimationLoop: true);
            View.MoveToTargetAsync(_destination.AsVector2(), 1 + (DistanceToDestination / FLIGHT_SPEED));
        }),
        Behave.Wait(_ => 1 + (DistanceToDestination / FLIGHT_SPEED)))));

    private BehaviourNode Settle(Func<Vector2> offset) => Behave.Do(_ => View.SetCharacterOffsetPosition(new(offset(), 0)));

    /// <summary>Keeps at something, with a small interruption after every few runs.</summary>
    private BehaviourNode Dwell(string animation, string interruption, int rounds) =>
        Times(rounds, () => Behave.InOrder(Loop(animation, least: 2, most: 3), Play(interruption)));

    private BehaviourNode Play(params string[] animations) => Behave.InOrder([.. animations.Select(a => Loop(a, least: 1, most: 1))]);

    private BehaviourNode Loop(string animation, int least, int most) => Behave.InOrder(
        Behave.Do(_ => View.SetCharacterAnimation(animation, shouldAnimationLoop: most > 1)),
        Behave.Wait(_ => GetCharacterAnimationDurations(animation) * Object.Runtime.Looks.Range(least, most + 1)));

    private static BehaviourNode Times(int count, Func<BehaviourNode> make) =>
        Behave.InOrder([.. Enumerable.Range(0, count).Select(_ => make())]);
}
