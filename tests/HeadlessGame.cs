using System.Numerics;
using System.Reflection;
using Amberlea.App;
using Amberlea.Tests.Engine;
using Amberlea.Tests.Foundation;
using Amberlea.Tests.Platform;
using Quillon.Kilnwork;

namespace Amberlea.Tests;

/// <summary>
/// The whole game with its real platform server, only the window is absent. The test is the player: it taps what she would
/// tap and lets time go by. An exception in the log that the test hasn't announced fails it.
/// </summary>
internal sealed class HeadlessGame : IDisposable
{
    private const double TIMEOUT = 60;

    private readonly TestCalendar _calendar = new();
    private readonly TestPlatform _platform;
    private readonly HashSet<string> _expected = [];
    private readonly Func<AmberleaSettings, AmberleaSettings> _build;
    private TestRuntime _frames = null!;
    private Snapshot _snapshot = null!;
    private HttpClient _http = null!;
    private Random? _luck;
    private int _checkedLines;

    private HeadlessGame(int? level, TimeSpan timeZone, Func<AmberleaSettings, AmberleaSettings>? build)
    {
        _build = settings => (build?.Invoke(settings) ?? settings) with { HeadStart = level is null ? null : new(level.Value) };
        _calendar.Offset = timeZone;
        _platform = new(clock: _calendar);
    }

    /// <summary>The game has been started anew, and has not yet read its save.</summary>
    public event Action? OnRestarting;

    /// <summary>The length of a frame, where none is named.</summary>
    public double FrameSeconds { get; set; } = TestRuntime.FRAME;

    public Runtime Runtime => _frames.Runtime;

    /// <summary>That of the game that is played, or what stands before it does.</summary>
    public Container Container => Runtime.Scenes.Find<GameCoreSceneAssistant>()?.Object.Scene.Container ?? Runtime.Project;

    public TestPlatform Platform => _platform;

    public IReadOnlyList<LogLine> Lines => _frames.Lines;

    public TestAnalytics Analytics { get; private set; } = new();

    /// <summary>
    /// The screens, panels and dialogs that stand, in the order in which they opened; the HUDs that belong to a screen aside.
    /// </summary>
    public string Screens =>
        string.Join(
            ' ', Runtime.Scenes.Loaded.Select(s => s.Name).Where(
                n => n is not ("GameCoreScene" or "FoundationCoreView") && !n.Contains("HUD", StringComparison.Ordinal)));

    /// <summary>A new player, who has answered the questions of the first start and stands in her garden.</summary>
    public static HeadlessGame New() => BeforeLogin().GoIn();

    /// <summary>A player in her garden who has the tutorials behind her, and what the levels up to hers have brought.</summary>
    /// <param name="timeZone">How far her device's clock is ahead of the server's.</param>
    public static HeadlessGame AtLevel(int level, TimeSpan timeZone = default) => BeforeLogin(level, timeZone).GoIn();

    /// <summary>A new player before the first question.</summary>
    /// <param name="build">Changes what the machine and the build bring.</param>
    public static HeadlessGame BeforeLogin(
        int? level = null, TimeSpan timeZone = default, Func<AmberleaSettings, AmberleaSettings>? build = null)
    {
        var game = new HeadlessGame(level, timeZone, build);
        game.Start();
        return game;
    }

    /// <summary>A new player before the first question, at a time of her choice and with other luck at every start.</summary>
    public static HeadlessGame BeforeLoginAt(DateTimeOffset time, Random luck)
    {
        var game = new HeadlessGame(level: null, time.Offset, build: null) { _luck = luck };
        game._calendar.Pass(time - game._calendar.GetUtcNow());
        game.Start();
        return game;
    }

    /// <summary>Answers whatever is asked on the way into the garden.</summary>
    public HeadlessGame GoIn()
    {
        var way = new Shortcut(Runtime);
        Until(() => way.IsThere, "the garden", way.Step);
        return this;
    }

    /// <summary>Opens a screen of the game by the name of its scene.</summary>
    public HeadlessGame Open(string screen)
    {
        var way = new Shortcut(Runtime, screen);
        Until(() => way.IsThere, screen, way.Step);
        return this;
    }

    /// <summary>What the running game's container gives. What the test then asks of it goes on in the game's own frames.</summary>
    public T Get<T>()
        where T : class
    {
        Runtime.Enter();
        return Container.Resolve<T>();
    }

    /// <summary>A part of the save, for a test that sets it up or looks into it.</summary>
    public T Bucket<T>()
        where T : class => (T)typeof(MellixGameData).GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
        .Single(field => field.FieldType == typeof(T)).GetValue(Get<MellixGameData>())!;

    /// <summary>Lays a scene of the test's own over the game, for a widget alone.</summary>
    public Scene Show(Action<Scene> build, Action<Bindings>? bind = null) => _frames.Load(build, bind, Container);

    /// <summary>Lets the game run, frame by frame.</summary>
    public HeadlessGame Play(double seconds = 1)
    {
        for (var end = Runtime.Clock.SecondsSinceStart + seconds; Runtime.Clock.SecondsSinceStart < end;)
            Frame();
        return this;
    }

    public HeadlessGame Frames(int count = 1, double seconds = TestRuntime.FRAME)
    {
        for (; count > 0; count--)
            Frame(seconds);
        return this;
    }

    /// <summary>Lets time pass in which nobody looks, as one long frame.</summary>
    public HeadlessGame Skip(TimeSpan time)
    {
        Frame(time.TotalSeconds);
        return Play();
    }

    public HeadlessGame Until(Func<bool> condition, string what, Action? before = null)
    {
        for (var end = Runtime.Clock.SecondsSinceStart + TIMEOUT; !condition();)
        {
            Assert.True(
                Runtime.Clock.SecondsSinceStart < end,
                $"{what} never came. There is: {Screens}\n{string.Join('\n', Lines.TakeLast(20).Select(l => l.Text))}");
            before?.Invoke();
            Frame();
        }

        return this;
    }

    /// <summary>Lets the game run until a screen, panel or dialog stands.</summary>
    public HeadlessGame Await(string screen, Action? before = null) =>
        Until(() => Screens.Contains(screen, StringComparison.Ordinal), screen, before);

    public HeadlessGame Give(string item, int amount = 1)
    {
        Get<Inventory>().AddAmount(new ID(item), amount);
        return this;
    }

    public int Amount(string item) => Get<Inventory>().GetAmount(new ID(item));

    /// <summary>Taps a widget or a thing in the world by its name, or by the names on the way to it.</summary>
    public HeadlessGame Tap(string path) => TapAt(PlaceOf(Find(path)));

    public HeadlessGame TapAt(Vector2 point)
    {
        Runtime.Input.Press(0, point);
        Frame();
        Runtime.Input.Release(0, point);
        return Play(0.5);
    }

    public HeadlessGame Drag(Vector2 from, Vector2 to)
    {
        const int STEPS = 10;
        Runtime.Input.Press(0, from);
        for (var step = 1; step <= STEPS; step++)
        {
            Frame();
            Runtime.Input.Move(0, Vector2.Lerp(from, to, step / (float)STEPS));
        }

        Frame();
        Runtime.Input.Release(0, to);
        return Play(0.5);
    }

    /// <summary>Accepts the dialog that stands, if one does: by its button, or by a tap where it has none.</summary>
    public HeadlessGame AcceptDialog()
    {
        if (Runtime.Scenes.Find<ModalDialogView>() is not { } dialog)
            return this;

        var button = dialog.Object.Scene.FindAll<ModalDialogViewButton>().Where(b => b.IsOn).MinBy(b => b.Object.Name == "Decline");
        return TapAt(button is null ? new(20, Runtime.Screen.Size.Y / 2) : PlaceOf(button.Object));
    }

    /// <summary>Accepts dialogs until none is left.</summary>
    public HeadlessGame AcceptDialogs() =>
        Until(() => Get<ModalDialogController>().DialogQueueLength == 0, "the last dialog's end", () => AcceptDialog());

    public HeadlessGame PressBack()
    {
        Runtime.Input.PressKey(Key.Escape);
        Runtime.Input.ReleaseKey(Key.Escape);
        return Play(0.01);
    }

    public string TextOf(string path) =>
        Find(path).Find<Label>()?.ShownText ?? throw new InvalidOperationException($"\"{path}\" shows no text.");

    /// <summary>An active object by its name, or by the names on the way to it; the one that opened last goes first.</summary>
    public SceneObject Find(string path) => Search(path) ?? throw new InvalidOperationException($"There is no \"{path}\" in {Screens}.");

    /// <summary>Whether <see cref="Find"/> would find it.</summary>
    public bool Has(string path) => Search(path) is not null;

    /// <summary>Where the middle of a widget is on its canvas.</summary>
    public Vector2 Middle(string path) => ((UiRect)Find(path).Transform).WorldRect.Centre;

    /// <summary>Closes the game as a player does, lets the time pass and starts it again from its files.</summary>
    public HeadlessGame Restart(TimeSpan after = default)
    {
        Runtime.ChangeFocus(false);
        Play();
        return Crash(after);
    }

    /// <summary>The device ends the game without a warning, lets the time pass and starts it again. The network stays as it was.</summary>
    public HeadlessGame Crash(TimeSpan after = default)
    {
        var hasNetwork = Runtime.Device.HasNetwork;
        Close();
        _calendar.Pass(after);
        Start(hasNetwork);
        OnRestarting?.Invoke();
        return GoIn();
    }

    public HeadlessGame Resize(int width, int height)
    {
        Runtime.Screen.Size = new(width, height);
        return Play(0.1);
    }

    /// <summary>Writes what the window would show, if the variable AMBERLEA_PICTURES names a folder for it.</summary>
    public HeadlessGame Picture(string name)
    {
        if (Environment.GetEnvironmentVariable("AMBERLEA_PICTURES") is { Length: > 0 } folder)
            _snapshot.Write(Path.Combine(folder, name + ".png"));
        return this;
    }

    /// <summary>Announces an exception whose text contains these words.</summary>
    public HeadlessGame Expect(string words)
    {
        _expected.Add(words);
        return this;
    }

    public void Dispose()
    {
        Close();
        _platform.Dispose();
    }

    private SceneObject? Search(string path) =>
        Runtime.Scenes.Loaded.Reverse().SelectMany(s => s.Roots).Select(r => Search(r, path.Split('/'))).FirstOrDefault(o => o is not null);

    private static SceneObject? Search(SceneObject at, string[] names)
    {
        if (!at.IsActiveInTree)
            return null;

        if (at.Name == names[0] && (names.Length == 1 ? at : at.At(string.Join('/', names[1..]))) is { IsActiveInTree: true } found)
            return found;

        return at.Children.Select(c => Search(c, names)).FirstOrDefault(o => o is not null);
    }

    private Vector2 PlaceOf(SceneObject thing)
    {
        if (thing.Transform is UiRect rect && thing.FindAbove<Canvas>() is { IsInWorld: false })
            return rect.WorldRect.Centre;

        var place = thing.Transform.Position;
        return Runtime.Drawing.MainCamera!.ToScreen(new Vector2(place.X, place.Y));
    }

    private void Start(bool hasNetwork = true)
    {
        _frames = new(folder: _platform.FolderOf("device"), calendar: _calendar, seed: _luck?.Next() ?? 1);
        (_snapshot, _checkedLines) = (new(Runtime), 0);
        Runtime.Device.HasNetwork = hasNetwork;
        _http = _platform.Server.CreateClient();
        Analytics = new();
        AmberleaInstaller.Install(Runtime, _build(new(
            _http,
            new TestKeyChain(),
            new() { APINAME = "amberlea", OAUTH_CLIENT_ID = "amberlea", OAUTH_CLIENT_SECRET = TestPlatform.SECRET },
            new BuildConfiguration { AllowOfflinePlay = true, EnableDeveloperFeatures = false },
            Analytics,
            TestGame.CONTENT_KEY,
            "",
            "")));
        AmberleaInstaller.Start(Runtime);
        Frame();
    }

    private void Frame() => Frame(FrameSeconds);

    private void Frame(double seconds)
    {
        Runtime.Enter();
        _calendar.Pass(TimeSpan.FromSeconds(seconds));
        _frames.Frame(seconds: seconds);
        while (_checkedLines < Lines.Count)
        {
            var line = Lines[_checkedLines++];
            if (line.Level == LogLevel.Exception && !_expected.Any(words => line.Text.Contains(words, StringComparison.Ordinal)))
                Assert.Fail(line.Exception?.ToString() ?? line.Text);
        }
    }

    private void Close()
    {
        _frames.Dispose();
        _http.Dispose();
    }
}
