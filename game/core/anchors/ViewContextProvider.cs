namespace Amberlea.Core;

/// <summary>Makes its object a named spot.</summary>
public sealed class ViewContextProvider : Component, IViewContextProvider
{
    [Inject] private readonly ViewContextListController _viewContextListController = null!;

    public required ContextID ContextID { get; init; }

    /// <summary>What marks the spot, if it's not the object itself.</summary>
    public Transform? ContextTransform { get; init; }

    private Transform Spot => ContextTransform ?? Transform;

    public ViewContext GetViewContext() => new(Spot.Position, Spot is not UiRect) { Receiver = Spot as UiRect };

    public SceneObject GetLifecycleObject() => Object;

    protected override void OnStart() => _viewContextListController.Register(ContextID, this);
}
