using System.Numerics;

namespace Engine;

/// <summary>
/// What the player does. The host, or a test, tells what happened; the next frame begins with it. A pointer is pressed,
/// dragged or released once a frame at most, so that nothing overlooks a quick tap.
/// </summary>
public sealed class Input
{
    /// <summary>Pixels between a press and the first drag.</summary>
    public const float DRAG_DISTANCE = 10;

    private const int MAX_HANDOVERS = 8;

    private readonly Runtime _runtime;
    private readonly Aim _aim;
    private readonly List<Pointer> _pointers = [];
    private readonly List<Change> _changes = [];
    private readonly List<int> _changed = [];
    private readonly List<IHitTarget> _targets = [];
    private readonly List<Key> _typedKeys = [];
    private readonly List<Key> _comingKeys = [];
    private string _comingText = "";
    private ulong _keysDown;
    private ulong _keysGoingDown;
    private ulong _keysGoingUp;
    private ulong _keysWentDown;
    private ulong _keysWentUp;
    private ulong _keysTaken;
    private float _comingWheel;
    private bool _isWheelTurned;
    private SceneObject? _surface;

    internal Input(Runtime runtime) => (_runtime, _aim) = (runtime, new(runtime.Clock));

    private enum ChangeKind
    {
        Press,
        Move,
        Release,
    }

    /// <summary>Those that are down.</summary>
    public IReadOnlyList<Pointer> Pointers => _pointers;

    /// <summary>Where the mouse is, pressed or not.</summary>
    public Vector2 MousePosition { get; private set; }

    /// <summary>How far the wheel was turned in this frame away from the player, in notches, unless a widget took it.</summary>
    public float Wheel { get; private set; }

    /// <summary>
    /// Whether the player presses, turns or types anything in this frame, whoever takes it. A press that was still meant for what has gone
    /// doesn't count.
    /// </summary>
    public bool IsInUse => _isWheelTurned || _keysWentDown != 0
        || _pointers.Exists(pointer => pointer.HasMoved || (!pointer.IsStray && pointer.Pressed is not { IsEnding: true }));

    /// <summary>What was typed in this frame.</summary>
    public string Text { get; private set; } = "";

    /// <summary>Keys pressed in this frame in their order; one held down comes again and again.</summary>
    public IReadOnlyList<Key> TypedKeys => _typedKeys;

    /// <summary>
    /// How long after a tap another one at the same place can only be meant for the same thing. It doesn't reach what the first
    /// one has brought or laid bare there, unless it becomes a drag.
    /// </summary>
    public double DoubleClickSeconds
    {
        get => _aim.DoubleClickSeconds;
        set => _aim.DoubleClickSeconds = value;
    }

    /// <summary>What was tapped in this frame, be it the surface.</summary>
    public SceneObject? Tapped { get; private set; }

    /// <summary>
    /// Whether the tap that an object hears now is the second half of a double click on it, for whoever would undo the first one.
    /// </summary>
    public bool IsDoubleClick { get; private set; }

    /// <summary>Who hears the keyboard.</summary>
    public TextField? Focus { get; internal set; }

    public Clipboard Clipboard { get; set; } = new();

    /// <summary>Gets the pointers that neither a widget nor anything in the world takes: what moves the camera.</summary>
    public SceneObject? Surface
    {
        get => _surface is { IsEnding: false, IsActiveInTree: true } ? _surface : null;
        set => _surface = value;
    }

    public bool IsDown(Key key) => (_keysDown & Bit(key)) != 0;

    /// <summary>Whether the key went down in this frame, and not for a text field.</summary>
    public bool WentDown(Key key) => (_keysWentDown & ~_keysTaken & Bit(key)) != 0;

    /// <summary>Whether the key went up in this frame, and not for a text field.</summary>
    public bool WentUp(Key key) => (_keysWentUp & ~_keysTaken & Bit(key)) != 0;

    /// <summary>Whether a typed key has only now gone down, and isn't held since an earlier frame.</summary>
    internal bool IsFresh(Key key) => (_keysWentDown & Bit(key)) != 0;

    /// <param name="id">As in <see cref="Pointer.Id"/>.</param>
    /// <param name="position">In pixels of the window, origin lower left.</param>
    public void Press(int id, Vector2 position) => _changes.Add(new(id, ChangeKind.Press, position));

    /// <summary>Moves a pointer that is down, or the mouse, whose id is then -1.</summary>
    public void Move(int id, Vector2 position)
    {
        if (id < 0)
            MousePosition = position;
        var last = _changes.FindLastIndex(c => c.Id == id);
        if (last >= 0 && _changes[last].Kind == ChangeKind.Move)
            _changes[last] = new(id, ChangeKind.Move, position);
        else
            _changes.Add(new(id, ChangeKind.Move, position));
    }

    public void Release(int id, Vector2 position)
    {
        var last = _changes.FindLastIndex(c => c.Id == id);
        if (position != (last >= 0 ? _changes[last].Position : _pointers.Find(p => p.Id == id)?.Position))
            Move(id, position);
        _changes.Add(new(id, ChangeKind.Release, position));
    }

    /// <summary>
    /// Nobody hears of a tap for as long as a double click may take; a drag isn't lost. It's for what comes into view while the player
    /// still taps on what was there.
    /// </summary>
    public void IgnoreTaps() => _aim.Ignore();

    /// <summary>
    /// The same for a button that is about to go by itself: a tap that is on its way there must not hit what lies behind. One that
    /// lies under something is in nobody's way.
    /// </summary>
    public void IgnoreTapsOn(Button button)
    {
        var area = ((UiRect)button.Transform).WorldRect;
        if (button.Object.FindAbove<Canvas>() is { IsInWorld: true } && _runtime.Drawing.MainCamera is { } camera)
            area = Rect.Between(camera.ToScreen(area.Min), camera.ToScreen(area.Max));
        if (Find(area.Centre)?.FindAbove<Button>() == button)
            _aim.Ignore(area);
    }

    /// <summary>Call it again while the key is held and repeats.</summary>
    public void PressKey(Key key)
    {
        _comingKeys.Add(key);
        if ((_keysDown & Bit(key)) == 0)
            _keysGoingDown |= Bit(key);
    }

    public void ReleaseKey(Key key) => _keysGoingUp |= Bit(key);

    public void Type(string text) => _comingText += text;

    /// <param name="notches">Away from the player is more.</param>
    public void TurnWheel(float notches) => _comingWheel += notches;

    /// <summary>Lets go of a pointer without a tap or a drop, unless it is up already.</summary>
    public void Cancel(Pointer pointer)
    {
        if (pointer.IsUp)
            return;

        pointer.IsCancelled = true;
        Release(pointer);
    }

    /// <summary>What takes a pointer at a point: the foremost widget, else what stands in the world there, else the surface.</summary>
    public SceneObject? Find(Vector2 position) => _runtime.Canvases.Hit(position) ?? FindInWorld(position) ?? Surface;

    public void Add(IHitTarget target) => _targets.Add(target);

    public void Remove(IHitTarget target) => _targets.Remove(target);

    /// <inheritdoc cref="Aim.Leave"/>
    internal void Leave(Scene scene) => _aim.Leave(scene);

    internal void Step()
    {
        StepKeys();
        StepWheel();
        Tapped = null;
        foreach (var pointer in _pointers)
            pointer.Delta = Vector2.Zero;

        _changed.Clear();
        for (var i = 0; i < _changes.Count;)
        {
            var change = _changes[i];
            if (_changed.Contains(change.Id))
            {
                i++;
                continue;
            }

            _changes.RemoveAt(i);
            Apply(change);

            // Nothing can overlook the way to a click or its tremble. At a few frames a second, clicks would come late for them.
            if (change.Kind != ChangeKind.Move || _pointers.Exists(p => p.Id == change.Id && p.HasMoved))
                _changed.Add(change.Id);
        }
    }

    /// <summary>Lets go of everything without a tap or a drop.</summary>
    internal void Cancel()
    {
        _changes.Clear();
        _keysGoingUp |= _keysDown;
        while (_pointers.Count > 0)
            Cancel(_pointers[0]);
    }

    private static ulong Bit(Key key) => 1UL << (int)key;

    private void StepKeys()
    {
        _keysTaken &= _keysDown;
        (_keysWentDown, _keysWentUp) = (_keysGoingDown, _keysGoingUp & (_keysDown | _keysGoingDown));
        _keysDown = (_keysDown | _keysGoingDown) & ~_keysGoingUp;
        (_keysGoingDown, _keysGoingUp) = (0, 0);
        (Text, _comingText) = (_comingText, "");
        _typedKeys.Clear();
        _typedKeys.AddRange(_comingKeys);
        _comingKeys.Clear();
        if (Focus is not { IsOn: true } field)
            return;

        // Escape gives up what is written. Where nothing is, it's for what the field belongs to.
        _keysTaken |= field.Text.Length > 0 ? _keysWentDown : _keysWentDown & ~Bit(Key.Escape);
        if (Text.Length > 0 || _typedKeys.Count > 0)
            field.Take(this);
    }

    private void StepWheel()
    {
        (Wheel, _comingWheel) = (_comingWheel, 0);
        _isWheelTurned = Wheel != 0;
        if (Wheel == 0 || _runtime.Canvases.Hit(MousePosition) is not { } widget || widget == Surface)
            return;

        for (var view = widget.FindAbove<ScrollView>(); view?.Turn(Wheel) == false;)
            view = view.Object.Parent?.FindAbove<ScrollView>();
        Wheel = 0;
    }

    private void Apply(Change change)
    {
        var pointer = _pointers.Find(p => p.Id == change.Id);
        switch (change.Kind)
        {
            case ChangeKind.Press when pointer is null: Press(new Pointer(change.Id, change.Position)); break;
            case ChangeKind.Move when pointer is not null: Move(pointer, change.Position); break;
            case ChangeKind.Release when pointer is not null: Release(pointer); break;
        }
    }

    private void Press(Pointer pointer)
    {
        _pointers.Add(pointer);
        var widget = _runtime.Canvases.Hit(pointer.Position);
        pointer.Found = widget ?? FindInWorld(pointer.Position) ?? Surface;
        pointer.IsOnWidget = widget is not null;
        pointer.Pressed = Above(pointer.Found, static s => s.Presses) ?? pointer.Found;
        _aim.Judge(pointer);
        if (!pointer.IsStray)
            TellOfPress(pointer);
    }

    private void TellOfPress(Pointer pointer)
    {
        if (Focus is { } field && field.Object != pointer.Pressed)
            field.Leave();
        Send(pointer.Pressed, PointerStep.Down, pointer);
    }

    private void Move(Pointer pointer, Vector2 position)
    {
        var begins = !pointer.HasMoved && Vector2.Distance(position, pointer.PressPosition) >= DRAG_DISTANCE;
        if (begins && pointer.IsStray)
            TellOfPress(pointer);

        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        if (!begins && !pointer.HasMoved)
            return;

        if (begins)
        {
            pointer.HasMoved = true;
            pointer.DragReceiver ??= Above(pointer.Found, static s => s.Drags);
            pointer.WasDragged = !pointer.IsOnWidget || pointer.DragReceiver is not null;
        }

        if (pointer.DragReceiver is null)
            return;

        BeginDrag(pointer);
        if (pointer.Delta != Vector2.Zero)
            Send(pointer.DragReceiver, PointerStep.Dragged, pointer);
        BeginDrag(pointer);
    }

    /// <summary>Tells whoever has the drag now that it began; that may hand it on at once.</summary>
    private static void BeginDrag(Pointer pointer)
    {
        for (var i = 0; i < MAX_HANDOVERS && pointer.DragReceiver != pointer.ToldReceiver; i++)
        {
            pointer.ToldReceiver = pointer.DragReceiver;
            pointer.WasDragged = true;
            Send(pointer.DragReceiver, PointerStep.DragBegan, pointer);
        }
    }

    private void Release(Pointer pointer)
    {
        _pointers.Remove(pointer);
        pointer.IsUp = true;
        if (pointer.IsStray && !pointer.HasMoved)
            return;

        pointer.IsCancelled |= pointer.WasDragged && !new Rect(Vector2.Zero, _runtime.Screen.Size).Contains(pointer.Position);
        Send(pointer.Pressed, PointerStep.Up, pointer);
        var isTap = pointer.CanTap && !pointer.IsCancelled && !pointer.WasDragged && IsStillOver(pointer);
        if (isTap && pointer.Pressed is { IsEnding: false } pressed)
            Tap(pressed, pointer);
        if (pointer.ToldReceiver is not null)
            Send(pointer.DragReceiver, PointerStep.DragEnded, pointer);
    }

    /// <summary>A finger may tremble on a button. One that has left it means no tap.</summary>
    private bool IsStillOver(Pointer pointer)
    {
        if (!pointer.HasMoved)
            return true;

        for (var at = _runtime.Canvases.Hit(pointer.Position); at is not null; at = at.Parent)
        {
            if (at == pointer.Pressed)
                return true;
        }

        return false;
    }

    private SceneObject? FindInWorld(Vector2 position)
    {
        if (_targets.Count == 0 || _runtime.Drawing.MainCamera is not { } camera)
            return null;

        var point = camera.ToWorld(position);
        SceneObject? found = null;
        DrawKey foremost = default;
        foreach (var target in _targets)
        {
            if (target is Component { IsOn: false })
                continue;

            if ((found is null || target.Key.CompareTo(foremost) > 0) && target.Hit(point) is { IsEnding: false } hit)
                (found, foremost) = (hit, target.Key);
        }

        return found;
    }

    private static SceneObject? Above(SceneObject? from, Func<ComponentSteps, bool> wants)
    {
        for (var at = from; at is not null; at = at.Parent)
        {
            var components = at.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i].IsOn && wants(components[i].Steps))
                    return at;
            }
        }

        return null;
    }

    private static void Send(SceneObject? to, PointerStep step, Pointer pointer)
    {
        for (var i = 0; i < to?.Components.Count; i++)
        {
            if (to.Components[i].IsOn)
                to.Components[i].Send(step, pointer);
        }
    }

    private void Tap(SceneObject pressed, Pointer pointer)
    {
        (Tapped, IsDoubleClick) = (pressed, pointer.IsDoubleClick);
        _aim.Remember(pressed == Surface ? null : pressed, pointer);
        for (var i = 0; i < pressed.Components.Count; i++)
        {
            if (pressed.Components[i].IsOn)
                pressed.Components[i].SendTap();
        }
    }

    private readonly record struct Change(int Id, ChangeKind Kind, Vector2 Position);
}
