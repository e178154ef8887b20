using System.Net;
using System.Text;
using Engine;
using static Hubline.Constants.errors;

namespace Hubline;

/// <summary>The save names no game that the server knows.</summary>
public sealed class PlayerIDInvalidException(string message) : Exception(message);

/// <summary>
/// This part: the player's document. The device's copy counts while it holds a save that the server hasn't taken; otherwise the one with
/// the higher save number does. If another device has saved meanwhile, the player is asked.
/// </summary>
public sealed partial class PlatformServer<TGameData, TPublicData>
{
    /// <summary>The server has told what it has since the login. Nobody else can save as long as the session lasts.</summary>
    private bool _isServersGameKnown;

    /// <summary>The number of the first save that the server may not have taken; null when it has the newest one.</summary>
    private uint? FirstUntaken => uint.TryParse(_caches.Read(CacheFile.PRIOR_SAVE), out var number) ? number : null;

    public event Action<GameChoice>? OnGameChoiceRequired;

    /// <summary>Loads the document and fills the live save from it. A failed answer fills nothing.</summary>
    public void GetUser(ProcessUserDelegate<TGameData, TPublicData> userDelegate)
    {
        if (UseOnlineMode())
            Answer(Protected(Endpoints.USER).PerformGet(), NewDocument(), reply => Choose(reply, userDelegate));
        else if (ReadDocument(CacheFile.USER_DATA) is { } local)
            userDelegate(Offline(FillLiveSave(local), OFFLINE_OK));
        else
            userDelegate(Offline(NewDocument(), OFFLINE_ERROR));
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

    /// <summary>
    /// Puts the device's copy of the last save aside, since the next one looks as if the game had been wiped. Only the first is kept:
    /// it may be the last one that was whole.
    /// </summary>
    public void KeepLastSave()
    {
        if (_caches.IsFilePresent(CacheFile.BEFORE_WIPE) || _caches.Read(CacheFile.USER_DATA) is not { } document)
            return;

        Log.Warning("The game looks wiped. What was saved before is kept.");
        _caches.Write(CacheFile.BEFORE_WIPE, document);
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

    private void Choose(ReturnedUserData<TGameData, TPublicData> reply, ProcessUserDelegate<TGameData, TPublicData> userDelegate)
    {
        // An answer that can't be read to its end may have given its number before.
        var known = reply.HasErrors() ? null : reply.userGame;
        _isServersGameKnown = known is not null;
        var local = ReadDocument(CacheFile.USER_DATA);
        if (local?.userGame is not { } game)
            userDelegate(TakeServers(reply));
        else if (known is null)
        {
            // The next call would fail as well, and would have to ask the player.
            if (reply.StatusCode is not HttpStatusCode.OK && game.save_seq > 0)
                GoOffline();
            Answer(isLocal: game.save_seq > 0);
        }
        else if (reply.userGameBucketsJson is null)
            Answer(isLocal: true);
        else if (!HasGoneOnElsewhere(game, known))
            Answer(isLocal: FirstUntaken is not null || game.save_seq > known.save_seq);
        else if (OnGameChoiceRequired is { } ask && local.userGameBucketsJson != reply.userGameBucketsJson)
            ask(new(Describe(game, local.time), Describe(known, known.updated_on), Answer));
        else
            Answer(isLocal: game.save_seq > known.save_seq);

        void Answer(bool isLocal) => userDelegate(isLocal ? TakeLocal(local, reply) : TakeServers(reply));

        static UserGame<IServerPublicData> Describe(UserGame<TPublicData> game, uint playedOn)
        {
            var described = game.AsGeneric();
            described.updated_on = playedOn;
            return described;
        }
    }

    /// <summary>Another device has saved, and this one holds what the server never took, or took and lost on its way back to a backup.</summary>
    private bool HasGoneOnElsewhere(UserGame<TPublicData> game, UserGame<TPublicData> known)
    {
        // A folder that was copied to another computer has the same device ID there, but this one has never used so high a number.
        var isSavedElsewhere = known.save_seq > known.seq_here || known.save_seq > game.save_seq;
        var isLostThere = known.seq_here < game.seq_here && known.updated_on > game.updated_on;
        return isSavedElsewhere && (isLostThere || known.save_seq >= FirstUntaken);
    }

    /// <summary>Goes on from the device's copy, with what only the server can know.</summary>
    private ReturnedUserData<TGameData, TPublicData> TakeLocal(
        ReturnedUserData<TGameData, TPublicData> local, ReturnedUserData<TGameData, TPublicData> reply)
    {
        var (game, known) = (local.userGame!, reply.HasErrors() ? null : reply);
        (game.maintenance, game.reset) = (known?.userGame?.maintenance ?? false, known?.userGame?.reset ?? false);
        local.user?.maintenance = known?.user?.maintenance ?? false;

        // A server that had forgotten the player knows her under new numbers. The next save must be above its last.
        game.id = known?.userGame?.id ?? game.id;
        game.save_seq = Math.Max(game.save_seq, known?.userGame?.save_seq ?? 0);
        local.errors = reply.errors;
        return FillLiveSave(local);
    }

    private ReturnedUserData<TGameData, TPublicData> TakeServers(ReturnedUserData<TGameData, TPublicData> reply)
    {
        if (reply.HasErrors())
            return reply;

        _caches.Write(CacheFile.USER_DATA, reply.rawResponseJson!);
        _caches.DeleteCacheFile(CacheFile.PRIOR_SAVE);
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
        SendAsync().Forget();

        async Task SendAsync()
        {
            if (!_isServersGameKnown && await FindObstacleAsync(user, userGame, userGameBucketsJson) is { } obstacle)
            {
                userDelegate(obstacle);
                return;
            }

            var number = ++userGame.save_seq;
            request.SetHeader("is-diff", "n");
            request.SetHeader("save-seq", $"{number}");
            request.SetHeader("new-save", "y");
            request.SetHeader("retry", userGame.attempt_times > 1 ? "y" : "n");
            var body = SaveBody(user, userGame, userGameBucketsJson);
            if (!string.IsNullOrEmpty(userGameBucketsJson))
                await _caches.WriteAsync(CacheFile.USER_DATA, LocalDocument(user, userGame, userGameBucketsJson));

            var reply = NewDocument();
            var http = await request.PostJson(body);
            reply.TakeSaved(http);
            NoteNonsense(http, reply);
            NoteAnswer(reply, userGame, number);
            userDelegate(reply);
        }
    }

    /// <summary>A load that failed may have hidden another device's save. Then only a start can tell which of the two goes on.</summary>
    /// <returns>Why nothing can be sent yet.</returns>
    private async Task<ReturnedUserData<TGameData, TPublicData>?> FindObstacleAsync(
        User? user, UserGame<TPublicData> userGame, string? userGameBucketsJson)
    {
        if (!string.IsNullOrEmpty(userGameBucketsJson))
            await SaveOnDevice(user, userGame, userGameBucketsJson).Written;

        var reply = NewDocument();
        var http = await Protected(Endpoints.USER).PerformGet();
        reply.Take(http);
        NoteNonsense(http, reply);

        // A game that the server itself can't read any more is nothing to lose. But a network that wants a login first answers too.
        if (reply.HasErrors() && (!http.IsSuccessStatusCode || reply.errors.Count > 0 || !await AnswersWithSenseAsync()))
            return reply;

        if (reply is { IsSuccessStatusCode: true, userGame: { } known } && HasGoneOnElsewhere(userGame, known))
        {
            reply.errors.Add((int)ERROR_RELOAD);
            return reply;
        }

        _isServersGameKnown = true;
        userGame.save_seq = Math.Max(userGame.save_seq, reply.userGame?.save_seq ?? 0);
        return null;
    }

    private void NoteAnswer(ReturnedData reply, UserGame<TPublicData> userGame, uint number)
    {
        if (number != userGame.save_seq)
            return;

        if (!reply.HasErrors())
            _caches.DeleteCacheFile(CacheFile.PRIOR_SAVE);
        else if (!reply.IsSuccessStatusCode)
            KeepUntaken(number);
        else if (reply.errors.Contains((int)ERROR_SESSION_REGAINED))
            userGame.save_seq--;
    }

    private void SaveUserLocally(
        User? user,
        UserGame<TPublicData> userGame,
        string userGameBucketsJson,
        ProcessUserDelegate<TGameData, TPublicData> userDelegate)
    {
        var (document, written) = SaveOnDevice(user, userGame, userGameBucketsJson);
        AnswerAsync().Forget();

        async Task AnswerAsync()
        {
            var reply = Offline(Read(document), OFFLINE_OK);

            // Without the server there is no other copy, so the player must hear of a full disk.
            if (!await written)
                (reply.StatusCode, reply.IsSuccessStatusCode) = (HttpStatusCode.InsufficientStorage, false);
            userDelegate(reply);
        }
    }

    /// <summary>All saves of one time offline carry the same number, one above the last that the server may have seen.</summary>
    private (string Document, Task<bool> Written) SaveOnDevice(User? user, UserGame<TPublicData> userGame, string userGameBucketsJson)
    {
        KeepUntaken(userGame.save_seq + 1);
        userGame.save_seq = Math.Max(userGame.save_seq, FirstUntaken ?? 0);
        var document = LocalDocument(user, userGame, userGameBucketsJson);
        return (document, _caches.WriteAsync(CacheFile.USER_DATA, document));
    }

    private void KeepUntaken(uint number)
    {
        if (FirstUntaken is null)
            _caches.Write(CacheFile.PRIOR_SAVE, $"{number}");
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
        document.Take(new(HttpStatusCode.OK, Encoding.UTF8.GetBytes(text)));
        document.StatusCode = 0;
        return document;
    }
}
