/*
 * Keeps friendships and the codes that make them. A friendship is two rows, one in each direction:
 * Link inserts both, Remove deletes both, and List needs to read just the caller's side. Code
 * hands out the caller's current code or makes a new one, and Link spends one use of the code's
 * owner for each friend made. Mailbox also reads these rows to decide who may write to whom.
 */
using System.Security.Cryptography;
using Hubline;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using static Hubline.Constants.errors;

namespace Amberlea.Server;

/// <summary>Friendships, made by handing over a code.</summary>
internal static class Friends
{
    private const int MAX_FRIENDS = 50;
    private const int CODE_LENGTH = 10;
    private const int CODE_USES = 20;
    /// <summary>
    /// Without I, O, 0 and 1, which are easily mistaken for each other. The letters are capitals,
    /// so Link raises what was typed before it looks.
    /// </summary>
    private const string CODE_LETTERS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

    private static readonly TimeSpan CODE_LIFETIME = TimeSpan.FromDays(7);

    /// <summary>
    /// The joins leave out a friend who has no game. A friend's public data goes in as raw JSON,
    /// with null where there is none.
    /// </summary>
    public static object List(Call call) => new JObject
    {
        ["errors"] = new JArray(),
        ["friends"] = new JArray(call.Data.List(
            $"""
             SELECT players.id, games.public, players.username, players.display_picture
             FROM friends JOIN players ON players.id = friends.friend JOIN games ON games.player = players.id WHERE friends.player = {call.Player}
             """,
            row => new JObject
            {
                ["id"] = $"{row.GetInt64(0)}",
                ["public"] = new JRaw(row[1] as string ?? "null"),
                ["display_name"] = row[2] as string,
                ["display_picture"] = row[3] as string,
            })),
    }.ToString(Formatting.None);

    public static object Code(Call call)
    {
        // A spent or expired code must go first, or it would stand in the way of the new one.
        call.Data.Run($"DELETE FROM friend_codes WHERE player = {call.Player} AND (expires_on <= {call.Now} OR uses >= {CODE_USES})");
        // If a usable code is left, the insertion is ignored and that code is answered again, with
        // its old end and count.
        call.Data.Run(
            $"""
             INSERT OR IGNORE INTO friend_codes (code, player, uses, expires_on)
             VALUES ({RandomNumberGenerator.GetString(CODE_LETTERS, CODE_LENGTH)}, {call.Player}, 0, {call.Now + (long)CODE_LIFETIME.TotalSeconds})
             """);
        return call.Data.List($"SELECT code, uses, expires_on FROM friend_codes WHERE player = {call.Player}", row => new FriendCodeData
        {
            code = row.GetString(0),
            num_uses = row.GetInt32(1),
            expires = DateTimeOffset.FromUnixTimeSeconds(row.GetInt64(2)).UtcDateTime,
        }).Single();
    }

    /// <summary>
    /// The codes are taken one after the other in one transaction: if the second is refused, the
    /// friendship made by the first is undone too.
    /// </summary>
    public static object Link(Call call)
    {
        foreach (var code in call.Read<Codes>().friend_codes ?? [])
        {
            // An unknown or expired code finds no row and yields the default (0, 0), hence the
            // test for friend 0. A used-up code is still found and gets an error of its own.
            var (friend, uses) = call.Data.List(
                $"SELECT player, uses FROM friend_codes WHERE code = {code?.ToUpperInvariant()} AND expires_on > {call.Now}",
                row => (row.GetInt64(0), row.GetInt32(1))).FirstOrDefault();
            if (friend == 0 || friend == call.Player)
                throw new RefusedException(ERROR_INVALID_FRIEND_CODE);
            if (uses >= CODE_USES)
                throw new RefusedException(ERROR_FRIEND_CODE_EXHAUSTED);
            // Counted anew for each code, so friends made earlier in this loop are included: with
            // 49 friends, the first of two codes works and the second is refused.
            if (CountOf(call.Player) >= MAX_FRIENDS || CountOf(friend) >= MAX_FRIENDS)
                throw new RefusedException(ERROR_FRIEND_LIMIT_EXCEEDED);
            // Zero rows mean that both directions were there already.
            if (call.Data.Run($"INSERT OR IGNORE INTO friends (player, friend) VALUES ({call.Player}, {friend}), ({friend}, {call.Player})") == 0)
                throw new RefusedException(ERROR_DUPLICATED_FRIEND);

            // Found by its owner, who has one code at a time.
            call.Data.Run($"UPDATE friend_codes SET uses = uses + 1 WHERE player = {friend}");
        }

        return new EmptyData();

        long CountOf(long player) => call.Data.Value<long>($"SELECT count(*) FROM friends WHERE player = {player}");
    }

    public static object Remove(Call call)
    {
        var friend = call.Read<Friend>().friend_user_id;

        // Whoever still has the code would be back at once.
        call.Data.Run($"DELETE FROM friend_codes WHERE player = {call.Player}");
        // Removing somebody who is no friend deletes nothing and still succeeds.
        call.Data.Run(
            $"DELETE FROM friends WHERE (player = {call.Player} AND friend = {friend}) OR (player = {friend} AND friend = {call.Player})");
        return new EmptyData();
    }

    private sealed record Codes(List<string?>? friend_codes);

    private sealed record Friend(long friend_user_id);
}
