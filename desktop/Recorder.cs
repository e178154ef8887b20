using System.Diagnostics;
using System.Globalization;
using Engine;
using Microsoft.Xna.Framework.Graphics;

namespace Amberlea.Desktop;

/// <summary>Ends the game by itself when the command line asks for a picture or a time.</summary>
internal sealed class Recorder(Options options, Runtime runtime, ConsoleLog log, Func<bool> isBusy)
{
    private const double TIMEOUT = 60;

    /// <summary>Long enough for what moves in to have arrived.</summary>
    private const double QUIET = 1.5;

    private double _quietSince;
    private bool _hasShown;
    private bool _hasSettled;

    public string? Failure { get; private set; }

    /// <summary>Looks at a frame that has just been drawn.</summary>
    public bool HasEnded(GraphicsDevice device)
    {
        if (!options.IsUnattended)
            return false;

        var now = runtime.Clock.SecondsSinceStart;
        if (!_hasShown && runtime.Drawing.List.Pieces.Length > 0)
        {
            (_hasShown, _quietSince) = (true, now);
            TellTime("First picture");
        }

        if (log.Fault is { } fault)
            return Fail($"{fault.GetType().Name}: {fault.Message}");

        if (isBusy())
        {
            _quietSince = now;
            return now > TIMEOUT && Fail($"No screen had settled after {TIMEOUT} seconds.");
        }

        if (!_hasSettled)
        {
            _hasSettled = true;
            TellTime("Playable");
        }

        if (now < _quietSince + QUIET + (options.Seconds ?? 0))
            return false;

        return options.Capture is not { } file || TryWrite(device, file);
    }

    private static void TellTime(string moment)
    {
        using var process = Process.GetCurrentProcess();
        var waited = TimeProvider.System.GetLocalNow() - process.StartTime;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{moment} after {waited.TotalSeconds:0.00} s."));
    }

    private bool TryWrite(GraphicsDevice device, string file)
    {
        try
        {
            Write(device, file);
            return true;
        }
        catch (Exception wrong) when (wrong is IOException or UnauthorizedAccessException)
        {
            return Fail($"The picture {file} can't be written. {wrong.Message}");
        }
    }

    private static void Write(GraphicsDevice device, string file)
    {
        var (width, height) = (device.PresentationParameters.BackBufferWidth, device.PresentationParameters.BackBufferHeight);
        var pixels = new Microsoft.Xna.Framework.Color[width * height];
        device.GetBackBufferData(pixels);
        using var picture = new Texture2D(device, width, height);
        picture.SetData(pixels);
        if (Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder)
            Directory.CreateDirectory(folder);
        using var stream = File.Create(file);
        picture.SaveAsPng(stream, width, height);
    }

    private bool Fail(string reason)
    {
        Failure = reason;
        return true;
    }
}
