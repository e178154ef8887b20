namespace Engine;

/// <summary>
/// An asset that was asked for can't be had. Where nobody waits for it, that is an error in the log and no fault of the game.
/// </summary>
public class AssetNotLoadedException(string message) : InvalidOperationException(message);
