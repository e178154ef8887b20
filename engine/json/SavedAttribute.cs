namespace Engine;

/// <summary>Only the members marked <see cref="SavedAttribute"/> are written and read, private and inherited ones too.</summary>
/// <remarks>
/// Reading puts null only where the declaration allows it. Any other member keeps the value that it had, and a list or dictionary
/// drops the entry. An object that is left without a value for such a member is unreadable as a whole.
/// </remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class SavedObjectAttribute : Attribute;

/// <summary>The member stands in the text, under <paramref name="name"/> or its own name.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SavedAttribute(string? name = null) : Attribute
{
    public string? Name { get; } = name;

    /// <summary>A name that older texts have in its place.</summary>
    public string? Formerly { get; init; }

    /// <summary>The type's empty value (null, 0, false) is left out, and a text without the member sets it back.</summary>
    public bool SkipDefault { get; init; }

    /// <summary>
    /// Reading fills the object that the member already holds, so that everybody who knows it sees the change.
    /// An absent or null value leaves it alone. Other members get a new object.
    /// </summary>
    public bool Reuse { get; init; }

    /// <summary>Enumeration values are written by name instead of by number.</summary>
    public bool AsText { get; init; }
}

/// <summary>An object that prepares itself before it is written, or puts itself in order once it is read.</summary>
public interface IJsonCallbacks
{
    void BeforeWrite() { }
    void AfterRead() { }
}
