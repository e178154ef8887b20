using Engine;

namespace Quillon.Extensions;

/// <summary>Finding, adding and clearing below an object; everything takes the object, its transform or a component on it.</summary>
public static class SceneObjectExtension
{
    public static T GetOrAddComponent<T>(this IPlaced target)
        where T : Component, new() =>
        target.Transform.Object.Get<T>() ?? target.Transform.Object.Add<T>();

    /// <summary>A child by its exact name.</summary>
    /// <param name="recursive">Looks below each child before it goes on to the next.</param>
    public static Transform? SearchForNamedChild(this IPlaced target, string name, bool recursive = false)
    {
        foreach (var child in target.Transform.Object.Children)
        {
            if (child.Name == name)
                return child.Transform;

            if (recursive && child.SearchForNamedChild(name, true) is { } found)
                return found;
        }

        return null;
    }

    /// <inheritdoc cref="SearchForNamedChild(IPlaced, string, bool)"/>
    public static T? SearchForNamedChild<T>(this IPlaced target, string name, bool recursive = false)
        where T : class =>
        target.SearchForNamedChild(name, recursive)?.Object.Get<T>();

    public static T DestroyAllChildren<T>(this T target)
        where T : IPlaced
    {
        target.Transform.Object.DestroyChildren();
        return target;
    }
}

public static class SceneExtensions
{
    /// <summary>The first component of a kind on a root object itself.</summary>
    public static T? FindObjectOfTypeInRoot<T>(this Scene scene)
        where T : class =>
        scene.FindOnRoots<T>();
}
