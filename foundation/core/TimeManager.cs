using Engine;
using Quillon.Keystrand.Log;

namespace Quillon.Keystrand.Managers;

/// <summary>The server's time: what it said last, and the real time since then. The device's calendar has no part in it.</summary>
public sealed class TimeManager(IClock clock)
{
    private long _mark;
    private long _cheated;

    /// <summary>The server's Unix time when it was last heard; negative when it's unknown.</summary>
    public long Epoch { get; set; } = -1;

    public bool EpochSet => Epoch >= 0;

    /// <summary>Told the new offset whenever developers travel in time.</summary>
    public Action<long>? OnCheatedTimeChanged { get; set; }

    private long Elapsed => (long)clock.SecondsSinceStart - _mark;

    public void SetEpoch(long timestamp)
    {
        Epoch = timestamp;
        _mark = (long)clock.SecondsSinceStart;
    }

    public long GetCurrentTimestamp()
    {
        if (EpochSet)
            return Epoch + Elapsed + _cheated;

        CLog.LogWarning("Epoch has not been set, time will be invalid.");
        return Elapsed;
    }

    public DateTime GetCurrentTime() => DateTime.UnixEpoch.AddSeconds(GetCurrentTimestamp());

    public DateTime GetCheatedDateTime() => GetCurrentTime();

    public void SetTimeCheated(long timeCheated) => _cheated = timeCheated;

    public void AddTimeCheated(TimeSpan extraTimeCheated)
    {
        _cheated += (long)extraTimeCheated.TotalSeconds;
        OnCheatedTimeChanged?.Invoke(_cheated);
    }

    public void Invalidate() => Epoch = -1;
}
