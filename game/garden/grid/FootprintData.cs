using System.Numerics;

namespace Amberlea.Garden;

/// <summary>The ground that a thing in the garden covers, counted from its own cell.</summary>
/// <param name="RelativeAdjacentTiles">The cells around it: through one of them it is reached.</param>
/// <param name="PivotOffset">From the middle of its own cell to the point by which it is sorted.</param>
public sealed record FootprintData(
    ID ID,
    IReadOnlySet<Vector2Int> RelativeBaseTiles,
    IReadOnlySet<Vector2Int> RelativeAdjacentTiles,
    Vector2 PivotOffset) : BaseData(ID);
