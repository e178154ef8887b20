using System.Numerics;
using Engine;
using Microsoft.Xna.Framework.Input;

namespace Amberlea.Desktop;

/// <summary>Hands mouse and keyboard over to the game.</summary>
internal sealed class WindowInput : IDisposable
{
    private const float NOTCH = 120;

    /// <summary>The engine's keys by the window's; most have the same name in both.</summary>
    private static readonly Dictionary<Keys, Key> KEYS = Enum.GetValues<Keys>()
        .Select(k => (Window: k, Name: k switch
        {
            Keys.Back => nameof(Key.Backspace),
            Keys.LeftShift or Keys.RightShift => nameof(Key.Shift),
            Keys.LeftControl or Keys.RightControl => nameof(Key.Control),
            Keys.LeftWindows or Keys.RightWindows when OperatingSystem.IsMacOS() => nameof(Key.Control),
            Keys.LeftAlt or Keys.RightAlt => nameof(Key.Alt),
            _ => k.ToString(),
        }))
        .Where(k => Enum.IsDefined(typeof(Key), k.Name))
        .ToDictionary(k => k.Window, k => Enum.Parse<Key>(k.Name));

    private readonly Input _input;
    private readonly Screen _screen;
    private readonly Microsoft.Xna.Framework.GameWindow _window;
    private readonly NativeWindow.EventWatch _watch;
    private readonly bool[] _isDown = new bool[3];
    private Vector2 _position;
    private Vector2 _told;
    private int _wheel;

    public WindowInput(Runtime runtime, Microsoft.Xna.Framework.GameWindow window)
    {
        (_input, _screen, _window) = (runtime.Input, runtime.Screen, window);
        _input.Clipboard = new WindowClipboard();
        _wheel = Mouse.GetState().ScrollWheelValue;
        _watch = OnWindowEvent;
        NativeWindow.Watch(_watch, 0);
        window.TextInput += (_, typed) =>
        {
            if (!char.IsControl(typed.Character))
                _input.Type(typed.Character.ToString());
        };
        window.KeyDown += (_, pressed) =>
        {
            if (KEYS.TryGetValue(pressed.Key, out var key))
                _input.PressKey(key);
        };
        window.KeyUp += (_, released) =>
        {
            if (KEYS.TryGetValue(released.Key, out var key))
                _input.ReleaseKey(key);
        };
    }

    /// <summary>Tells what the mouse did since the last frame.</summary>
    public void Step(bool hasFocus)
    {
        var mouse = Mouse.GetState();
        var turned = mouse.ScrollWheelValue - _wheel;
        _wheel = mouse.ScrollWheelValue;
        if (!hasFocus)
            return;

        if (_position != _told)
        {
            _told = _position;
            for (var i = 0; i < _isDown.Length; i++)
            {
                if (_isDown[i] || i == 0)
                    _input.Move(-1 - i, _position);
            }
        }

        if (turned != 0)
            _input.TurnWheel(turned / NOTCH);
    }

    public void Dispose() => NativeWindow.Unwatch(_watch, 0);

    /// <summary>
    /// Buttons are heard as they go, since a quick tap may be over before the next frame looks at the mouse; and its place, since on X11
    /// the framework may learn that only when the button is up again.
    /// </summary>
    private int OnWindowEvent(nint data, in MouseButtonEvent happened)
    {
        if (happened.Kind == MouseButtonEvent.MOVE)
            _position = PlaceOf(happened.X, happened.Y);
        if (happened.Kind is not (MouseButtonEvent.DOWN or MouseButtonEvent.UP))
            return 0;

        var index = happened.Button switch { 1 => 0, 3 => 1, 2 => 2, _ => -1 };
        var isDown = happened.Kind == MouseButtonEvent.DOWN;
        if (index < 0)
            return 0;

        _isDown[index] = isDown;
        _told = _position = PlaceOf(happened.X, happened.Y);
        if (isDown)
            _input.Press(-1 - index, _position);
        else
            _input.Release(-1 - index, _position);
        return 0;
    }

    /// <summary>The window counts in its own units from above; a dense screen has more pixels than that.</summary>
    private Vector2 PlaceOf(int x, int y)
    {
        var bounds = _window.ClientBounds;
        var density = bounds.Width > 0 ? _screen.Size.X / bounds.Width : 1;
        return new(x * density, _screen.Size.Y - (y * density));
    }
}
