using Quillon.Keystrand.Data;

namespace Amberlea.Core;

/// <summary>Opens the developer menu to a single player, through a save that we give her.</summary>
[SavedObject]
public sealed class DebugModel : IDataBucket
{
    [Saved("IsDevMenuEnabled")] public bool IsDevMenuEnabled { get; set; }

    public void Clear() => IsDevMenuEnabled = false;
}
