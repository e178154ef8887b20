using System.Numerics;

namespace Amberlea.Core;

/// <summary>Where a named spot is at the moment.</summary>
/// <param name="FeedbackPosition">Where things fly from and effects are shown.</param>
/// <param name="IsWorldSpace">In units of the world; otherwise in pixels of the window.</param>
public readonly record struct ViewContext(Vector3 Position, Vector3 FeedbackPosition, bool IsWorldSpace)
{
    public ViewContext(Vector3 feedbackPosition, bool isWorldSpace)
        : this(feedbackPosition, feedbackPosition, isWorldSpace)
    {
    }

    /// <summary>Swells when something arrives at the spot.</summary>
    public Transform? Receiver { get; init; }
}

/// <summary>A view that is a named spot.</summary>
public interface IViewContextProvider
{
    ViewContext GetViewContext();

    /// <summary>The spot is known until this object goes.</summary>
    SceneObject GetLifecycleObject();
}
