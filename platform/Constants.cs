/*
 * Names the numbers that the client shares with the platform server: error codes in replies and
 * kinds of account. There is no logic or state here, so what counts is the number behind each
 * name. Renumbering a member would make the server's number mean something else, so a new code
 * needs an unused number.
 */
namespace Hubline;

/// <summary>Codes and account types that the platform server and this client agree on.</summary>
public static class Constants
{
    /// <summary>The client goes online again only after more than this many whole seconds.</summary>
    public const int MIN_OFFLINE_TIME = 15;

    /// <summary>Error codes in replies. The client itself puts in 40 to 43, the server all others.</summary>
    public enum errors
    {
        ERROR_UNKNOWN = 0,
        ERROR_SESSION_REGAINED = 1,
        ERROR_OAUTH_TOKEN_CLIENT_ERROR = 2,
        ERROR_GAME_SETTINGS_NOT_FOUND = 3,
        ERROR_MAILIBOX_NOT_FOUND = 4,
        ERROR_MAILITEM_NOT_FOUND = 5,
        ERROR_USER_NOT_FOUND_IN_OUATH = 6,
        ERROR_SOCIAL_ACCOUNT_COULD_NOT_BE_REMOVED = 7,
        ERROR_MAILITEM_RECEPIENT_NOT_FOUND = 8,
        ERROR_SOCIAL_ACCOUNT_EXISTS = 9,
        ERROR_ACCOUNT_TYPE_NOT_SPECIFIED = 10,
        ERROR_OAUTH_CLIENT_NOT_FOUND = 11,
        ERROR_ACCOUNT_NOT_FOUND_TO_CLAIM = 12,
        /// <summary>
        /// 13 and 14 have no name, nor have 28, 35 and 39 further down. A cast from int lets such
        /// numbers through without an exception, so a switch over the codes needs a default case.
        /// </summary>
        ERROR_CREATING_NEW_USER_ACCOUNT = 15,
        ERROR_PARAMS_INCORRECT = 16,
        ERROR_UPDATING_SESSION = 17,
        ERROR_UPDATING_USER = 18,
        ERROR_CREATING_LOG = 19,
        ERROR_CREATING_MAILITEM = 20,
        ERROR_UPDATING_FRIENDS = 21,
        ERROR_CURRENCY_NOT_FOUND = 22,
        ERROR_GAME_IN_MAINTENANCE = 23,
        ERROR_USER_MAINTENANCE = 24,
        ERROR_RELOAD = 25,
        ERROR_SAVING_CERT = 26,
        ERROR_LOADING_CERT = 27,
        ERROR_INCORRECT_SEQUENCE = 29,
        ERROR_USERGAME_MAINTENANCE = 30,
        ERROR_LOGGING_API_CALL = 31,
        ERROR_SAVE_DATA_EMPTY = 32,
        ERROR_FACEBOOK_LOGIN_FAILED = 33,
        ERROR_MIGRATION_FAILED = 34,
        ERROR_SOCIAL_ACCOUNT_EXISTS_UNMOVABLE = 36,
        ERROR_INVALID_COUPON = 37,
        ERROR_AUTH_DATA_UPDATE_REQUIRED = 38,
        ERROR_DESERIALISING_ON_RESUME = 40,
        OFFLINE_OK = 41,
        OFFLINE_ERROR = 42,
        OFFLINE_NOPE = 43,
        /// <summary>
        /// The server's numbers go on here after the client's 40 to 43, so a code added for the
        /// client can't just continue from 43.
        /// </summary>
        ERROR_EXTERNAL_LOGIN_FAILED = 44,
        ERROR_FRIEND_LIMIT_EXCEEDED = 45,
        ERROR_DUPLICATED_FRIEND = 46,
        ERROR_INVALID_FRIEND_CODE = 47,
        ERROR_FRIEND_CODE_EXHAUSTED = 48,
        /// <summary>
        /// Another number than ERROR_INVALID_COUPON, which is 37, so a check for one does not catch
        /// the other.
        /// </summary>
        ERROR_COUPON_INVALID = 49,
        ERROR_COUPON_EXPIRED = 50,
        ERROR_COUPON_EXHAUSTED = 51,
        ERROR_INVALID_LOGIN_PARAMS = 52,
        ERROR_QUILLON_LOGIN_FAILED = 53,
        ERROR_DUPLICATE_SOCIAL_ACCOUNT_TYPE = 54,
    }

    /// <summary>Who vouches for an account.</summary>
    public enum AccountTypes
    {
        /// <summary>
        /// Numbering starts at 1, so an unset value, 0, matches no account type, while an unset
        /// error code reads as ERROR_UNKNOWN.
        /// </summary>
        PARTNER = 1,
        FACEBOOK = 2,
        GOOGLE_PLAY = 3,
        GAME_CENTER = 4,
        LCD = 5,
        GUEST = 6,
        AMAZON = 7,
        TWITTER = 8,
        APPLE = 9,
        QUILLON_LOGIN = 10,
    }
}
