using System.Numerics;
using Amberlea.Hive;

namespace Amberlea.Tests.Hive;

/// <summary>What a player does in the hive. Cells are written "x,y", several with blanks between them.</summary>
internal static class AtTheTable
{
    public const string DROP = "ITEM_002b";
    public const string CELL = "ITEM_002c";
    public const string COMB = "ITEM_002d";
    public const string JAR = "ITEM_002";

    public static Vector2Int Cell(string cell) =>
        cell.Split(',').Select(int.Parse).ToArray() is [var x, var y] ? new(x, y) : throw new FormatException(cell);

    extension(HeadlessGame game)
    {
        public HiveManager Hive => game.Get<HiveManager>();

        public MergeGridController Table => game.Get<MergeGridController>();

        public HeadlessGame EnterHive() => game.Open("HiveScene").Play();

        public HeadlessGame LeaveHive() => game.Tap("Travel/Garden").Await("GardenScene").Play();

        public HeadlessGame SitDown() => game.EnterHive().Tap("Cover").Play(0.5);

        /// <summary>Lays items on the table before it is shown.</summary>
        public HeadlessGame Lay(string item, string cells)
        {
            foreach (var cell in cells.Split(' '))
                game.Table.SetItem(Cell(cell), new(item));
            return game;
        }

        /// <summary>Fills the table with something that never merges.</summary>
        public HeadlessGame FillTable(int leaveFree = 0)
        {
            foreach (var cell in game.Table.GetAllEmptyCells().Skip(leaveFree))
                game.Table.SetItem(cell, new("ITEM_030"));
            return game;
        }

        public string? ItemAt(string cell) => game.Table.TryGetItem(Cell(cell));

        public int OnTable(string item) => game.Table.GetItemCount(new(item));

        public List<Vector2Int> CellsWith(string item) => [.. game.Table.AllGridItems.Where(e => e.Value == item).Select(e => e.Key)];

        public Vector2 PointOf(Vector2Int cell) => game.Runtime.Drawing.MainCamera!.ToScreen(MergeGridView.Layout.CentreOf(cell));

        public HeadlessGame Move(Vector2Int from, Vector2Int to) => game.Drag(game.PointOf(from), game.PointOf(to));

        /// <summary>Taps something that stands on the floor a little above its foot.</summary>
        public HeadlessGame TapStanding(string name, float height = 0.6f) =>
            game.TapAt(game.Runtime.Drawing.MainCamera!.ToScreen(game.Find(name).Transform.Position + new Vector3(0, height, 0)));

        /// <summary>Lays two of a kind side by side and drops a third on them.</summary>
        public HeadlessGame MergeThree(string item)
        {
            var pieces = game.CellsWith(item);
            var pair = game.Table.GetAllEmptyCells().Select(c => (A: c, B: game.Table.GetAdjacentEmptyCells(c)!)).First(p => p.B.Count > 0);
            return game.Move(pieces[0], pair.A).Move(pieces[1], pair.B[0]).Move(pieces[2], pair.A).Play();
        }
    }
}
