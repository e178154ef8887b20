namespace Hubline;

/// <summary>How this game reaches the platform server: addresses, API name, sign-in client, links and switches.</summary>
public sealed class ServerConstants
{
    /// <summary>First segment of every endpoint's path.</summary>
    public string APINAME { get; init; } = "";

    public string PRODUCTION_SERVER_URL { get; init; } = "http://platform.localhost";
    public string STAGING_SERVER_URL { get; init; } = "http://platform.localhost";
    public string GLOBAL_NEWS_SERVER_URL { get; init; } = "http://platform.localhost";

    /// <summary>
    /// The game's identity at the maker-account service. The secret belongs to the deployment: it is never in the source or in a log.
    /// </summary>
    public string OAUTH_CLIENT_ID { get; init; } = "";
    public string OAUTH_CLIENT_SECRET { get; init; } = "";

    public string PRIVACY_POLICY_LINK { get; init; } = "";
    public string FB_PAGE_URL { get; init; } = "";
    public string TIKTOK_PAGE_URL { get; init; } = "";
    public string INSTA_PAGE_URL { get; init; } = "";
    public string LINKTREE_URL { get; init; } = "";

    /// <summary>Lets login steps end with a forced result.</summary>
    public bool DEBUG_LOGIN { get; init; }

    /// <summary>Keeps a backup of the save on the device, in case the server's copy gets wiped.</summary>
    public bool CREATE_BACKUP_SAVES { get; init; }

    /// <summary>Takes the news of all our games instead of this game's own.</summary>
    public bool USE_GLOBAL_NEWS { get; init; }

    public string LOCAL_SAVE_FILE_NAME { get; init; } = "localSaveData.json";

    /// <summary>Reports messages of level error too, not only exceptions.</summary>
    public bool SendNonExceptionErrorsToServer { get; init; } = true;
    public bool SendErrorsInEditorToServer { get; init; } = true;

    /// <summary>Set before the restart that restores the backup; the next load of the save takes the backup and clears it.</summary>
    public bool FORCE_LOAD_LOCAL { get; set; }

    /// <summary>Above 0: every save asks the server to fail with this code.</summary>
    public int Force_Error_Code { get; set; } = -1;

    /// <summary>Messages of the members that could not be read from server documents.</summary>
    public Dictionary<string, bool> deserialisationErrors { get; } = [];
}
