namespace Amberlea.Server;

/// <summary>How one platform server runs.</summary>
public sealed record PlatformOptions
{
    /// <summary>Where everything is kept: the database, and downloadable content under "content/VERSION/".</summary>
    public required string DataFolder { get; init; }

    /// <summary>
    /// The game's own server, which serves nobody but its player and which nobody looks after. It copies its database at each start, and
    /// goes back to that copy when it is damaged.
    /// </summary>
    public bool IsGamesOwn { get; init; }

    /// <summary>First segment of every path of the game's calls.</summary>
    public string ApiName { get; init; } = "amberlea";

    /// <summary>Where players reach this server; links in mails and the content's address begin with it.</summary>
    public string PublicAddress { get; init; } = "http://platform.localhost";

    /// <summary>The game's identity at the maker-account service. Without a secret nobody signs in there.</summary>
    public string OAuthClientId { get; init; } = "";
    public string OAuthClientSecret { get; init; } = "";

    /// <summary>Opens the calls below "/admin/" to whoever sends it in the header "X-Admin-Key". Without one there are none.</summary>
    public string? AdminKey { get; init; }

    /// <summary>Settings, news, coupons and mails to publish at the start, see <see cref="Publication"/>.</summary>
    public string? PublicationFile { get; init; }

    /// <summary>Sends the mails with sign-in links. Without it there are no links.</summary>
    public SendMail? SendMail { get; init; }

    /// <summary>For what the keeper sends.</summary>
    public int MaxBodyBytes { get; init; } = 4 * 1024 * 1024;

    /// <summary>For a save or a report. A late game's save has some 80 KB.</summary>
    public int MaxPlayerBytes { get; init; } = 1024 * 1024;

    /// <summary>
    /// Keeps every request in <see cref="RequestLog"/>, secrets included, and lets <see cref="ServerFaults"/> and the game's own wishes
    /// spoil answers. For tests only.
    /// </summary>
    public bool IsUnderTest { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;
}

public delegate Task SendMail(string address, string subject, string text);
