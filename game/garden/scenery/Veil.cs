using System.Numerics;

namespace Amberlea.Garden;

/// <summary>A thin haze between the garden and the world around it.</summary>
public sealed class Veil : WorldDrawable
{
    private static readonly Color HAZE = Palette.VEIL.WithAlpha(0.3f);

    protected override void Draw(DrawList list)
    {
        list.Begin(Key);
        list.Fill(list.Clip, Matrix3x2.Identity, HAZE);
    }
}
