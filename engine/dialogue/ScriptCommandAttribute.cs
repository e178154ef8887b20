namespace Engine;

/// <summary>Marks a method that scripts call by this name; see <see cref="DialogueRunner.AddCommands"/>.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ScriptCommandAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
