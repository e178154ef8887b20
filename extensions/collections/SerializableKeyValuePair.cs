using Quillon.Extensions;

namespace Quillon.Lists;

/// <summary>An entry of a stored table.</summary>
public class SerializableKeyValuePair<T>
{
    public string? K;
    public T? V;

    public override string ToString() => $"K:{K},V:{V}";
}

public sealed class SerializableKeyIntPair : SerializableKeyValuePair<int>;

public sealed class SerializableKeyStringPair : SerializableKeyValuePair<string>;

public sealed class SerializableKeyTimePair : SerializableKeyValuePair<SerializableDateTime>;
