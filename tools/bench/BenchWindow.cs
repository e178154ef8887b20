using System.Diagnostics;
using Amberlea.Desktop;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Amberlea.Bench;

/// <summary>What one frame of the window has cost.</summary>
/// <param name="Work">Milliseconds for the update and the draw list.</param>
/// <param name="Whole">Milliseconds until the picture was on the screen.</param>
/// <param name="IsShown">False while the window waits for a picture.</param>
internal readonly record struct FrameCost(double Work, double Whole, long Bytes, bool IsShown);

/// <summary>The game's own window, whose frames a measurement steps through one by one.</summary>
/// <param name="measure">Runs once the window is on the screen, which closes after it.</param>
internal sealed class BenchWindow(string folder, Action<BenchWindow> measure) : Desktop.GameWindow(Options.Read(ARGUMENTS), folder)
{
    /// <summary>The window has its size only after its first frames.</summary>
    private const int FIRST_FRAMES = 3;
    private const double LONGEST_WAIT = 60;

    private static readonly string[] ARGUMENTS = ["--scene", "GardenScene", "--level", "20", "--size", "1280x720"];

    private readonly Stopwatch _work = new();
    private int _framesShown;

    protected override bool RestsWithoutFocus => false;

    public FrameCost Step()
    {
        var (began, bytes, shown) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread(), _framesShown);
        Tick();
        var whole = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        return new(_work.Elapsed.TotalMilliseconds, whole, GC.GetAllocatedBytesForCurrentThread() - bytes, _framesShown > shown);
    }

    /// <returns>Each of the frames until one is shown for which the condition holds.</returns>
    public List<FrameCost> Until(Func<bool> condition)
    {
        var (frames, end) = (new List<FrameCost>(), SteadyTime.Seconds + LONGEST_WAIT);
        do
        {
            if (SteadyTime.Seconds > end)
                throw new TimeoutException($"The game is stuck at {string.Join(", ", Runtime.Scenes.Loaded)}.");

            frames.Add(Step());
        }
        while (!frames[^1].IsShown || !condition());
        return frames;
    }

    public List<FrameCost> Play(double seconds)
    {
        var end = SteadyTime.Seconds + seconds;
        return Until(() => SteadyTime.Seconds > end);
    }

    public void WritePicture(string file)
    {
        using var picture = new RenderTarget2D(GraphicsDevice, GraphicsDevice.Viewport.Width, GraphicsDevice.Viewport.Height);
        GraphicsDevice.SetRenderTarget(picture);
        Renderer.Draw(Runtime.Drawing.List, Runtime.Drawing.Background);
        GraphicsDevice.SetRenderTarget(null);
        using var stream = File.Create(file);
        picture.SaveAsPng(stream, picture.Width, picture.Height);
    }

    protected override void Update(GameTime gameTime)
    {
        _work.Restart();
        base.Update(gameTime);
    }

    protected override void KeepPace()
    {
        _work.Stop();
        base.KeepPace();
        _work.Start();
    }

    protected override bool BeginDraw()
    {
        var isReady = base.BeginDraw();
        _work.Stop();
        return isReady;
    }

    protected override void EndDraw()
    {
        base.EndDraw();
        if (++_framesShown != FIRST_FRAMES)
            return;

        measure(this);
        Exit();
    }
}
