using System.Numerics;

namespace Engine;

/// <summary>A component that knows how much room its object needs.</summary>
public interface IMeasured
{
    /// <param name="width">The room there is across; infinite if it doesn't matter.</param>
    Vector2 Measure(float width);
}
