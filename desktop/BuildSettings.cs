using Engine;

namespace Amberlea.Desktop;

/// <summary>What a build of the game is told by the file beside it, settings.json.</summary>
internal sealed class BuildSettings
{
    public string Version { get; init; } = "";

    public int Build { get; init; } = 1;

    /// <summary>Address of the platform server; empty for the game's own. The environment's AMBERLEA_SERVER goes first.</summary>
    public string Server { get; init; } = "";

    /// <summary>How the server knows the game when players sign in with a maker account. Without it they can't.</summary>
    public string OAuthClientId { get; init; } = "";

    public string OAuthClientSecret { get; init; } = "";

    /// <summary>Opens downloaded content; the same with which it was packed.</summary>
    public string ContentKey { get; init; } = "";

    public bool AllowOfflinePlay { get; init; }

    public bool EnableDeveloperFeatures { get; init; }

    /// <summary>Shows the developer button; only together with the developer features.</summary>
    public bool DebugMenu { get; init; }

    public string CommunityPage { get; init; } = "";

    public string FeedbackForm { get; init; } = "";

    public string PrivacyPolicy { get; init; } = "";

    public string TermsOfService { get; init; } = "";

    /// <param name="folder">Where the file stands.</param>
    public static BuildSettings Read(string folder)
    {
        var file = Path.Combine(folder, "settings.json");
        try
        {
            return Json.Read<BuildSettings>(File.ReadAllText(file), new() { RefuseUnknown = true, SkipNulls = true })
                ?? throw new JsonReadException("There is nothing in it.");
        }
        catch (Exception wrong) when (wrong is JsonReadException or IOException or UnauthorizedAccessException)
        {
            throw new UsageException($"{file} can't be read. {wrong.Message}");
        }
    }
}
