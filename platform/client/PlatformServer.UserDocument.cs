using System.Text;
using Engine;
using static Hubline.Constants.errors;

namespace Hubline;

/// <summary>The save names no game that the server knows.</summary>
public sealed class PlayerIDInvalidException(string message) : Exception(message);

/// <summary>This part: the player's document. Of the server's copy and the device's, the one with the higher save number counts.</summary>
public sealed partial class PlatformServer<TGameData, TPublicData>
{
    /// <summary>Loads the document and fills the live save from it. A failed answer fills nothing.</summary>
    public void GetUser(ProcessUserDelegate<TGameData, TPublicData> userDelegate)
    {
        if (UseOnlineMode() && !_loadLocalGameFirst)
            Answer(Protected(Endpoints.USER).PerformGet(), NewDocument(), reply => userDelegate(Choose(reply)));
        else
            GetUserOffline(userDelegate);
    }

    /// <summary>Saves the document: first on the device, then, when there is one, on the server. The number of the save rises.</summary>
    /// <exception cref="PlayerIDInvalidException">The game has no id yet.</exception>
    public void SaveUser(
        User? user,
        UserGame<TPublicData> userGame,
        string? userGameBucketsJson,
        ProcessUserDelegate<TGameData, TPublicData> userDelegate)
    {
        ArgumentNullException.ThrowIfNull(userGame);
        if (userGame.id == 0)
            throw new PlayerIDInvalidException("userGame id is 0");

        if (UseOnlineMode())
            SaveUserToServer(user, userGame, userGameBucketsJson, userDelegate);
        else if (!string.IsNullOrEmpty(userGameBucketsJson))
            SaveUserLocally(user, userGame, userGameBucketsJson, userDelegate);
    }

    /// <summary>Keeps a second copy on the device, for the day when the server's is wiped.</summary>
    public void SaveUserBackup(User? user, UserGame<TPublicData> userGame, string userGameBucketsJson)
    {
        Log.Info("[backup save] backup save created");
        _caches.WriteAsync(CacheFile.BACKUP_SAVE, LocalDocument(user, userGame, userGameBucketsJson)).Forget();
    }

    public bool HasBackup() => _caches.IsFilePresent(CacheFile.BACKUP_SAVE);

    public void RecoverUser(string _deviceId, ProcessRecoveredUsersDelegate<IServerPublicData> recoveredUsersDelegte)
    {
        if (!UseOnlineMode())
        {
            Log.Info("RECOVER USER OFFLINE");
            recoveredUsersDelegte(Offline(new RecoveredUserData<IServerPublicData>(), OFFLINE_NOPE));
            return;
        }

        Log.Info("RECOVER USER ONLINE");
        var request = To(Endpoints.RECOVER_USER);
        request.SetHeader("device-id", _deviceId);
        Answer(request.PerformGet(), new RecoveredUserData<TPublicData>(), reply => recoveredUsersDelegte(reply.AsGeneric()));
    }

    private void GetUserOffline(ProcessUserDelegate<TGameData, TPublicData> userDelegate)
    {
        var wasLocalFirst = _loadLocalGameFirst;
        _loadLocalGameFirst = false;
        if (ReadDocument(CacheFile.USER_DATA) is { } local)
            userDelegate(Offline(FillLiveSave(local), OFFLINE_OK));
        else if (wasLocalFirst)
            GetUser(userDelegate);
        else
            userDelegate(Offline(NewDocument(), OFFLINE_ERROR));
    }

    private ReturnedUserData<TGameData, TPublicData> Choose(ReturnedUserData<TGameData, TPublicData> reply)
    {
        // An answer that can't be read to its end may have given its number before.
        var known = reply.HasErrors() ? null : reply.userGame;
        if (ReadDocument(CacheFile.USER_DATA) is { userGame: { } game } local && game.save_seq > (known?.save_seq ?? 0))
        {
            // A server that had forgotten the player knows her under new numbers.
            game.id = known?.id ?? game.id;
            local.errors = reply.errors;
            return FillLiveSave(local);
        }

        if (reply.HasErrors())
            return reply;

        _caches.Write(CacheFile.USER_DATA, reply.rawResponseJson!);
        return FillLiveSave(reply);
    }

    /// <summary>Puts the document's save, or the backup when that is asked for, in place of the live one.</summary>
    private ReturnedUserData<TGameData, TPublicData> FillLiveSave(ReturnedUserData<TGameData, TPublicData> document)
    {
        if (_constants.FORCE_LOAD_LOCAL && ReadDocument(CacheFile.BACKUP_SAVE) is { } backup)
        {
            Log.Info("[backup save] applying backup save");
            document.userGameBucketsJson = backup.userGameBucketsJson;
            document.rawResponseJson = backup.rawResponseJson;
            if (document.userGame is { } game)
                game.@public = backup.userGame?.@public;
        }

        if (!document.HasErrors())
            _constants.FORCE_LOAD_LOCAL = false;

        _gameDataInstance.GenerateDefaultState();
        if (document.userGameBucketsJson is { } buckets)
            _gameDataInstance.FromJsonOverwrite(buckets, RememberError);
        document.userGameBuckets = _gameDataInstance;
        return document;
    }

    private void SaveUserToServer(
        User? user,
        UserGame<TPublicData> userGame,
        string? userGameBucketsJson,
        ProcessUserDelegate<TGameData, TPublicData> userDelegate)
    {
        var request = Protected(Endpoints.USER);
        userGame.save_seq++;
        request.SetHeader("is-diff", "n");
        request.SetHeader("save-seq", $"{userGame.save_seq}");
        request.SetHeader("new-save", "y");
        request.SetHeader("retry", userGame.attempt_times > 1 ? "y" : "n");
        SendAsync().Forget();

        async Task SendAsync()
        {
            var body = SaveBody(user, userGame, userGameBucketsJson);
            if (!string.IsNullOrEmpty(userGameBucketsJson))
                await _caches.WriteAsync(CacheFile.USER_DATA, LocalDocument(user, userGame, userGameBucketsJson));

            var reply = NewDocument();
            var http = await request.PostJson(body);
            reply.TakeSaved(http);
            NoteNonsense(http, reply);
            userDelegate(reply);
        }
    }

    /// <summary>All saves of one time offline carry the same number, one above the last that the server has seen.</summary>
    private void SaveUserLocally(
        User? user,
        UserGame<TPublicData> userGame,
        string userGameBucketsJson,
        ProcessUserDelegate<TGameData, TPublicData> userDelegate)
    {
        if (!_caches.IsFilePresent(CacheFile.PRIOR_SAVE))
            _caches.Write(CacheFile.PRIOR_SAVE, $"{++userGame.save_seq}");

        var document = LocalDocument(user, userGame, userGameBucketsJson);
        _caches.WriteAsync(CacheFile.USER_DATA, document).Forget();
        userDelegate(Offline(Read(document), OFFLINE_OK));
    }

    private string SaveBody(User? user, UserGame<TPublicData> userGame, string? userGameBucketsJson) =>
        Document([.. Records(user, userGame, userGameBucketsJson), "\"return_user\": true"]);

    /// <summary>The document as the server would send it. A user that isn't given is that of the last local copy.</summary>
    private string LocalDocument(User? user, UserGame<TPublicData> userGame, string userGameBucketsJson) => Document(
    [
        "\"serverVersion\":0",
        "\"errors\":[]",
        $"\"time\":{_runtime.Clock.DeviceTime.ToUnixTimeSeconds()}",
        .. Records(user ?? ReadDocument(CacheFile.USER_DATA)?.user, userGame, userGameBucketsJson),
    ]);

    private static IEnumerable<string> Records(User? user, UserGame<TPublicData> userGame, string? userGameBucketsJson)
    {
        if (user is not null)
            yield return "\"user\":" + Json.Write(user);
        yield return "\"userGame\":" + Json.Write(userGame);
        if (!string.IsNullOrEmpty(userGameBucketsJson))
            yield return "\"userGameBucket\":" + userGameBucketsJson;
    }

    private string Document(List<string> members)
    {
        if (_constants.Force_Error_Code > 0)
            members.Add($"\"force_error\":{_constants.Force_Error_Code}");
        return string.Concat("{", string.Join(',', members), "}");
    }

    private ReturnedUserData<TGameData, TPublicData> NewDocument() => new() { OnMemberError = RememberError };

    /// <returns>Null when the device has no readable document of this kind.</returns>
    private ReturnedUserData<TGameData, TPublicData>? ReadDocument(CacheFile file) =>
        _caches.Read(file) is { } text && Read(text) is { IsSuccessStatusCode: true } document ? document : null;

    private ReturnedUserData<TGameData, TPublicData> Read(string text)
    {
        var document = NewDocument();
        document.Take(new(System.Net.HttpStatusCode.OK, Encoding.UTF8.GetBytes(text)));
        document.StatusCode = 0;
        return document;
    }
}
