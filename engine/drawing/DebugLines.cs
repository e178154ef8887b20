using System.Numerics;

namespace Engine;

/// <summary>Lines over the world that show a builder what the game reckons with. They last for one frame.</summary>
public sealed class DebugLines
{
    /// <summary>In pixels, however near the camera is.</summary>
    private const float THICKNESS = 2;

    private readonly List<(Vector2 From, Vector2 To, Color Colour)> _lines = [];

    /// <summary>Of lines that come without one.</summary>
    public Color Colour { get; set; } = Color.White;

    public void Add(Vector2 from, Vector2 to) => Add(from, to, Colour);

    public void Add(Vector2 from, Vector2 to, Color colour) => _lines.Add((from, to, colour));

    internal void Clear() => _lines.Clear();

    internal void Draw(DrawList list)
    {
        if (_lines.Count == 0)
            return;

        list.Begin(DrawKey.World(int.MaxValue, int.MaxValue, 0, 0, 0));
        foreach (var (from, to, colour) in _lines)
            list.Line(
                [Vector2.Transform(from, list.WorldView), Vector2.Transform(to, list.WorldView)], THICKNESS, Matrix3x2.Identity, colour);
    }
}
