/*
 * Answers calls about news, shared counters, the newsletter and error reports. The four classes
 * don't call each other; each works on its own table through call.Data. Counters.Increment raises
 * a counter or begins it, then reads it back through One, which also serves Check for a single
 * key. Reports.Add stores a report and clears out old ones in the same call.
 */
using System.Net.Mail;
using System.Text.Json;
using Engine;
using Hubline;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using static Hubline.Constants.errors;

namespace Amberlea.Server;

internal static class News
{
    /// <summary>
    /// The stored text goes into the answer as it is, so each row must hold valid JSON, or the
    /// whole answer becomes unreadable.
    /// </summary>
    public static object List(Call call) => new JObject
    {
        ["errors"] = new JArray(),
        ["newsItems"] = new JArray(call.Data.List($"SELECT data FROM news ORDER BY id DESC", row => new JRaw(row.GetString(0)))),
    }.ToString(Formatting.None);
}

/// <summary>Numbers that all players raise together.</summary>
internal static class Counters
{
    /// <summary>So many can one player begin.</summary>
    private const int MOST_OF_ONE = 20;

    /// <summary>
    /// With a key the answer is one counter, without one it is all of them by name. Names must be
    /// distinct, since ToDictionary throws on a duplicate.
    /// </summary>
    public static object Check(Call call) => call.Read<Step>().counter_key is { } key ? One(call, key) : new PublicCountersListData
    {
        success = true,
        counters = call.Data.List($"SELECT name, value, created_on, id FROM counters", Read).ToDictionary(c => c.counter_key!),
    };

    /// <summary>
    /// Tries an update first and inserts only if no row matched. The sum is clamped because Read
    /// fetches an int: a counter at 2147483647 raised by 5 stays where it is.
    /// </summary>
    public static object Increment(Call call)
    {
        var step = call.Read<Step>();
        // Null and empty keys are refused here, longer ones than 64 characters by AtMost.
        if (step.counter_key.AtMost(64) is not { Length: > 0 } key)
            throw new RefusedException(ERROR_PARAMS_INCORRECT);

        // An insertion that finds the counter there already would use up a number.
        var known = call.Data.Run(
            $"UPDATE counters SET value = max({int.MinValue}, min({int.MaxValue}, value + {step.increment})) WHERE name = {key}");
        if (known > 0)
            return One(call, key);

        // The limit concerns beginning a counter, not raising one. With 20 begun, a player can't
        // begin another but can still raise those that exist.
        if (call.Data.Value<long>($"SELECT count(*) FROM counters WHERE player = {call.Player}") >= MOST_OF_ONE)
            throw new RefusedException(ERROR_PARAMS_INCORRECT);

        call.Data.Run(
            $"INSERT INTO counters (name, value, created_on, player) VALUES ({key}, {step.increment}, {call.Now}, {call.Player})");
        return One(call, key);
    }

    /// <summary>
    /// For an unknown key the answer is a counter with nothing but its key set, not a refusal.
    /// </summary>
    private static string One(Call call, string key)
    {
        var counter = call.Data.List(
            $"SELECT name, value, created_on, id FROM counters WHERE name = {key}",
            Read).FirstOrDefault(new PublicCounter { counter_key = key });
        // A finished string is passed on unchanged by GameCalls.Answer, so this must be complete
        // JSON.
        return $"{{\"errors\":[],\"counter\":{Json.Write(counter)}}}";
    }

    /// <summary>
    /// Columns are taken by position: every query that uses this must select name, value,
    /// created_on and id in that order.
    /// </summary>
    private static PublicCounter Read(System.Data.IDataRecord row) => new()
    {
        counter_key = row.GetString(0),
        counter_value = row.GetInt32(1),
        created_on = row.GetInt64(2),
        id = row.GetInt32(3),
    };

    private sealed record Step(string? counter_key, int increment);
}

internal static class Newsletter
{
    public static object Subscribe(Call call)
    {
        var subscription = call.Read<Subscription>();
        // A missing or malformed address is answered with a message rather than an error code.
        if (!MailAddress.TryCreate(subscription.email.AtMost(254), out var address))
            return new SubscriptionData { message = "Invalid e-mail address" };

        // What is stored is the bare address, without a display name that the parser may have
        // accepted before it.
        call.Data.Run(
            $"""
             INSERT OR REPLACE INTO subscribers (email, list, language, player)
             VALUES ({address.Address}, {subscription.list_id}, {subscription.lang.AtMost(16)}, {call.Player})
             """);
        return new SubscriptionData { success = true, message = "" };
    }

    private sealed record Subscription(string? email, string? lang, int list_id);
}

/// <summary>What went wrong in players' games. Only the newest reports are kept.</summary>
internal static class Reports
{
    private const int KEPT = 1000;
    private const int KEPT_BYTES = 16 * 1024 * 1024;

    public static object Add(Call call)
    {
        // Parsed just to make sure that it is an object; the body is stored as it came. Malformed
        // JSON throws, and GameCalls.Answer turns that into a refusal.
        using (var report = JsonDocument.Parse(call.Body))
        {
            if (report.RootElement.ValueKind is not JsonValueKind.Object)
                throw new RefusedException(ERROR_PARAMS_INCORRECT);
        }

        // Reports may come from somebody who isn't logged in. Player 0 is stored as null, for
        // there is no such player.
        var id = call.Data.Insert(
            $"INSERT INTO reports (player, data, created_on) VALUES ({(call.Player == 0 ? null : call.Player)}, {call.Body}, {call.Now})");
        // After report 5000, those up to 4000 go. Sizes are then added up from the newest
        // backwards, and the report that takes the sum beyond KEPT_BYTES goes with all older ones.
        call.Data.Run(
            $"""
             DELETE FROM reports WHERE id <= {id - KEPT} OR id IN (
                 SELECT id FROM (SELECT id, sum(octet_length(data)) OVER (ORDER BY id DESC) AS bytes FROM reports)
                 WHERE bytes > {KEPT_BYTES})
             """);
        return new EmptyData();
    }
}
