namespace Engine;

/// <summary>Text that was copied. The host puts the device's own clipboard in its place.</summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";
}
