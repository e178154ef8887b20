using System.Numerics;

namespace Amberlea.Core;

/// <summary>Makes its object a named spot.</summary>
public sealed class ViewContextProvider : Component, IViewContextProvider
{
    [Inject] private readonly ViewContextListController _viewContextListController = null!;

    public required ContextID ContextID { get; init; }

    /// <summary>What marks the spot, if it's not the object itself.</summary>
    public Transform? ContextTransform { get; init; }

    private Transform Spot => ContextTransform ?? Transform;

    /// <summary>The middle of a widget, which may lie in its parent by an edge.</summary>
    public ViewContext GetViewContext() => Spot is UiRect widget
        ? new(new Vector3(widget.WorldRect.Centre, 0), isWorldSpace: false) { Receiver = widget }
        : new(Spot.Position, isWorldSpace: true);

    public SceneObject GetLifecycleObject() => Object;

    protected override void OnStart() => _viewContextListController.Register(ContextID, this);
}
