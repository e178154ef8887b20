using Amberlea.ContentBuild.Tables;
using Engine;

namespace Amberlea.ContentBuild.Checks;

/// <summary>The garden as a new player finds it, and how it opens up.</summary>
internal sealed class StartingGarden
{
    private readonly HashSet<Vector2Int> _ground;
    private readonly Dictionary<Vector2Int, Thing> _occupied = [];

    public StartingGarden(ContentTables tables, Faults faults)
    {
        var footprints = tables["footprints"].Rows.ToDictionary(
            f => f["ID"], f => (Base: Cells(f, "RelativeBaseTiles"), Around: Cells(f, "RelativeAdjacentTiles")));
        var cells = tables["garden_cells"].Rows;
        _ground = cells.Where(c => c["Ground"] == "OPEN").Select(Position).ToHashSet();
        foreach (var cell in cells.Where(c => c["Entity"].Length > 0))
        {
            var kind = tables["obstacles"].Find(cell["Entity"]) ?? tables["trees"].Find(cell["Entity"])
                ?? tables["plants"].Find(cell["Entity"])
                ?? throw new ContentException(cell.Place, $"{cell["Entity"]} can't stand in the starting garden.");
            var (covered, around) = footprints[kind["FootprintID"]];
            var at = Position(cell);
            var thing = new Thing(
                cell, kind, kind.Table == tables["obstacles"], [.. covered.Select(c => c + at)], [.. around.Select(c => c + at)]);
            Things.Add(thing);
            foreach (var place in thing.Covered)
                faults.AddIf(!_ground.Contains(place) || !_occupied.TryAdd(place, thing), cell, $"{kind["ID"]} does not fit here.");
        }
    }

    public List<Thing> Things { get; } = [];

    public IEnumerable<Thing> Obstacles => Things.Where(t => t.IsObstacle);

    /// <summary>The plants that still want to be tended.</summary>
    public IEnumerable<Thing> Young => Things.Where(t => t.Cell["StageIndex"] == "0");

    /// <summary>Whether a bee gets there. A neighbour that is no obstacle counts when it is open itself.</summary>
    public bool IsOpen(Thing thing) => thing.Around.Any(place =>
        IsFree(place) || (_occupied.TryGetValue(place,
            out var neighbour) && neighbour != thing && !neighbour.IsObstacle && neighbour.Around.Any(IsFree)));

    /// <summary>Clears whatever can be reached, again and again.</summary>
    /// <returns>What stays out of reach for ever.</returns>
    public IReadOnlyList<Thing> Clear()
    {
        var left = Obstacles.ToList();
        while (left.Where(IsOpen).ToList() is { Count: > 0 } reached)
        {
            foreach (var place in reached.SelectMany(t => t.Covered))
                _occupied.Remove(place);
            left.RemoveAll(reached.Contains);
        }

        return [.. left, .. Things.Where(t => !t.IsObstacle && !IsOpen(t))];
    }

    public static Vector2Int[] Cells(Row row, string column) => [.. row.List(column).Select(text => text.Split(',') is [var x, var y]
        && int.TryParse(x, out var column) && int.TryParse(y, out var line)
            ? new Vector2Int(column, line)
            : throw new ContentException(row.Place, $"\"{text}\" is no cell."))];

    private bool IsFree(Vector2Int place) => _ground.Contains(place) && !_occupied.ContainsKey(place);

    private static Vector2Int Position(Row cell) => new(cell.Whole("X"), cell.Whole("Y"));

    public sealed record Thing(Row Cell, Row Kind, bool IsObstacle, IReadOnlyList<Vector2Int> Covered, IReadOnlyList<Vector2Int> Around);
}
