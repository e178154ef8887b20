using Quillon.Keystrand.Data;
using Quillon.Keystrand.Managers;

namespace Amberlea.Time;

/// <summary>How far developers have moved this save's clock.</summary>
[SavedObject]
public sealed class CheatTimeModel : IDataBucket
{
    private static readonly TimeSpan FARTHEST = TimeSpan.FromDays(36_500);

    [Saved] public TimeSpan TimeCheated { get; set; }

    public void Clear() => TimeCheated = TimeSpan.Zero;

    /// <summary>Farther away the clock would run out of years.</summary>
    public void PostDeserialise()
    {
        if (TimeCheated.Duration() > FARTHEST)
            TimeCheated = TimeSpan.Zero;
    }
}

/// <summary>Lets developers travel in time: the game's clock jumps, and all timers with it.</summary>
public sealed class CheatTimeController(CheatTimeModel model, TimeManager timeManager) : ICoreInitialise
{
    public delegate void TimeCheatedHandler(TimeSpan timeCheated);

    public event TimeCheatedHandler? OnTimeCheated;

    public void Initialise() => SyncTimeCheated();

    /// <exception cref="ServerTimeNotYetValidException">The server hasn't told its time yet.</exception>
    public void CheatTime(TimeSpan timeCheated)
    {
        if (!timeManager.EpochSet)
            throw new ServerTimeNotYetValidException();

        model.TimeCheated += timeCheated;
        SyncTimeCheated();
        OnTimeCheated?.Invoke(timeCheated);
    }

    public void SyncTimeCheated() => timeManager.SetTimeCheated((long)model.TimeCheated.TotalSeconds);
}
