/*
 * Shows the state of the orders on a rebuilt notice board and opens the order board when it is
 * tapped. BuildParts pins up one note per entry of NOTICES, and OnLoadComplete, which needs them
 * built, subscribes RefreshBoardOrderState to orders, items and the closing of the order scene. A
 * refresh asks StateOf about each slot and hands the result to its note. As long as the building
 * is shown as a ruin, the notes are hidden and taps go to the base class.
 */
using System.Numerics;

namespace Amberlea.Overworld;

/// <summary>The notice board on the green, with a note pinned up for each order.</summary>
public sealed class InWorldOrderBoardView : OverworldBuildingView
{
    public static readonly ID NOTICE_BOARD_BUILDING_ID = new("BUILDING_NOTICEBOARD");

    /// <summary>Where the note of each slot hangs, and how crooked.</summary>
    private static readonly (float X, float Y, float Turn)[] NOTICES =
        [(-0.42f, 0.72f, 7), (-0.14f, 0.55f, -4), (0.14f, 0.73f, -6), (0.42f, 0.56f, 5)];

    [Inject] private readonly OrderBoardSceneController _orderBoard = null!;

    private SceneObject _board = null!;
    private InWorldOrderBoardNoticeView[] _notices = [];

    protected override string RebuiltPicture => "map-notice-board";

    public void RefreshBoardOrderState()
    {
        var canTrade = false;
        for (var slot = 0; slot < _notices.Length; slot++)
        {
            // The slot is also the index of the order, so the four entries of NOTICES limit which
            // orders are shown.
            var state = StateOf(Orders.GetOrderInfoForOrderBoardIndex(slot));
            _notices[slot].SetState(state);
            canTrade |= state == NoticeBoardViewState.CANCOMPLETE;
        }

        // One tradable order is enough. The notes' holder is pointed out here, while
        // RefreshAttention does the same for the building by its attention level.
        PointOut(_board, canTrade);
    }

    protected override void BuildParts()
    {
        base.BuildParts();
        _board = Picture.Object.AddChild("Notices");
        _notices = [.. NOTICES.Select(note => InWorldOrderBoardNoticeView.Build(_board, new(note.X, note.Y), note.Turn))];
    }

    protected override void OnLoadComplete()
    {
        base.OnLoadComplete();
        RefreshBoardOrderState();
        Observe<Action>(h => Orders.OnOrderUpdated += h, h => Orders.OnOrderUpdated -= h, RefreshBoardOrderState);
        // An order may have been seen in the meantime, which turns its note from NEW to ACTIVE.
        Observe<Action>(h => _orderBoard.OnSceneUnloadStarted += h, h => _orderBoard.OnSceneUnloadStarted -= h, RefreshBoardOrderState);
        Observe<ItemChangedHandler>(
            h => Inventory.OnItemChanged += h, h => Inventory.OnItemChanged -= h, (_, _, _, _) => RefreshBoardOrderState());
    }

    protected override void SetRebuilt(bool rebuilt)
    {
        base.SetRebuilt(rebuilt);
        _board.Active = rebuilt;
    }

    protected override void HandleTap()
    {
        if (!IsShownRebuilt)
        {
            base.HandleTap();
            return;
        }

        Audio.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_House_Enter");
        _orderBoard.OpenMenuAsync(OrderBoardSceneController.OrderBoardType.BarterBoard).Forget();
    }

    /// <summary>
    /// The first match wins: an order that can be paid shows as CANCOMPLETE even if it hasn't been
    /// seen, and NEW is left for unseen ones that can't be paid yet.
    /// </summary>
    private NoticeBoardViewState StateOf(OrderInfoModel? order) =>
        order is not { OrderState: OrderInfoState.Active } || !Overworld.IsBuildingRebuilt(LocationID) ? NoticeBoardViewState.EMPTY
        : Orders.CanAfford(order) ? NoticeBoardViewState.CANCOMPLETE
        : order.HasBeenSeen ? NoticeBoardViewState.ACTIVE
        : NoticeBoardViewState.NEW;
}

public enum NoticeBoardViewState
{
    EMPTY = 0,
    ACTIVE = 1,
    NEW = 2,
    CANCOMPLETE = 3,
}

/// <summary>One note on the notice board.</summary>
public sealed class InWorldOrderBoardNoticeView : Component
{
    private SceneObject _new = null!;
    private SceneObject _canComplete = null!;

    public static InWorldOrderBoardNoticeView Build(SceneObject board, Vector2 place, float turn)
    {
        var paper = board.AddSprite("Notice", "map-notice", new(place, MapLayers.ATTACHED));
        paper.Transform.LocalRotation = turn;
        var notice = paper.Object.Add<InWorldOrderBoardNoticeView>();
        // Both marks share one corner, since SetState shows at most one of them.
        var corner = new Vector3(0.06f, -0.07f, MapLayers.ATTACHED);
        notice._new = paper.AddSprite("New", "map-notice-new", corner).Object;
        notice._canComplete = paper.AddSprite("Ready", "map-notice-ready", corner).Object;
        return notice;
    }

    public void SetState(NoticeBoardViewState state)
    {
        Object.Active = state != NoticeBoardViewState.EMPTY;
        _new.Active = state == NoticeBoardViewState.NEW;
        _canComplete.Active = state == NoticeBoardViewState.CANCOMPLETE;
    }
}
