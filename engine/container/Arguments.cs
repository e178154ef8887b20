using System.Reflection;

namespace Engine;

/// <summary>A value with the name of the parameter that it is for, where the type alone doesn't tell.</summary>
public readonly record struct Argument(string Name, object? Value);

/// <summary>Values given by a caller, matched to parameters by declared type; within one method each serves once.</summary>
internal sealed class Arguments(object?[] values, Type[] declared)
{
    private readonly bool[] _used = new bool[values.Length];
    private readonly bool[] _takenByMethod = new bool[values.Length];

    public void NextMethod() => Array.Clear(_takenByMethod);

    public bool TryTake(ParameterInfo parameter, out object? value)
    {
        var at = Array.FindIndex(values, v => v is Argument named && named.Name == parameter.Name);
        if (at < 0)
            at = Index(type => type == parameter.ParameterType);
        if (at < 0)
            at = Index(
                type =>
                    type != typeof(object) && parameter.ParameterType != typeof(object) && parameter.ParameterType.IsAssignableFrom(type));

        value = at < 0 ? null : values[at] is Argument argument ? argument.Value : values[at];
        if (at >= 0)
            _used[at] = _takenByMethod[at] = true;
        return at >= 0;
    }

    public void MustBeUsed(Type target)
    {
        var idle = Array.IndexOf(_used, false);
        if (idle >= 0)
            throw new InvalidOperationException($"{target.Name} takes no {declared[idle].Name}, but was given one.");
    }

    private int Index(Predicate<Type> fits)
    {
        for (var i = 0; i < values.Length; i++)
        {
            if (!_takenByMethod[i] && values[i] is not Argument && fits(declared[i]))
                return i;
        }

        return -1;
    }
}
