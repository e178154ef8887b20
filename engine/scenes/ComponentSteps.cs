using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

internal enum PointerStep
{
    Down,
    Up,
    DragBegan,
    Dragged,
    DragEnded,
}

/// <summary>Which steps a component class has code for, so that the others are never called.</summary>
internal sealed class ComponentSteps
{
    private static readonly ConcurrentDictionary<Type, ComponentSteps> _known = new();

    private ComponentSteps(Type type)
    {
        bool Has(string step) =>
            type.GetMethod(step, BindingFlags.Instance | BindingFlags.NonPublic)!.DeclaringType != typeof(Component);

        Starts = Has("OnStart");
        Switches = Has("OnSwitchedOn") || Has("OnSwitchedOff");
        Frames = Has("OnFrame");
        AfterFrames = Has("OnAfterFrame");
        Focuses = Has("OnFocusChanged") || Has("OnPauseChanged");
        Resizes = Has("OnResized");
        Drags = Has("OnDragBegan") || Has("OnDragged") || Has("OnDragEnded");
        Presses = Has("OnTapped") || Has("OnPointerDown");
    }

    public bool Starts { get; }

    public bool Switches { get; }

    public bool Frames { get; }

    public bool AfterFrames { get; }

    public bool Focuses { get; }

    public bool Resizes { get; }

    /// <summary>Wants the drags that begin on its object or below it.</summary>
    public bool Drags { get; }

    /// <summary>Wants presses and taps.</summary>
    public bool Presses { get; }

    /// <summary>Pointers don't go through its object to what lies behind.</summary>
    public bool WantsPointers => Presses || Drags;

    public static ComponentSteps Of(Type type) => _known.GetOrAdd(type, t => new(t));
}
