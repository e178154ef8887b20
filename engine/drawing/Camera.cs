using System.Numerics;

namespace Engine;

/// <summary>Looks straight at the flat world from where its object stands.</summary>
public sealed class Camera : Component
{
    /// <summary>Half the height that it sees, in units of the world.</summary>
    public float Size { get; set; } = 5;

    /// <summary>The part of the window that it fills, as shares of the window.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>Goes before cameras without it when the game asks for the main one.</summary>
    public bool IsMain { get; set; } = true;

    /// <summary>The same in pixels.</summary>
    public Rect Pixels
    {
        get
        {
            var screen = Object.Runtime.Screen.Size;
            return new(Viewport.X * screen.X, Viewport.Y * screen.Y, Viewport.Width * screen.X, Viewport.Height * screen.Y);
        }
    }

    public float PixelsPerUnit => Pixels.Height / (2 * Size);

    /// <summary>The part of the world that it sees, its turn aside.</summary>
    public Rect Seen
    {
        get
        {
            var pixels = Pixels;
            var half = new Vector2(Size * pixels.Width / pixels.Height, Size);
            var centre = Transform.Position;
            return new(new Vector2(centre.X, centre.Y) - half, 2 * half);
        }
    }

    /// <summary>Turns points of the world into pixels of the window.</summary>
    public Matrix3x2 View
    {
        get
        {
            var position = Transform.Position;
            var view = Matrix3x2.CreateTranslation(-position.X, -position.Y);
            if (Transform.Rotation is not 0 and var turn)
                view *= Matrix3x2.CreateRotation(-turn * MathF.PI / 180);
            view *= Matrix3x2.CreateScale(PixelsPerUnit);
            view.Translation += Pixels.Centre;
            return view;
        }
    }

    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, View);

    public Vector2 ToScreen(Vector3 world) => ToScreen(new Vector2(world.X, world.Y));

    public Vector2 ToWorld(Vector2 screen) => Matrix3x2.Invert(View, out var back) ? Vector2.Transform(screen, back) : Vector2.Zero;

    /// <summary>From 0, 0 at the lower left of what it sees to 1, 1 at the upper right.</summary>
    public Vector2 ToViewport(Vector2 world)
    {
        var pixels = Pixels;
        return (ToScreen(world) - pixels.Min) / pixels.Size;
    }

    protected override void OnSwitchedOn() => Object.Runtime.Drawing.Add(this);

    protected override void OnSwitchedOff() => Object.Runtime.Drawing.Remove(this);
}
