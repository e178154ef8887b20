using Amberlea.App;
using Amberlea.Tests.Engine;
using Amberlea.TimeManagement;
using Quillon.Keystrand.Managers;

namespace Amberlea.Tests.Time;

/// <summary>The game's clock and timers in a running game; the server has told its time.</summary>
internal sealed class GameClock : IRestartCancellationTokenProvider, IDisposable
{
    public static readonly DateTime START = new(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    private readonly CancellationTokenSource _restart = new();
    private readonly Container _container;

    public GameClock(CheatTimeModel? cheats = null)
    {
        Server = new(Game.Runtime.Clock);
        Server.SetEpoch(START.ToUnixTimestamp());
        _container = Game.Load(_ => { }, bindings =>
        {
            bindings.Instance<IRestartCancellationTokenProvider>(this);
            bindings.Instance(Server);
            bindings.Instance(cheats ?? new());
            bindings.Bind<CheatTimeController>();
            bindings.Bind<TimeController>();
            GameCoreFactoryInstaller.InstallBindings(bindings);
        }).Container;
        Get<CheatTimeController>().Initialise();
    }

    public TestRuntime Game { get; } = new();

    public TimeManager Server { get; }

    public DateTime Now => Get<TimeController>().Now;

    public CancellationToken CancellationToken => _restart.Token;

    public T Get<T>()
        where T : class => _container.Resolve<T>();

    public void Restart() => _restart.Cancel();

    public void Dispose()
    {
        Game.Dispose();
        _restart.Dispose();
    }
}
