using System.Collections;
using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Engine;

/// <summary>Keeps null out of a saved member, and out of its list or dictionary, unless its declaration allows it.</summary>
internal sealed class NullGuard : IValueProvider
{
    private readonly IValueProvider _member;
    private readonly bool _needsValue;
    private readonly bool _needsEntries;

    public NullGuard(MemberInfo declaration, IValueProvider member)
    {
        var context = new NullabilityInfoContext();
        var info = declaration is FieldInfo field ? context.Create(field) : context.Create((PropertyInfo)declaration);
        _member = member;
        _needsValue = (info.WriteState is NullabilityState.Unknown ? info.ReadState : info.WriteState) is NullabilityState.NotNull;
        _needsEntries = info.GenericTypeArguments is [.., { ReadState: NullabilityState.NotNull, Type.IsValueType: false }];
    }

    /// <summary>Drops the null entries of an object that has been read.</summary>
    /// <exception cref="JsonSerializationException">A member that needs a value has none, so the whole is unreadable.</exception>
    public static void Check(object target, JsonObjectContract contract)
    {
        foreach (var property in contract.Properties)
        {
            if (property.ValueProvider is not NullGuard guard)
                continue;

            var value = guard.GetValue(target);
            if (value is null && guard._needsValue)
                throw new JsonSerializationException($"{target.GetType().Name} has no {property.PropertyName}.");
            if (guard._needsEntries)
                DropNulls(value);
        }
    }

    public object? GetValue(object target) => _member.GetValue(target);

    public void SetValue(object target, object? value)
    {
        if (value is not null || !_needsValue)
            _member.SetValue(target, value);
    }

    private static void DropNulls(object? collection)
    {
        switch (collection)
        {
            case IDictionary dictionary:
                foreach (var key in dictionary.Keys.Cast<object>().Where(key => dictionary[key] is null).ToArray())
                    dictionary.Remove(key);
                break;
            case IList list:
                while (list.Contains(null))
                    list.Remove(null);
                break;
            case IEnumerable<object?> set when set.Any(entry => entry is null):
                // Sets have no interface without their entries' type.
                set.GetType().GetMethod(nameof(ISet<>.Remove))?.Invoke(set, [null]);
                break;
        }
    }
}
