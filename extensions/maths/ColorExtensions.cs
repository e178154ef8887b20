using Engine;

namespace Quillon.Extensions;

public static class ColorExtensions
{
    /// <summary>Whether two colours are the same to the eye, to 1/256 in each channel.</summary>
    public static bool IsApproximately(this Color color, Color colorToCompare)
    {
        return Step(color.R) == Step(colorToCompare.R) && Step(color.G) == Step(colorToCompare.G)
            && Step(color.B) == Step(colorToCompare.B) && Step(color.A) == Step(colorToCompare.A);

        static float Step(float channel) => MathF.Round(channel * 256);
    }
}
