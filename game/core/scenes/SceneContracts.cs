namespace Amberlea.Core;

/// <summary>A scene whose going others want to hear of.</summary>
public interface IUnloadableScene
{
    event Action? OnSceneUnloadStarted;

    event Action? OnSceneUnloaded;
}

/// <summary>The root component of a controller's scene.</summary>
public interface ISceneControllerAssistant
{
    /// <summary>What must be there before the scene is shown.</summary>
    Task LoadCriticalAssets() => Task.CompletedTask;
}

/// <summary>Goes back to the screen below.</summary>
public interface ISceneControllerBackNavigator
{
    void NavigateBack();
}

public interface IActiveSceneChangedEventProvider
{
    event Action? OnActiveSceneChangeStarted;

    event Action? OnActiveSceneChangeComplete;
}

public interface ITransitionSceneShower
{
    /// <summary>Covers the screen; ends when the cover is up.</summary>
    Task ShowTransitionSceneAsync();
}

/// <summary>The root component of the scene that covers a change of screens.</summary>
public interface ISceneTransitionSceneAssistant
{
    Task FadeOutAsync();
}

public static class SceneExtensions
{
    /// <summary>The component of the first root object that has one.</summary>
    public static bool TryGetRootSceneObject<T>(this Scene scene, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? component)
        where T : class => (component = scene.FindOnRoots<T>()) is not null;
}

/// <summary>A scene controller names no scene.</summary>
public sealed class InvalidSceneReferenceException(string paramName, string message) : ArgumentException(message, paramName);
