using Engine;

namespace Quillon.Lists;

public delegate void OnPropertyUpdatedHandler<in T>(T oldValue, T newValue);

/// <summary>Holds one value and tells its listeners when it really changes.</summary>
[SavedObject]
public class ObservableObject<T>(T startingValue)
{
    [Saved] private T _d = startingValue;

    public ObservableObject() : this(default!) { }

    /// <summary>Raised once the new value is in place.</summary>
    public event OnPropertyUpdatedHandler<T>? OnValueUpdated;

    public T Value
    {
        get => _d;
        set
        {
            if (_d is not null && _d.Equals(value))
                return;

            var oldValue = _d;
            _d = value;
            OnValueUpdated?.Invoke(oldValue, value);
        }
    }

    public static implicit operator T(ObservableObject<T> observable) => observable._d;

    public override bool Equals(object? obj) => obj switch
    {
        T value => value.Equals(_d),
        ObservableObject<T> other => EqualityComparer<T>.Default.Equals(_d, other._d),
        _ => false,
    };

    public override int GetHashCode() => _d?.GetHashCode() ?? 0;

    public override string? ToString() => _d?.ToString();
}

public sealed class ObservableInt : ObservableObject<int>
{
    public ObservableInt() { }
    public ObservableInt(int startingValue) : base(startingValue) { }
}

public sealed class ObservableFloat : ObservableObject<float>
{
    public ObservableFloat() { }
    public ObservableFloat(float startingValue) : base(startingValue) { }
}

public sealed class ObservableBool : ObservableObject<bool>
{
    public ObservableBool() { }
    public ObservableBool(bool startingValue) : base(startingValue) { }
}

public sealed class ObservableString : ObservableObject<string?>
{
    public ObservableString() { }
    public ObservableString(string? startingValue) : base(startingValue) { }
}
