/*
 * Fills the window with a slope of colour and lays scattered growth over it. OnCreated rolls
 * place, picture and tint of each piece once into _growth, and Draw replays that list. The slope
 * belongs to the window, while the growth moves with the world.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>The quiet grass around the garden: a wide slope of light with patches, tufts and small flowers.</summary>
public sealed class Meadow : WorldDrawable
{
    private static readonly Color LIT = Palette.MEADOW;
    private static readonly Color MIDDLE = Color.Hex("#79B56A");
    private static readonly Color FAR = Palette.MEADOW_FAR;
    private static readonly Color[] PATCHES =
    [
        Color.Hex("#A6D277").WithAlpha(0.4f),
        Color.Hex("#8CC46C").WithAlpha(0.4f),
        Color.Hex("#63A368").WithAlpha(0.4f),
    ];
    private static readonly Color[] TUFTS = [Color.Hex("#B9DE80").WithAlpha(0.6f), Color.Hex("#5F9F5E").WithAlpha(0.6f)];
    private static readonly Color[] FLOWERS = [Palette.CREAM.Base, Color.Hex("#FFD4DC"), Color.Hex("#FFE38A")];

    /// <summary>
    /// Drawn in list order, so what is added later lies on top.
    /// </summary>
    private readonly List<(Picture Picture, Matrix3x2 Place, Color Color)> _growth = [];

    /// <summary>How far it is covered with growth about its place.</summary>
    public Vector2 Size { get; init; } = new(24, 16);

    protected override void OnCreated()
    {
        // The same meadow every time: it's a place, not a decoration.
        var random = new RandomSource(11);
        var pictures = Object.Runtime.Pictures;
        var area = Size.X * Size.Y;
        // Counts follow the area: the default 24 by 16 gives 384, hence 138 patches, 844 tufts and
        // 345 flowers. Patches come first to lie beneath the rest.
        Grow((int)(area * 0.36f), ["meadow-patch-1", "meadow-patch-2", "meadow-patch-3"], PATCHES, 0.5f, 1.1f);
        Grow((int)(area * 2.2f), ["meadow-grass"], TUFTS, 0.6f, 1);
        Grow((int)(area * 0.9f), ["meadow-flower"], FLOWERS, 0.9f, 1.1f);

        void Grow(int count, string[] keys, Color[] colors, float least, float most)
        {
            for (var i = 0; i < count; i++)
            {
                var place = Matrix3x2.CreateScale(random.Range(least, most));
                // Offsets run from the middle, so the default size reaches 12 to either side and 8
                // up and down.
                place.Translation = new Vector2(random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f)) * Size;
                _growth.Add((pictures.Find(keys[random.Below(keys.Length)]), place, colors[random.Below(colors.Length)]));
            }
        }
    }

    protected override void Draw(DrawList list)
    {
        list.Begin(Key);
        var window = list.Clip;
        // In window coordinates, hence the identity matrix: brightest at the upper left, farthest
        // tone at the lower right, and the middle tone at the other two corners.
        list.Fill(
            window.Max, MIDDLE, new(window.Right, window.Y), FAR, window.Min, MIDDLE, new(window.X, window.Top), LIT, Matrix3x2.Identity);

        var view = Transform.World * list.WorldView;
        foreach (var (picture, place, color) in _growth)
            list.Picture(picture, place * view, color, picture.WorldUnit());
    }
}
