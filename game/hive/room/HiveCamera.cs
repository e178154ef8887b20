using System.Numerics;
using Amberlea.Cutscenes;
using Amberlea.Tutorials;

namespace Amberlea.Hive;

/// <summary>Where the camera looks in the hive: at the whole room, or at the table in merge mode, and then at what calls the player.</summary>
public sealed class HiveCamera : Component
{
    private const float PAN_DURATION = 0.5f;
    private const float PAN_DELAY = 0.1f;
    private const float MERGE_MODE_MOVE_DURATION = 0.25f;

    /// <summary>What the camera shows at its closest, a zoom of 0.3.</summary>
    private const float MERGE_MODE_HEIGHT = 3.6f;

    /// <summary>The share of the window's width that the HUDs and the bundles leave to the table.</summary>
    private const float WIDTH_FOR_TABLE = 0.74f;

    /// <summary>The share of the window's width by which the table stands left of the middle, away from the bundles.</summary>
    private const float TABLE_SHIFT = 0.035f;

    /// <summary>The canvas units that the tutorial's card and the bundles take at the right, side by side.</summary>
    private const float WIDTH_FOR_TUTORIAL = 860;

    /// <summary>How much more than its first view of the table merge mode lets the player see.</summary>
    private const float MERGE_MODE_LEEWAY = 1.3f;

    private static readonly ID RESEARCH_STATION = new("STATION_RESEARCH");

    [Inject] private readonly CameraController _camera = null!;
    [Inject] private readonly WorldBounds _room = null!;
    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly HiveSceneController _hiveSceneController = null!;
    [Inject] private readonly MergeGridView _table = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    private Routine? _pan;
    private Routine? _move;
    private Vector2? _cutscenePoint;

    /// <summary>What a guide can show the player, by the name under which it asks.</summary>
    public required IReadOnlyDictionary<string, Transform> Places { get; init; }

    public required WorldBounds TableBounds { get; init; }

    public Vector2 ResearchStation => Places[RESEARCH_STATION].Position.AsVector2();

    /// <summary>Shows a named place, or the whole room.</summary>
    public void PanToLocationFromGuideTooltip(string location)
    {
        var target = Places.GetValueOrDefault(location)?.Position.AsVector2() ?? _room.Position;

        // From the merge table the camera has yet to step back.
        var zoom = _move is { IsOver: false } ? HiveRoom.OverviewZoom(Object.Runtime.Screen.Size) : _camera.CurrentZoom;
        _move?.Stop();
        StopCurrentCameraPan();
        _camera.InterruptAutoSequence(nameof(PanToLocationFromGuideTooltip));
        _camera.AutoPanZoomSequence(target, zoom, PAN_DURATION, Ease.InOutQuad, nameof(PanToLocationFromGuideTooltip));
    }

    /// <summary>Looks at a point when the next cutscene over the room begins.</summary>
    public void ShowWithCutscene(Vector2 point) => _cutscenePoint = point;

    public void ShowRoomOrTable()
    {
        if (_hiveManager.IsInMergeMode)
            ShowTable();
        else
            Move(_room, _room.Position, HiveRoom.OverviewZoom(Object.Runtime.Screen.Size));
    }

    /// <summary>Research that waits draws the eye, except at the table.</summary>
    public void CheckIfShouldPanCameraOnEnter()
    {
        if (_hiveManager.IsInMergeMode || _hiveManager.GetAttentionLevelForHiveStationID(RESEARCH_STATION) != AttentionLevel.High)
            return;

        _pan?.Stop();
        _pan = StartRoutine(PanToHivePoint(ResearchStation));
    }

    protected override void OnCreated() => FitRoomToWindow();

    protected override void OnStart()
    {
        Observe(h => _cutscenes.OnSceneLoaded += h, h => _cutscenes.OnSceneLoaded -= h, OnCutsceneStart);
        Observe(h => _cutscenes.OnSceneUnloaded += h, h => _cutscenes.OnSceneUnloaded -= h, OnCutsceneEnd);
        Observe(h => Object.Runtime.Screen.OnResized += h, h => Object.Runtime.Screen.OnResized -= h, () =>
        {
            FitRoomToWindow();
            ShowRoomOrTable();
        });
    }

    /// <summary>The room's bounds take the window's shape. A view that was remembered in another window would not fit them.</summary>
    private void FitRoomToWindow()
    {
        var window = Object.Runtime.Screen.Size;
        _room.Size = HiveRoom.CameraBounds(window);
        if (window != _hiveSceneController.WindowSize)
            (_hiveSceneController.WindowSize, _hiveSceneController.CameraData) = (window, null);
    }

    /// <summary>In merge mode the camera goes as close as it can, and further off as the table grows, so that all of it is seen.</summary>
    private void ShowTable()
    {
        var (table, window) = (_table.UnlockedBounds, Object.Runtime.Screen.Size);
        var aspect = window.X / window.Y;
        var card = WIDTH_FOR_TUTORIAL / Math.Max(Canvas.REFERENCE.X, Canvas.REFERENCE.Y * aspect);
        var (share, shift) = _tutorials.IsMainTutorialActive ? (0.94f * (1 - card), card / 2) : (WIDTH_FOR_TABLE, TABLE_SHIFT);
        var height = Math.Max(MERGE_MODE_HEIGHT, Math.Max(table.Height, table.Width / share / aspect));
        var centre = table.Centre + new Vector2(height * aspect * shift, 0);
        TableBounds.Transform.Position = new(centre, 0);
        TableBounds.Size = new Vector2(aspect, 1) * height * MERGE_MODE_LEEWAY;
        Move(TableBounds, centre, CameraController.ZoomToShow(height));
    }

    private void Move(WorldBounds bounds, Vector2 position, float zoom)
    {
        _pan?.Stop();
        _move?.Stop();
        _camera.Setup(bounds, _camera.Position, _camera.CurrentZoom, maxZoomConstraint: 1);
        _camera.AutoPanZoomSequence(position, zoom, MERGE_MODE_MOVE_DURATION, Ease.Linear, nameof(HiveCamera));
        _move = StartRoutine(LookAround());

        IEnumerator<Wait> LookAround()
        {
            yield return _camera.GetAutoSequenceTask();
            CheckIfShouldPanCameraOnEnter();
        }
    }

    private IEnumerator<Wait> PanToHivePoint(Vector2 point)
    {
        yield return Wait.Seconds(PAN_DELAY);
        yield return _camera.GetAutoSequenceTask();

        // Somebody else may have sent the camera off in the frame in which it became free.
        if (_camera.IsAutoSequencePlaying)
            yield break;

        _camera.AutoPanSequence(point, PAN_DURATION, Ease.InOutQuad, nameof(PanToHivePoint));
        yield return _camera.GetAutoSequenceTask();
    }

    private void StopCurrentCameraPan()
    {
        if (_pan is not { IsOver: false } pan)
            return;

        pan.Stop();
        _camera.InterruptAutoSequence(nameof(StopCurrentCameraPan));
    }

    private void OnCutsceneStart()
    {
        if (_cutscenePoint is not { } point)
            return;

        StopCurrentCameraPan();
        _pan = StartRoutine(PanToHivePoint(point));
    }

    private void OnCutsceneEnd()
    {
        _cutscenePoint = null;
        StopCurrentCameraPan();
        CheckIfShouldPanCameraOnEnter();
    }
}
