using Amberlea.Desktop;
using Engine;
using Microsoft.Xna.Framework.Graphics;
using Color = Microsoft.Xna.Framework.Color;
using Rectangle = Microsoft.Xna.Framework.Rectangle;
using Vector2 = Microsoft.Xna.Framework.Vector2;
using Vector3 = System.Numerics.Vector3;

namespace Amberlea.Bench;

/// <summary>The time for many sprites through the engine, over that for the same sprites in a bare loop.</summary>
internal static class SpriteRatio
{
    private const int SPRITES = 1500;
    private const int ROUNDS = 120;
    private const string PICTURE = "FLOWER_011_Active";

    public static double Measure(GraphicsDevice device, string folder)
    {
        var random = new RandomSource(1);
        (Vector2 Place, float Turn, float Size)[] sprites =
        [
            .. Enumerable.Range(0, SPRITES).Select(_ =>
                (new Vector2(random.Range(0f, 1280), random.Range(0f, 720)), random.Range(0, MathF.Tau), random.Range(0.2f, 0.4f))),
        ];
        var pixels = new Color[device.Viewport.Width * device.Viewport.Height];
        using var runtime = new Runtime(new() { Device = new(folder) });
        using var renderer = new Renderer(device);
        using var batch = new SpriteBatch(device);
        var picture = runtime.Pictures.Find(PICTURE);
        runtime.Scenes.Register("Sprites", () => new Sprites(sprites, picture));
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
            bare.Add(Time(device, pixels, () =>
            {
                device.Clear(Color.Black);
                batch.Begin(samplerState: SamplerState.LinearClamp);
                foreach (var (place, turn, size) in sprites)
                    batch.Draw(texture, place, source, Color.White, turn, pivot, size, SpriteEffects.None, 0);
                batch.End();
            }));
            engine.Add(Time(device, pixels, () => renderer.Draw(runtime.Drawing.Draw(), runtime.Drawing.Background)));
        }

        return Measures.Median(engine) / Measures.Median(bare);
    }

    /// <summary>Reading the picture back makes the graphics card finish.</summary>
    private static double Time(GraphicsDevice device, Color[] pixels, Action draw) => Measures.Milliseconds(() =>
    {
        draw();
        device.GetBackBufferData(pixels);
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
