using System.Numerics;

namespace Engine;

/// <summary>
/// Lets taps beside a round picture through to what lies behind. The widgets below it are hit in their own places and may stick out.
/// </summary>
public sealed class TapCircle : Component
{
    /// <summary>The share of its rectangle's width that such a picture fills; the rest is margin.</summary>
    private const float FILLED = 0.88f;

    internal bool Contains(Vector2 point)
    {
        var place = ((UiRect)Transform).WorldRect;
        return Vector2.Distance(point, place.Centre) <= place.Width * FILLED / 2;
    }
}
