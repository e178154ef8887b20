using Engine;

namespace Quillon.Extensions.Managers;

/// <summary>
/// Knows bundles by id, fetches them from packaged files or a server, and keeps them loaded as long as somebody needs them.
/// Ids ignore letter case. Failures are logged and told by events; callbacks come after a failed load too.
/// </summary>
public sealed partial class AssetBundleManager : IDisposable
{
    public const string BUILD_TARGET = "Android";

    private const string MANIFEST = "Manifest";
    private const string HOST = "AssetBundleRoutines";

    private static int _lastInstanceID;

    private readonly Runtime _game;
    private readonly HttpClient _http;
    private readonly string _packagedFolder;
    private readonly BundleCache _webCache;
    private readonly List<AssetBundleDefinition> _assetBundleList = [];
    private readonly Dictionary<string, AssetBundleDefinition> _loadedAssetBundles = [];
    private readonly Dictionary<string, AssetBundleDefinition> _loadedSceneBundles = [];
    private readonly Dictionary<string, BundleRequest> _processingBundles = [];
    private RoutineHost? _routineHost;
    private bool _isLoadingManifest;
    private int _assetLoadingLevel;

    /// <param name="packagedFolder">Where bundles lie that come with the game.</param>
    public AssetBundleManager(Runtime game, HttpClient http, string packagedFolder)
    {
        (_game, _http, _packagedFolder) = (game, http, packagedFolder);
        _webCache = new(Path.Combine(game.Device.DataFolder, "AssetBundleCache"));
        game.Scenes.OnActiveChanged += HandleActiveSceneChanged;
    }

    public delegate void OnAssetLoadingHandler(bool isComplete);

    /// <summary>Something begins or ends to load; complete once nothing loads any more.</summary>
    public event OnAssetLoadingHandler? OnAssetLoading;

    /// <summary>True when a download begins, false when it ends.</summary>
    public event Action<bool>? OnDownloadAsset;

    public event Action<float>? OnDownloadAssetProgress;
    public event Action? OnAssetBundlesUnloaded;

    /// <summary>The bundle's id, and its address, or "Bundle" when there is none to use.</summary>
    public event Action<string, string>? OnDownloadFailure;

    /// <summary>Counts the managers of the program, from 1.</summary>
    public int InstanceID { get; } = Interlocked.Increment(ref _lastInstanceID);

    public string? ManifestURL { get; private set; }

    public bool UnloadOnSceneChange { get; set; } = true;

    /// <param name="allowHttps">Takes the address as it is; otherwise the platform's name replaces {0} in it.</param>
    public void RegisterBundle(
        string bundleId,
        string? bundleHash,
        uint bundleCRC,
        string assetURL,
        bool autoLoadOnStartup,
        bool autoUnloadAfterUse,
        bool allowHttps)
    {
        if (IsBundleRegistered(bundleId))
        {
            Log.Warning($"Attempt to register AssetBundle ({bundleId}) multiple times");
            return;
        }

        _assetBundleList.Add(new(bundleId, bundleHash, bundleCRC, Address(assetURL, allowHttps), autoLoadOnStartup, autoUnloadAfterUse));
    }

    public bool IsBundleRegistered(string bundleId) => Registered(bundleId) is not null;

    /// <summary>Registers all bundles that a manifest on a server lists.</summary>
    public IEnumerator<Wait> RegisterBundleManifestFromUrl(string url, bool autoLoadAssets, Action<bool>? onCompleteAction, bool allowHttps)
    {
        ManifestURL = url.Replace("[BUILD_TARGET]", BUILD_TARGET, StringComparison.Ordinal);
        Log.Info($"DLC URL={ManifestURL}");
        return RegisterManifest(ManifestURL, autoLoadAssets, onCompleteAction, allowHttps);
    }

    /// <summary>Registers all bundles that came with the game.</summary>
    public IEnumerator<Wait> RegisterBundleManifestFromStreamingAssets(
        bool autoLoadAssets, Action<bool>? onCompleteAction, bool allowHttps = false)
    {
        ManifestURL = "StreamingAssets";
        return RegisterManifest(Path.Combine(_packagedFolder, BUILD_TARGET), autoLoadAssets, onCompleteAction, allowHttps);
    }

    public void LoadAssetBundles(Action? onCompleteAction) => Start(LoadAssetBundlesRoutine(onCompleteAction));

    public void LoadAssetBundle(string bundleId, Action? onLoadCallback = null) => Start(LoadAssetBundleRoutine(bundleId, onLoadCallback));

    public void LoadSceneBundle(string bundleId, Action? onLoadCallback = null) => Start(LoadSceneBundleRoutine(bundleId, onLoadCallback));

    public IEnumerator<Wait> LoadAssetBundlesRoutine(Action? onCompleteAction)
    {
        using var loading = BeginLoading();
        foreach (var definition in _assetBundleList.Where(definition => definition.AutoLoadOnStartup).ToList())
            yield return Wait.For(LoadAssetBundleRoutine(definition, null));
        onCompleteAction?.Invoke();
    }

    public IEnumerator<Wait> LoadAssetBundleRoutine(string bundleId, Action? onLoadCallback = null) =>
        LoadById(bundleId, _loadedAssetBundles, onLoadCallback);

    public IEnumerator<Wait> LoadAssetBundleRoutine(AssetBundleDefinition definition, Action? onLoadCallback) =>
        LoadBundleRoutine(definition, _loadedAssetBundles, onLoadCallback);

    public IEnumerator<Wait> LoadSceneBundleRoutine(string bundleId, Action? onLoadCallback = null) =>
        LoadById(bundleId, _loadedSceneBundles, onLoadCallback);

    public IEnumerator<Wait> BlockOnManifestLoading()
    {
        while (_isLoadingManifest)
            yield return Wait.Frame;
    }

    public bool IsBundleLoaded(string bundleId) => _loadedAssetBundles.ContainsKey(Id(bundleId));

    public bool IsSceneBundleLoaded(string bundleId) => _loadedSceneBundles.ContainsKey(Id(bundleId));

    public AssetBundleDefinition? GetAssetBundle(string bundleId) => _loadedAssetBundles.GetValueOrDefault(Id(bundleId));

    public AssetBundle? GetLoadedAssetBundle(string bundleID) => GetAssetBundle(bundleID)?.Bundle;

    /// <summary>Keeps a bundle loaded until it's released as often.</summary>
    public void PreserveAssetBundle(string bundleId)
    {
        if (Registered(bundleId) is not { } definition)
        {
            Log.Warning($"marking asset {bundleId} to not unload, but it doesn't exist");
            return;
        }

        definition.AutoUnloadAfterUse = false;
        definition.ReferenceCount++;
    }

    public void ReleaseAssetBundle(string bundleId)
    {
        if (Registered(bundleId) is not { } definition)
        {
            Log.Info($"marking asset {bundleId} to unload, but it doesn't exist");
            return;
        }

        if (--definition.ReferenceCount != 0)
            return;

        definition.AutoUnloadAfterUse = true;
        UnloadAssetBundle(bundleId);
    }

    /// <summary>Gives the bundle up; what was taken from it stays usable.</summary>
    public void UnloadAssetBundle(string bundleId)
    {
        if (!_loadedAssetBundles.Remove(Id(bundleId), out var definition))
            return;

        Log.Info($"Unloading Bundle {bundleId} from memory");
        definition.Bundle = null;
    }

    public void UnloadAllAssetBundles()
    {
        Log.Info("UnloadAllAssetBundles");
        StopAllDownloads();
        foreach (var definition in _assetBundleList)
            definition.Bundle = null;
        _loadedAssetBundles.Clear();
        _loadedSceneBundles.Clear();
        OnAssetBundlesUnloaded?.Invoke();
    }

    /// <summary>Forgets the registered bundles too.</summary>
    public void ResetManager()
    {
        UnloadAllAssetBundles();
        _assetBundleList.Clear();
    }

    /// <summary>Ends all loads where they stand; their callbacks never run.</summary>
    public void StopAllDownloads()
    {
        KillAllRoutines();
        foreach (var request in _processingBundles.Values)
            request.Abort();
        _processingBundles.Clear();
    }

    public void KillAllRoutines()
    {
        if (_routineHost is not { } host)
            return;

        _routineHost = null;
        host.StopRoutines();
        host.Object.Destroy();
    }

    /// <summary>Frees the memory of what nobody refers to any more at once, not when the runtime finds the time.</summary>
    public IEnumerator<Wait> UnloadUnusedAssets(Action? onCompleteCallback)
    {
        yield return _game.Context.Outside(() =>
        {
            GC.Collect();
            return Task.CompletedTask;
        });
        onCompleteCallback?.Invoke();
    }

    /// <summary>Forgets every kept version of a bundle.</summary>
    public bool ClearCache(string bundleId) => _webCache.Clear(Id(bundleId));

    public bool ClearCache() => _webCache.Clear();

    /// <summary>What runs the manager's routines, whatever scenes come and go.</summary>
    public Component GetRoutineHost()
    {
        if (!_routineHost.Exists())
            _routineHost = (_game.ProjectScene.At(HOST) ?? _game.ProjectScene.Add(HOST)).GetOrAddComponent<RoutineHost>();
        return _routineHost;
    }

    /// <summary>Tells that something begins or ends to load; whoever tells of a beginning tells of its end too.</summary>
    public void TriggerOnAssetLoadingEvent(bool isComplete)
    {
        _assetLoadingLevel += isComplete ? -1 : 1;
        OnAssetLoading?.Invoke(_assetLoadingLevel < 1);
    }

    public void Dispose()
    {
        Log.Info("AssetBundleManager disposed.  Unloading AssetBundles");
        _game.Scenes.OnActiveChanged -= HandleActiveSceneChanged;
        UnloadAllAssetBundles();
    }

    private static string Id(string bundleId) => bundleId.ToLowerInvariant();

    private static string Address(string url, bool allowHttps) =>
        allowHttps ? url : url.Replace("{0}", BUILD_TARGET, StringComparison.Ordinal);

    private AssetBundleDefinition? Registered(string bundleId) => _assetBundleList.Find(definition => definition.BundleID == Id(bundleId));

    private IEnumerator<Wait> RegisterManifest(string manifestPath, bool autoLoadAssets, Action<bool>? onCompleteAction, bool allowHttps)
    {
        using var loading = BeginLoading();
        yield return Wait.For(BlockOnManifestLoading());
        yield return Wait.For(RegisterBundleManifestRoutine(manifestPath, autoLoadAssets ? null : onCompleteAction, allowHttps));
        if (autoLoadAssets)
            yield return Wait.For(LoadAssetBundlesRoutine(() => onCompleteAction?.Invoke(true)));
    }

    private IEnumerator<Wait> RegisterBundleManifestRoutine(string manifestPath, Action<bool>? onCompleteAction, bool allowHttps)
    {
        using var loading = BeginLoading();
        _isLoadingManifest = true;
        try
        {
            RegisterManifestBundle(manifestPath, allowHttps);
            yield return Wait.For(LoadAssetBundleRoutine(MANIFEST));
            var bundle = GetLoadedAssetBundle(MANIFEST);
            foreach (var name in bundle?.AssetNames ?? [])
            {
                foreach (var (id, hash) in bundle!.Load<AssetBundleManifest>(name)?.Bundles ?? new Dictionary<string, string>())
                    RegisterBundle(
                        id, hash, 0, $"{Parent(manifestPath)}/{id}", autoLoadOnStartup: true, autoUnloadAfterUse: false, allowHttps);
            }

            onCompleteAction?.Invoke(bundle is not null);
        }
        finally
        {
            _isLoadingManifest = false;
        }
    }

    /// <summary>The manifest of another address takes the place of the one before.</summary>
    private void RegisterManifestBundle(string manifestPath, bool allowHttps)
    {
        if (Registered(MANIFEST) is not { } known || known.AssetURL == Address(manifestPath, allowHttps))
        {
            RegisterBundle(MANIFEST, null, 0, manifestPath, autoLoadOnStartup: false, autoUnloadAfterUse: true, allowHttps);
            return;
        }

        UnloadAssetBundle(MANIFEST);
        known.AssetURL = Address(manifestPath, allowHttps);
    }

    private static string Parent(string path)
    {
        var trimmed = path.TrimEnd('/', '\\');
        return trimmed.LastIndexOfAny(['/', '\\']) is var end and > 0 ? trimmed[..end] : trimmed;
    }

    private IEnumerator<Wait> LoadById(string bundleId, Dictionary<string, AssetBundleDefinition> loadedBundles, Action? onLoadCallback)
    {
        using var loading = BeginLoading();
        if (Registered(bundleId) is { } definition)
            yield return Wait.For(LoadBundleRoutine(definition, loadedBundles, onLoadCallback));
        else
            onLoadCallback?.Invoke();
    }

    private IEnumerator<Wait> LoadBundleRoutine(
        AssetBundleDefinition definition, Dictionary<string, AssetBundleDefinition> loadedBundles, Action? onLoadCallback)
    {
        var id = definition.BundleID;
        using (BeginLoading())
        {
            while (!loadedBundles.ContainsKey(id) && _processingBundles.ContainsKey(id))
                yield return Wait.Frame;
            if (!loadedBundles.ContainsKey(id))
                yield return Wait.For(FetchRoutine(definition, loadedBundles));
        }

        onLoadCallback?.Invoke();
    }

    private IEnumerator<Wait> FetchRoutine(AssetBundleDefinition definition, Dictionary<string, AssetBundleDefinition> loadedBundles)
    {
        var isPackaged = definition.AssetURL.Contains(_packagedFolder, StringComparison.Ordinal) && File.Exists(definition.AssetURL);
        var request = new BundleRequest(definition, _webCache, _http, _game.Context);
        _processingBundles[definition.BundleID] = request;
        try
        {
            if (!isPackaged)
                OnDownloadAsset?.Invoke(true);

            for (var sending = request.SendAsync(isPackaged); !sending.IsCompleted;)
            {
                OnDownloadAssetProgress?.Invoke(request.Progress);
                yield return Wait.Frame;
            }

            if (!isPackaged)
                TellDownload(definition, request);
            Keep(definition, request, loadedBundles);
        }
        finally
        {
            // Whoever was stopped here would keep the others waiting.
            if (IsProcessing(definition, request))
            {
                request.Abort();
                _processingBundles.Remove(definition.BundleID);
            }
        }
    }

    private void TellDownload(AssetBundleDefinition definition, BundleRequest request)
    {
        OnDownloadAsset?.Invoke(false);
        if (request.ResponseCode is not (0 or 200))
            Log.Info($"AssetBundle ({definition.BundleID}) Response Code = {request.ResponseCode}");
        if (request.Failure is null)
            return;

        Log.Warning($"Unable to download Asset bundle from {definition.AssetURL}, because {request.Failure}, StatusCode {request.ResponseCode}, Error {request.Error}");
        OnDownloadFailure?.Invoke(definition.BundleID, definition.AssetURL);
    }

    private void Keep(AssetBundleDefinition definition, BundleRequest request, Dictionary<string, AssetBundleDefinition> loadedBundles)
    {
        var id = definition.BundleID;
        if (IsProcessing(definition, request) && request.Bundle is not null)
        {
            Log.Info($"AssetBundle loaded: {id}");
            definition.Bundle = request.Bundle;
            loadedBundles[id] = definition;
            return;
        }

        Log.Warning($"Unknown failure loading AssetBundle ({id})");
        OnDownloadFailure?.Invoke(id, "Bundle");
    }

    /// <summary>Whether the load still counts; it doesn't once all downloads were stopped.</summary>
    private bool IsProcessing(AssetBundleDefinition definition, BundleRequest request) =>
        _processingBundles.GetValueOrDefault(definition.BundleID) == request;

    /// <summary>Something loads until this is disposed, also when its routine is stopped.</summary>
    private Loading BeginLoading()
    {
        TriggerOnAssetLoadingEvent(isComplete: false);
        return new(this);
    }

    /// <summary>Routines that run on at a change of scene end by themselves: their downloads are aborted.</summary>
    private void HandleActiveSceneChanged(Scene? before, Scene? now)
    {
        _routineHost = null;
        if (UnloadOnSceneChange)
            UnloadAllAssetBundles();
    }

    private void Start(IEnumerator<Wait> routine) => GetRoutineHost().StartRoutine(routine);

    private sealed class RoutineHost : Component;

    private sealed class Loading(AssetBundleManager manager) : IDisposable
    {
        public void Dispose() => manager.TriggerOnAssetLoadingEvent(isComplete: true);
    }
}
