using System.Numerics;
using System.Runtime.CompilerServices;

namespace Amberlea.Core;

/// <summary>
/// The one camera through which all worlds are seen. It stays in the bounds of the open world, follows what the player
/// does with a little give at the edges, and can be sent to a place, one journey at a time.
/// </summary>
public sealed class CameraController : Component
{
    private const float Z = -10;
    private const float SIZE_AT_ZOOM_1 = 6;
    private const float DEFAULT_CAMERA_DAMPING = 0.05f;
    private const float TARGET_REACHED_THRESHOLD = 0.01f;
    private const float ZOOM_REACHED_THRESHOLD = 0.01f;
    private const float ZOOM_MAX_HOLD_RATIO = 1.1f;
    private const float ZOOM_MAX_OPTIMIZED = 0.01f;
    private const float ZOOM_RELEASE_RATE = 10;

    [Inject] private readonly SceneTransitionSceneController _sceneTransitionSceneController = null!;

    private readonly HashSet<object> _playerInputBlockers = [];
    private CameraInputHandler _cameraInputHandler = null!;
    private WorldBounds? _cameraBounds;
    private float _initialOrthographicSize;
    private float _actualMinZoom;
    private float _actualMaxZoom = 2;
    private float _maxZoomConstraint = 1;
    private float _chosenZoom;
    private float _fittedZoom;
    private Vector2 _targetPoint;
    private Vector2 _currentVelocity;
    private Sequence? _autoSequence;
    private TaskCompletionSource<bool>? _autoSequenceEnd;

    public event Action? OnZoomChanged;

    public Camera MainCamera { get; private set; } = null!;

    /// <summary>How far the player sees: the camera's size is this many times the one that it began with.</summary>
    public float CurrentZoom { get; private set; } = 1;

    /// <summary>The limit in force; it gives a little while fingers pull at it.</summary>
    public float MaxZoom { get; private set; } = 2;

    public float MinZoom { get; private set; } = 0.3f;

    /// <summary>How far a finger can pull the view over an edge.</summary>
    public float EdgeStretchDistance { get; init; } = 2;

    public bool CameraStretchy { get; set; } = true;

    /// <summary>The player can't move the view.</summary>
    public bool LockCamera { get; set; }

    /// <summary>The player can't zoom.</summary>
    public bool LockZoom { get; set; }

    /// <summary>A world is open.</summary>
    public bool IsInitialised => _cameraBounds.Exists();

    public bool IsAutoSequencePlaying => _autoSequence is { IsOver: false };

    public bool IsPlayerInputBlocked => _playerInputBlockers.Count > 0;

    internal bool HasReachedTargetPoint => Vector2.Distance(Position, _targetPoint) < TARGET_REACHED_THRESHOLD;

    internal bool HasReachedZoomSize => MathF.Abs(MaxZoom - _actualMaxZoom) <= ZOOM_REACHED_THRESHOLD;

    internal Vector2 Position => new(Transform.Position.X, Transform.Position.Y);

    private Vector2 CameraSize => MainCamera.Seen.Size / 2;

    /// <summary>The zoom at which so many units of the world fill the window's height.</summary>
    public static float ZoomToShow(float height) => height / (2 * SIZE_AT_ZOOM_1);

    public static CameraController Build(SceneObject root)
    {
        var controller = root.Add(new CameraController());
        controller.MainCamera = root.Add(new Camera { Size = SIZE_AT_ZOOM_1 });
        controller._cameraInputHandler = CameraInputHandler.Build(root.AddChild("Input"), controller);
        return controller;
    }

    /// <summary>Shows a world. Every world calls this when it opens.</summary>
    /// <param name="maxZoomConstraint">The share of the largest possible zoom that this world allows.</param>
    public void Setup(WorldBounds worldBounds, Vector2 position, float zoom, float maxZoomConstraint)
    {
        _cameraBounds = worldBounds
            ?? throw new ArgumentNullException(nameof(worldBounds), "A valid WorldBounds is required for CameraController to function.");
        MinZoom = _actualMinZoom;
        if (zoom < MinZoom)
        {
            Log.Warning($"Starting zoom provided ({zoom}) is less than the editor-set minimum zoom ({MinZoom}). Setting the minimum zoom to {zoom} to accommodate this.");
            MinZoom = zoom;
        }

        _maxZoomConstraint = maxZoomConstraint;
        FitMaxZoom();
        ShowZoom(zoom);
        _autoSequence?.Kill();
        TeleportToUnconstrained(position);
        _cameraInputHandler.Enabled = true;
        OnZoomChanged?.Invoke();
    }

    public void TeleportTo(Vector2 position)
    {
        var place = BoundsFor().GetClosestInBoundsPoint(position, CameraSize);
        InterruptAutoSequence(nameof(TeleportTo));
        TeleportToUnconstrained(place);
    }

    public void PanByDelta(Vector2 deltaVector)
    {
        var bounds = BoundsFor();
        InterruptAutoSequence(nameof(PanByDelta));
        var wanted = _targetPoint + deltaVector;
        var inside = bounds.GetClosestInBoundsPoint(wanted, CameraSize);
        var beyond = Vector2.Distance(inside, wanted);
        _targetPoint = !CameraStretchy ? inside
            : beyond > EdgeStretchDistance ? inside + ((wanted - inside) * (EdgeStretchDistance / beyond))
            : wanted;
    }

    /// <summary>Lets the view spring back inside.</summary>
    public void ReleaseFromMoving() => _targetPoint = BoundsFor().GetClosestInBoundsPoint(_targetPoint, CameraSize);

    /// <param name="zoomScalar">Below 1 brings the world nearer.</param>
    public void ZoomByScalar(float zoomScalar)
    {
        CurrentZoom = MathF.Max(MinZoom, CurrentZoom * zoomScalar);
        if (MainCamera.Size == CurrentZoom * _initialOrthographicSize && HasReachedZoomSize)
            return;

        if (CurrentZoom >= _actualMaxZoom && HasReachedZoomSize)
            MaxZoom = _actualMaxZoom * ZOOM_MAX_HOLD_RATIO;
        ShowZoom(WithinLimits(CurrentZoom, MaxZoom));
        ReleaseFromZooming();
    }

    /// <summary>Zooms within the limits and keeps the point of the world that lies under a point of the screen.</summary>
    public void ZoomAbout(Vector2 screenPosition, float zoomScalar)
    {
        var bounds = BoundsFor();
        InterruptAutoSequence(nameof(ZoomAbout));
        var held = ScreenToWorldPoint(screenPosition);
        ZoomByScalar(MathF.Min(zoomScalar, _actualMaxZoom / CurrentZoom));
        TeleportToUnconstrained(bounds.GetClosestInBoundsPoint(Position + held - ScreenToWorldPoint(screenPosition), CameraSize));
    }

    /// <summary>Lets a limit that was stretched go back. While a finger holds it, nothing happens.</summary>
    public void ReleaseFromZooming()
    {
        BoundsFor();
        if (_cameraInputHandler.IsAnyTouchActive)
            return;

        if (!HasReachedZoomSize)
            MaxZoom += (_actualMaxZoom - MaxZoom) * Math.Clamp(Object.Runtime.Clock.Delta * ZOOM_RELEASE_RATE, 0, 1);
        ShowZoom(WithinLimits(CurrentZoom, MaxZoom));
        OnZoomChanged?.Invoke();
        OptimizeCameraSizeAfterZoomAsync().Forget();
    }

    /// <summary>From the world to pixels of the window.</summary>
    public Vector2 WorldToScreenPoint(Vector3 worldPosition) => MainCamera.ToScreen(worldPosition);

    /// <summary>From pixels of the window to the world.</summary>
    public Vector2 ScreenToWorldPoint(Vector2 screenPosition) => MainCamera.ToWorld(screenPosition);

    /// <summary>Travels to a place. Like every journey it may only begin when none is under way.</summary>
    /// <param name="caller">Who sends the camera, for the log.</param>
    public void AutoPanSequence(Vector2 endPosition, float duration, Ease ease, string caller)
    {
        Begin(nameof(AutoPanSequence), caller);
        Run(Pan(endPosition, CurrentZoom, duration, ease));
    }

    /// <param name="speed">Units of the world a second.</param>
    /// <inheritdoc cref="AutoPanSequence"/>
    public void AutoPanSpeedSequence(Vector2 endPosition, float speed, Ease ease, string caller) =>
        AutoPanSequence(endPosition, Vector2.Distance(Position, endPosition) / speed, ease, $"{caller} via {nameof(AutoPanSpeedSequence)}");

    /// <inheritdoc cref="AutoPanSequence"/>
    public void AutoPanDeltaSequence(Vector2 moveDelta, float duration, Ease ease, string caller) =>
        AutoPanSequence(Position + moveDelta, duration, ease, $"{caller} via {nameof(AutoPanDeltaSequence)}");

    /// <inheritdoc cref="AutoPanSpeedSequence"/>
    public void AutoPanDeltaSpeedSequence(Vector2 moveDelta, float speed, Ease ease, string caller) =>
        AutoPanSequence(Position + moveDelta, moveDelta.Length() / speed, ease, $"{caller} via {nameof(AutoPanDeltaSpeedSequence)}");

    /// <inheritdoc cref="AutoPanSequence"/>
    public void AutoZoomSequence(float endZoom, float duration, Ease ease, string caller)
    {
        Begin(nameof(AutoZoomSequence), caller);
        Run(Zoom(endZoom, duration, ease));
    }

    /// <inheritdoc cref="AutoPanSequence"/>
    public void AutoPanZoomSequence(Vector2 endPosition, float endZoom, float duration, Ease ease, string caller)
    {
        Begin(nameof(AutoPanZoomSequence), caller);
        Run(Pan(endPosition, WithinLimits(endZoom, _actualMaxZoom), duration, ease), Zoom(endZoom, duration, ease));
    }

    /// <summary>Ends a journey where it is.</summary>
    public void InterruptAutoSequence(string caller)
    {
        if (!IsAutoSequencePlaying)
            return;

        Log.Info("Currently running auto-sequence interrupted by " + caller);
        var end = _autoSequenceEnd;
        _autoSequenceEnd = null;
        _autoSequence!.Kill();
        end?.TrySetResult(true);
    }

    /// <summary>Ends with the journey that is under way.</summary>
    /// <returns>Whether it was interrupted.</returns>
    public Task<bool> GetAutoSequenceTask() => IsAutoSequencePlaying ? (_autoSequenceEnd ??= new()).Task : Task.FromResult(false);

    /// <summary>Keeps the player from moving the view until the same object is taken away again.</summary>
    public void AddPlayerInputBlocker(object blockingObject)
    {
        ArgumentNullException.ThrowIfNull(blockingObject);
        _playerInputBlockers.Add(blockingObject);
    }

    public void RemovePlayerInputBlocker(object blockingObject)
    {
        ArgumentNullException.ThrowIfNull(blockingObject);
        if (!_playerInputBlockers.Remove(blockingObject))
            throw new InvalidOperationException($"Cannot remove player input blocker ({blockingObject}); not in the blocking set!");
    }

    /// <summary>Keeps the player from moving the view until the result is disposed.</summary>
    public PlayerInputBlockerScope CreatePlayerInputBlockerScope(object blockingObject) => new(this, blockingObject);

    /// <summary>
    /// What fits into the bounds depends on the window's shape. A zoom that it cuts short comes back with the room for it.
    /// </summary>
    internal void FitToScreen()
    {
        if (!IsInitialised)
            return;

        if (CurrentZoom != _fittedZoom)
            _chosenZoom = CurrentZoom;
        FitMaxZoom();
        ShowZoom(_fittedZoom = WithinLimits(_chosenZoom, MaxZoom));
        ReleaseFromMoving();
    }

    protected override void OnCreated() => (_initialOrthographicSize, _actualMinZoom) = (MainCamera.Size, MinZoom);

    protected override void OnStart()
    {
        Observe(
            h => _sceneTransitionSceneController.OnSceneLoadStarted += h,
            h => _sceneTransitionSceneController.OnSceneLoadStarted -= h,
            () => InterruptAutoSequence("OnSceneLoadStarted"));
        Observe(h => Object.Runtime.Screen.OnResized += h, h => Object.Runtime.Screen.OnResized -= h, FitToScreen);
    }

    protected override void OnDestroyed() => InterruptAutoSequence(nameof(OnDestroyed));

    protected override void OnFrame(float delta)
    {
        if (!_cameraInputHandler.Enabled || !IsInitialised || LockCamera || IsPlayerInputBlocked || IsAutoSequencePlaying
            || HasReachedTargetPoint)
            return;

        var next = Follow(delta);
        SetPosition(CameraStretchy ? next : _cameraBounds!.GetClosestInBoundsPoint(next, CameraSize));
    }

    /// <summary>Draws nearer to the target like a damped spring that doesn't swing.</summary>
    private Vector2 Follow(float delta)
    {
        const float STIFFNESS = 2 / DEFAULT_CAMERA_DAMPING;
        var away = Position - _targetPoint;
        var push = (_currentVelocity + (STIFFNESS * away)) * delta;
        var decay = MathF.Exp(-STIFFNESS * delta);
        _currentVelocity = (_currentVelocity - (STIFFNESS * push)) * decay;
        return _targetPoint + ((away + push) * decay);
    }

    private void FitMaxZoom()
    {
        var size = MainCamera.Pixels.Size;
        _actualMaxZoom = MaxZoom = _cameraBounds!.GetMaxSizeInBounds(
            size.X / size.Y, _initialOrthographicSize, ZOOM_MAX_OPTIMIZED) * _maxZoomConstraint;
    }

    private void ShowZoom(float zoom)
    {
        CurrentZoom = zoom;
        MainCamera.Size = zoom * _initialOrthographicSize;
    }

    private void TeleportToUnconstrained(Vector2 position)
    {
        _targetPoint = position;
        _currentVelocity = Vector2.Zero;
        SetPosition(position);
    }

    private void SetPosition(Vector2 position) => Transform.Position = new(position, Z);

    private async Task OptimizeCameraSizeAfterZoomAsync()
    {
        await Object.Runtime.Waits.Frames(2, Destroyed);
        if (IsInitialised)
            _targetPoint = _cameraBounds!.GetClosestInBoundsPoint(Position, CameraSize);
    }

    private void Begin(string sequence, string caller)
    {
        if (IsAutoSequencePlaying)
            throw new InvalidOperationException(
                "Another auto sequence is already playing. Only one auto sequence can be playing at any given time");

        Log.Info($"{sequence} started by {caller}");
    }

    private void Run(params ReadOnlySpan<Tween> together)
    {
        _autoSequence = Tweens.Sequence(this);
        foreach (var tween in together)
            _autoSequence.Insert(0, tween);
        _autoSequence.OnEnded(() =>
        {
            var end = _autoSequenceEnd;
            (_autoSequence, _autoSequenceEnd) = (null, null);
            end?.TrySetResult(false);
        });
    }

    /// <summary>The target ends where the camera does, so that nothing pulls it back.</summary>
    /// <param name="endZoom">What will be seen at the end has to fit into the bounds.</param>
    private Tween Pan(Vector2 endPosition, float endZoom, float duration, Ease ease)
    {
        var endSize = CameraSize * (endZoom * _initialOrthographicSize / MainCamera.Size);
        return this.MoveTo(new Vector3(BoundsFor(nameof(AutoPanSequence)).GetClosestInBoundsPoint(endPosition, endSize), Z), duration, ease)
            .OnEnded(() => _targetPoint = Position);
    }

    private Tween Zoom(float endZoom, float duration, Ease ease)
    {
        CurrentZoom = WithinLimits(endZoom, _actualMaxZoom);
        return MainCamera.ZoomTo(CurrentZoom * _initialOrthographicSize, duration, ease).OnEnded(() =>
        {
            CurrentZoom = WithinLimits(MainCamera.Size / _initialOrthographicSize, _actualMaxZoom);
            OnZoomChanged?.Invoke();
        });
    }

    private float WithinLimits(float zoom, float most) => MathF.Max(MinZoom, MathF.Min(most, zoom));

    private WorldBounds BoundsFor([CallerMemberName] string operation = "") => IsInitialised
        ? _cameraBounds!
        : throw new InvalidOperationException($"Cannot {operation}: _cameraBounds is invalid!\nThis means Setup has not yet been called.");

    /// <summary>The time for which somebody keeps the player from moving the view.</summary>
    public sealed class PlayerInputBlockerScope : IDisposable, IAsyncDisposable
    {
        private readonly CameraController _cameraController;
        private readonly object _blockingObject;

        internal PlayerInputBlockerScope(CameraController cameraController, object blockingObject)
        {
            (_cameraController, _blockingObject) = (cameraController, blockingObject);
            cameraController.AddPlayerInputBlocker(blockingObject);
        }

        public void Dispose() => _cameraController.RemovePlayerInputBlocker(_blockingObject);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
