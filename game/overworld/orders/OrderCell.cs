/*
 * Draws one order and lets the player trade or discard it. The look follows from the order's
 * state: Refresh looks the order up by OrderBoardID and pins the note up, takes it down or hides
 * it. Refresh runs from OnStart and whenever the board sets the ID, even to the same value. The
 * button handlers only tell OrderManager what was chosen and leave the note to the next Refresh.
 * _showingOrder remembers what hangs there, so that repeated refreshes don't start the animations
 * over.
 */
using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Overworld;

/// <summary>One slot of an order board: a note while there is an order, and behind it the time until the next one.</summary>
public sealed class OrderCell : Component, IViewContextProvider
{
    public const float HEIGHT = 204;

    /// <summary>Seconds in which rewards fly from a note before it is taken down.</summary>
    private const double REWARD_PAUSE = 2;
    private const double SCALE_DURATION = 0.6;
    private const float ITEM_SCALE = 0.8f;
    private const float TILT = 0.35f;

    [Inject] private readonly OrderManager _orderManager = null!;
    [Inject] private readonly ItemInformationReward.Factory _rewardFactory = null!;
    [Inject] private readonly ItemInformationCost.Factory _costFactory = null!;
    [Inject] private readonly HapticFeedbackController _haptics = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly ViewContextListController _viewContexts = null!;

    private readonly List<ItemInformationCost> _costs = [];
    private SceneObject _note = null!;
    private SceneObject _cooldownPanel = null!;
    private LocalisedText _cooldownText = null!;
    private AddressableImage _portrait = null!;
    private SceneObject _newMark = null!;
    private Label _titleText = null!;
    private SceneObject _costsHolder = null!;
    private SceneObject _rewardsHolder = null!;
    private Button _acceptButton = null!;
    private ConfirmationButton _discardButton = null!;

    /// <summary>The order on the note, unless the note is down or coming down.</summary>
    private OrderInfoModel? _showingOrder;
    /// <summary>
    /// Set by the discard handler and read by TakeDown, which then skips the pause for rewards.
    /// PinUp clears it for the next note.
    /// </summary>
    private bool _wasRejected;
    private float _textUpdateTimer;

    public string OrderBoardID
    {
        get;
        set
        {
            // Only a new ID registers a view context, but the refresh below runs for the same ID
            // too, because the order behind it may have changed state.
            if (value != field)
                _viewContexts.Register(new(value), this);
            field = value;
            // An ID set before the start only gets stored, and OnStart does the first refresh.
            if (IsStarted)
                Refresh(animates: true);
        }
    } = "";

    /// <summary>
    /// Looked up on every read, so hold it in a local where several checks must agree. It may be
    /// null.
    /// </summary>
    private OrderInfoModel? Order => _orderManager.GetOrderInfoForOrderID(OrderBoardID);

    public static OrderCell Build(SceneObject parent)
    {
        var cell = parent.AddPanel($"Order{parent.Children.Count}", Layout.Centre(0, HEIGHT)).Add<OrderCell>();
        cell._cooldownPanel = cell.AddImage("Cooldown", "order-gap", Layout.Fill(12)).Object;
        cell._cooldownText = cell._cooldownPanel.AddText(
            "Text", "", TextStyle.Outlined.Rimmed(Palette.WOOD.Rim).OneLine(), Layout.Fill(40));

        var note = cell._note = cell.AddImage("Note", "order-note", Layout.Fill()).Object;
        // The count changes by one with each cell, so neighbouring notes lean opposite ways.
        note.Transform.LocalRotation = parent.Children.Count % 2 == 0 ? TILT : -TILT;
        note.AddImage("LeftPin", "order-pin", Layout.TopLeft(42, 42).Moved(10, 4));
        note.AddImage("RightPin", "order-pin", Layout.TopRight(42, 42).Moved(-6, 4));
        cell._portrait = note.AddAddressableImage("Portrait", Layout.TopLeft(220, 132).Moved(46, -12));
        cell._titleText = note.AddLabel("Title", "", TextStyle.Detail.OneLine(), Layout.BottomLeft(264, 40).Moved(22, 20));
        cell._newMark = note.AddImage("New", "AttentionBadge", Layout.TopLeft(54, 54).Moved(226, -16)).Object;

        cell._costsHolder = note.AddItemRow("Costs", Layout.LeftStrip(384).Moved(286, 4), ITEM_SCALE, align: 1);
        note.AddImage("For", "icon-forward", Layout.Left(48, 48).Moved(668, 22));
        cell._rewardsHolder = note.AddItemRow("Rewards", Layout.LeftStrip(256).Moved(712, 22), ITEM_SCALE, align: 0);

        var trade = ButtonStyle.Primary with { Text = TextStyle.Button.OneLine() };
        cell._acceptButton = note.AddTextButton("Trade", "TRADE_ITEMS", trade, Layout.TopRight(264, 92).Moved(-30, -20));
        cell._discardButton = note.AddTextButton<ConfirmationButton>(
            "Discard", "DISCARD_ORDER", ButtonStyle.Secondary with { Text = TextStyle.Detail }, Layout.BottomRight(230, 64).Moved(-50, 22));
        cell._discardButton.FloatingHelpTextOffset = new(-325, -50);
        cell._acceptButton.OnClicked += cell.HandleAcceptOrderButton;
        cell._discardButton.OnClicked += cell.HandleRejectOrderButton;
        return cell;
    }

    [Inject]
    public void Init(string orderBoardID) => OrderBoardID = orderBoardID;

    /// <summary>
    /// Gives the middle of the rewards row, as a position that is not in the world.
    /// </summary>
    public ViewContext GetViewContext() => new(new Vector3(((UiRect)_rewardsHolder.Transform).WorldRect.Centre, 0), isWorldSpace: false);

    public SceneObject GetLifecycleObject() => Object;

    protected override void OnStart()
    {
        // Needed for a cell that starts in cooldown: Refresh doesn't touch the note there, as none
        // was showing.
        _note.Active = false;
        Refresh(animates: false);
    }

    protected override void OnFrame(float delta)
    {
        // The timer only runs while the cooldown panel shows, and the text is renewed about once a
        // second instead of every frame.
        if (!_cooldownPanel.Active || (_textUpdateTimer += delta) < 1)
            return;

        _textUpdateTimer = 0;
        UpdateCooldownText();
    }

    private void Refresh(bool animates)
    {
        var order = Order;
        _cooldownPanel.Active = order?.OrderState == OrderInfoState.Cooldown;
        if (order?.OrderState == OrderInfoState.Active)
        {
            // The same order isn't pinned up again. After an item change only its costs and the
            // trade button are brought up to date.
            if (order != _showingOrder)
                PinUp(order, animates);
            ShowAffordability(order);
        }
        else if (_cooldownPanel.Active)
        {
            UpdateCooldownText();
            // TakeDown clears _showingOrder, so further refreshes during the cooldown don't start
            // it twice.
            if (_showingOrder is not null)
                TakeDown();
        }
        else
        {
            (_showingOrder, _note.Active) = (null, false);
        }
    }

    private void PinUp(OrderInfoModel order, bool animates)
    {
        // Has to be read before _showingOrder is overwritten below. A note grows only into an
        // empty slot; one that replaces another, or is there from the start, appears at full size.
        var grows = animates && _showingOrder is null;

        // What the player taps now, and a first tap on "Discard", were meant for the note that hung here.
        if (_showingOrder is not null)
            Object.Runtime.Input.IgnoreTaps();
        _discardButton.EnableConfirmation(true, moveSpeed: 0);
        (_showingOrder, _wasRejected, _note.Active, _discardButton.Interactable) = (order, false, true, true);
        _portrait.ShowOrHide(_orderManager.GetProfileImageForOrderID(order.OrderID));
        _newMark.Active = !order.HasBeenSeen;
        // The requester's name is itself a key, so it is translated before it goes into the title.
        // Without a name the plain title is used.
        _titleText.Text = _orderManager.GetRequesterNameForOrderID(order.OrderID) is { } name
            ? _texts.GetString("REQUEST_FROM", _texts.GetString(name))
            : _texts.GetString("ORDER");

        // The old entries are destroyed by Fill, so they must leave this list too. The new ones
        // stay in it because ShowAffordability refreshes them later; rewards need no such list.
        _costs.Clear();
        _costs.AddRange(order.CostList.Select(_costFactory.Create));
        Fill(_costsHolder, _costs);
        Fill(_rewardsHolder, order.RewardList.Select(_rewardFactory.Create));

        // A new order can arrive while the last note is still being taken down. Without this, that
        // sequence would go on to shrink and hide the new note. The scale is then set outright,
        // since the note may have stopped halfway.
        Tweens.Kill(this);
        _note.Transform.LocalScale = grows ? Vector3.Zero : Vector3.One;
        if (grows)
            Tweens.Sequence(this).Append(_note.ScaleTo(1, SCALE_DURATION, Ease.InOutQuart));

        static void Fill(SceneObject holder, IEnumerable<Component> entries)
        {
            // The factories create entries elsewhere, so they are moved into the row once the old
            // ones are gone.
            holder.DestroyChildren();
            foreach (var entry in entries)
                entry.Object.SetParent(holder, keepPlace: false);
        }
    }

    private void ShowAffordability(OrderInfoModel order)
    {
        foreach (var cost in _costs)
            cost.Refresh(refreshDelay: 0);
        // Also turns the button on again after TakeDown has disabled it, provided that the player
        // can pay.
        var canAfford = _acceptButton.Interactable = _orderManager.CanAfford(order);
        _acceptButton.Label!.Object.Get<LocalisedText>()!.SetKeyAndUpdate(canAfford ? "TRADE_ITEMS" : "MISSING_ITEMS");
    }

    private void TakeDown()
    {
        // Cleared before the animation ends, so that an order arriving meanwhile counts as new and
        // grows in.
        _showingOrder = null;
        _acceptButton.Interactable = _discardButton.Interactable = false;
        // After a trade the note is gone in 2 + 0.6 + 0.2 = 2.8 seconds, after a discard in 0.8.
        Tweens.Sequence(this)
            .Interval(_wasRejected ? 0 : REWARD_PAUSE)
            .Append(_note.ScaleTo(0, SCALE_DURATION, Ease.InOutQuart))
            .Interval(0.2)
            .Call(() => _note.Active = false);
    }

    private void UpdateCooldownText()
    {
        // The time is asked for afresh on each update rather than counted down here, so the text
        // can't drift.
        var timeLeft = TimeSpan.FromSeconds(_orderManager.TimeLeftUntilOrderCoolDownIsUp(OrderBoardID));
        _cooldownText.SetKeyAndUpdate("NEW_REQUEST_IN", _timeHelper.GetCountdownString(timeLeft));
    }

    private void HandleAcceptOrderButton()
    {
        // Checks the order itself and not the look of the button, so a tap on an order that is no
        // longer active does nothing.
        if (Order is not { OrderState: OrderInfoState.Active })
            return;

        _haptics.PlayHapticPatternPreset(HapticPreset.MediumImpact);
        _orderManager.ProcessOrder(OrderBoardID);
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
    }

    private void HandleRejectOrderButton()
    {
        if (Order is not { OrderState: OrderInfoState.Active })
            return;

        // Must come before RejectOrder: if that call refreshes the cell, TakeDown already reads
        // the flag.
        _wasRejected = true;
        _haptics.PlayHapticPatternPreset(HapticPreset.MediumImpact);
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Error");
        _orderManager.RejectOrder(OrderBoardID);
    }

    public sealed class Factory : Factory<string, OrderCell>;
}
