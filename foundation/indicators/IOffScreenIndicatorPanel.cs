using System.Numerics;
using Engine;

namespace Quillon.OffScreenIndicators;

/// <summary>Points at things that can't be seen at the moment.</summary>
public interface IOffScreenIndicatorPanel
{
    void RegisterIndicatorTarget(SceneObject indicatorTarget);

    void DeregisterIndicatorTarget(SceneObject indicatorTarget);
}

/// <summary>One of the arrows.</summary>
public interface IOffScreenIndicatorView
{
    void CleanUp();

    /// <param name="newScreenPosition">In pixels.</param>
    /// <param name="facingDirection">Of length 1.</param>
    void UpdateIndicator(bool isOnScreen, Vector2 newScreenPosition, Vector2 facingDirection);
}
