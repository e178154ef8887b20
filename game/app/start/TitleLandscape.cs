using System.Numerics;
using Quillon.Gatewise.UI;

namespace Amberlea.App;

/// <summary>The first sight of the colony: its hive on a hill in the morning. It moves aside for what has to be asked.</summary>
public sealed class TitleLandscape : Graphic
{
    private const string NAME = "Amberlea";
    private const float STEP = 32;

    /// <summary>Where the hive stands when it has moved aside, and how far that is from the middle, as shares of the width.</summary>
    private const float HOME = 0.26f;
    private const float WAY = 0.5f - HOME;

    private static readonly Color SKY = Color.Hex("#BFE6F7");
    private static readonly Color HORIZON = Color.Hex("#FFF3D2");

    /// <summary>From the farthest to the nearest; heights are shares of the canvas, and the far ones move less.</summary>
    private static readonly Hill[] HILLS =
    [
        new(0.50f, 0.050f, 1.3f, 0.4f, 0.4f, "#C9E6B0", "#A9D5A0"),
        new(0.40f, 0.045f, 1.0f, 2.6f, 0.7f, "#B6DD8A", "#8CC47C"),
        new(0.27f, 0.040f, 0.8f, 5.6f, 1.0f, "#B6DD72", "#6FAF68"),
        new(0.09f, 0.030f, 1.1f, 1.2f, 1.0f, "#9CCF66", "#4F9A68"),
    ];

    /// <summary>What grows on the hills: on which, how far to the right, and how large.</summary>
    private static readonly (int Hill, float X, string Picture, float Size)[] GROWTH =
    [
        (0, -0.05f, "tree-spruce", 0.5f), (0, 0.06f, "tree-spruce", 0.5f), (0, 0.11f, "tree-linden", 0.45f), (0, 0.5f, "tree-linden", 0.42f), (0, 0.55f, "tree-spruce", 0.5f), (0, 0.93f, "tree-spruce", 0.48f),
        (1, -0.12f, "tree-spruce", 0.95f), (1, 0.02f, "tree-linden", 0.9f), (1, 0.46f, "tree-linden", 0.7f), (1, 0.9f, "tree-linden", 0.8f), (1, 0.97f, "tree-spruce", 0.95f),
        (2, -0.2f, "FLOWER_002_Active", 1.2f), (2, -0.08f, "FLOWER_003_Active", 1.2f), (2, HOME, "HIVE_1", 1.42f), (2, 0.08f, "FLOWER_007_Active", 1.2f), (2, 0.13f, "FLOWER_001_Active", 1.25f),
        (2, 0.41f, "FLOWER_002_Active", 1.2f), (2, 0.46f, "FLOWER_004_Active", 1.1f), (2, 0.66f, "FLOWER_001_Active", 1.2f),
        (3, -0.29f, "FLOWER_001_Active", 1.6f), (3, -0.2f, "FLOWER_004_Active", 1.6f), (3, -0.1f, "FLOWER_002_Active", 1.5f), (3, 0.03f, "FLOWER_003_Active", 1.7f), (3, 0.1f, "FLOWER_001_Active", 1.6f),
        (3, 0.17f, "FLOWER_004_Active", 1.5f), (3, 0.37f, "FLOWER_001_Active", 1.5f), (3, 0.43f, "FLOWER_007_Active", 1.7f), (3, 0.55f, "FLOWER_002_Active", 1.5f), (3, 0.68f, "FLOWER_003_Active", 1.4f),
        (3, 0.82f, "FLOWER_004_Active", 1.5f), (3, 0.93f, "FLOWER_007_Active", 1.7f), (3, 0.98f, "FLOWER_001_Active", 1.6f),
    ];

    private UiRect _home = null!;
    private float _aside;

    /// <summary>Fills a canvas with it.</summary>
    public static TitleLandscape Build(Canvas canvas)
    {
        var landscape = canvas.AddPanel("Landscape", Layout.Fill()).Add<TitleLandscape>();
        var home = landscape.AddPanel("Home", new Layout(new(HOME, 0), new(HOME, 1), new(0.5f), Vector2.Zero, new(900, 0)));
        var name = TextStyle.Title with { Size = 168, Color = Color.Hex("#FFD65C"), Edge = 20, EdgeColor = Palette.WAX_EDGE, Wraps = false };
        home.AddLabel("Depth", NAME, name with { Color = name.EdgeColor, EdgeColor = Palette.WOOD.Rim }, Layout.TopStrip(220).Moved(0, -52));
        home.AddLabel("Name", NAME, name, Layout.TopStrip(220).Moved(0, -40));
        foreach (var (skin, x, y) in new[] { ("BEE_GARDENER_01", -330f, 0f), ("BEE_EXPLORER_01", 290f, 110f), ("BEE_CRAFTER_01", 330f, -170f) })
            home.AddPanel("Bee", Layout.Centre(160, 160).Moved(x, y)).Add(new LoginBee { Skin = skin });
        landscape._home = (UiRect)home.Transform;
        landscape.Move(0);
        return landscape;
    }

    /// <summary>Lets the eye wander, so that the hive leaves or takes the middle.</summary>
    public void MoveAside(bool isAside)
    {
        Tweens.Kill(this);
        Tweens.Number(this, () => _aside, Move, isAside ? 1 : 0, 0.9, Ease.InOutCubic);
    }

    protected override void OnResized() => Move(_aside);

    protected override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        var rect = Rect.Rect;
        var horizon = rect.Y + (rect.Height * 0.42f);
        list.Fill(new(rect.X, horizon), HORIZON, new(rect.X, rect.Top), SKY, rect.Max, SKY, new(rect.Right, horizon), HORIZON, place);
        var pictures = Object.Runtime.Pictures;
        var sun = new Vector2(rect.X + (rect.Width * HOME), rect.Y + (rect.Height * 0.62f));
        list.Picture(pictures.Find("glow"), new Rect(sun.X - 900, sun.Y - 700, 1800, 1400), place, Palette.SUNLIGHT);
        for (var i = 0; i < HILLS.Length; i++)
        {
            var shift = (1 - _aside) * WAY * HILLS[i].Nearness;
            DrawHill(list, place, rect, HILLS[i], shift);
            foreach (var (hill, x, key, size) in GROWTH)
            {
                if (hill != i)
                    continue;

                var picture = pictures.Find(key);
                var foot = new Vector2(rect.X + (rect.Width * (x + shift)), HILLS[i].HeightAt(x, rect) - 14);
                list.Picture(pictures.Find("shadow"), new Rect(foot.X - (90 * size), foot.Y - (34 * size), 200 * size, 64 * size), place, Color.White.WithAlpha(0.7f));
                list.Picture(picture, Matrix3x2.CreateScale(size) * Matrix3x2.CreateTranslation(foot) * place, Color.White, picture.CanvasUnit());
            }
        }
    }

    private static void DrawHill(DrawList list, in Matrix3x2 place, Rect rect, Hill hill, float shift)
    {
        for (var x = 0f; x < rect.Width; x += STEP)
        {
            var end = Math.Min(x + STEP, rect.Width);
            var (left, right) = (hill.HeightAt((x / rect.Width) - shift, rect), hill.HeightAt((end / rect.Width) - shift, rect));
            list.Fill(
                new(rect.X + x, rect.Y), hill.Foot, new(rect.X + x, left), hill.Top, new(rect.X + end, right), hill.Top, new(rect.X + end, rect.Y), hill.Foot, place);
        }
    }

    private void Move(float aside)
    {
        _aside = aside;
        _home.AnchoredPosition = new((1 - aside) * WAY * Rect.Width, 0);
    }

    private sealed record Hill(float Height, float Swing, float Waves, float Shift, float Nearness, string TopColor, string FootColor)
    {
        public Color Top { get; } = Color.Hex(TopColor);

        public Color Foot { get; } = Color.Hex(FootColor);

        public float HeightAt(float x, Rect rect) => rect.Y + (rect.Height * (Height + (Swing * MathF.Sin((x * Waves * MathF.Tau) + Shift))));
    }
}
