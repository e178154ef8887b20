namespace Engine;

/// <summary>A figure on its way from one value to another.</summary>
internal struct Ramp(float value)
{
    private float _from = value;
    private float _seconds;
    private float _age;

    public float Value { get; private set; } = value;

    public float Goal { get; private set; } = value;

    public readonly bool IsDone => Value == Goal;

    public void MoveTo(float goal, float seconds)
    {
        (_from, Goal, _seconds, _age) = (Value, goal, seconds, 0);
        if (seconds <= 0)
            Value = goal;
    }

    public void Advance(float seconds)
    {
        if (IsDone)
            return;

        _age += seconds;
        Value = _age >= _seconds ? Goal : _from + ((Goal - _from) * _age / _seconds);
    }
}
