using Engine;
using Quillon.Keystrand.Interfaces;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;

namespace Quillon.Keystrand.SceneLoading;

/// <inheritdoc cref="ISceneLoader"/>
public sealed class SceneLoader : Component, ISceneLoader
{
    [Inject] private readonly AnalyticsManager? _analyticsManager = null;

    private readonly List<UIScene> _uiScenes = [];
    private string _activeScene = "";

    public event Action? OnSceneUnloading;

    public event Action<string>? OnSceneLoaded;

    public event Action<string>? OnUISceneLoaded;

    public bool LogAnalyticOnSceneLoad { get; set; }

    public string CurrentScene => Scenes.Active?.Name ?? "";

    private Scenes Scenes => Object.Runtime.Scenes;

    public bool IsCurrentMainScene(string sceneName) => CurrentScene == sceneName;

    public bool IsUILoaded(string uiScene) => _uiScenes.Exists(s => s.Name == uiScene && s.Handle.IsLoaded);

    public async Task LoadMainSceneAsync(string sceneName)
    {
        CLog.Log("Loading Scene " + sceneName);
        OnSceneUnloading?.Invoke();
        await AutoUnloadUIScenes();
        var handle = Scenes.Load(sceneName);
        await handle.Loaded;
        Scenes.Active = handle.Scene;
        _activeScene = sceneName;
        OnSceneLoaded?.Invoke(sceneName);
    }

    public async Task SwitchMainScene(string newScene)
    {
        var (old, recorded) = (Scenes.Active, _activeScene);
        if (IsCurrentMainScene(newScene))
            return;

        await LoadMainSceneAsync(newScene);
        if (old?.Name == recorded)
            await Scenes.Unload(old);
    }

    public async Task<T?> LoadUISceneAsync<T>(string uiScene, bool autoUnloadOnSceneChange = true)
        where T : class, IView
    {
        var scene = _uiScenes.Find(s => s.Name == uiScene);
        var isNew = scene is null;
        if (scene is null)
            _uiScenes.Add(scene = new(uiScene, Scenes.Load(uiScene), autoUnloadOnSceneChange));

        try
        {
            await scene.Handle.Loaded;
        }
        catch
        {
            _uiScenes.Remove(scene);
            throw;
        }

        var view = scene.Handle.IsValid ? scene.Handle.Roots.Select(r => r.Find<T>()).FirstOrDefault(v => v is not null) : null;
        if (view is null)
        {
            Engine.Log.Warning("Unable to find UI Scene object at path " + uiScene);
            return null;
        }

        if (isNew)
            OnUISceneLoaded?.Invoke(uiScene);
        if (LogAnalyticOnSceneLoad)
            _analyticsManager?.LogEvent(typeof(T).Name + "_Loaded");
        return view;
    }

    public async Task UnloadUIAsync(string uiScene, IView? view)
    {
        if (_uiScenes.Find(s => s.Name == uiScene) is not { } scene)
            return;

        if (view is not null)
            await view.CleanupSelf();
        await Unload(scene);
    }

    public async Task UnloadAllScenesAndReloadScene(string sceneName)
    {
        CLog.Log("Unloading all scenes then reloading " + sceneName);
        await AutoUnloadUIScenes();
        await LoadMainSceneAsync(sceneName);
    }

    protected override void OnCreated() => _activeScene = CurrentScene;

    private Task AutoUnloadUIScenes() => Object.Runtime.Waits.All([.. _uiScenes.Where(s => s.IsAutoUnloaded).ToArray().Select(Unload)]);

    private async Task Unload(UIScene scene)
    {
        if (_uiScenes.Remove(scene) && scene.Handle.IsValid)
            await Scenes.Unload(scene.Handle);
    }

    private sealed record UIScene(string Name, SceneHandle Handle, bool IsAutoUnloaded);
}
