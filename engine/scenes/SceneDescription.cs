namespace Engine;

/// <summary>A scene as it is authored. Every load makes a new copy of what it builds.</summary>
public abstract class SceneDescription
{
    /// <summary>Puts the objects together. No component takes a step before this ends.</summary>
    public abstract void Build(Scene scene);

    /// <summary>Binds what the scene's own container serves; runs after <see cref="Build"/>, before anything is injected.</summary>
    public virtual void Bind(Bindings bindings)
    {
    }
}

/// <summary>The key by which a <see cref="SceneDescription"/> is loaded.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SceneAttribute(string key) : Attribute
{
    public string Key { get; } = key;
}
