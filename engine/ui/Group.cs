namespace Engine;

/// <summary>Fades and blocks everything on and below its object together.</summary>
public sealed class Group : Component
{
    public float Alpha { get; set; } = 1;

    /// <summary>If not, pointers go through to what lies behind.</summary>
    public bool TakesTaps { get; set; } = true;

    /// <summary>If not, the buttons and fields in it refuse and look like it.</summary>
    public bool Interactable { get; set; } = true;
}
