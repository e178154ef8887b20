using Hubline;

namespace Amberlea.Save;

/// <summary>What the server and other players know of the player's game, and the form that her save has.</summary>
[SavedObject]
public sealed class MellixPublicData : IServerPublicData
{
    [Saved("level")] public int Level { get; set; }
    [Saved("saveVersion")] public int SaveVersion { get; set; } = AmberleaConstants.SCHEMA_VERSION;

    public uint GetLevel() => (uint)Level;

    public string GetName() => "";

    public long GetLastGameStartTime() => throw new NotSupportedException("This game doesn't tell when it was last played.");

    public T AsConcrete<T>() => (T)(object)this;
}
