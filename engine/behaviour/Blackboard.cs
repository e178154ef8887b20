namespace Engine;

/// <summary>Named variables that the nodes of a <see cref="BehaviourTree"/> share.</summary>
public sealed class Blackboard
{
    private readonly Dictionary<string, object?> _values = new(StringComparer.Ordinal);

    public void Set<T>(string name, T value) => _values[name] = value;

    /// <summary>Stores a thing under the name of its type, as which <see cref="Get{T}()"/> finds it.</summary>
    public void Set<T>(T value) => Set(typeof(T).Name, value);

    public T Get<T>(string name) =>
        TryGet<T>(name, out var value)
            ? value
            : throw new KeyNotFoundException($"The behaviour has no variable \"{name}\" of the type {typeof(T).Name}.");

    public T Get<T>() => Get<T>(typeof(T).Name);

    /// <summary>The variable, or nothing if it wasn't set.</summary>
    public T? Find<T>(string name) => TryGet<T>(name, out var value) ? value : default;

    /// <inheritdoc cref="Find{T}(string)"/>
    public T? Find<T>() => Find<T>(typeof(T).Name);

    private bool TryGet<T>(string name, [System.Diagnostics.CodeAnalysis.MaybeNullWhen(false)] out T value)
    {
        if (_values.TryGetValue(name, out var found) && found is T wanted)
        {
            value = wanted;
            return true;
        }

        value = default;
        return false;
    }
}
