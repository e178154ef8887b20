/*
 * Scatters tufts and flowers once along the two front edges of the lawn and draws the stored list
 * in each frame. OnCreated fills _growth through Grow, one edge after the other, and Draw places
 * it relative to the object.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Tufts of grass and small flowers that hang over the garden's front edges.</summary>
public sealed class Fringe : WorldDrawable
{
    private const int TUFTS_PER_CELL = 4;
    private const float FLOWERS = 0.12f;

    private static readonly Color[] GREENS = [Color.Hex("#B4DC6C"), Color.Hex("#9CCB58"), Color.Hex("#86BC50")];
    private static readonly Color[] FLOWER_COLORS = [Palette.CREAM.Base, Color.Hex("#FFD4DC"), Color.Hex("#FFE38A")];

    private readonly List<(Picture Picture, Matrix3x2 Place, Color Color)> _growth = [];

    /// <summary>Columns and rows of cells, the first at the object's place.</summary>
    public Vector2Int Cells { get; init; }

    protected override void OnCreated()
    {
        // A fixed seed gives the same fringe each time. Both edges share the one sequence, so an
        // added or removed draw changes whatever grows after it.
        var random = new RandomSource(23);
        var pictures = Object.Runtime.Pictures;
        var layout = CellLayout.Isometric;
        // The lowest corner of cell (0, 0), where both edges meet; Grow runs to it from the left
        // corner and then from the right.
        var nearest = layout.CentreOf(default) - new Vector2(0, 0.25f);
        Grow(layout.CentreOf(new(0, Cells.Y - 1)) - new Vector2(0.5f, 0), Cells.Y);
        Grow(layout.CentreOf(new(Cells.X - 1, 0)) + new Vector2(0.5f, 0), Cells.X);

        void Grow(Vector2 corner, int cells)
        {
            var count = cells * TUFTS_PER_CELL;
            for (var i = 0; i < count; i++)
            {
                var isFlower = random.Unit() < FLOWERS;
                var place = Matrix3x2.CreateScale(random.Range(0.8f, 1.4f));
                // One piece per equal slot keeps the edge evenly covered: for 5 cells, count is 20
                // and piece 0 lands within the first twentieth.
                place.Translation = Vector2.Lerp(
                    corner, nearest, (i + random.Unit()) / count) + new Vector2(0, random.Range(-0.11f, -0.05f));
                var colors = isFlower ? FLOWER_COLORS : GREENS;
                _growth.Add((pictures.Find(isFlower ? "meadow-flower" : "meadow-grass"), place, colors[random.Below(colors.Length)]));
            }
        }
    }

    protected override void Draw(DrawList list)
    {
        list.Begin(Key);
        var view = Transform.World * list.WorldView;
        foreach (var (picture, place, color) in _growth)
            list.Picture(picture, place * view, color, picture.WorldUnit());
    }
}
