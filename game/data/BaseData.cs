namespace Amberlea.Data;

/// <summary>A record of the design data: loaded once, shared by every reader, never changed.</summary>
public abstract record BaseData(ID ID);
