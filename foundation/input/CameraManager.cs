using System.Numerics;
using Engine;
using Quillon.Extensions;

namespace Quillon.Keystrand.Managers;

/// <summary>
/// Moves the main camera as fingers ask: one drags the world, two or the wheel zoom. The view stays in a rectangle around
/// the world's origin. The camera follows with a little delay, and can be sent to a place.
/// </summary>
public sealed class CameraManager : Component
{
    private const int TOUCH_PRIORITY = 5;
    private const float ZOOM_RATE = 0.05f;
    private const float PAN_SECONDS = 3;
    private const float SQUARED_NEARNESS = 0.01f;

    /// <summary>The camera covers half of what is left in each of these parts of a second.</summary>
    private const float STEP = 0.02f;

    [Inject] private readonly TouchManager _touchManager = null!;

    private Vector2 _limits;
    private Vector2 _dragStart;
    private Vector3 _dragStartView;
    private float _startPinchDistance;
    private bool _isDragging;
    private bool _isPinching;
    private bool _isPlayerLocked;
    private bool _isPanning;
    private float _panSeconds;
    private Vector3? _trackedView;

    public event Action? OnButtonDown;

    public event Action? OnButtonUp;

    /// <summary>The view was zoomed to its nearest.</summary>
    public event Action? OnZoomMin;

    /// <summary>The view was zoomed to its farthest.</summary>
    public event Action? OnZoomMax;

    /// <summary>What stands for the world: touches on it move the camera.</summary>
    public SceneObject? CameraTouchObject { get; private set; }

    /// <summary>The camera's size when it's nearest.</summary>
    public float MinZoom { get; private set; } = 2.5f;

    /// <summary>The camera's size when it's farthest.</summary>
    public float MaxZoom { get; private set; } = 50;

    /// <summary>From 0, nearest, to 1, farthest.</summary>
    public float ZoomLevel
    {
        get => (TrackedView.Z - MinZoom) / (MaxZoom - MinZoom);
        set
        {
            SetTrackedPosition(View with { Z = SizeAt(value) });
            if (value == 0)
                OnZoomMin?.Invoke();
            else if (value == 1)
                OnZoomMax?.Invoke();
        }
    }

    /// <summary>Where the camera is, and its size as the third.</summary>
    private Vector3 View
    {
        get => new(Camera.Seen.Centre, Camera.Size);
        set
        {
            Camera.Transform.Position = new(value.X, value.Y, Camera.Transform.Position.Z);
            Camera.Size = value.Z;
        }
    }

    /// <summary>What the camera is on its way to.</summary>
    private Vector3 TrackedView
    {
        get => _trackedView ??= View;
        set => _trackedView = value;
    }

    private Camera Camera => Object.Runtime.Drawing.MainCamera ?? throw new InvalidOperationException("There is no camera to move.");

    public void RegisterForAllTouches(SceneObject cameraTouchObject)
    {
        CameraTouchObject = cameraTouchObject;
        var actions = new TouchActions
        {
            Scroll = OnScroll,
            Down = OnTouchDown,
            Drag = OnDrag,
            Up = OnTouchUp,
            Cancel = OnTouchUp,
            Pinch = OnPinch,
            DownDouble = OnTouchDoubleDown,
            UpDouble = OnTouchDoubleUp,
            CancelDouble = OnTouchDoubleUp,
        };
        _touchManager.RegisterForAllTouches(cameraTouchObject, actions, TOUCH_PRIORITY);
    }

    /// <param name="size">Of the rectangle around the origin that may be seen. One without an area sets no bounds.</param>
    public void SetDragBoundaries(Vector2 size) => _limits = Vector2.Abs(size) / 2;

    public void SetZoomBoundaries(float minZoom, float maxZoom) => (MinZoom, MaxZoom) = (minZoom, maxZoom);

    /// <summary>Puts the camera in its place at once.</summary>
    public void ManualStart(float zoomLevel, Vector2 position)
    {
        View = new(position, SizeAt(zoomLevel));
        ZoomLevel = zoomLevel;
        BeginPan(isLocked: false);
    }

    /// <param name="size">The camera's size there; otherwise it stays as it is.</param>
    /// <param name="lockCamera">The player can't drag until the camera has arrived.</param>
    public void PanToPosition(Vector2 position, float? size = null, bool lockCamera = false)
    {
        SetTrackedPosition(new(position, size ?? TrackedView.Z));
        BeginPan(lockCamera);
    }

    /// <summary>Lets the camera follow to a place within its bounds, and ends a pan.</summary>
    /// <param name="position">The camera's size is the third.</param>
    public void SetTrackedPosition(Vector3 position)
    {
        EndPan();
        TrackedView = InBounds(position);
    }

    /// <summary>Whether the camera would see beyond its bounds from there.</summary>
    /// <param name="position">The camera's size is the third.</param>
    /// <param name="correction">What brings it back.</param>
    public bool CameraOutOfBounds(Vector3 position, out Vector3 correction)
    {
        correction = Vector3.Zero;
        if (_limits.X == 0 || _limits.Y == 0)
            return false;

        var pixels = Camera.Pixels;
        correction.X = Correction(position.X, position.Z * pixels.Width / pixels.Height, _limits.X);
        correction.Y = Correction(position.Y, position.Z, _limits.Y);
        return correction != Vector3.Zero;
    }

    /// <summary>Brings the camera back into its bounds at once, after they or the window have changed.</summary>
    public void SnapBackInBounds()
    {
        if (CameraOutOfBounds(View, out var correction))
            View = TrackedView = View + correction;
        else
            TrackedView = InBounds(TrackedView);
    }

    /// <summary>Forgets the listeners, the touch object and every move under way. Bounds and zoom limits stay.</summary>
    public void CleanupManager()
    {
        OnButtonDown = OnButtonUp = OnZoomMin = OnZoomMax = null;
        (CameraTouchObject, _trackedView, _isDragging, _isPinching) = (null, null, false, false);
        EndPan();
    }

    public bool OnTouchDown(Vector2 place)
    {
        (_dragStart, _dragStartView) = (place, View);
        (_isDragging, _isPinching) = (true, false);
        OnButtonDown?.Invoke();
        return true;
    }

    public bool OnDrag(Vector2 place)
    {
        if (_isPlayerLocked)
            return false;

        if (_isDragging)
            SetTrackedPosition(_dragStartView + new Vector3(_dragStart - place, 0));
        return true;
    }

    protected override void OnFrame(float delta)
    {
        if (Object.Runtime.Drawing.MainCamera is null)
            return;

        var share = 0.5f;
        if (_isPanning)
        {
            _panSeconds += delta;
            share = Easing.Quadratic.InOut(Math.Min(1, _panSeconds / PAN_SECONDS));
            if (Vector3.DistanceSquared(View, TrackedView) < SQUARED_NEARNESS)
                EndPan();
        }

        View = Vector3.Lerp(View, TrackedView, 1 - MathF.Pow(1 - share, delta / STEP));
    }

    /// <summary>How far one side of the view must go back. A view that is wider than the bounds stands in their middle.</summary>
    private static float Correction(float centre, float half, float limit) =>
        half >= limit ? -centre : Math.Clamp(centre, half - limit, limit - half) - centre;

    private bool OnTouchUp(Vector2 place)
    {
        _isDragging = false;
        OnButtonUp?.Invoke();
        return true;
    }

    private bool OnScroll(float notches)
    {
        ZoomBy(-notches * ZOOM_RATE);
        return true;
    }

    private void OnTouchDoubleDown(Vector2 first, Vector2 second)
    {
        if (_isPlayerLocked)
            return;

        _startPinchDistance = Vector2.Distance(first, second);
        (_isDragging, _isPinching) = (false, true);
    }

    /// <summary>The camera goes on zooming as long as the fingers are farther apart, or nearer, than at first.</summary>
    private void OnPinch(Vector2 first, Vector2 second)
    {
        if (!_isPlayerLocked && _isPinching)
            ZoomBy((_startPinchDistance - Vector2.Distance(first, second)) * ZOOM_RATE);
    }

    private void OnTouchDoubleUp(Vector2 first, Vector2 second)
    {
        if (!_isPlayerLocked)
            _isPinching = false;
    }

    private void ZoomBy(float share) =>
        ZoomLevel = (Math.Clamp(View.Z * (1 + share), MinZoom, MaxZoom) - MinZoom) / (MaxZoom - MinZoom);

    private float SizeAt(float zoomLevel) => MinZoom + ((MaxZoom - MinZoom) * zoomLevel);

    private Vector3 InBounds(Vector3 view) => CameraOutOfBounds(view, out var correction) ? view + correction : view;

    private void BeginPan(bool isLocked) => (_isPanning, _isPlayerLocked, _panSeconds) = (true, isLocked, 0);

    private void EndPan() => (_isPanning, _isPlayerLocked) = (false, false);
}
