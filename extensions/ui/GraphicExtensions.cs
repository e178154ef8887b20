using Engine;

namespace Quillon.Extensions;

public static class GraphicExtensions
{
    /// <summary>Changes the opacity and leaves the colour.</summary>
    public static void SetAlpha(this ITinted graphic, float alpha) => graphic.Color = graphic.Color.WithAlpha(alpha);
}
