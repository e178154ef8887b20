/*
 * Loads and saves a player's progress, and builds the JSON documents that describe player and
 * game. Load and Save both end in Document, which joins User and Game with, for Load, the stored
 * buckets. Save accepts a body only if its game id and sequence number fit the games row, then
 * updates that row and the number of the calling device. Load compares the buckets with their
 * checksum and lowers the number if they differ. User also serves Accounts.
 */
using System.Text.Json;
using Newtonsoft.Json.Linq;
using static Hubline.Constants.errors;
using Formatting = Newtonsoft.Json.Formatting;

namespace Amberlea.Server;

/// <summary>Each player's records and save. A save must carry a higher number than the last one.</summary>
internal static class Documents
{
    /// <summary>Friends get it with their lists, so it must stay small.</summary>
    private const int MOST_PUBLIC = 4096;

    public static object Load(Call call)
    {
        // Single throws unless the player has exactly one row in games.
        var (buckets, checksum) = call.Data.List(
            $"SELECT buckets, checksum FROM games WHERE player = {call.Player}", row => (row[0] as string, row[1] as string)).Single();

        // A disk that forgets a bit changes an amount or a name. The same save on a device then counts as the newer one.
        if (buckets is not null && checksum is not null && checksum != Secrets.Hash(buckets))
        {
            // With the number lowered from 8 to 7, a device that holds save 8 can send it again
            // and pass the check in Save. The checksum is renewed too, or each further load would
            // lower the number again.
            call.Data.Run(
                $"UPDATE games SET save_seq = max(save_seq - 1, 0), checksum = {Secrets.Hash(buckets)} WHERE player = {call.Player}");
        }

        return Document(call, buckets);
    }

    public static object Save(Call call)
    {
        // The parser's usual limit is 64 levels, and saves may nest deeper. Beyond 512 it throws,
        // which becomes a refusal.
        using var body = JsonDocument.Parse(call.Body, new() { MaxDepth = 512 });
        if (body.RootElement.ValueKind is not JsonValueKind.Object)
            throw new RefusedException(ERROR_PARAMS_INCORRECT);
        // Lets a test ask for any refusal by its number; otherwise the member is ignored.
        if (call.Options.IsUnderTest && Member(body.RootElement, "force_error") is { } wish)
            throw new RefusedException((Hubline.Constants.errors)wish.GetInt32());

        if (!uint.TryParse(call.Headers["save-seq"], out var sequence)
            || Member(body.RootElement, "userGame") is not { ValueKind: JsonValueKind.Object } game)
            throw new RefusedException(ERROR_PARAMS_INCORRECT);
        // Compares the raw JSON text, so for game 12 the number 12 fits, but "12" in quotes or a
        // missing id doesn't.
        if (Member(game, "id")?.GetRawText() != $"{call.Data.Value<long>($"SELECT id FROM games WHERE player = {call.Player}")}")
            throw new RefusedException(ERROR_UPDATING_USER);
        // Numbers may skip but not repeat: after 7, both 8 and 20 are accepted, 7 is not.
        if (sequence <= call.Data.Value<long>($"SELECT save_seq FROM games WHERE player = {call.Player}"))
            throw new RefusedException(ERROR_INCORRECT_SEQUENCE);

        // Null when the body brings no buckets. The coalesce calls below then keep the old buckets
        // and their checksum, which must change together.
        var buckets = Buckets(body.RootElement);
        // Unlike the public part and the buckets, this isn't kept when missing: anything but true
        // is stored as false.
        var consent = Member(game, "gdpr_acceptance") is { ValueKind: JsonValueKind.True };
        call.Data.Run(
            $"""
             UPDATE games SET updated_on = {call.Now}, save_seq = {sequence}, gdpr_acceptance = {consent},
                 public = coalesce({Object(game, "public")?.GetRawText().AtMost(MOST_PUBLIC)}, public), buckets = coalesce({buckets}, buckets),
                 checksum = coalesce({(buckets is null ? null : Secrets.Hash(buckets))}, checksum)
             WHERE player = {call.Player}
             """);
        // Game reports this number as seq_here, so a device can see whether the latest save was
        // its own.
        call.Data.Run($"UPDATE devices SET save_seq = {sequence} WHERE player = {call.Player} AND id = {call.Device}");
        // The sender has the buckets already, so they aren't sent back.
        return Document(call, null);
    }

    /// <summary>
    /// The id is written as a string here, while Game writes its own as a number.
    /// </summary>
    public static JObject User(Call call) => call.Data.List(
        $"SELECT created_on, updated_on, username, email, display_picture, maintenance FROM players WHERE id = {call.Player}",
        row => new JObject
        {
            ["created_on"] = row.GetInt64(0),
            ["email"] = row[3] as string,
            ["emailVerified"] = false,
            ["id"] = $"{call.Player}",
            ["maintenance"] = row.GetBoolean(5),
            ["updated_on"] = row.GetInt64(1),
            ["username"] = row[2] as string,
            ["display_picture"] = row[4] as string,
        }).Single();

    /// <summary>
    /// Public data that isn't valid JSON is read as null, since raw text would spoil the whole
    /// document. A device without a row counts as having saved number 0.
    /// </summary>
    public static JObject Game(Call call) => call.Data.List(
        $"""
         SELECT id, created_on, updated_on, maintenance, reset, gdpr_acceptance, save_seq,
             CASE WHEN json_valid(public) THEN public END,
             coalesce((SELECT save_seq FROM devices WHERE devices.player = games.player AND devices.id = {call.Device}), 0)
         FROM games WHERE player = {call.Player}
         """,
        row => new JObject
        {
            ["created_on"] = row.GetInt64(1),
            ["id"] = row.GetInt64(0),
            ["maintenance"] = row.GetBoolean(3),
            ["public"] = new JRaw(row[7] as string ?? "null"),
            ["reset"] = row.GetBoolean(4),
            ["updated_on"] = row.GetInt64(2),
            ["gdpr_acceptance"] = row.GetBoolean(5),
            ["save_seq"] = row.GetInt64(6),
            ["seq_here"] = row.GetInt64(8),
        }).Single();

    private static string Document(Call call, string? buckets)
    {
        var document = new JObject
        {
            ["serverVersion"] = Settings.Version(call.Data),
            ["errors"] = new JArray(),
            ["time"] = call.Now,
            ["user"] = User(call),
            ["userGame"] = Game(call),
        };
        // Left out altogether when null, so a player without a save gets no such member.
        if (buckets is not null)
            document["userGameBucket"] = new JRaw(buckets);
        return document.ToString(Formatting.None);
    }

    /// <summary>A save without anything in it would wipe the player's progress.</summary>
    private static string? Buckets(JsonElement body) =>
        Object(body, "userGameBucket") is not { } buckets ? null
        : buckets.GetPropertyCount() > 0 ? buckets.GetRawText()
        : throw new RefusedException(ERROR_SAVE_DATA_EMPTY);

    /// <summary>
    /// A member of another kind, such as null or a list, counts as missing. Buckets thus refuses an
    /// empty object but takes null as no buckets.
    /// </summary>
    private static JsonElement? Object(JsonElement parent, string name) =>
        Member(parent, name) is { ValueKind: JsonValueKind.Object } value ? value : null;

    /// <summary>
    /// Gives null just for an absent member; one that is there with the JSON value null comes back
    /// as an element of kind Null.
    /// </summary>
    private static JsonElement? Member(JsonElement parent, string name)
    {
        try
        {
            return parent.TryGetProperty(name, out var member) ? member : null;
        }
        catch (InvalidOperationException)
        {
            // Another member's name holds half a surrogate pair, which can't be compared with anything.
            throw new RefusedException(ERROR_PARAMS_INCORRECT);
        }
    }
}
