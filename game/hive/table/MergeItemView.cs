/*
 * Shows one item of the merge table by keeping its logical place and its visible place apart. The
 * object stands on its cell at once, while the child sprite holds an offset and a scale that
 * tweens bring back to zero and one. Init only stores what OnCreated then reads, so it has to run
 * first; OnCreated picks the arrival animation by origin. Later movements go through Play, which
 * ends the running tween before it starts the next. Arrivals and glides finish in Rest, which
 * restores the sorting and starts the pulse. The clear tool squeezes the body below the sprite, so
 * it can overlap with them.
 */
using System.Numerics;

namespace Amberlea.Hive;

/// <summary>One item on the merge table. Its object jumps from cell to cell; the sprite below it does all the moving.</summary>
public sealed class MergeItemView : Component
{
    /// <summary>How long an item takes to get where a command has sent it.</summary>
    public const float POST_COMMAND_ANIM_DURATION = 0.2f;

    private const float ITEM_ANIM_DURATION = 0.3f;
    private const float SIZE = 0.6f;
    private const float MERGE_IN_SCALE = 0.4f;
    private const float PULSE_SCALE = 1.2f;
    private const float LIFTED_SCALE = 1.18f;
    private const float LEAN = 0.3f;
    /// <summary>
    /// Order within the layer for arriving items, above the 0 that Rest gives back.
    /// </summary>
    private const int IN_THE_AIR = 1;

    /// <summary>
    /// Lies in the item's own space; FlyOutOfBundle turns it into a world position.
    /// </summary>
    private static readonly Vector2 SPAWN_CURVE_WAYPOINT = new(3, 5);
    private static readonly Vector2 LANDING_SQUASH = new(1.2f, 0.7f);
    private static readonly Vector2 SQUISH = new(1.22f, 0.72f);

    [Inject] private readonly MergeGridView _gridView = null!;
    [Inject] private readonly MergeHelper _mergeHelper = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly MergeGridOfferController _offers = null!;
    private Transform _sprite = null!;
    private SortingGroup _sorting = null!;
    private Transform _body = null!;
    private AddressableSpriteRenderer _picture = null!;
    private SceneObject _bubble = null!;
    private MergeGridItemOrigin _origin;
    /// <summary>
    /// Null lets the sprite start on its own cell.
    /// </summary>
    private Vector2? _spawnPosition;
    private bool _pulses;
    private bool _isDragging;
    /// <summary>
    /// The move that is being previewed, or null. It keeps a repeated preview from restarting the
    /// lean.
    /// </summary>
    private MergeGridCommandChangeRecord? _currentChangeRecord;
    private Tween? _activeItemAnimation;

    public ID ItemID { get; private set; } = null!;

    public Vector2Int GridPosition { get; private set; }

    /// <summary>Until then a tap doesn't collect it.</summary>
    public bool HasCompletedSpawnAnimation { get; private set; }

    public bool IsCollectable { get; private set; }

    /// <summary>Where the item is seen at the moment.</summary>
    public Vector2 SpritePosition => _sprite.Position.AsVector2();

    public static MergeItemView Build(SceneObject parent)
    {
        var view = parent.AddAt("MergeItemView", scale: SIZE).Add<MergeItemView>();
        view._sprite = view.Object.AddAt("Sprite").Transform;
        view._sorting = view._sprite.Object.Add(new SortingGroup { SortingLayer = HiveLayers.ITEMS });
        var body = view._sprite.Object.AddAt("Body");
        view._body = body.Transform;
        view._picture = body.AddAt("Picture").Add<AddressableSpriteRenderer>();
        view._bubble = body.AddAt("Bubble", scale: 0.94f);
        view._bubble.Show("merge-offer-bubble", HiveLayers.ITEMS, order: -1);
        return view;
    }

    [Inject]
    public void Init(Vector2Int initialCell, ID itemID, MergeGridItemOrigin origin, Vector2? spawnPosition) =>
        (GridPosition, ItemID, _origin, _spawnPosition) = (initialCell, itemID, origin, spawnPosition);

    /// <summary>Glides to a cell from wherever it is seen.</summary>
    public void SetGridPosition(Vector2Int cell)
    {
        // The sprite is a child and would jump along with the object. Its world position is
        // therefore read before the move and written back after it, which leaves an offset for
        // Settle to bring to zero. From x = 1 to x = 3, the object is at 3 at once while the
        // sprite is still seen at 1.
        var seenAt = _sprite.Position;
        (GridPosition, _currentChangeRecord) = (cell, null);
        Transform.Position = new(_gridView.ConvertCellPositionToWorldPosition(cell), 0);
        _sprite.Position = seenAt;
        Settle(Vector2.Zero, POST_COMMAND_ANIM_DURATION, Ease.InOutQuart);
    }

    public void SetDragTarget(Vector2 worldPosition)
    {
        // Lifts only on the first call of a drag, or each movement of the hand would restart the
        // scaling. Rest is left out because it would put the item back on the table's layer while
        // it is held.
        if (!_isDragging)
        {
            (_isDragging, _sorting.SortingLayer) = (true, HiveLayers.IN_HAND);
            Play(_sprite.ScaleTo(LIFTED_SCALE, 0.1), thenPulses: false);
        }

        _sprite.Position = new(worldPosition, 0);
    }

    public void ReleaseDrag()
    {
        _isDragging = false;
        _audioController.FireAndForget("event:/SFX/HiveScene/Move_Item");
        // Its own cell as the target means a glide home from the hand. The sprite stays on the
        // upper layer until Rest runs at the end of the glide.
        SetGridPosition(GridPosition);
    }

    /// <summary>Leans towards where a drop would send it.</summary>
    public void SetChangeRecord(MergeGridCommandChangeRecord record)
    {
        if (record == _currentChangeRecord)
            return;

        _currentChangeRecord = record;
        if (record is { Origin: { } origin, Destination: { } destination })
        {
            // Normalising drops the distance, so near and far targets give the same lean. A way of
            // (3, 4) has length 5, becomes (0.6, 0.8) and ends as an offset of (0.18, 0.24).
            var way = _gridView.ConvertCellPositionToWorldPosition(destination) - _gridView.ConvertCellPositionToWorldPosition(origin);
            Settle(Vector2.Normalize(way) * LEAN, ITEM_ANIM_DURATION, Ease.OutCirc);
        }
        else
        {
            Log.Info(record.Destination is null ? "Item moving off the table." : "Item moving onto the table.");
        }
    }

    public void ClearChangeRecord()
    {
        // Without a preview there is nothing to undo, and Settle would cut off a running glide or
        // pulse. SetGridPosition has already cleared the record, so a call after a command leaves
        // its glide alone.
        if (_currentChangeRecord is null)
            return;

        _currentChangeRecord = null;
        Settle(Vector2.Zero, ITEM_ANIM_DURATION, Ease.OutCirc);
    }

    public void PlayClearToolAnimation() => Squish(SQUISH, 0.18f, Ease.OutBack);

    public void StopClearToolAnimation() => Squish(Vector2.One, 0.1f, Ease.OutQuad);

    /// <summary>Leaves the table in the way that fits the reason.</summary>
    /// <param name="destination">Where a merged item rushes.</param>
    public void SignalDestruction(MergeGridItemRemovedSource removedSource, Vector2? destination)
    {
        const float DURATION = POST_COMMAND_ANIM_DURATION;
        // A merged item moves for 0.2 s and shrinks during the last third, from about 0.133 s on,
        // so both end together. Without a destination it falls through to the last case and gets
        // no animation.
        var departure = removedSource switch
        {
            MergeGridItemRemovedSource.CLEARED => Tweens.Sequence(this)
                .Append(_sprite.MoveLocalTo(new Vector2(0, 2), DURATION, Ease.InQuart))
                .Join(_sprite.ScaleTo(new Vector2(0.5f, 1.5f), DURATION, Ease.InQuart)),
            MergeGridItemRemovedSource.MERGED when destination is { } place => Tweens.Sequence(this)
                .Append(_sprite.MoveTo(place, DURATION, Ease.InOutQuart))
                .Insert(DURATION * 2 / 3, _sprite.ScaleTo(MERGE_IN_SCALE, DURATION / 3)),
            MergeGridItemRemovedSource.MERGED or MergeGridItemRemovedSource.COLLECTED or MergeGridItemRemovedSource.UNKNOWN => null,
        };

        if (departure is null)
            Object.Destroy();
        else
            Play(departure.Call(Object.Destroy), thenPulses: false);
    }

    protected override void OnCreated()
    {
        Object.Name = $"MergeTableItemView {ItemID}";
        Transform.Position = new(_gridView.ConvertCellPositionToWorldPosition(GridPosition), 0);
        IsCollectable = _mergeHelper.IsItemCollectable(ItemID);
        _bubble.Active = _offers.MergeTableOfferLookup.TryGetValue(ItemID, out var offered);
        // Items under an offer pulse too, even if they can't be collected.
        _pulses = IsCollectable || offered is not null;
        if (offered is not null)
            _picture.Transform.LocalScale = new(0.74f, 0.74f, 1);
        // The picture of an offer takes precedence over the item's own.
        _picture.LoadSpriteAsyncVoid(offered?.Value ?? _spriteAddressProvider.GetItemAddress(ItemID, useDiscoveredState: true));

        // Has to follow the placing of the object, which would carry the sprite along.
        if (_spawnPosition is { } start)
            _sprite.Position = new(start, 0);
        // Assigned directly, since Play would mark the arrival as completed at once. An unknown
        // origin gets an empty sequence that only leads on to Rest, and so to the pulse.
        _activeItemAnimation = _origin switch
        {
            MergeGridItemOrigin.UNKNOWN => Tweens.Sequence(this),
            MergeGridItemOrigin.MERGE_RESULT => PopOutOfMerge(),
            MergeGridItemOrigin.MERGE_REMAINDER => SlideOutOfMerge().Join(_sprite.ScaleTo(1, ITEM_ANIM_DURATION)),
            MergeGridItemOrigin.BUNDLE => FlyOutOfBundle(),
        };
        _activeItemAnimation.OnCompleted(Rest);
        // Items of unknown origin can be collected from the start. For the others a step in their
        // sequence or Rest sets this later.
        HasCompletedSpawnAnimation = _origin == MergeGridItemOrigin.UNKNOWN;
    }

    /// <summary>Stays unseen until the merged items have arrived, then sets off from there.</summary>
    private Sequence SlideOutOfMerge()
    {
        // Zero scale hides the sprite for 0.2 s, as long as merged items take to rush in. The
        // slide is appended last so that a caller's Join runs beside it.
        _sprite.LocalScale = Vector3.Zero;
        return Tweens.Sequence(this)
            .Interval(POST_COMMAND_ANIM_DURATION)
            .Call(Shrink)
            .Append(_sprite.MoveLocalTo(Vector2.Zero, POST_COMMAND_ANIM_DURATION));
    }

    private Sequence PopOutOfMerge()
    {
        _sorting.OrderInLayer = IN_THE_AIR;
        // The sprite waits until 0.2 s, grows until 0.55 s, when it becomes collectable, and is
        // back to normal size at 0.75 s. The interval holds the pulse back until 1.25 s. The
        // effect comes at 0.3 s, halfway through the slide.
        return SlideOutOfMerge()
            .Join(_sprite.ScaleTo(PULSE_SCALE, 0.35, Ease.OutSine))
            .Call(() => HasCompletedSpawnAnimation = true)
            .Append(_sprite.ScaleTo(1, 0.2, Ease.InSine))
            .Interval(0.5)
            .CallAt(1.5 * POST_COMMAND_ANIM_DURATION, () => HiveEffects.Pop(Object.Parent!, Transform.Position));
    }

    private Sequence FlyOutOfBundle()
    {
        Shrink();
        var arrival = Tweens.Sequence(this);
        // With no starting point it grows on its cell in 0.35 s, and Rest alone marks it as
        // completed.
        if (_spawnPosition is null)
            return arrival.Append(_sprite.ScaleTo(LANDING_SQUASH, 0.25, Ease.InSine)).Append(_sprite.ScaleTo(1, 0.1, Ease.OutSine));

        _sorting.OrderInLayer = IN_THE_AIR;
        Vector3[] curve = [new(Transform.ToWorld(SPAWN_CURVE_WAYPOINT), 0), Transform.Position];
        // The flight takes 0.3 s and the squash 0.35 s, so the item is flattest just after it
        // lands. It can be collected from the landing on, without waiting for the last 0.2 s of
        // scaling.
        return arrival
            .Append(_sprite.MoveAlong(curve, ITEM_ANIM_DURATION, Ease.InOutSine))
            .Join(_sprite.ScaleTo(LANDING_SQUASH, 0.35, Ease.InOutQuart))
            .Append(_sprite.ScaleTo(1, 0.2, Ease.OutCubic))
            .CallAt(ITEM_ANIM_DURATION, () => HasCompletedSpawnAnimation = true);
    }

    private void Shrink() => _sprite.LocalScale = new(MERGE_IN_SCALE, MERGE_IN_SCALE, 1);

    /// <summary>
    /// Scales to 1 as well, because the animation it replaces may have stopped amid a pulse, a lift
    /// or an arrival.
    /// </summary>
    private void Settle(Vector2 offset, float duration, Ease ease) => Play(
        Tweens.Sequence(this).Append(_sprite.MoveLocalTo(offset, duration, ease)).Join(_sprite.ScaleTo(1, duration, ease)),
        thenPulses: true);

    /// <summary>The sprite follows one animation at a time. An arrival that is cut short counts as over.</summary>
    private void Play(Tween animation, bool thenPulses)
    {
        _activeItemAnimation?.Kill();
        _activeItemAnimation = thenPulses ? animation.OnCompleted(Rest) : animation;
        HasCompletedSpawnAnimation = true;
    }

    private void Rest()
    {
        (HasCompletedSpawnAnimation, _sorting.SortingLayer, _sorting.OrderInLayer) = (true, HiveLayers.ITEMS, 0);
        // The pulse repeats every 0.95 s and never completes, so it has to be kept in the field
        // for Play to end it.
        _activeItemAnimation = !_pulses ? null : Tweens.Sequence(this)
            .Append(_sprite.ScaleTo(PULSE_SCALE, 0.6, Ease.InOutSine))
            .Append(_sprite.ScaleTo(1, 0.3, Ease.InOutSine))
            .Interval(0.05)
            .RepeatForever();
    }

    private void Squish(Vector2 scale, float duration, Ease ease)
    {
        // Stops only tweens of the body, so a squeeze that is released early springs back from the
        // shape it has reached, and the sprite's glide goes on.
        Tweens.Kill(_body);
        _body.ScaleTo(scale, duration, ease);
    }

    /// <summary>Makes one by its cell, its item, where it comes from and the point at which it first shows.</summary>
    public sealed class Factory : Factory<Vector2Int, ID, MergeGridItemOrigin, Vector2?, MergeItemView>;
}
