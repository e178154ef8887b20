using Hubline;
using Quillon.Keystrand.DLC;

namespace Amberlea.Tests.Platform.Connectivity;

public sealed class ConnectivityCheckerTests : IDisposable
{
    private readonly TestPlatform _platform = new();

    public void Dispose() => _platform.Dispose();

    [Fact]
    public void The_server_is_looked_for_at_once_and_then_at_intervals_by_one_loop()
    {
        using var game = _platform.Start();
        using var checker = new ConnectivityChecker(game.Get<IPlatformServer>(), game.Frames.Runtime.Waits) { CheckFrequency = 10 };
        checker.StartConnectionCheckingLoop();
        checker.StartConnectionCheckingLoop();
        Pass(1);
        Assert.Equal(2, Looks());
        Pass(20);
        Assert.Equal(4, Looks());

        Assert.True(checker.IsOnline());
        game.Device.HasNetwork = false;
        Assert.False(checker.IsOnline());
        checker.Dispose();
        Pass(20);
        Assert.Equal(4, Looks());

        void Pass(int seconds) => game.Frames.Frame(seconds * 10, seconds: 0.1);

        int Looks() => _platform.Server.Log.To("").Count;
    }
}
