using System.Numerics;

namespace Engine;

/// <summary>The window's inside in pixels, origin lower left. The host keeps it up to date.</summary>
public sealed class Screen
{
    private Vector2 _size = new(1280, 720);

    public event Action? OnResized;

    public Vector2 Size
    {
        get => _size;
        set
        {
            if (_size == value || value.X < 1 || value.Y < 1)
                return;

            _size = value;
            OnResized?.Invoke();
        }
    }

    /// <summary>Frames a second that the game asks for; -1 leaves it to the device.</summary>
    public int TargetFrameRate { get; set; } = -1;

    /// <summary>The part that no notch or rounded corner hides. On a desktop it's the whole window.</summary>
    public Rect SafeArea => new(Vector2.Zero, _size);
}
