namespace Engine;

/// <summary>
/// Marks the constructor to take, a field that is filled after it, or a method that runs when all fields are filled: base
/// class first, every class its own. A field that may be null stays so when nothing is bound for it.
/// </summary>
[AttributeUsage(AttributeTargets.Constructor | AttributeTargets.Field | AttributeTargets.Method)]
public sealed class InjectAttribute : Attribute;

/// <summary>Asks for the binding with this text identifier.</summary>
[AttributeUsage(AttributeTargets.Parameter | AttributeTargets.Field)]
public sealed class NamedAttribute(string id) : Attribute
{
    public string Id { get; } = id;
}

/// <summary>Runs once, when the container with the binding starts.</summary>
public interface IInitialisable
{
    void Initialize();
}

/// <summary>Runs once a frame, before the components.</summary>
public interface ITickable
{
    void Tick();
}

/// <summary>Hears when the window gains or loses the player's attention.</summary>
public interface IFocusListener
{
    void OnFocusChanged(bool hasFocus);
}

/// <summary>Hears when the game is minimised and when it comes back.</summary>
public interface IPauseListener
{
    void OnPauseChanged(bool isPaused);
}
