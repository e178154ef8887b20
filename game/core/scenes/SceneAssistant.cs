namespace Amberlea.Core;

/// <summary>The root component of a screen.</summary>
public abstract class SceneAssistant : Component, ISceneControllerAssistant
{
    /// <summary>What must be there before the scene is shown.</summary>
    public virtual Task LoadCriticalAssets() => Task.CompletedTask;
}
