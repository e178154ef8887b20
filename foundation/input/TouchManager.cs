using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;

namespace Quillon.Keystrand.Managers;

/// <summary>
/// Offers touches in the world to the objects under them, by a priority of their own and not by what lies in front. What
/// happens over widgets is none of its business. The left mouse button counts as a finger.
/// </summary>
public sealed class TouchManager : Component
{
    private const int LEFT_BUTTON = -1;
    private const int NO_PRIORITY = -1;

    [Inject] private readonly CameraManager _cameraManager = null!;

    private readonly ConditionalWeakTable<SceneObject, Registration> _registrations = [];
    private readonly List<Pointer> _touches = [];
    private SceneObject? _pressed;
    private Vector2 _pressedAt;
    private bool _isDragActive;
    private SceneObject?[] _pressedByTwo = [];

    public bool TouchesEnabled { get; set; } = true;

    private Input Input => Object.Runtime.Input;

    /// <summary>Forgets what the object did before. Without any action it only stands in the way of others.</summary>
    /// <param name="priority">The higher is asked first.</param>
    public void RegisterForAllTouches(SceneObject target, TouchActions actions, int priority) =>
        _registrations.AddOrUpdate(target, new(actions, priority));

    /// <summary>Adds to what the object does already, or replaces it.</summary>
    /// <param name="priority">Counts only for an object that has none.</param>
    public void RegisterButtonActions(SceneObject target, TouchActions actions, int priority) =>
        _registrations.AddOrUpdate(
            target, Of(target) is { } before ? before with { Actions = actions.Over(before.Actions) } : new(actions, priority));

    public void RemoveTouches(SceneObject target) => _registrations.Remove(target);

    /// <summary>Forgets all objects and whatever is going on.</summary>
    public void DestroyTouches()
    {
        _registrations.Clear();
        _pressedByTwo = [];
        LetGo();
    }

    /// <summary>Logs each object that takes touches, and how many there are.</summary>
    public void PrintAllRegisteredTouches()
    {
        var targets = _registrations.Select(entry => entry.Key).Where(target => target.Exists()).ToList();
        Engine.Log.Info("---------");
        foreach (var target in targets)
            Engine.Log.Info(target.Name);
        Engine.Log.Info($"{targets.Count}");
    }

    /// <param name="index">Counts the fingers that are down, in the order in which they came.</param>
    public bool TouchAvailable(int index) => GetTouchPosition(index, out _);

    /// <param name="position">In pixels of the window.</param>
    public bool GetTouchPosition(int index, out Vector2 position)
    {
        var touch = Input.Pointers.Where(p => p.Id >= LEFT_BUTTON).ElementAtOrDefault(index);
        position = touch?.Position ?? default;
        return touch is not null;
    }

    /// <param name="worldPos">Measured from the camera, as <see cref="TouchActions"/> get it.</param>
    public bool GetWorldPos(int index, out Vector2 worldPos)
    {
        worldPos = default;
        if (!GetTouchPosition(index, out var position) || Object.Runtime.Drawing.MainCamera is not { } camera)
            return false;

        worldPos = camera.ToWorld(position) - camera.Seen.Centre;
        return true;
    }

    /// <summary>Where the first finger is in the world, at the depth of an object.</summary>
    public Vector3 GetTouchWorldPosition(SceneObject target, out bool success)
    {
        success = GetWorldPos(index: 0, out var place);
        return new(success ? place + Object.Runtime.Drawing.MainCamera!.Seen.Centre : default, target.Transform.Position.Z);
    }

    /// <summary>The objects under a finger, in the order in which they would be asked.</summary>
    public IReadOnlyList<SceneObject> GetOrderedHitIDs(int index) =>
        GetTouchPosition(index, out var position) && Object.Runtime.Drawing.MainCamera is { } camera ? TargetsAt(position, camera) : [];

    protected override void OnFrame(float delta)
    {
        var known = _touches.Count;
        _touches.AddRange(Input.Pointers.Where(p => p.Id >= LEFT_BUTTON).Except(_touches).ToArray());
        if (TouchesEnabled && Object.Runtime.Drawing.MainCamera is { } camera
            && !_touches.Exists(p => Object.Runtime.Canvases.Hit(p.Position) is not null))
            Route(camera, hasBegun: _touches.Count > known);
        _touches.RemoveAll(p => p.IsUp);
    }

    private static Vector2 PlaceOf(Pointer touch, Camera camera) => camera.ToWorld(touch.Position) - camera.Seen.Centre;

    private void Route(Camera camera, bool hasBegun)
    {
        switch (_touches)
        {
            case []:
                Scroll(camera);
                break;
            case [var touch]:
                RouteOne(touch, TargetsAt(touch.Position, camera), PlaceOf(touch, camera), hasBegun);
                break;
            case [var first, var second]:
                RouteTwo(camera, first, second, hasBegun);
                break;
        }
    }

    private void Scroll(Camera camera)
    {
        if (Input.Wheel != 0)
            TargetsAt(Input.MousePosition, camera).Select(t => Of(t)?.Actions.Scroll).FirstOrDefault(s => s is not null)
                ?.Invoke(Input.Wheel);
    }

    private void RouteOne(Pointer touch, IReadOnlyList<SceneObject> targets, Vector2 place, bool hasBegun)
    {
        if (hasBegun)
        {
            LetGo(); // The last release may have been over a widget.
            if (targets.FirstOrDefault(t => Of(t)?.Actions.Down?.Invoke(place) == true) is { } taker)
                (_pressed, _pressedAt) = (taker, place);
        }
        else if (touch.IsUp)
        {
            var actions = Of(_pressed)?.Actions;
            if (_isDragActive || targets.Contains(_pressed))
                actions?.Up?.Invoke(place);
            else
                actions?.Cancel?.Invoke(_pressedAt);
            LetGo();
        }
        else if (touch.WasDragged && touch.Delta != Vector2.Zero && _pressed is not null)
        {
            if (Of(_pressed)?.Actions.Drag?.Invoke(place) != true)
                HandToCamera(place);
            _isDragActive = true;
        }
    }

    private void HandToCamera(Vector2 place)
    {
        _cameraManager.OnTouchDown(place);
        _cameraManager.OnDrag(place);
        (_pressed, _pressedAt) = (_cameraManager.CameraTouchObject, place);
    }

    private void RouteTwo(Camera camera, Pointer first, Pointer second, bool hasBegun)
    {
        SceneObject?[] hit = [FrontAt(first), FrontAt(second)];
        var hasEnded = !hasBegun && (first.IsUp || second.IsUp);
        if (hasBegun)
            _pressedByTwo = hit.Contains(null) ? [] : hit;
        if (!hasEnded && hit.Contains(null))
            return;

        Func<TouchActions, Action<Vector2, Vector2>?> which =
            hasBegun ? a => a.DownDouble
            : !hasEnded ? a => a.Pinch
            : hit.SequenceEqual(_pressedByTwo) ? a => a.UpDouble
            : a => a.CancelDouble;

        // Who has begun the pinch hears of its end, even if both fingers have slid off.
        foreach (var target in hasEnded ? hit.Concat(_pressedByTwo.Except(hit)) : hit)
        {
            if (Of(target) is { } registration)
                which(registration.Actions)?.Invoke(PlaceOf(first, camera), PlaceOf(second, camera));
        }

        SceneObject? FrontAt(Pointer touch) => TargetsAt(touch.Position, camera) is [var front, ..] ? front : null;
    }

    private void LetGo() => (_pressed, _isDragActive) = (null, false);

    /// <summary>All that lies at a point, registered or not: what matters most first, then what is in front.</summary>
    private IReadOnlyList<SceneObject> TargetsAt(Vector2 screen, Camera camera) =>
        [.. Object.Runtime.HitShapes.AllAt(camera.ToWorld(screen))
            .Select(s => s.Object).Distinct().OrderByDescending(t => Of(t)?.Priority ?? NO_PRIORITY)];

    private Registration? Of(SceneObject? target) =>
        target.Exists() && _registrations.TryGetValue(target, out var registration) ? registration : null;

    private sealed record Registration(TouchActions Actions, int Priority);
}
