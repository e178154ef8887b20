namespace Hubline;

/// <summary>A save object that the platform server stores.</summary>
public interface IServerGameData
{
    /// <summary>The saved game was wiped before loading.</summary>
    bool DataWipedPreload { get; set; }

    /// <param name="onError">Takes the message for a member that can't be read; the member is skipped. Without it reading fails.</param>
    void FromJsonOverwrite(string json, Action<string>? onError = null);
    string ToJson();
    void ResetState();
    void GenerateDefaultState();

    /// <summary>False when the last load failed.</summary>
    bool DataValid { get; }

    /// <summary>The object holds a fresh default state that no load has replaced.</summary>
    bool DataCleared { get; set; }
}
