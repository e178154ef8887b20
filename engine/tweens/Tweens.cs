using System.Numerics;

namespace Engine;

/// <summary>
/// Makes tweens. They start from what their value is when they begin, run by themselves in game time and need not be
/// kept: <c>card.FadeTo(0, 0.2)</c>. Two on one value run side by side, and the younger wins.
/// </summary>
public static class Tweens
{
    /// <param name="owner">Ends the sequence when it goes; <see cref="Kill"/> finds the sequence by it.</param>
    public static Sequence Sequence(object owner) => new(owner);

    /// <summary>Changes any number.</summary>
    /// <param name="owner">Ends the tween when it goes; <see cref="Kill"/> finds the tween by it.</param>
    public static Tween Number(object owner, Func<float> get, Action<float> set, float to, Pace pace, Ease ease = Ease.Default) =>
        new ValueTween<float>(owner, Blends.Number, get, set, to, pace, ease);

    /// <summary>Calls something later, unless the owner goes or its tweens are killed before.</summary>
    public static Tween Call(object owner, double seconds, Action call) => Sequence(owner).CallAt(Math.Max(0, seconds), call);

    /// <summary>
    /// Stops the tweens that were made for something: for a component those made through it, for a transform those that
    /// move it, for a scene object all.
    /// </summary>
    /// <param name="complete">Let them jump to their ends first.</param>
    public static void Kill(object owner, bool complete = false) =>
        ((owner as IPlaced)?.Transform.Object.Runtime ?? Runtime.Current).Motion.Kill(owner, complete);

    /// <summary>Moves to a place in the world; on a screen canvas that is in pixels.</summary>
    public static Tween MoveTo(this IPlaced thing, Vector3 to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(thing, Blends.Deep, () => place.Position, v => place.Position = v, to, pace, ease);
    }

    /// <summary>Moves to a place in the world and keeps the depth.</summary>
    public static Tween MoveTo(this IPlaced thing, Vector2 to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(thing, Blends.Flat, () => Flat(place.Position), v => place.Position = new(v, place.Position.Z), to, pace, ease);
    }

    public static Tween MoveXTo(this IPlaced thing, float to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(thing, Blends.Number, () => place.Position.X, v => place.Position = place.Position with { X = v }, to, pace, ease);
    }

    public static Tween MoveYTo(this IPlaced thing, float to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(thing, Blends.Number, () => place.Position.Y, v => place.Position = place.Position with { Y = v }, to, pace, ease);
    }

    /// <summary>Moves to a place relative to the parent.</summary>
    public static Tween MoveLocalTo(this IPlaced thing, Vector3 to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(thing, Blends.Deep, () => place.LocalPosition, v => place.LocalPosition = v, to, pace, ease);
    }

    /// <summary>Moves to a place relative to the parent and keeps the depth.</summary>
    public static Tween MoveLocalTo(this IPlaced thing, Vector2 to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(
            thing, Blends.Flat, () => Flat(place.LocalPosition), v => place.LocalPosition = new(v, place.LocalPosition.Z), to, pace, ease);
    }

    public static Tween MoveLocalXTo(this IPlaced thing, float to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(
            thing,
            Blends.Number,
            () => place.LocalPosition.X,
            v => place.LocalPosition = place.LocalPosition with { X = v },
            to,
            pace,
            ease);
    }

    public static Tween MoveLocalYTo(this IPlaced thing, float to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(
            thing,
            Blends.Number,
            () => place.LocalPosition.Y,
            v => place.LocalPosition = place.LocalPosition with { Y = v },
            to,
            pace,
            ease);
    }

    /// <summary>Moves by a way relative to the parent.</summary>
    public static Tween MoveBy(this IPlaced thing, Vector2 way, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return new ValueTween<Vector2>(
            thing, Blends.Flat, () => Flat(place.LocalPosition), v => place.LocalPosition = new(v, place.LocalPosition.Z), way, pace, ease)
        {
            IsMove = true,
            IsRelative = true,
        };
    }

    /// <summary>
    /// Moves smoothly from where it is through points of the world at an even speed. An ease that goes beyond its ends goes on straight.
    /// </summary>
    public static Tween MoveAlong(this IPlaced thing, IReadOnlyList<Vector3> points, Pace pace, Ease ease = Ease.Linear)
    {
        var place = thing.Transform;
        return new PathTween(thing, () => place.Position, v => place.Position = v, points, pace, ease);
    }

    /// <summary>Turns to an angle relative to the parent, in degrees, by the shorter way.</summary>
    public static Tween TurnTo(this IPlaced thing, float degrees, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(thing, Blends.Turn, () => place.LocalRotation, v => place.LocalRotation = v, degrees, pace, ease);
    }

    /// <summary>Turns by an angle, which may be many times round.</summary>
    public static Tween TurnBy(this IPlaced thing, float degrees, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return new ValueTween<float>(thing, Blends.Number, () => place.LocalRotation, v => place.LocalRotation = v, degrees, pace, ease)
        {
            IsMove = true,
            IsRelative = true,
        };
    }

    public static Tween ScaleTo(this IPlaced thing, float to, Pace pace, Ease ease = Ease.Default) =>
        thing.ScaleTo(new Vector2(to), pace, ease);

    public static Tween ScaleTo(this IPlaced thing, Vector2 to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(thing, Blends.Flat, () => Flat(place.LocalScale), v => place.LocalScale = new(v, place.LocalScale.Z), to, pace, ease);
    }

    public static Tween ScaleXTo(this IPlaced thing, float to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(
            thing, Blends.Number, () => place.LocalScale.X, v => place.LocalScale = place.LocalScale with { X = v }, to, pace, ease);
    }

    public static Tween ScaleYTo(this IPlaced thing, float to, Pace pace, Ease ease = Ease.Default)
    {
        var place = thing.Transform;
        return Move(
            thing, Blends.Number, () => place.LocalScale.Y, v => place.LocalScale = place.LocalScale with { Y = v }, to, pace, ease);
    }

    /// <summary>Knocks a thing away; it swings back to where it was.</summary>
    /// <param name="vibrato">Swings a second.</param>
    /// <param name="elasticity">How far it swings to the other side: 0 not at all, 1 as far.</param>
    public static Tween PunchPosition(this IPlaced thing, Vector2 strength, double seconds, int vibrato = 10, float elasticity = 1)
    {
        var place = thing.Transform;
        return new SwingTween(
            thing,
            () => place.LocalPosition,
            v => place.LocalPosition = v,
            seconds,
            SwingTween.Punch(new(strength, 0), seconds, vibrato, elasticity));
    }

    /// <summary>Turns a thing by a knock, in degrees; it swings back.</summary>
    /// <inheritdoc cref="PunchPosition"/>
    public static Tween PunchRotation(this IPlaced thing, float strength, double seconds, int vibrato = 10, float elasticity = 1)
    {
        var place = thing.Transform;
        return new SwingTween(
            thing,
            () => new(place.LocalRotation, 0, 0),
            v => place.LocalRotation = v.X,
            seconds,
            SwingTween.Punch(new(strength, 0, 0), seconds, vibrato, elasticity));
    }

    /// <summary>Swells or shrinks a thing by a knock; it swings back.</summary>
    /// <inheritdoc cref="PunchPosition"/>
    public static Tween PunchScale(this IPlaced thing, Vector2 strength, double seconds, int vibrato = 10, float elasticity = 1)
    {
        var place = thing.Transform;
        return new SwingTween(
            thing,
            () => place.LocalScale,
            v => place.LocalScale = v,
            seconds,
            SwingTween.Punch(new(strength, 0), seconds, vibrato, elasticity));
    }

    /// <summary>Lets a thing shake its head, as one that refuses a tap does.</summary>
    public static Tween Shake(this IPlaced thing) => thing.PunchRotation(5, 0.4, 12);

    /// <summary>Lets a thing tremble about its place.</summary>
    /// <param name="vibrato">Swings a second.</param>
    /// <param name="randomness">Degrees by which each swing may stray from the opposite of the one before.</param>
    /// <param name="fades">The swings get weaker.</param>
    public static Tween ShakePosition(
        this IPlaced thing, Vector2 strength, double seconds, int vibrato = 10, float randomness = 90, bool fades = true)
    {
        var place = thing.Transform;
        var swings = SwingTween.Shake(place.Object.Runtime.Looks, new(strength, 0), seconds, vibrato, randomness, fades);
        return new SwingTween(thing, () => place.LocalPosition, v => place.LocalPosition = v, seconds, swings);
    }

    /// <summary>Lets a thing tremble in size.</summary>
    /// <inheritdoc cref="ShakePosition"/>
    public static Tween ShakeScale(
        this IPlaced thing, Vector2 strength, double seconds, int vibrato = 10, float randomness = 90, bool fades = true)
    {
        var place = thing.Transform;
        var swings = SwingTween.Shake(place.Object.Runtime.Looks, new(strength, 0), seconds, vibrato, randomness, fades);
        return new SwingTween(thing, () => place.LocalScale, v => place.LocalScale = v, seconds, swings);
    }

    private static ValueTween<T> Move<T>(IPlaced thing, Blend<T> blend, Func<T> get, Action<T> set, T to, Pace pace, Ease ease) =>
        new(thing, blend, get, set, to, pace, ease) { IsMove = true };

    private static Vector2 Flat(Vector3 place) => new(place.X, place.Y);
}
