/*
 * Steers the camera through a wanted place and size, _target and _size, which input changes at
 * once and the real camera follows smoothly. OnFrame first drops lifted fingers, then applies
 * wheel and drag, then limits the result to World, and moves the camera last. Fingers arrive
 * through Grab, either from this object's own pointer events or from a caller.
 */
using System.Numerics;
using Engine;

namespace Amberlea.Garden;

/// <summary>Lets the player move about: one finger drags the world, two fingers or the wheel zoom. The edges give way a little and pull back.</summary>
public sealed class GardenCamera : Component
{
    private const float STRETCH = 1.2f;
    private const float RETURN_RATE = 9;
    private const float FOLLOW_RATE = 22;
    private const float NOTCH = 0.88f;

    private readonly List<Pointer> _fingers = [];
    private Camera _camera = null!;
    private Vector2 _target;
    private float _size;
    /// <summary>
    /// Where the fingers' middle was last seen, in screen pixels; _spread is their distance then,
    /// or 0 with fewer than two.
    /// </summary>
    private Vector2 _grip;
    private float _spread;

    /// <summary>The part of the world that may be seen.</summary>
    public Rect World { get; init; }

    /// <summary>
    /// World must allow at least this size on the screen in use, as Math.Clamp throws when its
    /// lower bound exceeds the upper.
    /// </summary>
    public float LeastSize { get; init; } = 2;

    /// <summary>Moves there smoothly.</summary>
    public void Show(Vector2 place, float size) => (_target, _size) = (place, size);

    protected override void OnStart()
    {
        _camera = Object.Get<Camera>()!;
        _target = new(Transform.Position.X, Transform.Position.Y);
        _size = _camera.Size;
        Object.Runtime.Input.Surface = Object;
    }

    /// <summary>Follows a finger that something else was told of.</summary>
    public void Grab(Pointer pointer)
    {
        if (_fingers.Count == 2)
            return;

        _fingers.Add(pointer);
        Grip();
    }

    protected override void OnPointerDown(Pointer pointer) => Grab(pointer);

    protected override void OnFrame(float delta)
    {
        // The middle jumps when a finger leaves or joins; gripping anew keeps that jump from
        // counting as a drag.
        if (_fingers.RemoveAll(f => f.IsUp) > 0)
            Grip();

        var input = Object.Runtime.Input;
        if (input.Wheel != 0)
            Zoom(MathF.Pow(NOTCH, input.Wheel), input.MousePosition);
        if (_fingers.Count > 0)
            Drag();

        var step = Object.Runtime.Clock.UnscaledDelta;
        var most = MostSize();
        // The size is settled first because Inside works out the free room from it.
        _size = Math.Clamp(_size, LeastSize, most);
        var inside = Inside(_target);
        _target = _fingers.Count > 0 ? inside + Stretched(_target - inside) : Vector2.Lerp(_target, inside, 1 - MathF.Exp(-RETURN_RATE * step));

        // The exponential makes the pace independent of the frame rate: two short steps cover as
        // much as one long one.
        var share = 1 - MathF.Exp(-FOLLOW_RATE * step);
        _camera.Size += (_size - _camera.Size) * share;
        var position = Transform.Position;
        var next = Vector2.Lerp(new(position.X, position.Y), _target, share);
        if (next != new Vector2(position.X, position.Y))
            Transform.Position = new(next, position.Z);
    }

    /// <summary>The further out, the harder it gets.</summary>
    private static Vector2 Stretched(Vector2 beyond)
    {
        var length = beyond.Length();
        // The result stays below STRETCH: 1.2 beyond the edge becomes about 0.76. Tiny lengths
        // return zero to avoid dividing by zero.
        return length < 1e-4f ? default : beyond * (STRETCH * (1 - MathF.Exp(-length / STRETCH)) / length);
    }

    private void Grip() => (_grip, _spread) = (Middle(), Spread());

    private void Drag()
    {
        var (middle, spread) = (Middle(), Spread());
        // The view is 2 * _size units high, which turns pixels into world units.
        _target -= (middle - _grip) * (2 * _size / Object.Runtime.Screen.Size.Y);
        _grip = middle;
        if (spread > 0 && _spread > 0)
            Zoom(_spread / spread, middle);
        _spread = spread;
    }

    /// <summary>Keeps the point of the world under a point of the screen.</summary>
    private void Zoom(float factor, Vector2 about)
    {
        var size = Math.Clamp(_size * factor, LeastSize, MostSize());
        var screen = Object.Runtime.Screen.Size;
        // Uses the clamped size, so nothing shifts at the zoom limits. On a screen 720 high, going
        // from 4 to 3.52 about a point 360 right of the middle moves the target 0.48 right.
        _target += (about - (screen / 2)) * (2 * (_size - size) / screen.Y);
        _size = size;
    }

    private Vector2 Middle() => _fingers.Count switch
    {
        0 => default,
        1 => _fingers[0].Position,
        _ => (_fingers[0].Position + _fingers[1].Position) / 2,
    };

    private float Spread() => _fingers.Count < 2 ? 0 : Vector2.Distance(_fingers[0].Position, _fingers[1].Position);

    private float MostSize()
    {
        var screen = Object.Runtime.Screen.Size;
        return Math.Min(World.Height / 2, World.Width / 2 * screen.Y / screen.X);
    }

    private Vector2 Inside(Vector2 place)
    {
        var screen = Object.Runtime.Screen.Size;
        var room = Vector2.Max(default, (World.Size / 2) - new Vector2(_size * screen.X / screen.Y, _size));
        return Vector2.Clamp(place, World.Centre - room, World.Centre + room);
    }
}
