using System.Diagnostics;
using Engine;

namespace Quillon.Extensions;

/// <summary>Logs how long the block took that it stands in.</summary>
public sealed class PerfTimer(string text) : IDisposable
{
    private readonly Stopwatch _stopwatch = Stopwatch.StartNew();

    public void Dispose()
    {
        _stopwatch.Stop();
        Log.Info($"<color=red>Profiled {text}: {_stopwatch.ElapsedMilliseconds:0.00}ms</color>");
    }
}
