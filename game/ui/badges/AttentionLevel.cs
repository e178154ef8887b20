namespace Amberlea.UI;

/// <summary>How loudly a badge asks to be looked at.</summary>
public enum AttentionLevel
{
    None = 0,
    Low = 1,
    High = 2,
}
