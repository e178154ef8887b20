using System.Text.Json;
using Newtonsoft.Json.Linq;
using static Hubline.Constants.errors;
using Formatting = Newtonsoft.Json.Formatting;

namespace Amberlea.Server;

/// <summary>Each player's records and save. A save must carry a higher number than the last one.</summary>
internal static class Documents
{
    public static object Load(Call call) =>
        Document(call, call.Data.Value<string>($"SELECT buckets FROM games WHERE player = {call.Player}"));

    public static object Save(Call call)
    {
        using var body = JsonDocument.Parse(call.Body, new() { MaxDepth = 512 });
        if (body.RootElement.ValueKind is not JsonValueKind.Object)
            throw new RefusedException(ERROR_PARAMS_INCORRECT);
        if (call.Options.IsUnderTest && body.RootElement.TryGetProperty("force_error", out var wish))
            throw new RefusedException((Hubline.Constants.errors)wish.GetInt32());

        if (!uint.TryParse(call.Headers["save-seq"], out var sequence) || !body.RootElement.TryGetProperty("userGame", out var game)
            || game.ValueKind is not JsonValueKind.Object)
            throw new RefusedException(ERROR_PARAMS_INCORRECT);
        if (!game.TryGetProperty("id", out var id)
            || id.GetRawText() != $"{call.Data.Value<long>($"SELECT id FROM games WHERE player = {call.Player}")}")
            throw new RefusedException(ERROR_UPDATING_USER);
        if (sequence <= call.Data.Value<long>($"SELECT save_seq FROM games WHERE player = {call.Player}"))
            throw new RefusedException(ERROR_INCORRECT_SEQUENCE);

        var consent = game.TryGetProperty("gdpr_acceptance", out var acceptance) && acceptance.ValueKind is JsonValueKind.True;
        call.Data.Run(
            $"""
             UPDATE games SET updated_on = {call.Now}, save_seq = {sequence}, gdpr_acceptance = {consent},
                 public = coalesce({Object(game, "public")}, public), buckets = coalesce({Buckets(body.RootElement)}, buckets)
             WHERE player = {call.Player}
             """);
        return Document(call, null);
    }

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

    public static JObject Game(Call call) => call.Data.List(
        $"SELECT id, created_on, updated_on, maintenance, reset, gdpr_acceptance, save_seq, public FROM games WHERE player = {call.Player}",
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
        if (buckets is not null)
            document["userGameBucket"] = new JRaw(buckets);
        return document.ToString(Formatting.None);
    }

    /// <summary>A save without anything in it would wipe the player's progress.</summary>
    private static string? Buckets(JsonElement body) =>
        Object(body, "userGameBucket") is not { } buckets ? null
        : body.GetProperty("userGameBucket").GetPropertyCount() > 0 ? buckets
        : throw new RefusedException(ERROR_SAVE_DATA_EMPTY);

    private static string? Object(JsonElement parent, string name) =>
        parent.TryGetProperty(name, out var value) && value.ValueKind is JsonValueKind.Object ? value.GetRawText() : null;
}
