using System.Text.Json;
using Engine;

namespace Hubline;

public delegate void ProcessUserDelegate<TGameData, TPublicData>(ReturnedUserData<TGameData, TPublicData> reply)
    where TGameData : class, IServerGameData
    where TPublicData : class, IServerPublicData;

public delegate void ProcessRecoveredUsersDelegate<TPublicData>(RecoveredUserData<TPublicData> reply)
    where TPublicData : class, IServerPublicData;

/// <summary>The player's whole document: records of player and game, and the save itself.</summary>
[SavedObject]
public sealed class ReturnedUserData<TGameData, TPublicData> : ReturnedData
    where TGameData : class, IServerGameData
    where TPublicData : class, IServerPublicData
{
    [Saved("serverVersion")] public int serverVersion { get; set; }

    /// <summary>When the document was written, in Unix seconds.</summary>
    [Saved("time")] public uint time { get; set; }
    [Saved("user")] public User? user { get; set; } = new();
    [Saved("userGame")] public UserGame<TPublicData>? userGame { get; set; } = new();

    /// <summary>The save as text. Only the live save is ever filled from it.</summary>
    public string? userGameBucketsJson { get; set; }

    /// <summary>The live save, once it has been filled from this document.</summary>
    public TGameData? userGameBuckets { get; internal set; }

    /// <summary>The text of a loaded document as the server sent it.</summary>
    public string? rawResponseJson { get; internal set; }

    /// <summary>Hears of every member that can't be read and is therefore skipped.</summary>
    internal Action<string>? OnMemberError { get; init; }

    /// <summary>Takes over the answer to a save. Without a readable body nobody knows what the server has.</summary>
    internal void TakeSaved(HttpReply reply)
    {
        Take(reply);
        if (!IsSuccessStatusCode && (reply.IsSuccessStatusCode || reply.Body.Length == 0))
            errors.Add((int)Constants.errors.ERROR_DESERIALISING_ON_RESUME);
    }

    protected override void Read(string body)
    {
        rawResponseJson = body;
        Json.Fill(this, body, new() { OnError = OnMemberError });
        using var document = Parse(body);
        if (errors.Count == 0 && userGame is not { id: > 0 })
            throw new InvalidJsonException("The answer names no game.");

        userGameBucketsJson = document.RootElement.TryGetProperty("userGameBucket", out var bucket)
            && bucket.ValueKind is JsonValueKind.Object && bucket.GetPropertyCount() > 0
            ? bucket.GetRawText()
            : null;
    }

    private static JsonDocument Parse(string body)
    {
        try
        {
            return JsonDocument.Parse(body, new() { MaxDepth = 512 });
        }
        catch (JsonException exception)
        {
            throw new InvalidJsonException(exception.Message, exception);
        }
    }
}

/// <summary>The players who have played on a device.</summary>
[SavedObject]
public sealed class RecoveredUserData<TPublicData> : ReturnedData
    where TPublicData : class, IServerPublicData
{
    [Saved("users")] public List<UserData<TPublicData>> users { get; set; } = [];

    public RecoveredUserData<IServerPublicData> AsGeneric() => new()
    {
        errors = errors,
        StatusCode = StatusCode,
        IsSuccessStatusCode = IsSuccessStatusCode,
        users = [.. users.Select(u => u.AsGeneric())],
    };
}
