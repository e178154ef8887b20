using System.Numerics;

namespace Engine;

/// <summary>Lets pointers find something in the world. Of several at one point the foremost gets them.</summary>
public interface IHitTarget
{
    /// <summary>The place in the order of drawing.</summary>
    DrawKey Key { get; }

    /// <summary>The object at a point of the world, or nothing if the target lies elsewhere.</summary>
    SceneObject? Hit(Vector2 point);
}
