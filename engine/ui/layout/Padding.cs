using System.Numerics;

namespace Engine;

/// <summary>Room between an edge and what lies within.</summary>
public readonly record struct Padding(float Left, float Top, float Right, float Bottom)
{
    public Padding(float all)
        : this(all, all, all, all)
    {
    }

    public Padding(float across, float down)
        : this(across, down, across, down)
    {
    }

    public Vector2 Size => new(Left + Right, Top + Bottom);
}
