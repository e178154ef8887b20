namespace Amberlea.Core;

/// <summary>A scene controller that knows the component which runs its scene.</summary>
public abstract class PlaceholderSceneController<TTarget>(params SceneController[] autoLoadChildren) : SceneController(autoLoadChildren)
    where TTarget : class
{
    /// <summary>Weak, since a scene that has gone would keep the world below it in memory.</summary>
    private readonly WeakReference<TTarget?> _targetComponent = new(null);

    /// <summary>The component, on a root object first. Fails while the scene isn't loaded.</summary>
    public TTarget TargetComponent
    {
        get
        {
            if (_targetComponent.TryGetTarget(out var known) && known.Exists())
                return known;

            var scene = Scene ?? throw new InvalidOperationException(
                $"Received an invalid Scene when attempting to resolve {typeof(TTarget).Name} for {GetType().Name}");
            var found = scene.Find<TTarget>(inactiveToo: true) ?? throw new InvalidOperationException(
                $"Failed to find target {typeof(TTarget).Name} in the scene!\nMaybe the scene hasn't finished loading yet. Did you forget to await the scene load?\nOr place {typeof(TTarget).Name} in the scene?");
            _targetComponent.SetTarget(found);
            return found;
        }
    }
}
