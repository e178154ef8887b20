namespace Gatewise.Managers;

/// <summary>Decides when the game is saved.</summary>
public interface IPersistenceManager
{
    event Action? OnSavingStarted;
    event Action? OnSavingStopped;

    /// <summary>A save is about to be written: whoever has something for it adds it now.</summary>
    event Action? OnPreSave;

    /// <summary>A save has ended; the argument says whether it was written.</summary>
    event Action<bool>? OnPostSave;

    /// <summary>The save looks as if it had been wiped, and its backup is being restored.</summary>
    event Action<string>? OnUnusualSaveErrorFound;

    bool IsSavingBlocked { get; }

    /// <summary>Saves as soon as it can be.</summary>
    void QueueSave(CancellationToken cancellationToken = default);

    /// <summary>Saves now.</summary>
    /// <returns>Whether the save was written.</returns>
    Task<bool> SaveGameAsync(CancellationToken cancellationToken = default);

    /// <summary>Saves now. When that fails, the player isn't asked to try again.</summary>
    /// <returns>Whether the server itself has the save.</returns>
    Task<bool> SaveOnServerAsync(CancellationToken cancellationToken = default);

    /// <summary>Saves from time to time, once the player is in the game.</summary>
    void StartSaveLoop();

    void StopSaveLoop();

    /// <summary>Nothing is saved until the same caller unblocks it again.</summary>
    void BlockSaving(object caller);

    void UnblockSaving(object caller);

    /// <returns>The number of the player's game; "0" without one.</returns>
    string GetUserID();
}
