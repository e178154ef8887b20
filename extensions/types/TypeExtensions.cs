using System.Diagnostics.CodeAnalysis;
using Engine;

namespace Quillon.Extensions;

public static class TypeExtensions
{
    /// <returns>The type and its base types, without the root of all objects.</returns>
    public static List<Type> GetTypeTree(this Type t)
    {
        var tree = new List<Type>();
        for (var type = t; type is { IsInterface: false } && type != typeof(object); type = type.BaseType)
            tree.Add(type);
        return tree;
    }
}

public static class NullExtensions
{
    /// <summary>Whether there is nothing, a destroyed object of the world included.</summary>
    public static bool IsUNull([NotNullWhen(false)] this object? obj) => !obj.Exists() || obj.Equals(null);
}
