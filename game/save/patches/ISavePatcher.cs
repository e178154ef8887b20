using Hubline;

namespace Amberlea.Save;

/// <summary>One step that brings saves of an older form up to a newer one.</summary>
public interface ISavePatcher<in TGameData>
{
    /// <summary>The form that a save has after this step.</summary>
    int Version { get; }

    /// <summary>What the player is told about it, if anything.</summary>
    string? MessageKey => null;

    void ApplyPatch(TGameData gameData);
}

/// <summary>For saves that can't be brought any further: the player begins anew. No other step runs beside it.</summary>
public abstract class SaveNuker : ISavePatcher<IServerGameData>
{
    public abstract int Version { get; }

    public void ApplyPatch(IServerGameData gameData)
    {
        gameData.ResetState();
        gameData.DataWipedPreload = true;
    }
}
