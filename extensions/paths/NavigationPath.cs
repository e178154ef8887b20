using Engine;

namespace Quillon.Extensions;

/// <summary>A way that is walked point by point.</summary>
/// <param name="path">Kept, not copied.</param>
public sealed class NavigationPath(List<Vector2Int> path)
{
    private static readonly Color GREEN = new(0, 1, 0);

    private readonly List<Vector2Int> _path = path;
    private int _currentIndex;

    public NavigationPath(List<NavigationNode> path) : this([.. path.Select(node => new Vector2Int(node.X, node.Y))]) { }

    public int Length => _path.Count;

    public bool HasNextPoint() => _currentIndex < Length;

    /// <returns>The zero point once the way is walked.</returns>
    public Vector2Int GetNextPoint() => HasNextPoint() ? _path[_currentIndex++] : Vector2Int.Zero;

    public Vector2Int PeekDestination() => _path[Length - 1];

    public void AppendPoint(Vector2Int point) => _path.Add(point);

    public void PrependPoint(Vector2Int point) => _path.Insert(0, point);

    public void StripLastPoint() => _path.RemoveAt(Length - 1);

    /// <summary>Shows the way in the world for a frame, as a green line.</summary>
    public void Draw()
    {
        for (var i = 1; i < Length; i++)
            Runtime.Current.Drawing.DebugLines.Add(_path[i - 1], _path[i], GREEN);
    }

    public override string ToString() => "FullPath: " + string.Concat(_path.Select(point => $"({point}),"));
}
