namespace Amberlea.Events;

/// <summary>A timed event of the calendar.</summary>
public abstract record EventData(ID EventID)
{
    public DateTime StartTime { get; init; }
    public DateTime EndTime { get; init; }
    public ID? EventCharacterID { get; init; }

    /// <summary>Throws when the event could not be held as it stands.</summary>
    public virtual void Validate()
    {
        if (EndTime <= StartTime)
            throw new InvalidOperationException($"EventData {EventID} has EndTime before or at StartTime");
    }
}
