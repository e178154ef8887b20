/*
 * Follows one finger from its press on an item to its release and decides what the gesture does.
 * OnPointerDown either makes a Grab or passes the finger to the camera. While a Grab exists,
 * FollowPointer runs every frame, starts the drag in the view and keeps the command for the cell
 * under the finger. Release then drops or taps. LetGo is the one way out of a hold: it clears the
 * Grab and the touches and resets the frame rate.
 */
using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Hive;

/// <summary>Turns presses on the merge table into drags, drops and taps. A press beside an item belongs to the camera.</summary>
public sealed class MergeGridInputHandler : Component
{
    private const float REACH = 4;
    private const double TOOLTIP_WINDOW = 0.2;

    [Inject] private readonly CameraController _cameraController = null!;
    [Inject] private readonly CameraInputHandler _cameraInputHandler = null!;
    [Inject] private readonly TooltipSceneController _tooltip = null!;
    [Inject] private readonly HapticFeedbackController _haptics = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly MergeCommandSolver _solver = null!;
    [Inject] private readonly MergeHelper _mergeHelper = null!;
    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly MergeGridController _table = null!;
    [Inject] private readonly HiveManager _hiveManager = null!;
    private readonly TouchTracker _touchTracker = new();
    private MergeGridView _view = null!;
    private Grab? _grab;

    public static MergeGridInputHandler Build(MergeGridView view)
    {
        view.Tilemap.Object.Add(new CircleShape { Radius = REACH });
        var handler = view.Object.Add<MergeGridInputHandler>();
        handler._view = view;
        return handler;
    }

    protected override void OnPointerDown(Pointer pointer)
    {
        if (!_touchTracker.TryAddTouch(pointer, nameof(MergeGridInputHandler)))
            return;

        var point = _cameraController.ScreenToWorldPoint(pointer.Position);
        var isSecondFinger = _touchTracker.CurrentTouchCount > 1;
        if (isSecondFinger || !_hiveManager.IsInMergeMode || _view.TryGetItemView(point) is not { } item)
        {
            _cameraInputHandler.GrabInProgressDrag(pointer);
            return;
        }

        _touchTracker.AllowMultitouchTracking = false;
        _haptics.PlayHapticPatternPreset(HapticPreset.Selection);

        // The back key puts the item back before it leaves the table.
        var backKey = Object.AddChild("Held item");
        backKey.Add(new BackNavigationComponent { BackEvent = Cancel });
        _grab = new(pointer, item, point, Object.Runtime.Clock.GameSeconds, backKey);
    }

    /// <summary>
    /// Runs per frame rather than on pointer events, so the item stays under a resting finger while
    /// the camera moves.
    /// </summary>
    protected override void OnFrame(float delta) => FollowPointer();

    protected override void OnPointerUp(Pointer pointer)
    {
        if (pointer == _grab?.Pointer)
            Release(pointer);
        else if (_touchTracker.TryRemoveTouch(pointer, nameof(MergeGridInputHandler)))
            _cameraInputHandler.DragEnded(pointer);
    }

    protected override void OnDestroyed() => Object.Runtime.Screen.TargetFrameRate = FrameRates.DEFAULT;

    private void FollowPointer()
    {
        if (_grab is not { } grab)
            return;
        // The hold ends if merge mode does, or if the item was moved, merged or swept away under
        // the finger.
        if (!_hiveManager.IsInMergeMode || _view.TryGetItemView(grab.StartCell) != grab.Item)
        {
            Cancel();
            return;
        }

        var point = _cameraController.ScreenToWorldPoint(grab.Pointer.Position);
        if (!grab.IsDragging)
        {
            if (!grab.Pointer.WasDragged)
                return;

            grab.IsDragging = true;
            // The view finds the item by this point, so it gets the place of the press; by now the
            // finger may be over another cell.
            _view.DragStart(grab.StartPosition);
            Object.Runtime.Screen.TargetFrameRate = FrameRates.DRAGGING;
        }

        var cell = _view.CellAt(point);
        // TargetCell starts as the item's own cell, so no command is solved until the finger
        // reaches another one. After that it is solved once per change of cell, not per frame.
        if (cell != grab.TargetCell)
        {
            (grab.TargetCell, grab.Command) = (cell, _solver.TryMove(grab.StartCell, cell));
            _view.DragTargetCellChanged(grab.Command);
        }

        _view.DragUpdate(point);
    }

    private void Release(Pointer pointer)
    {
        // A quick hand moves and lets go within one frame.
        if (pointer.IsCancelled)
            Cancel();
        else
            FollowPointer();
        // Null when the cancel above, or one inside FollowPointer, has already let go.
        if (LetGo() is not { } grab)
            return;

        if (grab.IsDragging)
            Drop(grab.Command, _cameraController.ScreenToWorldPoint(pointer.Position));
        else
            Tap(grab);
    }

    private void Drop(IMergeGridCommand? command, Vector2 point)
    {
        // DragEnd comes before Execute: it judges a near miss by the table as it was, and lets go
        // of the item before the command moves its view.
        _view.DragEnd(point, wasCancelled: false);
        if (command is null)
            return;

        _haptics.PlayHapticPatternPreset(command is MergeCommand ? HapticPreset.SoftImpact : HapticPreset.Selection);
        command.Execute();
    }

    private void Tap(Grab grab)
    {
        var (item, isShort) = (grab.Item, Object.Runtime.Clock.GameSeconds - grab.StartTime <= TOOLTIP_WINDOW);
        // Pressed at 10 and released at 10.15 seconds, a plain item shows its tooltip; released at
        // 10.4, it goes on to the collect attempt. Collectable items and the table's offers go
        // there however short the tap.
        if (isShort && !item.IsCollectable && !_mergeHelper.IsMergeTableOffer(item.ItemID))
            ShowToolTip(item, grab.Pointer.Position);
        else if (item.HasCompletedSpawnAnimation)
            _table.TryCollectItem(grab.StartCell);
    }

    private void ShowToolTip(MergeItemView item, Vector2 screenPosition)
    {
        var details = _basicDetailsProvider.Get(item.ItemID);
        var body = $"{_localisationProvider.GetString(details.UseDescription)}\n{_localisationProvider.GetString(details.GetDescription)}";
        _tooltip.OpenMenuAsync(item, details.Name, body.Trim(), new(screenPosition, 0)).Forget();
    }

    private void Cancel()
    {
        // The view knows nothing of a press that hasn't become a drag. The position passed on has
        // no effect, since DragEnd uses it for a near miss alone, which a cancel rules out.
        if (LetGo() is { IsDragging: true })
            _view.DragEnd(Vector2.Zero, wasCancelled: true);
    }

    /// <returns>What was held.</returns>
    private Grab? LetGo()
    {
        var grab = _grab;
        _grab = null;
        grab?.BackKey.Destroy();
        _touchTracker.ClearAllTouches();
        _touchTracker.AllowMultitouchTracking = true;
        Object.Runtime.Screen.TargetFrameRate = FrameRates.DEFAULT;
        return grab;
    }

    /// <summary>An item in the player's hand, from the press to its release.</summary>
    private sealed record Grab(Pointer Pointer, MergeItemView Item, Vector2 StartPosition, double StartTime, SceneObject BackKey)
    {
        /// <summary>
        /// Read once, at the press. If the item moves later, the view no longer finds it under this
        /// cell, and FollowPointer cancels.
        /// </summary>
        public Vector2Int StartCell { get; } = Item.GridPosition;

        public Vector2Int TargetCell { get; set; } = Item.GridPosition;

        public bool IsDragging { get; set; }

        /// <summary>What a drop would do now.</summary>
        public IMergeGridCommand? Command { get; set; }
    }
}
