/*
 * Names the paths of the server calls as compile-time strings. The slash in front divides them:
 * "hc/spend" has none and becomes "/API name/api/hc/spend", while "/oauth/login" already stands
 * from the root. A path must match the server's route, so changing one side alone breaks the call.
 */
namespace Hubline;

/// <summary>Where each call goes: below "/API name/api/" on the platform server, and from the root on the maker-account server.</summary>
public static class Endpoints
{
    public const string SETTINGS = "settings";
    public const string LOGIN = "loginNative";
    public const string USER = "user";
    public const string LOG = "log";
    public const string ADD_ACCOUNT = "account/add";
    /// <summary>
    /// The file of waiting calls, CacheFile.SPEND_HC, is named from "spendHC" and not from this
    /// path, so a new path here does not lose it.
    /// </summary>
    public const string SPEND_HC = "hc/spend";
    public const string ADD_HC = "hc/earn";
    public const string INIT_HC = "hc/initialise";
    /// <summary>
    /// Also the beginning of the two paths below, so compare whole strings, not prefixes.
    /// </summary>
    public const string CHECK_MAILBOX = "mailbox";
    public const string READ_MAIL = "mailbox/read";
    public const string CREATE_MAIL = "mailbox/create";
    public const string SUBSCRIBE = "subscribe";
    public const string SESSION = "session";
    public const string RECOVER_USER = "user/findByDeviceId";
    public const string NEWS = "news";
    public const string COUNTER_CHECK = "counter/value";
    public const string COUNTER_INCREMENT = "counter/increment";
    public const string COUPON_REDEEM = "coupon/redeem";
    public const string ERASE_DATA = "account/delete-personal-data";
    public const string GET_ACCOUNTS = "social";
    public const string SET_DISPLAY_DETAILS = "social/set-display-details";
    public const string FRIENDS_GET = "social/friends";
    public const string FRIENDS_LINK = "social/friends/link";
    public const string FRIEND_CODE = "social/code";
    public const string FRIEND_REMOVE = "social/remove-friend";
    public const string SUPPORT_TICKETS = "support/tickets";
    public const string SUPPORT_READ = "support/read";
    /// <summary>
    /// The version is part of the path and comes after "/API name/api/", as no slash stands in
    /// front.
    /// </summary>
    public const string GLOBAL_NEWS = "v2/game-info/global-news";

    public const string QUILLON_LOGIN = "/oauth/login";
    public const string QUILLON_LOGIN_GET_CODE = "/get-code";
    public const string QUILLON_LOGIN_GET_OAUTH_TOKEN = "/oauth/token";
    public const string QUILLON_LOGIN_BIND = "/profile";
}
