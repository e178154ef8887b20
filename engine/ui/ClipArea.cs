namespace Engine;

/// <summary>Shows and lets touch only what lies within its rectangle.</summary>
public sealed class ClipArea : Component
{
}
