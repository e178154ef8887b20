/*
 * Turns a drag of the broom into an offer to sweep an item off the merge table for nectar. During
 * the drag the solver checks the cell under the pointer, and an item there that can be cleared is
 * animated as the target. Letting go enqueues a yes-or-no dialog, whose answer returns to Clear,
 * which checks the cell again, pays and runs the command. A short press without a drag opens a
 * tooltip instead.
 */
using System.Globalization;
using System.Numerics;
using Amberlea.HUD;
using Amberlea.Tutorials;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Hive;

/// <summary>The broom: dragged onto an item that still merges, it offers to sweep it off the table for a little nectar.</summary>
public sealed class MergeGridClearAbilityIcon : Component
{
    private const double TOOLTIP_WINDOW = 0.2;
    private const float HELD_SCALE = 1.6f;
    private const float GROW_DURATION = 0.12f;

    private static readonly Vector2 TOOLTIP_OFFSET = new(0, 20);

    [Inject] private readonly CameraController _cameraController = null!;
    [Inject] private readonly MergeGridView _view = null!;
    [Inject] private readonly MergeGridController _table = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly ItemManager _itemManager = null!;
    [Inject] private readonly TutorialManager _tutorialManager = null!;
    [Inject] private readonly GenericModalDialogSceneController _genericDialog = null!;
    [Inject] private readonly TooltipSceneController _tooltip = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly MergeCommandSolver _solver = null!;
    private UiRect _abilityObject = null!;
    private MergeItemView? _currentTargetItemView;
    private SceneObject? _backKey;
    private double _pointerDownTimestamp;

    public static MergeGridClearAbilityIcon Build(SceneObject parent)
    {
        // The slot stays in place and takes the pointer, while the picture inside it is what moves
        // and grows during a drag.
        var slot = parent.AddImage("Broom", "ui-round", HUDPlaces.Tool);
        slot.Object.Add<TapCircle>();
        var icon = slot.Object.Add<MergeGridClearAbilityIcon>();
        icon._abilityObject = slot.AddImage("Tool", "merge-clear-tool", Layout.Centre(96, 96)).Rect;
        return icon;
    }

    protected override void OnCreated() => Object.Active = !_tutorialManager.IsMainTutorialActive;

    protected override void OnPointerDown(Pointer pointer)
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Special_Small");
        _audioController.FireAndForget("event:/SFX/GardenScene/PowerItem_Interact");
        _pointerDownTimestamp = Object.Runtime.Clock.SecondsSinceStart;
    }

    protected override void OnPointerUp(Pointer pointer)
    {
        // A press of 0.15 seconds opens the tooltip; one of 0.2 or more, a drag or a cancelled
        // press doesn't.
        if (pointer.WasDragged || pointer.IsCancelled || Object.Runtime.Clock.SecondsSinceStart - _pointerDownTimestamp >= TOOLTIP_WINDOW)
            return;

        var point = new Vector3(pointer.Position, 0);
        _tooltip.OpenMenuAsync(this, "CLEAR_MERGE_ITEM_TOOTIP_TITLE", "CLEAR_MERGE_ITEM_TOOTIP_BODY", point, TOOLTIP_OFFSET).Forget();
    }

    protected override void OnDragBegan(Pointer pointer)
    {
        _abilityObject.ScaleTo(HELD_SCALE, GROW_DURATION);

        // It puts the broom back before it leaves the table.
        _backKey?.Destroy();
        _backKey = this.AddPanel("BackKey", Layout.Centre(0, 0));
        // Cancelling the pointer, rather than resetting the broom here, leaves the clean-up to
        // OnDragEnded, which skips the sweep for a cancelled pointer.
        _backKey.Add(new BackNavigationComponent { BackEvent = () => Object.Runtime.Input.Cancel(pointer) });
    }

    protected override void OnDragged(Pointer pointer)
    {
        _abilityObject.Position = new(pointer.Position, 0);
        var cell = CellUnder(pointer);
        Aim(_solver.TryClear(cell) is null ? null : _view.TryGetItemView(cell));
    }

    protected override void OnDragEnded(Pointer pointer)
    {
        _backKey?.Destroy();
        _abilityObject.AnchoredPosition = Vector2.Zero;
        _abilityObject.ScaleTo(1, GROW_DURATION);
        Aim(target: null);
        if (!pointer.IsCancelled)
            BeginClear(CellUnder(pointer));
    }

    /// <summary>
    /// A destroyed icon gets no more drag events, so the target's animation is stopped here.
    /// </summary>
    protected override void OnDestroyed() => Aim(target: null);

    private Vector2Int CellUnder(Pointer pointer) => _view.CellAt(_cameraController.ScreenToWorldPoint(pointer.Position));

    private void Aim(MergeItemView? target)
    {
        // A drag reports the same target many times over; leaving here keeps its animation from
        // restarting.
        if (target == _currentTargetItemView)
            return;

        if (_currentTargetItemView.Exists())
            _currentTargetItemView.StopClearToolAnimation();
        _currentTargetItemView = target;
        target?.PlayClearToolAnimation();
    }

    private void BeginClear(Vector2Int cell)
    {
        if (_solver.TryClear(cell) is null)
            return;

        var items = _dataStore.Get<ItemData>();
        var item = items.Get(_table.AllGridItems[cell]);
        var worth = MathF.Ceiling(item.HCValue / items.Get(CurrencyType.NECTAR).HCValue);
        // The price is rounded up and is at least 1: values of 7 and 2 give 3.5, so 4 nectar, and
        // a worthless item still gives 1. A nectar value of zero makes the quotient infinite or
        // NaN, which also ends as 1.
        var nectar = float.IsFinite(worth) ? Math.Max(1, (int)worth) : 1;
        var name = _localisationProvider.GetString(item.Name);
        _audioController.FireAndForget("event:/SFX/HiveScene/Merge_Table_Trash_Item");
        // The answer comes later, so the callback carries the cell, the item's ID and the nectar
        // shown in the text. Clear can then compare the item and pay exactly what was promised.
        _dialogs.Enqueue(new(
            _localisationProvider.GetString("REMOVE_ITEM_TITLE", name),
            _localisationProvider.GetString("REMOVE_ITEM_DESC", [name, nectar.ToString(CultureInfo.InvariantCulture)]),
            [new("YES"), new("NO")],
            _genericDialog,
            answer => Clear(answer, cell, item.ID, nectar),
            ImagePath: item.ID));
    }

    /// <summary>Looks again before it pays: another question about the same item may have been answered first.</summary>
    private void Clear(ModalDialogResultType answer, Vector2Int cell, ID itemID, int nectar)
    {
        // An answer counts if it is yes, the same kind of item is still in the cell and the solver
        // still allows the sweep. The command is solved afresh rather than kept from the question.
        if (answer != ModalDialogResultType.ACCEPTED || _table.TryGetItem(cell) != itemID || _solver.TryClear(cell) is not { } command)
            return;

        _itemManager.AddAmount(CurrencyType.NECTAR, nectar, MergeHelper.GetCellContextID(cell));
        command.Execute();
    }
}
