using Quillon.Gatewise.UI;

namespace Amberlea.Core;

/// <summary>Gives the back key to what opened last, unless a dialog or the server's complaint waits for an answer.</summary>
public sealed class BackNavigationController(ModalDialogController modalDialogController, ServerErrorPrompt serverErrorPrompt, Input input)
    : IBackNavigationController, ITickable
{
    private readonly List<BackNavigationComponent> _components = [];
    private readonly HashSet<SceneObject> _backNavigationBlockers = [];
    private bool _blockerRemovedThisFrame;

    /// <summary>Whoever is there already comes to the front.</summary>
    public void Register(BackNavigationComponent component)
    {
        _components.Remove(component);
        _components.Add(component);
    }

    public void Deregister(BackNavigationComponent component) => _components.Remove(component);

    public void RegisterBlocker(SceneObject blocker)
    {
        if (!_backNavigationBlockers.Add(blocker))
            throw new InvalidOperationException("Attempting to register an already registered back navigation blocker: " + blocker.Name);
    }

    public void DeregisterBlocker(SceneObject blocker) => _blockerRemovedThisFrame |= _backNavigationBlockers.Remove(blocker);

    public void Tick()
    {
        if (_blockerRemovedThisFrame)
        {
            // The key that closed the blocking thing must not close the next one too.
            _blockerRemovedThisFrame = false;
            return;
        }

        if (_components.Count == 0 || modalDialogController.IsShowingDialog || serverErrorPrompt.IsShown
            || _backNavigationBlockers.Count > 0 || !input.WentUp(Key.Escape))
            return;

        var youngest = _components[^1];
        _components.RemoveAt(_components.Count - 1);
        youngest.Invoke();
    }
}
