using Amberlea.Desktop;
using Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Color = Microsoft.Xna.Framework.Color;
using Rectangle = Microsoft.Xna.Framework.Rectangle;
using Vector2 = Microsoft.Xna.Framework.Vector2;
using Vector3 = System.Numerics.Vector3;

namespace Amberlea.Bench;

/// <summary>Measures what needs a window: it draws the same sprites through the engine and without it, then the garden.</summary>
internal sealed class BenchWindow : Game
{
    private const int SPRITES = 1500;
    private const int ROUNDS = 120;
    private const int LOADS = 3;
    private const string PICTURE = "FLOWER_011_Active";

    private readonly GraphicsDeviceManager _graphics;
    private readonly Color[] _pixels = new Color[1280 * 720];
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("amberlea-bench-");
    private readonly (Vector2 Place, float Turn, float Size)[] _sprites;

    public BenchWindow()
    {
        _graphics = new(this)
        {
            GraphicsProfile = GraphicsProfile.HiDef,
            PreferredBackBufferWidth = 1280,
            PreferredBackBufferHeight = 720,
            SynchronizeWithVerticalRetrace = false,
        };
        var random = new RandomSource(1);
        _sprites =
        [
            .. Enumerable.Range(0, SPRITES).Select(
                _ => (new Vector2(random.Range(0f, 1280), random.Range(0f, 720)), random.Range(0, MathF.Tau), random.Range(0.2f, 0.4f))),
        ];
    }

    /// <summary>The engine's time over that of a bare loop.</summary>
    public double SpritesRatio { get; private set; }

    public double SteadyFrameBytes { get; private set; }

    public double GardenFrameMilliseconds { get; private set; }

    public double GardenLoadSeconds { get; private set; }

    public int GardenDrawCalls { get; private set; }

    /// <summary>Where a picture of the grown garden is to go.</summary>
    public string? PictureFile { get; init; }

    protected override void Initialize()
    {
        _graphics.ApplyChanges();
        base.Initialize();
    }

    protected override void Draw(GameTime gameTime)
    {
        SpritesRatio = MeasureSprites();
        MeasureGarden();
        Exit();
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        if (disposing && _folder.Exists)
            _folder.Delete(recursive: true);
    }

    private double MeasureSprites()
    {
        using var runtime = new Runtime(new() { Device = new(_folder.FullName) });
        using var renderer = new Renderer(GraphicsDevice);
        using var batch = new SpriteBatch(GraphicsDevice);
        var picture = runtime.Pictures.Find(PICTURE);
        runtime.Scenes.Register("Sprites", () => new Sprites(_sprites, picture));
        runtime.Scenes.Load("Sprites");
        runtime.Frame(0);
        while (!renderer.Textures.IsReady(runtime.Drawing.Draw()))
            renderer.Textures.Step();

        var texture = renderer.Textures.Of(picture.Page)!;
        var source = new Rectangle(picture.X, picture.Y, picture.Width, picture.Height);
        var pivot = new Vector2(picture.PivotX, picture.PivotY);
        var (bare, engine) = (new List<double>(), new List<double>());
        for (var round = 0; round < ROUNDS; round++)
        {
            bare.Add(Time(() =>
            {
                GraphicsDevice.Clear(Color.Black);
                batch.Begin(samplerState: SamplerState.LinearClamp);
                foreach (var (place, turn, size) in _sprites)
                    batch.Draw(texture, place, source, Color.White, turn, pivot, size, SpriteEffects.None, 0);
                batch.End();
            }));
            engine.Add(Time(() => renderer.Draw(runtime.Drawing.Draw(), runtime.Drawing.Background)));
        }

        return Measures.Median(engine) / Measures.Median(bare);
    }

    private void MeasureGarden()
    {
        using var runtime = new Runtime(new() { Device = new(_folder.FullName) });
        using var renderer = new Renderer(GraphicsDevice);
        using var garden = new FullGarden(runtime);
        if (PictureFile is not null)
        {
            garden.Pose();
            WritePicture(runtime, renderer, PictureFile);
        }

        garden.FillFreeCells();
        GardenLoadSeconds = Measures.Median(Enumerable.Range(0, LOADS).Select(_ => garden.MeasureLoad()));
        garden.ShowWhole();
        garden.SendBees();
        var (bytes, milliseconds) = (new List<double>(3 * ROUNDS), new List<double>(3 * ROUNDS));
        Action frame = () =>
        {
            runtime.Frame(1 / 60.0);
            runtime.Drawing.Draw();
        };
        for (var round = 0; round < 3 * ROUNDS; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            milliseconds.Add(Measures.Milliseconds(frame));
            renderer.Textures.Step();
            if (renderer.Textures.IsReady(runtime.Drawing.List))
                renderer.Draw(runtime.Drawing.List, runtime.Drawing.Background);
            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
        }

        GardenDrawCalls = renderer.Calls > 0 ? renderer.Calls : throw new InvalidOperationException("The garden was not drawn.");
        (SteadyFrameBytes, GardenFrameMilliseconds) = (Measures.Median(bytes.Skip(ROUNDS)), Measures.Median(milliseconds.Skip(ROUNDS)));
    }

    /// <summary>Off the screen, since the window gets its size only after this first frame.</summary>
    private void WritePicture(Runtime runtime, Renderer renderer, string file)
    {
        while (!renderer.Textures.IsReady(runtime.Drawing.Draw()))
            renderer.Textures.Step();

        using var picture = new RenderTarget2D(GraphicsDevice, (int)runtime.Screen.Size.X, (int)runtime.Screen.Size.Y);
        GraphicsDevice.SetRenderTarget(picture);
        renderer.Draw(runtime.Drawing.List, runtime.Drawing.Background);
        GraphicsDevice.SetRenderTarget(null);
        using var stream = File.Create(file);
        picture.SaveAsPng(stream, picture.Width, picture.Height);
    }

    /// <summary>Reading the picture back makes the graphics card finish.</summary>
    private double Time(Action draw) => Measures.Milliseconds(() =>
    {
        draw();
        GraphicsDevice.GetBackBufferData(_pixels);
    });

    private sealed class Sprites((Vector2 Place, float Turn, float Size)[] sprites, Picture picture) : SceneDescription
    {
        public override void Build(Scene scene)
        {
            // One unit of this world is one pixel of the window, origin upper left as in the bare loop.
            scene.Add("Camera", new Vector3(640, -360, 0)).Add(new Camera { Size = 360 });
            foreach (var (place, turn, size) in sprites)
            {
                var sprite = scene.Add("Sprite", new Vector3(place.X, -place.Y, 0));
                sprite.Transform.LocalRotation = -turn * 180 / MathF.PI;
                sprite.Transform.LocalScale = new(size * picture.PixelsPerUnit, size * picture.PixelsPerUnit, 1);
                sprite.Add(new SpriteRenderer { Picture = picture });
            }
        }
    }
}
