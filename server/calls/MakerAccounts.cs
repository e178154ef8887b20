using System.Net.Mail;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.RegularExpressions;
using Hubline;
using Microsoft.AspNetCore.WebUtilities;

namespace Amberlea.Server;

/// <summary>
/// Sign-in with an account at the maker: by a link that is mailed and confirmed on a page, or by password.
/// Either way the game exchanges what it gets for tokens.
/// </summary>
internal sealed partial class MakerAccounts(Database data, PlatformOptions options, ILogger<MakerAccounts> logger)
{
    private const string CONFIRM_PATH = "/oauth/confirm";
    private const string ORIGIN = "origin";
    private const int MIN_PASSWORD = 8;
    private const int MAX_PASSWORD = 256;
    private const int MAX_FORM_BYTES = 16 * 1024;

    private static readonly TimeSpan LINK_LIFETIME = TimeSpan.FromMinutes(15);
    private static readonly TimeSpan LINK_PAUSE = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan CODE_LIFETIME = TimeSpan.FromMinutes(5);
    private static readonly TimeSpan ACCESS_LIFETIME = TimeSpan.FromHours(1);
    private static readonly TimeSpan REPLACED_LIFETIME = TimeSpan.FromDays(1);

    /// <summary>Whoever hasn't played for months finds her garden, and not the question who she is.</summary>
    private static readonly TimeSpan REFRESH_LIFETIME = TimeSpan.FromDays(366);

    private readonly SemaphoreSlim _passwords = new(1);
    private bool _hasLoggedStranger;

    private string RedirectUri => options.PublicAddress + "/oauth/done";

    private long Now => options.Clock.GetUtcNow().ToUnixTimeSeconds();

    /// <returns>The maker account of an access token that holds, or null.</returns>
    public static string? OwnerOf(Call call, string? accessToken) => OwnerOf(call.Data, call.Now, "access", accessToken);

    /// <summary>Where the server stood when its first player came. It may move, and a backup from before the first account must know it too.</summary>
    public static void KeepOrigin(Database data, PlatformOptions options) =>
        data.Run($"INSERT OR IGNORE INTO settings (name, value) VALUES ({ORIGIN}, {options.PublicAddress})");

    public static void EraseOwnerOf(Call call)
    {
        var email = call.Data.Value<string>(
            $"""
             SELECT email FROM makers JOIN accounts USING (id)
             WHERE player = {call.Player} AND type = {(int)Constants.AccountTypes.QUILLON_LOGIN}
             """);
        if (email is null)
            return;

        call.Data.Run($"DELETE FROM links WHERE email = {email}");
        call.Data.Run($"DELETE FROM makers WHERE email = {email}");
        call.Data.Run($"INSERT INTO settings (name, value) VALUES ({ErasuresLike(email)}, 1) ON CONFLICT DO UPDATE SET value = value + 1");
    }

    public void Map(WebApplication app)
    {
        data.InTransaction(RenewRandomIds);
        app.MapGet(Endpoints.QUILLON_LOGIN, (HttpRequest request) =>
            AsGame(request, () => SendLinkAsync(request.Query["player_id"].ToString(), Secrets.DeviceOf(request.Headers))));
        app.MapGet(Endpoints.QUILLON_LOGIN_GET_CODE, (HttpRequest request) =>
            AsGame(request, () => Answer(GetCode(request.Query["player_id"].ToString(), Secrets.DeviceOf(request.Headers)))));
        app.MapPost(Endpoints.QUILLON_LOGIN_GET_OAUTH_TOKEN, async (HttpRequest request) =>
        {
            var form = await ReadFormAsync(request);
            var isRenewal = form("grant_type") == "refresh_token";

            // A token that holds is enough. If the secret counted too, a wrong one would keep out everybody who has signed in.
            return isRenewal && data.InTransaction(() => OwnerOf(data, Now, "refresh", form("refresh_token"))) is not null
                ? await AnswerAsync()
                : await AsGame(request, AnswerAsync, isRenewal);

            async Task<IResult> AnswerAsync()
            {
                var hasPassword = form("grant_type") == "password"
                    && await IsPasswordAsync(form("username"), form("password"), request.HttpContext.RequestAborted);
                var reply = data.InTransaction(() => Exchange(form, hasPassword));
                return Json(reply, reply.error is null ? StatusCodes.Status200OK : StatusCodes.Status400BadRequest);
            }
        });
        app.MapGet(Endpoints.QUILLON_LOGIN_BIND, (HttpRequest request) =>
            data.InTransaction(() => OwnerOf(data, Now, "access", request.Headers.Authorization.ToString().Split(' ')[^1])) is { } owner
                ? Json(new QuillonBindData { account_id = owner, language = "en" })
                : Results.Unauthorized());
        app.MapGet(CONFIRM_PATH, (string token) => Page(data.InTransaction(() => EmailOf(token)) is { } email
            ? $"""
               <p>Somebody wants to sign in to the game as <b>{HtmlEncoder.Default.Encode(email)}</b>. Is it you?</p>
               <form method="post">
                 <input type="hidden" name="token" value="{HtmlEncoder.Default.Encode(token)}">
                 <p><label>A new password, if you want one:<br><input type="password" name="password" minlength="{MIN_PASSWORD}" autocomplete="new-password"></label></p>
                 <p><button>Yes, sign me in</button></p>
               </form>
               """
            : "<p>This link is no longer valid. Ask for a new one in the game.</p>"));
        app.MapPost(CONFIRM_PATH, async (HttpRequest request) =>
        {
            var form = await ReadFormAsync(request);
            var isConfirmed = await ConfirmAsync(form("token"), form("password"), request.HttpContext.RequestAborted);
            return Page(
                isConfirmed ? "<p>Done. Go back to the game.</p>" : "<p>This link is no longer valid, or the password is too short.</p>");
        });
    }

    /// <summary>An address as everybody writes it: without a name, quotes or comments, which would make endless new ones of it.</summary>
    [GeneratedRegex(
        @"^[\w!#$%&'*+/=?^`{|}~-]+(\.[\w!#$%&'*+/=?^`{|}~-]+)*@([a-z0-9-]+\.)+[a-z0-9-]+\z",
        RegexOptions.IgnoreCase | RegexOptions.ECMAScript)]
    private static partial Regex PlainAddress();

    /// <summary>Many providers pass over dots and whatever follows a plus sign: one person gets the mail to all such addresses.</summary>
    private static string MailboxOf(string email) => email.ToLowerInvariant().Split('@') is [var name, var host]
        ? $"{name.Split('+')[0].Replace(".", "", StringComparison.Ordinal)}@{host}"
        : email;

    [LoggerMessage(LogLevel.Warning, "A sign-in link can't be sent.")]
    private static partial void LogUnsent(ILogger logger, Exception exception);

    [LoggerMessage(LogLevel.Warning, "A sign-in was refused, since it came without this server's \"oauth-id\" and \"oauth-secret\". Further ones aren't logged.")]
    private static partial void LogStranger(ILogger logger);

    /// <summary>
    /// Counts erasures, after which a device that still holds the garden mustn't bring it back. One count serves a 4096th of all mail
    /// addresses: it doesn't tell who has left, and hardly ever gives a new ID to anybody else.
    /// </summary>
    private static string ErasuresLike(string email) => $"erasures {Secrets.Hash(email.ToLowerInvariant())[..3]}";

    private static string? OwnerOf(Database data, long now, string kind, string? token) => string.IsNullOrEmpty(token)
        ? null
        : data.Value<string>($"SELECT maker FROM grants WHERE token = {Secrets.Hash(token)} AND kind = {kind} AND expires_on > {now}");

    private static IResult Json(object reply, int status = StatusCodes.Status200OK) =>
        Results.Text(Engine.Json.Write(reply), "application/json", statusCode: status);

    private static Task<IResult> Answer(object reply) => Task.FromResult(Json(reply));

    private static IResult Page(string content) => Results.Text(
        $"<!doctype html><html lang=\"en\"><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\"><title>Sign in</title><body>{content}</body></html>",
        "text/html");

    private static QuillonLoginGetOAuthTokenData Refuse(string why) => new() { error = "invalid_request", error_description = why };

    /// <returns>Gives each field by its name, empty when the form has none.</returns>
    private async Task<Func<string, string>> ReadFormAsync(HttpRequest request)
    {
        var form = QueryHelpers.ParseQuery(await request.ReadBodyAsync(MAX_FORM_BYTES) ?? "");
        return name => form.TryGetValue(name, out var value) ? value.ToString() : "";
    }

    /// <summary>Lets only the game itself in.</summary>
    private async Task<IResult> AsGame(HttpRequest request, Func<Task<IResult>> answer, bool isRenewal = false)
    {
        // The game forgets an account whose renewal is refused, and lets its player choose another way in. So that happens only where
        // "I was here before" finds her garden: anywhere else she would lose it.
        const string NO_SIGN_IN = "You can't sign in on this server.";
        if (options.OAuthClientSecret.Length == 0
            && (!isRenewal || data.InTransaction(() => HasLinkedGuest(Secrets.DeviceOf(request.Headers)))))
            return Json(new { error = "unauthorized_client", error_description = NO_SIGN_IN, msg = NO_SIGN_IN });

        var expected = "Basic " + Convert.ToBase64String(Encoding.UTF8.GetBytes($"{options.OAuthClientId}:{options.OAuthClientSecret}"));
        var isGame = options.OAuthClientSecret.Length > 0
            && Secrets.Equal(Encoding.UTF8.GetBytes(request.Headers.Authorization.ToString()), Encoding.UTF8.GetBytes(expected));
        if (isGame)
            return await answer();

        // Only another server can have given the token, and the game keeps it for that one.
        if (options.IsGamesOwn && isRenewal)
            return Json(new EmptyData { errors = [(int)Constants.errors.ERROR_EXTERNAL_LOGIN_FAILED] });

        // Anybody can ask, as often as he likes.
        if (!Interlocked.Exchange(ref _hasLoggedStranger, true))
            LogStranger(logger);
        return Results.Unauthorized();
    }

    /// <summary>Whether recovery on the device offers a garden that has a maker account.</summary>
    private bool HasLinkedGuest(string? device) => data.Value<long>(
        $"""
         SELECT count(*) FROM devices JOIN accounts USING (player) JOIN accounts AS guests USING (player)
         WHERE devices.id = {device} AND devices.has_guest_id
         AND accounts.type = {(int)Constants.AccountTypes.QUILLON_LOGIN} AND guests.type = {(int)Constants.AccountTypes.GUEST}
         """) > 0;

    /// <summary>The link signs in only the device that asked for it.</summary>
    private async Task<IResult> SendLinkAsync(string email, string? device)
    {
        if (email.Length > 254 || !Ascii.IsValid(email) || !PlainAddress().IsMatch(email))
            return Json(new QuillonLoginData { player_id = email, error = "validation", msg = "Invalid e-mail address" });
        if (options.SendMail is null || device is null)
            return Json(new QuillonLoginData { client_id = options.OAuthClientId, player_id = email });

        var (token, mailbox, lately) = (Secrets.NewToken(), MailboxOf(email), Now - (long)LINK_PAUSE.TotalSeconds);
        var isNew = false;
        var isSent = data.InTransaction(() =>
        {
            // Addresses that nobody confirmed aren't ours to keep. One from the future was sent while the clock was wrong.
            data.Run($"DELETE FROM links WHERE sent_on <= {Now - (long)LINK_LIFETIME.TotalSeconds} OR sent_on > {Now}");
            if (data.Value<long>($"SELECT count(*) FROM links WHERE mailbox = {mailbox} AND email <> {email} AND sent_on > {lately}") > 0)
                return false;

            isNew = data.Run(
                $"""
                 INSERT INTO links (email, mailbox, token, sent_on, device)
                 VALUES ({email}, {mailbox}, {Secrets.Hash(token)}, {Now}, {device})
                 ON CONFLICT (email) DO UPDATE SET token = excluded.token, sent_on = excluded.sent_on,
                     device = excluded.device, is_confirmed = 0
                 WHERE sent_on <= {lately}
                 """) > 0;

            // Two devices have asked within the pause. One mail can't tell its reader whose it is, so it signs in neither.
            return data.Run($"UPDATE links SET device = NULL WHERE email = {email} AND device IS NOT {device}") == 0;
        });
        if (isNew)
        {
            try
            {
                await options.SendMail(email, "Sign in to Amberlea", $"Open this link to sign in:\n{options.PublicAddress}{CONFIRM_PATH}?token={token}\n\nIf you didn't ask for it, do nothing.");
            }
            catch (Exception exception) when (exception is SmtpException or IOException or UnauthorizedAccessException)
            {
                LogUnsent(logger, exception);
                isSent = false;
                data.InTransaction(() => data.Run($"DELETE FROM links WHERE email = {email}"));
            }
        }

        return Json(new QuillonLoginData
        {
            client_id = options.OAuthClientId,
            player_id = email,
            email_sent = isSent,
            error = isSent ? null : "unsent",
            msg = isSent ? null : "We could not send you a letter. Please try again in a minute.",
        });
    }

    /// <summary>The page isn't opened by the game, and mail programs look at links by themselves: only the button confirms.</summary>
    private async Task<bool> ConfirmAsync(string token, string password, CancellationToken end)
    {
        if (password.Length is > 0 and < MIN_PASSWORD or > MAX_PASSWORD || data.InTransaction(() => EmailOf(token)) is null)
            return false;

        var hash = password.Length > 0 ? await OneByOneAsync(() => Secrets.HashPassword(password), end) : null;
        return data.InTransaction(() => Confirm(token, hash));
    }

    private bool Confirm(string token, string? password)
    {
        if (EmailOf(token) is not { } email)
            return false;

        data.Run($"INSERT OR IGNORE INTO makers (id, email) VALUES ({NewId(email)}, {email})");
        if (password is not null)
        {
            data.Run($"UPDATE makers SET password = {password}, failures = 0, blocked_until = 0 WHERE email = {email}");
            data.Run($"DELETE FROM grants WHERE maker = (SELECT id FROM makers WHERE email = {email})");
        }

        data.Run($"UPDATE links SET is_confirmed = 1 WHERE email = {email}");
        return true;
    }

    /// <summary>
    /// By this ID her devices know whose garden they hold. A server that has forgotten her, since it went back to a backup or lost its
    /// database, makes the same one again. Another server makes another one, as she may have another garden there.
    /// </summary>
    private string NewId(string email)
    {
        KeepOrigin(data, options);
        var origin = data.Value<string>($"SELECT value FROM settings WHERE name = {ORIGIN}");
        var erasures = data.Value<long>($"SELECT value FROM settings WHERE name = {ErasuresLike(email)}");
        return Secrets.Hash($"{origin} {email.ToLowerInvariant()} {erasures}");
    }

    /// <summary>Older versions gave random IDs, which no server that has forgotten them could make again.</summary>
    /// <returns>How many there were.</returns>
    private int RenewRandomIds()
    {
        const int RANDOM_LENGTH = 36;
        data.Run($"PRAGMA defer_foreign_keys = ON");
        var makers = data.List(
            $"SELECT id, email FROM makers WHERE length(id) = {RANDOM_LENGTH}", row => (Id: row.GetString(0), Email: row.GetString(1)));
        foreach (var (id, email) in makers)
        {
            var next = NewId(email);

            // They also let in two addresses that differ only for a computer: the second keeps its ID.
            if (data.Run($"UPDATE OR IGNORE makers SET id = {next} WHERE id = {id}") == 0)
                continue;

            data.Run($"UPDATE grants SET maker = {next} WHERE maker = {id}");
            data.Run($"UPDATE accounts SET id = {next} WHERE type = {(int)Constants.AccountTypes.QUILLON_LOGIN} AND id = {id}");
        }

        return makers.Count;
    }

    private string? EmailOf(string token) =>
        data.Value<string>($"SELECT email FROM links WHERE token = {Secrets.Hash(token)} AND is_confirmed = 0 AND sent_on > {Now - (long)LINK_LIFETIME.TotalSeconds}");

    /// <summary>The same link may give several codes, since an answer can get lost; the first that is used ends it.</summary>
    private QuillonLoginGetCodeData GetCode(string email, string? device) => data.InTransaction(() =>
    {
        var reply = new QuillonLoginGetCodeData { client_id = options.OAuthClientId, player_id = email };
        var maker = data.Value<string>(
            $"""
             SELECT makers.id FROM links JOIN makers ON makers.email = links.email
             WHERE links.email = {email} AND device = {device} AND is_confirmed = 1 AND sent_on > {Now - (long)LINK_LIFETIME.TotalSeconds}
             """);
        if (maker is not null)
            (reply.code, reply.redirect_uri) = (Grant("code", maker, CODE_LIFETIME), RedirectUri);
        return reply;
    });

    private QuillonLoginGetOAuthTokenData Exchange(Func<string, string> field, bool hasPassword)
    {
        data.Run($"DELETE FROM grants WHERE expires_on <= {Now}");
        switch (field("grant_type"))
        {
            case "authorization_code":
                if (field("redirect_uri") != RedirectUri || OwnerOf(data, Now, "code", field("code")) is not { } confirmed)
                    return Refuse("Invalid code");

                data.Run($"DELETE FROM grants WHERE maker = {confirmed} AND kind = {"code"}");
                data.Run($"DELETE FROM links WHERE email = (SELECT email FROM makers WHERE id = {confirmed})");
                return Tokens(confirmed);

            case "refresh_token":
                if (OwnerOf(data, Now, "refresh", field("refresh_token")) is not { } known)
                    return Refuse("Invalid refresh token");

                // Not deleted: if the answer gets lost, the game has nothing else to ask with.
                data.Run($"UPDATE grants SET expires_on = min(expires_on, {Now + (long)REPLACED_LIFETIME.TotalSeconds}) WHERE token = {Secrets.Hash(field("refresh_token"))}");
                return Tokens(known);

            case "password":
                return OwnerOfPassword(field("username"), hasPassword) is { } owner
                    ? Tokens(owner)
                    : Refuse("Invalid e-mail address or password");

            default:
                return Refuse("Missing or unknown grant type");
        }
    }

    private async Task<bool> IsPasswordAsync(string email, string password, CancellationToken end)
    {
        var hash = data.InTransaction(() => data.Value<string>($"SELECT password FROM makers WHERE email = {email}"));
        return password.Length <= MAX_PASSWORD && await OneByOneAsync(() => Secrets.IsPassword(password, hash), end);
    }

    /// <summary>
    /// Hashing a password takes a core for a while, on purpose. So it never runs in a transaction, and many passwords at a time hold up
    /// nothing but each other.
    /// </summary>
    /// <param name="end">Whoever has hung up leaves the queue.</param>
    private async Task<T> OneByOneAsync<T>(Func<T> work, CancellationToken end)
    {
        await _passwords.WaitAsync(end);
        try
        {
            return work();
        }
        finally
        {
            _passwords.Release();
        }
    }

    private string? OwnerOfPassword(string email, bool hasPassword)
    {
        var maker = data.List(
            $"SELECT id, blocked_until FROM makers WHERE email = {email}",
            row => (Id: row.GetString(0), BlockedUntil: row.GetInt64(1))).FirstOrDefault();
        if (hasPassword && !Limits.IsBlocked(maker.BlockedUntil, Now))
        {
            data.Run($"UPDATE makers SET failures = 0 WHERE id = {maker.Id}");
            return maker.Id;
        }

        data.Run(
            $"""
             UPDATE makers SET failures = (failures + 1) % {Limits.MAX_GUESSES},
                 blocked_until = CASE WHEN failures + 1 = {Limits.MAX_GUESSES}
                     THEN {Now + (long)Limits.BLOCKED.TotalSeconds} ELSE blocked_until END
             WHERE id = {maker.Id}
             """);
        return null;
    }

    private QuillonLoginGetOAuthTokenData Tokens(string maker) => new()
    {
        access_token = Grant("access", maker, ACCESS_LIFETIME),
        token_type = "Bearer",
        refresh_token = Grant("refresh", maker, REFRESH_LIFETIME),
        expires_in = (int)ACCESS_LIFETIME.TotalSeconds,
    };

    private string Grant(string kind, string maker, TimeSpan lifetime)
    {
        var token = Secrets.NewToken();
        data.Run($"INSERT INTO grants (token, kind, maker, expires_on) VALUES ({Secrets.Hash(token)}, {kind}, {maker}, {Now + (long)lifetime.TotalSeconds})");
        return token;
    }
}
