/*
 * Sets up a runtime on a temporary folder, loads a scene full of moving objects and returns the
 * median of 200 timed frames in milliseconds.
 */
using Engine;

namespace Amberlea.Bench;

/// <summary>How long a frame takes in which 10,000 objects move.</summary>
internal static class Updates
{
    private const int OBJECTS = 10_000;

    public static double Measure()
    {
        var folder = Directory.CreateTempSubdirectory("amberlea-bench-");
        using var runtime = new Runtime(new() { Device = new(folder.FullName) });
        runtime.Scenes.Register("Movers", () => new Movers());
        runtime.Scenes.Load("Movers");
        // These frames run untimed, so that one-off costs such as just-in-time compiling weigh
        // less on the measured ones.
        for (var i = 0; i < 100; i++)
            runtime.Frame(1 / 60.0);
        var median = Measures.Median(Enumerable.Range(0, 200).Select(_ => Measures.Milliseconds(() => runtime.Frame(1 / 60.0))));
        folder.Delete(recursive: true);
        return median;
    }

    private sealed class Movers : SceneDescription
    {
        public override void Build(Scene scene)
        {
            for (var i = 0; i < OBJECTS; i++)
                scene.Add("Mover").Add<Mover>();
        }
    }

    private sealed class Mover : Component
    {
        protected override void OnFrame(float delta)
        {
            // Assigning the position through the property in each frame is what makes this object
            // count as moved.
            var position = Transform.LocalPosition;
            position.X += delta;
            Transform.LocalPosition = position;
        }
    }
}
