using Amberlea.TimeManagement;
using Engine;

namespace Amberlea.Preproduction.Serialization;

/// <summary>A date that is stored as whole seconds since 1970.</summary>
[SavedObject]
public struct SerializableDateTime(DateTime dateTime) : IJsonCallbacks
{
    [Saved("unixTimestamp")] private long _unixTimestamp;

    public DateTime DateTime = dateTime;

    void IJsonCallbacks.BeforeWrite() => _unixTimestamp = DateTime.ToUnixTimestamp();
    void IJsonCallbacks.AfterRead() => DateTime = _unixTimestamp.ToDateTime();
}

/// <summary>A duration that is stored as whole seconds.</summary>
[SavedObject]
public struct SerializableTimeSpan(TimeSpan timeSpan) : IJsonCallbacks
{
    [Saved("ts")] private long _seconds;

    public TimeSpan TimeSpan = timeSpan;

    void IJsonCallbacks.BeforeWrite() => _seconds = (long)Math.Round(TimeSpan.TotalSeconds);
    void IJsonCallbacks.AfterRead() => TimeSpan = TimeSpan.FromSeconds(_seconds);
}
