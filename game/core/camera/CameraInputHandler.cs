using System.Numerics;

namespace Amberlea.Core;

/// <summary>
/// Lets the player look around: one finger drags the world, two fingers or the wheel zoom. What in the world takes a
/// press for itself passes it on to here, so that a drag that begins there moves the world as well.
/// </summary>
public sealed class CameraInputHandler : Component, IGameInitialisationCompleteListener
{
    private const int MAX_TOUCH_COUNT = 2;
    private const float WHEEL_NOTCH = 0.88f;
    private const float WHEEL_RATE = 22;

    [Inject] private readonly IActiveSceneChangedEventProvider _activeSceneChangedEventProvider = null!;

    private readonly Pointer?[] _touches = new Pointer?[MAX_TOUCH_COUNT];
    private readonly Vector2[] _lastTouchWorldPositions = new Vector2[MAX_TOUCH_COUNT];
    private readonly Vector2[] _lastTouchScreenPositions = new Vector2[MAX_TOUCH_COUNT];
    private CameraController _cameraController = null!;
    private float _wheelLeft;

    public bool IsAnyTouchActive => FirstActiveTouch is not null;

    internal int CurrentTouchCount => (_touches[0] is null ? 0 : 1) + (_touches[1] is null ? 0 : 1);

    internal Pointer? FirstActiveTouch => _touches[0] ?? _touches[1];

    public static CameraInputHandler Build(SceneObject surface, CameraController cameraController)
    {
        var handler = surface.Add<CameraInputHandler>();
        handler._cameraController = cameraController;
        return handler;
    }

    public void OnGameInitialisationCompleted() =>
        Observe(
            h => _activeSceneChangedEventProvider.OnActiveSceneChangeComplete += h,
            h => _activeSceneChangedEventProvider.OnActiveSceneChangeComplete -= h,
            ClearTouches);

    /// <summary>Follows a press that something in the world has taken. That thing remains the one to hear of its drag.</summary>
    public void GrabInProgressDrag(Pointer pointer)
    {
        if (!_cameraController.IsInitialised || pointer.Id >= MAX_TOUCH_COUNT)
            return;

        var slot = GetTouchIndex(pointer);
        if (IsHeldByAnother(slot, pointer))
            return;

        _touches[slot] = pointer;
        Remember(slot);
    }

    /// <summary>Tells that a press which was passed on is over.</summary>
    public void DragEnded(Pointer pointer)
    {
        if (!_cameraController.IsInitialised || (pointer.Id < MAX_TOUCH_COUNT && IsHeldByAnother(GetTouchIndex(pointer), pointer)))
            return;

        if (pointer.Id < MAX_TOUCH_COUNT)
            _touches[GetTouchIndex(pointer)] = null;
        LetGo();
    }

    internal static int GetTouchIndex(Pointer pointer) => Math.Max(0, pointer.Id);

    internal void ClearTouches() => Array.Clear(_touches);

    protected override void OnStart() => Object.Runtime.Input.Surface = Object;

    protected override void OnPointerDown(Pointer pointer) => GrabInProgressDrag(pointer);

    protected override void OnPointerUp(Pointer pointer) => DragEnded(pointer);

    protected override void OnFrame(float delta)
    {
        if (!_cameraController.IsInitialised)
            return;

        DropLostTouches();
        if (!IsAnyTouchActive && !_cameraController.HasReachedZoomSize)
            _cameraController.ZoomByScalar(1);
        if (_cameraController.IsPlayerInputBlocked)
            return;

        if (CurrentTouchCount == MAX_TOUCH_COUNT)
            Pinch();
        else if (FirstActiveTouch is { } touch)
            Drag(GetTouchIndex(touch));
        TurnWheel();
    }

    /// <summary>All mouse buttons count as the first finger. The one that has the world in its hand keeps it.</summary>
    private bool IsHeldByAnother(int slot, Pointer pointer) => _touches[slot] is { IsUp: false } other && other != pointer;

    private void Drag(int slot)
    {
        if (_cameraController.LockCamera)
            return;

        _cameraController.PanByDelta(_lastTouchWorldPositions[slot] - WorldPosition(slot));
        Remember(slot);
    }

    private void Pinch()
    {
        if (_cameraController.LockZoom)
            return;

        _cameraController.PanByDelta((_lastTouchWorldPositions[0] + _lastTouchWorldPositions[1] - WorldPosition(0) - WorldPosition(1)) / 2);
        var before = Vector2.Distance(_lastTouchScreenPositions[0], _lastTouchScreenPositions[1]);
        var now = Vector2.Distance(_touches[0]!.Position, _touches[1]!.Position);
        Remember(0);
        Remember(1);
        if (before > 0 && now > 0)
            _cameraController.ZoomByScalar(before / now);
    }

    /// <summary>A notch of the wheel is spread over some frames.</summary>
    private void TurnWheel()
    {
        var input = Object.Runtime.Input;
        _wheelLeft += _cameraController.LockZoom || _cameraController.LockCamera ? 0 : input.Wheel;
        if (_wheelLeft == 0)
            return;

        var step = MathF.Abs(_wheelLeft) < 0.01f
            ? _wheelLeft
            : _wheelLeft * (1 - MathF.Exp(-WHEEL_RATE * Object.Runtime.Clock.UnscaledDelta));
        _wheelLeft -= step;
        _cameraController.ZoomAbout(input.MousePosition, MathF.Pow(WHEEL_NOTCH, step));
    }

    /// <summary>What took a press may have gone before the finger, and then nobody tells of its end.</summary>
    private void DropLostTouches()
    {
        if (!Array.Exists(_touches, t => t is { IsUp: true }))
            return;

        for (var slot = 0; slot < MAX_TOUCH_COUNT; slot++)
            _touches[slot] = _touches[slot] is { IsUp: false } touch ? touch : null;
        LetGo();
    }

    /// <summary>Lifting one finger lets go with all, so that the view doesn't jump to the other.</summary>
    private void LetGo()
    {
        if (!IsAnyTouchActive)
            _cameraController.ReleaseFromMoving();
        ClearTouches();
    }

    private void Remember(int slot) =>
        (_lastTouchWorldPositions[slot], _lastTouchScreenPositions[slot]) = (WorldPosition(slot), _touches[slot]!.Position);

    private Vector2 WorldPosition(int slot) => _cameraController.ScreenToWorldPoint(_touches[slot]!.Position) - _cameraController.Position;
}
