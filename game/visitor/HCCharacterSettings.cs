using System.Numerics;

namespace Amberlea.Visitor;

/// <summary>Odile's animations by their names in her skeleton, and how far from her place she sits at each pastime.</summary>
public sealed record HCCharacterSettings
{
    public string FlyingAnimation { get; init; } = "Flying";
    public string AttentionAnimation { get; init; } = "Attention";
    public string ReactionAnimation { get; init; } = "Reaction";
    public string IdleAnimation { get; init; } = "Idle";
    public string IdleYawnAnimation { get; init; } = "Yawn";
    public string StudyAnimation { get; init; } = "Study";
    public string StudyReactionAnimation { get; init; } = "StudyReaction";
    public string StudyEndAnimation { get; init; } = "StudyEnd";
    public string StudySnoozeAnimation { get; init; } = "StudySnooze";
    public string StudySnoozeReactionAnimation { get; init; } = "StudySnoozeReaction";
    public string SleepingAnimation { get; init; } = "Sleeping";
    public string KnitAnimation { get; init; } = "Knit";
    public string KnitBlinkAnimation { get; init; } = "KnitBlink";
    public string ReadingAnimation { get; init; } = "Reading";
    public string ReadingTurnAnimation { get; init; } = "ReadingTurn";
    public string ReadingBlinkAnimation { get; init; } = "ReadingBlink";
    public string BubbleAnimation { get; init; } = "Bubble";
    public string EnvelopeAnimation { get; init; } = "Envelope";
    public string EnvelopeSideEyeAnimation { get; init; } = "EnvelopeSideEye";
    public string EnvelopeStareAnimation { get; init; } = "EnvelopeStare";
    public string PreYogaAnimation1 { get; init; } = "PreYoga1";
    public string PreYogaAnimation2 { get; init; } = "PreYoga2";
    public string PostYogaAnimation1 { get; init; } = "PostYoga1";
    public string PostYogaAnimation2 { get; init; } = "PostYoga2";
    public string YogaSet1Animation1 { get; init; } = "YogaSet1Anim1";
    public string YogaSet1Animation2 { get; init; } = "YogaSet1Anim2";
    public string YogaSet2Animation1 { get; init; } = "YogaSet2Anim1";
    public string YogaSet2Animation2 { get; init; } = "YogaSet2Anim2";

    public Vector2 StudyOffset { get; init; } = new(0, -0.04f);
    public Vector2 KnitOffset { get; init; }
    public Vector2 ReadingOffset { get; init; }
    public Vector2 SleepOffset { get; init; } = new(0, 0.06f);
    public Vector2 EnvelopeOffset { get; init; }
    public Vector2 YogaOffset { get; init; } = new(0, -0.6f);
    public Vector2 IdleOffset { get; init; }
}
