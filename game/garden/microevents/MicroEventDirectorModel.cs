using System.Numerics;
using Quillon.Keystrand.Data;

namespace Amberlea.Garden;

/// <summary>What the save keeps of the garden's surprises.</summary>
[SavedObject]
public sealed class MicroEventDirectorModel : IDataBucket
{
    [Saved("WeedMicroEvent")] public WeedMicroEventModel? WeedMicroEventModel { get; set; }
    [Saved("FloatingSeedMicroEvent")] public FloatingSeedMicroEventModel? FloatingSeedMicroEventModel { get; set; }
    [Saved("IntervalTimer", SkipDefault = true)] public TimerBaseModel? IntervalTimerModel { get; set; }

    public void Clear() => (WeedMicroEventModel, FloatingSeedMicroEventModel, IntervalTimerModel) = (null, null, null);
}

/// <summary>One kind of surprise: ready, running or cooling down.</summary>
[SavedObject]
public abstract class MicroEventModel
{
    [Saved] public bool IsActive { get; set; }
    [Saved("CooldownTimer", SkipDefault = true)] public TimerBaseModel? CooldownTimerModel { get; set; }
}

public sealed class WeedMicroEventModel : MicroEventModel
{
    /// <summary>The weed of the running event.</summary>
    [Saved(SkipDefault = true)] public string? EntityID { get; set; }
}

public sealed class FloatingSeedMicroEventModel : MicroEventModel
{
    public event Action? OnSeedCollected;

    /// <summary>The drift is over, caught or not.</summary>
    public event Action? OnEventEnd;

    public ContextID ContextID { get; } = new("FloatingSeed");

    [Saved] public Vector2 CurrentPosition { get; set; }

    public void TriggerSeedCollected() => OnSeedCollected?.Invoke();

    public void OnFloatingSeedEventEnded() => OnEventEnd?.Invoke();
}
