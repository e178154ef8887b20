using Engine;

namespace Quillon.Lists;

/// <summary>A text under a fixed key that tells its listeners when it changes.</summary>
[SavedObject]
public sealed class ObservableStringPair : IComparable
{
    [Saved("k")] private readonly string _key;
    [Saved("v")] private string? _value;

    public ObservableStringPair(string key, string? value) => (_key, _value) = (key, value);

    /// <summary>For reading; the members are filled next.</summary>
    private ObservableStringPair() => _key = "";

    public event OnPropertyUpdatedHandler<string?>? OnValueUpdated;

    [Saved] public string Key => _key;

    public string? Value
    {
        get => _value;
        set
        {
            if (_value is not null && _value == value)
                return;

            var oldValue = _value;
            _value = value;
            OnValueUpdated?.Invoke(oldValue, value);
        }
    }

    /// <summary>By key; anything that is no such pair comes later.</summary>
    public int CompareTo(object? obj) =>
        obj is ObservableStringPair other ? string.CompareOrdinal(_key, other._key) : -1;
}
