using System.Numerics;

namespace Engine;

/// <summary>Something to be seen on a canvas, in the rectangle of its object.</summary>
public abstract class Graphic : Component, ITinted
{
    public virtual Color Color { get; set; } = Color.White;

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>Taps on it don't reach what lies behind, however faint it is.</summary>
    public bool TakesTaps { get; set; }

    public UiRect Rect => (UiRect)Transform;

    /// <param name="place">From the rectangle's own space to pixels of the window.</param>
    /// <param name="alpha">What the groups above leave of its opacity.</param>
    protected internal abstract void Draw(DrawList list, in Matrix3x2 place, float alpha);
}
