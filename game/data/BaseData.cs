using Amberlea.Items.ItemTypes;

namespace Amberlea.DataManagement.DataStoreSystem;

/// <summary>A record of the design data: loaded once, shared by every reader, never changed.</summary>
public abstract record BaseData(ID ID);
