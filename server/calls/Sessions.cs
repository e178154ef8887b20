using Engine;
using Hubline;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using static Hubline.Constants;
using static Hubline.Constants.errors;

namespace Amberlea.Server;

/// <summary>Who plays on which device. A player has one session; a login elsewhere takes it over.</summary>
internal static class Sessions
{
    private const int MIN_GUEST_ID = 20;
    private const int MOST_RECOVERED = 20;

    /// <summary>Counts from the last call. A machine may sleep for weeks while the game is open.</summary>
    private static readonly TimeSpan LIFETIME = TimeSpan.FromDays(366);

    public static object Login(Call call)
    {
        var login = call.Read<LoginRequest>();
        var device = call.Device;
        var type = (AccountTypes)login.socialType;
        var id = type switch
        {
            // A guest proves nothing but that it knows its id, so it must be one that can't be guessed.
            AccountTypes.GUEST => login.userId is { Length: >= MIN_GUEST_ID and <= 64 } guest
                ? guest
                : throw new RefusedException(ERROR_INVALID_LOGIN_PARAMS),
            AccountTypes.QUILLON_LOGIN =>
                MakerAccounts.OwnerOf(call, login.access_token)
                    ?? throw new RefusedException(call.Options.IsGamesOwn ? ERROR_EXTERNAL_LOGIN_FAILED : ERROR_QUILLON_LOGIN_FAILED),
            _ => throw new RefusedException(ERROR_EXTERNAL_LOGIN_FAILED),
        };

        var player = call.Data.Value<long>($"SELECT player FROM accounts WHERE type = {(int)type} AND id = {id}");
        if (player == 0)
        {
            player = call.Data.Insert(
                $"INSERT INTO players (created_on, updated_on, username, email) VALUES ({call.Now}, {call.Now}, {login.name.AtMost(64)}, {login.email.AtMost(254)})");
            call.Data.Run($"INSERT INTO games (player, created_on, updated_on) VALUES ({player}, {call.Now}, {call.Now})");
            call.Data.Run($"INSERT INTO accounts (type, id, player) VALUES ({(int)type}, {id}, {player})");
        }

        call.Data.Run(
            $"""
             INSERT INTO devices (id, player, has_guest_id) VALUES ({device}, {player}, {type is AccountTypes.GUEST})
             ON CONFLICT DO UPDATE SET has_guest_id = has_guest_id OR excluded.has_guest_id
             """);
        if (!call.Options.IsGamesOwn)
            MakerAccounts.KeepOrigin(call.Data, call.Options);

        var token = Secrets.NewToken();
        call.Data.Run($"DELETE FROM sessions WHERE expires_on < {call.Now} OR (player = {player} AND device = {device})");
        call.Data.Run($"UPDATE sessions SET is_replaced = 1 WHERE player = {player}");
        call.Data.Run(
            $"INSERT INTO sessions (token, player, device, expires_on) VALUES ({Secrets.Hash(token)}, {player}, {device}, {call.Now + (long)LIFETIME.TotalSeconds})");
        return new LoginData { userAccount = Accounts.Record(call with { Player = player }, (int)type, id), access_token = token };
    }

    /// <returns>The player whose token and device the call names; 0 when none is needed and none is there.</returns>
    public static long Authenticate(Call call, bool isNeeded)
    {
        var token = Secrets.Hash(call.Headers.Authorization.ToString().Split(' ')[^1]);
        var device = Secrets.DeviceOf(call.Headers);
        var session = call.Data.List(
            $"SELECT player, is_replaced FROM sessions WHERE token = {token} AND device = {device} AND expires_on > {call.Now}",
            row => (Player: row.GetInt64(0), IsReplaced: row.GetBoolean(1))).FirstOrDefault();
        if (session is { Player: > 0, IsReplaced: false })
        {
            call.Data.Run($"UPDATE sessions SET expires_on = {call.Now + (long)LIFETIME.TotalSeconds} WHERE token = {token}");
            return session.Player;
        }

        return !isNeeded ? 0 : throw new RefusedException(session.IsReplaced ? ERROR_SESSION_REGAINED : ERROR_RELOAD);
    }

    public static object Get(Call call) => new SessionData { time = (uint)call.Now, version = Settings.Version(call.Data) };

    /// <summary>
    /// The guests who have logged in as such on the device that asks, the last one first. Whoever has only signed in there with an account,
    /// as at a friend's, can do so again, and nobody else may open her garden. The game's own server has no others to keep out.
    /// </summary>
    public static object Recover(Call call)
    {
        var guests = call.Data.List(
            $"""
             SELECT accounts.id, accounts.player FROM accounts JOIN games USING (player)
             WHERE accounts.type = {(int)AccountTypes.GUEST} AND ({call.Options.IsGamesOwn}
                 OR player IN (SELECT player FROM devices WHERE id = {call.Device} AND has_guest_id))
             ORDER BY games.updated_on DESC LIMIT {MOST_RECOVERED}
             """,
            row => (Id: row.GetString(0), Player: row.GetInt64(1)));
        return new JObject
        {
            ["errors"] = new JArray(),
            ["users"] = new JArray(guests.Select(guest =>
            {
                var player = call with { Player = guest.Player };
                return new JObject
                {
                    ["userAccount"] = new JRaw(Json.Write(Accounts.Record(player, (int)AccountTypes.GUEST, guest.Id))),
                    ["user"] = Documents.User(player),
                    ["userGame"] = Documents.Game(player),
                };
            })),
        }.ToString(Formatting.None);
    }

    private sealed record LoginRequest(string? userId, int socialType, string? access_token, string? name, string? email);
}
