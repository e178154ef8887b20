using Amberlea.Tests.Engine;
using Amberlea.Tests.Platform;
using Quillon.Gatewise.Core;
using Quillon.Gatewise.UI;
using Quillon.Keystrand.Core;

namespace Amberlea.Tests.Login;

/// <summary>The start of the game with its real login screens, and a player who taps on them.</summary>
internal sealed class LoginGame : IDisposable
{
    private readonly TestGame _game;

    public LoginGame(TestGame game)
    {
        _game = game;
        Scenes.Register(typeof(FoundationCoreView).Assembly);
        Scenes.Register(typeof(LoginCoreView).Assembly);
        Scenes.Register("SplashScene", () => new TestRuntime.Described(_ => { }, null));
    }

    public TestGame Client => _game;

    public Task<bool> Started { get; private set; } = Task.FromResult(false);

    /// <summary>Exceptions that nobody handled, and texts that nobody has written.</summary>
    public IReadOnlyList<string> Faults =>
        [.. _game.Frames.Lines.Where(l => l.Level == LogLevel.Exception || l.Text.Contains("not found for Language", StringComparison.Ordinal)).Select(l => $"{l.Text}\n{l.StackTrace}")];

    /// <summary>The sign-in screens that are open, the oldest first.</summary>
    public string Screens => string.Join(
        ", ", Scenes.Loaded.Select(s => s.Name).Where(n => n.StartsWith("Login", StringComparison.Ordinal) && n != LoginCore.SceneName));

    private Scenes Scenes => _game.Frames.Runtime.Scenes;

    /// <summary>Begins as a new guest, up to the game itself.</summary>
    public LoginGame PlayAnew() =>
        Start().Tap(nameof(LoginSelectAccountTypeView), "Choices/NewGame").Tap(nameof(LoginGDPRView), "Choices/Accept");

    public LoginGame Start()
    {
        Started = _game.Get<LoginCore>().StartEngine(CancellationToken.None);
        return Settle();
    }

    /// <summary>Lets a second go by, in which everything that needs no player comes to its end.</summary>
    public LoginGame Settle(double seconds = 1)
    {
        for (var left = seconds; left > 0; left -= 0.05)
            _game.Frames.Frame(seconds: 0.05);
        return this;
    }

    /// <summary>Taps where a widget of a screen is, whatever lies there.</summary>
    public LoginGame Tap(string screen, string path)
    {
        var at = ((UiRect)Find(screen, path).Transform).WorldRect.Centre;
        var input = _game.Frames.Runtime.Input;
        input.Press(0, at);
        _game.Frames.Frame();
        input.Release(0, at);
        return Settle();
    }

    public LoginGame Type(string screen, string path, string text)
    {
        Tap(screen, path);
        _game.Frames.Runtime.Input.Type(text);
        return Settle(0.1);
    }

    public LoginGame PressBack() => Press(Key.Escape);

    /// <param name="repeats">How often it comes again while it is held, once in a tenth of a second.</param>
    public LoginGame Press(Key key, int repeats = 0)
    {
        _game.Frames.Runtime.Input.PressKey(key);
        for (; repeats > 0; repeats--)
        {
            Settle(0.1);
            _game.Frames.Runtime.Input.PressKey(key);
        }

        _game.Frames.Runtime.Input.ReleaseKey(key);
        return Settle(0.2);
    }

    public string TextOf(string screen, string path) => Find(screen, path).Get<Label>()!.Text;

    public void Dispose() => _game.Dispose();

    private SceneObject Find(string screen, string path)
    {
        var scene = Assert.Single(Scenes.Loaded, s => s.Name == screen);
        return scene.At($"{screen}/Paper/{path}") ?? throw new InvalidOperationException($"{screen} has no {path}.");
    }
}
