using Engine;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Hubline;

/// <summary>This part: the switch between online and offline, and the calls that wait for the server.</summary>
public sealed partial class PlatformServer<TGameData, TPublicData>
{
    /// <summary>Whoever needs longer to say no more than that it is there is of no use to a player.</summary>
    private static readonly TimeSpan PROBE_TIMEOUT = TimeSpan.FromSeconds(5);

    private readonly List<IOfflineSubscribable> _subcribers = [];
    private bool _isOnline;

    /// <summary>When it went offline, in real seconds since the start; unset while online and after a start offline.</summary>
    private double? _wentOffline;

    /// <summary>The last probe got no answer. Until one does, no call is sent.</summary>
    private bool _isServerGone;

    /// <summary>
    /// An answer was no answer of ours. A network that first wants a login of its own answers everything, the probe too.
    /// </summary>
    private bool _hasAnsweredNonsense;

    public void Subscribe(IOfflineSubscribable subscribable) => _subcribers.Add(subscribable);

    public void Unsubscribe(IOfflineSubscribable subscribable) => _subcribers.Remove(subscribable);

    public bool IsDeviceConnectedToANetwork() => _runtime.Device.HasNetwork;

    public bool IsOnline() => AccessToken is null ? IsDeviceConnectedToANetwork() && !_isServerGone : _isOnline;

    public void CheckConnectionStatus() => CheckConnectionStatusAsync().Forget();

    public async Task CheckConnectionStatusAsync()
    {
        var reply = await new RequestHandler(_http, _runtime.Context, _urlBase) { TimeOut = PROBE_TIMEOUT }.PerformGet();
        _isServerGone = !reply.IsSuccessStatusCode || (_hasAnsweredNonsense && !await AnswersWithSenseAsync());
        if (_isServerGone && _isOnline)
            GoOffline();
        else if (!_isServerGone && AccessToken is null)
            _wentOffline = null;
        else if (!_isServerGone && !_isOnline && LongEnough())
            GoOnline();
    }

    /// <summary>Asked before every call. Once the player is logged in it also switches.</summary>
    public bool UseOnlineMode()
    {
        var hasNetwork = IsDeviceConnectedToANetwork();
        if (hasNetwork && _isServerGone)
            CheckConnectionStatus();
        if (AccessToken is null)
            return hasNetwork && !_isServerGone;

        if (_isOnline && !hasNetwork)
            GoOffline();
        else if (!_isOnline && hasNetwork && !_isServerGone && LongEnough())
            GoOnline();
        return hasNetwork && _isOnline;
    }

    public void GoOffline()
    {
        _caches.Write(CacheFile.OFFLINE, "offline");
        _isOnline = false;
        foreach (var subscriber in _subcribers.ToArray())
            subscriber.GoOffline();
        _wentOffline = _runtime.Clock.SecondsSinceStart;
    }

    public void GoOnline()
    {
        if (string.IsNullOrEmpty(AccessToken))
            return;

        foreach (var subscriber in _subcribers.ToArray())
            subscriber.GoOnline();
        _caches.DeleteCacheFile(CacheFile.OFFLINE);
        ReplayAsync(TakeQueues()).Forget();
        _isOnline = true;
        _wentOffline = null;
    }

    private async Task<bool> AnswersWithSenseAsync()
    {
        var settings = new SettingsReply();
        settings.Take(await To(Endpoints.SETTINGS).PerformGet());
        _hasAnsweredNonsense = !settings.IsSuccessStatusCode;
        return settings.IsSuccessStatusCode;
    }

    /// <summary>Compares what came over the wire with what could be made of it.</summary>
    private void NoteNonsense(HttpReply http, ReturnedData reply) =>
        _hasAnsweredNonsense |= http.IsSuccessStatusCode && !reply.IsSuccessStatusCode;

    private bool LongEnough()
    {
        if (_wentOffline is not { } since)
            return true;

        var seconds = (int)(_runtime.Clock.SecondsSinceStart - since);
        Log.Info($"Checking... been offline for {seconds} seconds");
        return seconds > Constants.MIN_OFFLINE_TIME;
    }

    private void Queue(IEnqueable enqueable, CacheFile file) =>
        _caches.Write(file, _caches.Read(file) is { } queued ? enqueable.AddToList(queued) : enqueable.CreateNewList());

    /// <summary>All that waits, in the order in which the server shall see it.</summary>
    private List<(string Endpoint, string Body)> TakeQueues()
    {
        List<(string, string)> waiting = [];
        Take(CacheFile.SPEND_HC, record => (Endpoints.SPEND_HC, record.ToString(Formatting.None)));
        Take(CacheFile.INIT_HC, record => (Endpoints.ADD_HC, record.ToString(Formatting.None)));
        Take(CacheFile.ADD_HC, record => (Endpoints.ADD_HC, record.ToString(Formatting.None)));
        Take(CacheFile.MARK_READ, record => (Endpoints.READ_MAIL, MailMark(record["id"] ?? record["ids"])));
        Take(CacheFile.ERROR_LOG, record => (Endpoints.LOG, record.ToString(Formatting.None)));
        return waiting;

        void Take(CacheFile file, Func<JToken, (string, string)> request)
        {
            if (_caches.Read(file) is not { } queued)
                return;

            waiting.AddRange(ServerJson.ParseList(queued).Select(request));
            _caches.DeleteCacheFile(file);
        }
    }

    /// <summary>One after the other, so that none overtakes another. What fails now isn't tried again.</summary>
    private async Task ReplayAsync(List<(string Endpoint, string Body)> waiting)
    {
        foreach (var (endpoint, body) in waiting)
            await WithCredentials(To(endpoint)).PostJson(body);
    }
}
