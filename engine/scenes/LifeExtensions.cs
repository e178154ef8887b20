using System.Diagnostics.CodeAnalysis;

namespace Engine;

public static class LifeExtensions
{
    /// <summary>
    /// Whether something is there: neither absent nor a scene object or component that was destroyed. The one test for
    /// references that may outlive what they point at.
    /// </summary>
    public static bool Exists([NotNullWhen(true)] this object? thing) => thing switch
    {
        null => false,
        SceneObject sceneObject => !sceneObject.IsGone,
        Component component => !component.IsGone,
        _ => true,
    };
}
