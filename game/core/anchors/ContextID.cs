using System.Diagnostics.CodeAnalysis;

namespace Amberlea.Core;

/// <summary>Names a spot on the screen or in the world, such as a counter or a plant. Letter case counts.</summary>
public sealed record ContextID(string Value) : IComparable<ContextID>
{
    [return: NotNullIfNotNull(nameof(id))]
    public static implicit operator string?(ContextID? id) => id?.Value;

    /// <summary>A thing's own spot is named like the thing.</summary>
    public static implicit operator ContextID?(ID? id) => id?.Value is { } text ? new(text) : null;

    public int CompareTo(ContextID? other) => string.CompareOrdinal(Value, other?.Value);

    public override string ToString() => Value;
}
