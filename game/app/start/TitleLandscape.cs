/*
 * Draws the title picture: sky, sun, clouds and four layers of hills with their plants, while the
 * logo and bees hang on a panel of their own. One number, the aside value, ties it together: 0
 * puts the hive in the middle, 1 puts it to the left. MoveAside animates that number through Move,
 * which places the panel and scales the logo, and Draw reads it to shift sun and hills by matching
 * amounts. The age, added up frame by frame, drives the clouds and the turning rays.
 */
using System.Numerics;
using Quillon.Gatewise.UI;

namespace Amberlea.App;

/// <summary>The first sight of the colony: its hive on a hill in the morning. It moves aside for what has to be asked.</summary>
public sealed class TitleLandscape : Graphic
{
    private const float LOGO_WIDTH = 1120;
    /// <summary>
    /// Width of one strip of hillside. A larger step draws fewer strips but makes the curve look
    /// angular.
    /// </summary>
    private const float STEP = 32;
    private const string SPRUCE = "tree-spruce";
    private const string LINDEN = "tree-linden";
    private const string CLOVER = "FLOWER_001_Active";
    private const string DAISY = "FLOWER_002_Active";
    private const string CORNFLOWER = "FLOWER_003_Active";
    private const string POPPY = "FLOWER_004_Active";
    private const string MARIGOLD = "FLOWER_007_Active";

    /// <summary>Where the hive stands when it has moved aside, and how far that is from the middle, as shares of the width.</summary>
    private const float HOME = 0.26f;
    /// <summary>
    /// 0.5 - 0.26 = 0.24 of the width. Hills of nearness 1, the sun and the panel all travel this
    /// far, which keeps hive, logo and bees together.
    /// </summary>
    private const float WAY = 0.5f - HOME;

    private static readonly Color SKY = Palette.SKY.Base;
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
        (0, -0.14f, SPRUCE, 0.3f), (0, -0.05f, SPRUCE, 0.36f), (0, -0.025f, LINDEN, 0.26f), (0, 0.06f, SPRUCE, 0.34f),
        (0, 0.09f, LINDEN, 0.28f), (0, 0.61f, SPRUCE, 0.3f), (0, 0.64f, LINDEN, 0.28f), (0, 0.67f, SPRUCE, 0.36f),
        (0, 0.72f, LINDEN, 0.28f), (0, 0.76f, SPRUCE, 0.34f), (0, 0.93f, SPRUCE, 0.34f),
        (1, -0.15f, SPRUCE, 0.85f), (1, -0.09f, LINDEN, 0.72f), (1, 0.025f, LINDEN, 0.66f), (1, 0.6f, LINDEN, 0.56f),
        (1, 0.72f, LINDEN, 0.7f), (1, 0.79f, SPRUCE, 0.8f), (1, 0.97f, SPRUCE, 0.85f),
        (2, HOME, "title-lawn", 1), (2, HOME, "HIVE_1", 1.06f),
        (2, -0.2f, DAISY, 0.62f), (2, -0.14f, CLOVER, 0.56f), (2, -0.04f, CORNFLOWER, 0.62f),
        (2, 0.07f, MARIGOLD, 0.6f), (2, 0.125f, CLOVER, 0.66f), (2, 0.395f, DAISY, 0.68f), (2, 0.45f, POPPY, 0.6f),
        (2, 0.56f, CORNFLOWER, 0.58f), (2, 0.66f, CLOVER, 0.62f), (2, 0.72f, DAISY, 0.6f), (2, 0.97f, MARIGOLD, 0.6f),
        (3, -0.22f, POPPY, 1.3f), (3, -0.14f, DAISY, 1.15f), (3, -0.06f, CLOVER, 0.95f), (3, 0.025f, CORNFLOWER, 1.15f),
        (3, 0.1f, POPPY, 0.9f), (3, 0.43f, MARIGOLD, 0.95f), (3, 0.5f, CLOVER, 1.1f), (3, 0.58f, DAISY, 1.05f),
        (3, 0.66f, CORNFLOWER, 1.15f), (3, 0.74f, POPPY, 1.3f), (3, 0.86f, CLOVER, 1.1f), (3, 0.97f, DAISY, 1.25f),
    ];

    /// <summary>Where they begin and how high they drift, in shares of the canvas, and how large they are.</summary>
    private static readonly (float X, float Y, float Size)[] CLOUDS =
        [(0.1f, 0.66f, 1.1f), (0.36f, 0.58f, 0.7f), (0.7f, 0.64f, 0.9f), (0.88f, 0.86f, 1.3f), (0.02f, 0.92f, 0.8f)];

    private UiRect _home = null!;
    private UiRect _logo = null!;
    /// <summary>
    /// Runs from 0, hive in the middle, to 1, hive at HOME. Change it through Move, or panel and
    /// logo no longer match the hills.
    /// </summary>
    private float _aside;
    private float _age;

    /// <summary>Fills a canvas with it.</summary>
    public static TitleLandscape Build(Canvas canvas)
    {
        var landscape = canvas.AddPanel("Landscape", Layout.Fill()).Add<TitleLandscape>();
        var home = landscape.AddPanel("Home", new Layout(new(HOME, 0), new(HOME, 1), new(0.5f), Vector2.Zero, new(900, 0)));
        var logo = home.AddImage("Logo", "title-logo", Layout.Top(LOGO_WIDTH, 360).About(0.5f, 0.5f).Moved(0, -40));
        AddBee(logo, "BEE_GARDENER_01", x: 440, y: 104, facing: 1);
        AddBee(home, "BEE_EXPLORER_01", x: -290, y: -10, facing: 1);
        AddBee(home, "BEE_CRAFTER_01", x: 270, y: 10, facing: -1);
        landscape._logo = logo.Rect;
        landscape._home = (UiRect)home.Transform;
        // Needs _logo and _home, so it comes after both are set.
        landscape.Move(0);
        return landscape;
    }

    /// <summary>Lets the eye wander, so that the hive leaves or takes the middle.</summary>
    public void MoveAside(bool isAside)
    {
        // Ends a move still under way, so that two don't pull at the same value. The new one reads
        // _aside and goes on from where the old one stopped.
        Tweens.Kill(this);
        Tweens.Number(this, () => _aside, Move, isAside ? 1 : 0, 0.9, Ease.InOutCubic);
    }

    protected override void OnFrame(float delta) => _age += delta;

    protected override void OnResized() => Move(_aside);

    protected override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        var rect = Rect.Rect;
        var horizon = rect.Y + (rect.Height * 0.42f);
        // The gradient may end at 0.42 of the height because the farthest hill covers what lies
        // below: its line never sinks under 0.50 - 0.05 = 0.45.
        list.Fill(new(rect.X, horizon), HORIZON, new(rect.X, rect.Top), SKY, rect.Max, SKY, new(rect.Right, horizon), HORIZON, place);
        var pictures = Object.Runtime.Pictures;
        DrawSky(list, place, rect);
        for (var i = 0; i < HILLS.Length; i++)
        {
            // With the hive in the middle, the farthest hill is shifted by 0.24 * 0.4 = 0.096 of
            // the width and the nearest by 0.24. The difference gives depth to the move.
            var shift = (1 - _aside) * WAY * HILLS[i].Nearness;
            DrawHill(list, place, rect, HILLS[i], shift);
            // Plants are drawn right after their own hill, so that the next, nearer hill can cover
            // their feet.
            foreach (var (hill, x, key, size) in GROWTH)
            {
                if (hill != i)
                    continue;

                var picture = pictures.Find(key);
                // The height is taken at x without the shift, since DrawHill moves the whole curve
                // by the same amount; adding it here would lift plants off the ground. Places left
                // of the edge matter too: -0.2 on hill 2 stands at 0.04 while the hive is in the
                // middle. The 14 units sink the foot into the hill.
                var foot = new Vector2(rect.X + (rect.Width * (x + shift)), HILLS[i].HeightAt(x, rect) - 14);
                list.Picture(
                    pictures.Find("shadow"),
                    new Rect(foot.X - (90 * size), foot.Y - (34 * size), 200 * size, 64 * size),
                    place,
                    Color.White.WithAlpha(0.7f));
                list.Picture(
                    picture, Matrix3x2.CreateScale(size) * Matrix3x2.CreateTranslation(foot) * place, Color.White, picture.CanvasUnit());
            }
        }
    }

    private static void AddBee(IPlaced parent, string skin, float x, float y, int facing)
    {
        const float SIZE = 0.8f;
        var bee = parent.AddPanel("Bee", Layout.Centre(0, 0).Moved(x, y)).Add(new LoginBee { Skin = skin });
        // A facing of -1 mirrors the bee, as the horizontal scale turns negative.
        bee.Transform.LocalScale = new(facing * SIZE, SIZE, 1);
    }

    private static void DrawHill(DrawList list, in Matrix3x2 place, Rect rect, Hill hill, float shift)
    {
        for (var x = 0f; x < rect.Width; x += STEP)
        {
            // Trims the last strip to the edge: at a width of 1000 it runs from 992 to 1000.
            var end = Math.Min(x + STEP, rect.Width);
            var (left, right) = (hill.HeightAt((x / rect.Width) - shift, rect), hill.HeightAt((end / rect.Width) - shift, rect));
            list.Fill(
                new(rect.X + x, rect.Y), hill.Foot, new(rect.X + x, left), hill.Top, new(rect.X + end, right), hill.Top,
                new(rect.X + end, rect.Y), hill.Foot, place);
        }
    }

    /// <summary>The sun rises behind the hive, and clouds drift by.</summary>
    private void DrawSky(DrawList list, in Matrix3x2 place, Rect rect)
    {
        const float DRIFT = 0.003f;
        var pictures = Object.Runtime.Pictures;
        var sun = rect.Min + (rect.Size * new Vector2(0.5f - (_aside * WAY), 0.48f));
        list.Picture(pictures.Find("glow"), new Rect(sun.X - 1100, sun.Y - 640, 2200, 1280), place, Palette.SUNLIGHT);
        // The turn comes before the shift to the sun, so the rays spin about their own centre and
        // not about the canvas origin.
        var turned = Matrix3x2.CreateRotation(_age * 0.02f) * Matrix3x2.CreateTranslation(sun) * place;
        list.Picture(pictures.Find("level-rays"), new Rect(-1000, -1000, 2000, 2000), turned, Color.White.WithAlpha(0.8f));
        var cloud = pictures.Find("title-cloud");
        foreach (var (x, y, size) in CLOUDS)
        {
            // Clouds wrap from 1.2 back to -0.2 of the width, beyond both edges. The one at 0.88
            // with size 1.3 gets there when _age is about 82, as 0.32 / (0.003 * 1.3). Larger
            // clouds drift faster and so seem nearer.
            var at = rect.Min + (rect.Size * new Vector2(((x + 0.2f + (_age * DRIFT * size)) % 1.4f) - 0.2f, y));
            list.Picture(cloud, Matrix3x2.CreateScale(size) * Matrix3x2.CreateTranslation(at) * place, Color.White, cloud.CanvasUnit());
        }
    }

    private void Move(float aside)
    {
        // At a width of 1920 the logo has 1728 units in the middle and keeps full size; aside it
        // has 883, a scale of about 0.79. It never grows beyond 1.
        var room = Rect.Width * float.Lerp(0.9f, 0.46f, aside);
        _logo.LocalScale = new(Math.Min(1, room / LOGO_WIDTH));
        _aside = aside;
        // The panel is anchored at HOME, so an offset of zero means fully aside, and 0.24 of the
        // width brings it to the middle.
        _home.AnchoredPosition = new((1 - aside) * WAY * Rect.Width, 0);
    }

    private sealed record Hill(float Height, float Swing, float Waves, float Shift, float Nearness, string TopColor, string FootColor)
    {
        /// <summary>
        /// Read from text once per hill, as drawing asks for both colours at every strip.
        /// </summary>
        public Color Top { get; } = Color.Hex(TopColor);

        public Color Foot { get; } = Color.Hex(FootColor);

        /// <summary>
        /// A sine about Height: 0.40 with a swing of 0.045 stays between 0.355 and 0.445 of the
        /// canvas. Waves counts the full waves across the width, and Shift is a phase in radians,
        /// not the sideways move used in drawing.
        /// </summary>
        public float HeightAt(float x, Rect rect) =>
            rect.Y + (rect.Height * (Height + (Swing * MathF.Sin((x * Waves * MathF.Tau) + Shift))));
    }
}
