namespace Amberlea.Core;

public interface IBackNavigationController
{
    void Register(BackNavigationComponent component);

    void Deregister(BackNavigationComponent component);

    /// <summary>The back key does nothing until the same object is deregistered.</summary>
    void RegisterBlocker(SceneObject blocker);

    void DeregisterBlocker(SceneObject blocker);
}

/// <summary>Lets the back key close something that has opened; once, since it is gone then.</summary>
public sealed class BackNavigationComponent : Component
{
    [Inject] private readonly IBackNavigationController _backNavigationController = null!;

    /// <summary>What the key does, usually the same as a tap on the close button.</summary>
    public Action? BackEvent { get; set; }

    public void Invoke() => BackEvent?.Invoke();

    /// <summary>For an event that has found something to do first: the key is to come here once more.</summary>
    public void HearAgain() => _backNavigationController.Register(this);

    /// <summary>What it closes is on its way out already: the key is for what lies below.</summary>
    public void StopHearing() => _backNavigationController.Deregister(this);

    protected override void OnStart() => _backNavigationController.Register(this);

    protected override void OnDestroyed() => StopHearing();
}

/// <summary>Keeps the back key from whatever lies below its object.</summary>
public sealed class BackNavigationBlocker : Component
{
    [Inject] private readonly IBackNavigationController _backNavigationController = null!;

    protected override void OnCreated() => _backNavigationController.RegisterBlocker(Object);

    protected override void OnDestroyed() => _backNavigationController.DeregisterBlocker(Object);
}
