namespace Quillon.Keystrand.Interfaces;

/// <summary>The root component of a scene that holds one view.</summary>
public interface IView
{
    /// <summary>Awaited before the scene is unloaded.</summary>
    Task CleanupSelf();

    void OnHideSelf();
}

/// <summary>Loads main scenes, of which one is active, and beside them UI scenes that hold one view each.</summary>
public interface ISceneLoader
{
    /// <summary>A main scene stands and is active.</summary>
    event Action<string>? OnSceneLoaded;

    /// <summary>A UI scene was newly loaded and its view found.</summary>
    event Action<string>? OnUISceneLoaded;

    bool LogAnalyticOnSceneLoad { get; set; }

    bool IsCurrentMainScene(string sceneName);

    bool IsUILoaded(string uiScene);

    /// <summary>Adds a main scene and makes it active. The one before stays.</summary>
    Task LoadMainSceneAsync(string sceneName);

    /// <summary>Loads a UI scene unless it's there, or joins its load.</summary>
    /// <param name="autoUnloadOnSceneChange">Let the next main scene unload it.</param>
    /// <returns>Its view; nothing if it has none.</returns>
    Task<T?> LoadUISceneAsync<T>(string uiScene, bool autoUnloadOnSceneChange = true)
        where T : class, IView;

    Task UnloadAllScenesAndReloadScene(string sceneName);

    /// <param name="view">Cleans up first, if given.</param>
    Task UnloadUIAsync(string uiScene, IView? view);

    /// <summary>Puts another main scene in the place of the active one.</summary>
    Task SwitchMainScene(string newScene);
}
