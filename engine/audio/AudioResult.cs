namespace Engine;

/// <summary>What became of a request to the sound. None of these is worth stopping a game for.</summary>
public enum AudioResult
{
    Ok,

    /// <summary>The bank has no event, bus or parameter of this name.</summary>
    NotFound,

    /// <summary>The sound has ended and was released, or never existed.</summary>
    InvalidInstance,
}

public static class AudioResultExtensions
{
    public static string Message(this AudioResult result) => result switch
    {
        AudioResult.Ok => "No error.",
        AudioResult.NotFound => "The sound bank has nothing of this name.",
        AudioResult.InvalidInstance => "The sound is gone.",
    };
}
