using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;
using Amberlea.App;
using Amberlea.Desktop.Audio;
using Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Amberlea.Desktop;

/// <summary>The window: turns real time, input and the graphics card into frames of the game.</summary>
internal class GameWindow : Microsoft.Xna.Framework.Game
{
    private const int WIDTH = 1280;
    private const int HEIGHT = 720;

    /// <summary>In a smaller window the small texts can't be read.</summary>
    private const int LEAST_WIDTH = 960;
    private const int LEAST_HEIGHT = 540;
    private const double SHUTDOWN_TIMEOUT = 20;

    /// <summary>How long a player who closes the window waits for a server that may never answer.</summary>
    private const double LAST_REQUEST_TIMEOUT = 3;

    /// <summary>Where neither the game nor the screen sets the pace.</summary>
    private const int MOST_FRAMES = 250;

    /// <summary>While she works in another window: enough to see that the garden lives.</summary>
    private const int UNFOCUSED_FRAMES = 20;

    /// <summary>While nobody sees them: enough for time to go on.</summary>
    private const int MINIMISED_FRAMES = 10;

    /// <summary>Room for the window's title bar.</summary>
    private const int TITLE_HEIGHT = 40;

    private readonly Options _options;
    private readonly string _folder;
    private readonly Lazy<BuildSettings> _build;
    private readonly Lazy<ServerConnection> _server;
    private readonly GraphicsDeviceManager _graphics;
    private readonly EventWaitHandle _pause = new(false, EventResetMode.ManualReset);
    private readonly PosixSignalRegistration[] _signals;
    private Runtime? _runtime;
    private Renderer? _renderer;
    private SoundCard? _soundCard;
    private Recorder? _recorder;
    private WindowInput? _input;
    private Start? _start;
    private double _lastFrame;
    private bool _isPaused;
    private volatile bool _isToldToEnd;

    /// <param name="folder">Where the game keeps its files.</param>
    public GameWindow(Options options, string folder)
    {
        (_options, _folder) = (options, folder);
        _build = new(ReadBuild);
        _server = new(() => new(_build.Value, folder));
        NativeHeap.KeepNoLargeBlocks();
        if (options.Gallery is null)
            PrepareBesideWindow();
        IsFixedTimeStep = false;
        IsMouseVisible = true;
        InactiveSleepTime = TimeSpan.Zero;
        PosixSignal[] ends = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];
        _signals = [.. ends.Select(signal => PosixSignalRegistration.Create(signal, EndInOrder))];
        _graphics = new(this)
        {
            GraphicsProfile = GraphicsProfile.HiDef,
            SynchronizeWithVerticalRetrace = true,
        };
    }

    /// <summary>Why the game ended, if it didn't end well.</summary>
    public string? Failure { get; private set; }

    public Runtime Runtime => _runtime ?? throw new InvalidOperationException("The window is not open yet.");

    public Renderer Renderer => _renderer ?? throw new InvalidOperationException("The window is not open yet.");

    /// <summary>Whether it draws less while the player works in another window.</summary>
    protected virtual bool RestsWithoutFocus => !_options.IsUnattended;

    protected override void Initialize()
    {
        if (!NativeWindow.HasScreen)
            throw new UsageException("There is no screen to open a window on.");

        SettleInFreeArea();
        Window.Title = "Amberlea";
        Window.AllowUserResizing = true;
        NativeWindow.SetLeastSize(Window.Handle, LEAST_WIDTH, LEAST_HEIGHT);
        NativeWindow.HearFirstClick();
        ScreenSaver.Allow(Window.Handle);
        base.Initialize();
    }

    protected override void LoadContent()
    {
        _renderer = new(GraphicsDevice);
        var build = _build.Value;
        var device = new Device(_folder)
        {
            ApplicationVersion = build.Version,
            Model = $"{RuntimeInformation.OSDescription}, {RuntimeInformation.OSArchitecture}",
            AddressOpener = OpenAddress,
        };
        _runtime = new(new RuntimeOptions { Device = device, Seed = Environment.TickCount });
        _soundCard = new(_runtime.Audio);
        _runtime.Assets.AddLoader<Picture>(LoadAsync);
        var log = new ConsoleLog();
        _runtime.Log.Add(log);
        _input = new(_runtime, Window);
        ShowIcon();
        FitScreen();
        var start = _start = Open(build);
        _recorder = new(_options, _runtime, log, () => !start.IsOpen || _renderer.Textures.IsLoading);
        _lastFrame = SteadyTime.Seconds;
    }

    protected override void OnActivated(object sender, EventArgs args)
    {
        _runtime?.ChangeFocus(true);
        _soundCard?.Recover();
    }

    protected override void OnDeactivated(object sender, EventArgs args) => _runtime?.ChangeFocus(false);

    protected override void Update(GameTime gameTime)
    {
        var isMinimised = NativeWindow.IsMinimised(Window.Handle);
        if (isMinimised != _isPaused)
        {
            Runtime.ChangePause(_isPaused = isMinimised);
            _soundCard!.IsSilent = isMinimised;
        }

        FitScreen();
        _input!.Step(IsActive);
        _start!.Step();
        Frame();
        if (_isToldToEnd)
            Exit();
    }

    /// <summary>
    /// Rather leaves the last picture on the window for a moment than shows one with holes. While minimised it's never seen.
    /// </summary>
    protected override bool BeginDraw()
    {
        if (_isPaused)
            return false;

        Renderer.Textures.Step();
        return Renderer.Textures.IsReady(Runtime.Drawing.Draw()) && base.BeginDraw();
    }

    protected override void Draw(GameTime gameTime)
    {
        var drawing = Runtime.Drawing;
        Renderer.Draw(drawing.List, drawing.Background);
        if (_recorder!.HasEnded(GraphicsDevice))
        {
            Failure = _recorder.Failure;
            Exit();
        }
    }

    /// <summary>Lets the game put itself in order: what it still writes is finished before the window closes.</summary>
    protected override void OnExiting(object sender, ExitingEventArgs args)
    {
        const int FRAMES = 3;
        if (_runtime is { } runtime)
        {
            runtime.ChangeFocus(false);
            runtime.ChangePause(true);
            var began = SteadyTime.Seconds;
            for (var frame = 0;
                frame < FRAMES || (runtime.Context.HasOutsideWork && SteadyTime.Seconds < began + SHUTDOWN_TIMEOUT);
                frame++)
            {
                if (SteadyTime.Seconds > began + LAST_REQUEST_TIMEOUT && _server.IsValueCreated)
                    _server.Value.Client.CancelPendingRequests();
                Frame();
            }
        }

        base.OnExiting(sender, args);
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
        {
            _soundCard?.Dispose();
            _input?.Dispose();
            _runtime?.Dispose();
            _start?.Dispose();
            if (_server.IsValueCreated)
                _server.Value.Dispose();
            _renderer?.Dispose();
            _pause.Dispose();
            foreach (var signal in _signals)
                signal.Dispose();
        }

        base.Dispose(disposing);
    }

    protected virtual BuildSettings ReadBuild() => BuildSettings.Read(AppContext.BaseDirectory);

    /// <summary>Loads what this window is for.</summary>
    protected virtual Start Open(BuildSettings build) => new(Runtime, _options, build, _server);

    /// <summary>Waits until the next frame is due.</summary>
    protected virtual void KeepPace()
    {
        // The game asks for a rate where it needs at least that many frames. Most screens show more.
        var rate = _isPaused ? MINIMISED_FRAMES
            : Math.Max(IsActive || !RestsWithoutFocus ? MOST_FRAMES : UNFOCUSED_FRAMES, Runtime.Screen.TargetFrameRate);
        var spare = _lastFrame + (1.0 / rate) - SteadyTime.Seconds;
        if (spare > 0)
            _pause.WaitOne(TimeSpan.FromSeconds(spare));
    }

    /// <summary>Other cores do what needs no window while it opens. What fails there fails again where it is needed.</summary>
    private void PrepareBesideWindow()
    {
        _ = Task.Run(() => _server.Value);
        _ = Task.Run(AmberleaInstaller.WarmUp);
    }

    /// <summary>
    /// The terminal, or a machine that is being switched off, ends the game as the window's own button does. Windows tells only consoles
    /// that it shuts down, so there the game goes on from its last save.
    /// </summary>
    private void EndInOrder(PosixSignalContext signal)
    {
        signal.Cancel = true;
        _isToldToEnd = true;
    }

    /// <summary>
    /// Twice as large on screens with twice as many pixels, and so on, but with its title never larger than what task bars leave free.
    /// </summary>
    private void SettleInFreeArea()
    {
        var display = GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;
        var density = Math.Max(1, Math.Min(display.Width / 1920, display.Height / 1080));
        var (area, title) = (NativeWindow.FreeArea(Window.Handle), TITLE_HEIGHT * density);
        var (width, height) = _options.Size ?? (WIDTH * density, HEIGHT * density);
        if (_options is { Size: null, IsUnattended: false })
            (width, height) = (Math.Min(width, area.Width), Math.Min(height, area.Height - title));
        (width, height) = (Math.Max(width, LEAST_WIDTH), Math.Max(height, LEAST_HEIGHT));
        _graphics.PreferredBackBufferWidth = width;
        _graphics.PreferredBackBufferHeight = height;
        _graphics.ApplyChanges();

        // Until it's presented, the back buffer keeps the size in which the framework made the window, and would cut the first picture.
        // The window is still hidden, so nobody sees this black one.
        GraphicsDevice.Clear(Microsoft.Xna.Framework.Color.Black);
        GraphicsDevice.Present();

        // On Linux a place is that of the title, elsewhere that of the picture below it.
        Window.Position = new(
            area.X + Math.Max(0, (area.Width - width) / 2),
            area.Y + Math.Max(0, (area.Height - title - height) / 2) + (OperatingSystem.IsLinux() ? 0 : title));
    }

    private static void OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https" or "mailto"))
            return;

        try
        {
            Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        }
        catch (Win32Exception exception)
        {
            // Not every Linux has a program for that.
            Log.Warning($"Nothing here opens \"{address}\". {exception.Message}");
        }
    }

    private void ShowIcon()
    {
        var icon = Runtime.Pictures.Find("icon-hive");
        if (icon == PictureIndex.Missing)
            return;

        var page = PicturePageFile.Read(icon.Page)[0];
        var pixels = new byte[4 * icon.Width * icon.Height];
        for (var row = 0; row < icon.Height; row++)
            page.AsSpan(4 * (((icon.Y + row) * icon.Page.Width) + icon.X), 4 * icon.Width).CopyTo(pixels.AsSpan(4 * row * icon.Width));
        NativeWindow.SetIcon(Window.Handle, pixels, icon.Width, icon.Height);
    }

    private async Task<Picture?> LoadAsync(string key)
    {
        var picture = Runtime.Pictures.Find(key);
        await Renderer.Textures.LoadAsync(picture.Page);
        return picture;
    }

    private void Frame()
    {
        KeepPace();
        var now = SteadyTime.Seconds;
        Runtime.Frame(now - _lastFrame);
        _lastFrame = now;
    }

    private void FitScreen()
    {
        var viewport = GraphicsDevice.Viewport;
        Runtime.Screen.Size = new(viewport.Width, viewport.Height);
    }
}
