using System.Numerics;
using Amberlea.Hive;

namespace Amberlea.UI;

/// <summary>
/// Lets all that the player gains rise from where it was earned and fly to where it's kept: to its counter if there is one, else to the
/// spot that is named like its category. Gains from one spot come one after the other.
/// </summary>
public sealed class ItemFeedbackViewListController : Component
{
    private const float DELAY_BETWEEN_FEEDBACK_OVERLAPS = 0.75f;
    private const float RISE = 150;
    private const float RISE_DURATION = 0.6f;
    private const float FADE = 0.25f;
    private const float FLIGHT_SPEED = 2000;
    private const float SWELLING = 1.15f;

    /// <summary>Long enough for a name to have come in.</summary>
    private const float MIN_TIME_BETWEEN_NAMES = 0.6f;

    [Inject] private readonly ItemManager _itemManager = null!;
    [Inject] private readonly ViewContextListController _viewContextListController = null!;
    [Inject] private readonly ItemFeedbackView.Factory _elementFactory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly MergeHelper _mergeHelper = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly IClock _clock = null!;

    private readonly Dictionary<ContextID, int> _currentActiveFeedbacks = [];
    private double _lastGain = double.NegativeInfinity;
    private object? _alone;
    private ItemFeedbackView? _named;

    public required Canvas MainCanvas { get; init; }

    /// <summary>Something is on its way.</summary>
    public bool IsFlying => !IsGone && MainCanvas.Object.Children.Count > 0;

    /// <summary>Shows a gain that the inventory has already.</summary>
    public void FakeItemChanged(ItemAmount itemAmount, ContextID contextID) =>
        FakeItemChanged(itemAmount.ItemID, itemAmount.Amount, contextID);

    /// <inheritdoc cref="FakeItemChanged(ItemAmount, ContextID)"/>
    public void FakeItemChanged(ID itemID, int amountDelta, ContextID contextID)
    {
        var amount = _inventory.GetAmount(itemID);
        OnItemChanged(_itemManager.GetItemCategory(itemID), itemID, amount - amountDelta, amount, contextID);
    }

    protected override void OnStart() => ListenAsync().Forget();

    private async Task ListenAsync()
    {
        await Await(_dataStore.InitialisationAwaiter);
        Observe<ItemManager.OnItemChangedHandler>(
            h => _itemManager.OnItemChanged += h, h => _itemManager.OnItemChanged -= h, OnItemChanged);
    }

    private void OnItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount, ContextID? contextID)
    {
        if (contextID is null || !_viewContextListController.TryGetContext(contextID, out var source))
            return;

        var waiting = _currentActiveFeedbacks.GetValueOrDefault(contextID);
        _currentActiveFeedbacks[contextID] = waiting + 1;
        var delay = waiting * DELAY_BETWEEN_FEEDBACK_OVERLAPS;
        var gain = new object();

        // Money flies without a name anyway. On a panel it lies in one row with the things.
        if (category != InventoryCategoryType.Currency || !source.IsWorldSpace)
            MakeRoomForName(gain);
        var sequence = Tweens.Sequence(this).CallAt(
            delay, () => ShowAsync(itemID, newAmount - oldAmount, contextID, source, gain).Forget());
        if (waiting == 0)
            sequence.CallAt(DELAY_BETWEEN_FEEDBACK_OVERLAPS, () => _currentActiveFeedbacks.Remove(contextID));
    }

    private async Task ShowAsync(ID itemID, int amountDelta, ContextID contextID, ViewContext source, object gain)
    {
        // What grows in the world may have moved on the screen, or be gone, since the gain.
        if (_viewContextListController.TryGetContext(contextID, out var present))
            source = present;

        var start = _viewContextListController.TransformToScreenSpace(source).FeedbackPosition;
        _audioController.FireAndForget("event:/SFX/Other/Item_Appear");
        var isCurrency = _itemManager.GetItemCategory(itemID) == InventoryCategoryType.Currency;
        var view = _elementFactory.Create(itemID, amountDelta, start, isCurrency, !_spriteAddressProvider.HasStandIn(itemID));
        if (isCurrency)
            await FlyCurrencyAsync(view, start.Y, new ContextID(itemID));
        else
            await FlyItemAsync(view, start.Y, itemID, gain);
        view.Object.Destroy();
    }

    private async Task FlyCurrencyAsync(ItemFeedbackView view, float from, ContextID destination)
    {
        await Await(Rise(view, from).Interval(0.5));
        if (_viewContextListController.TryGetContext(destination, out var target))
            await FlyAsync(view, target.FeedbackPosition, destination);
    }

    private async Task FlyItemAsync(ItemFeedbackView view, float from, ID itemID, object gain)
    {
        await Await(Rise(view, from).Interval(0.75).CallAt(0.3, () =>
        {
            if (_alone == gain)
                (_named = view).FadeInFeedbackText(FADE);
        }));
        if (_named == view)
            HideName();
        var destination = FindDestination(itemID);
        if (_viewContextListController.TryGetContext(destination, out var target))
        {
            await FlyAsync(view, target.FeedbackPosition, destination);
            return;
        }

        await Seconds(FADE);
        view.FadeOut(FADE);
        await Seconds(0.3);
    }

    private ContextID FindDestination(ID itemID)
    {
        var counter = new ContextID(itemID);
        if (_viewContextListController.ContainsContext(counter))
            return counter;

        // What still merges waits in the hive, and is never found in the bag.
        var category = _mergeHelper.IsMergeable(itemID) ? InventoryCategoryType.ItemBundle : _itemManager.GetItemCategory(itemID);
        return new(category.ToString());
    }

    private Sequence Rise(ItemFeedbackView view, float from) =>
        Tweens.Sequence(view).Append(view.MoveYTo(from + (RISE * MainCanvas.Scale), RISE_DURATION, Ease.OutBack));

    private async Task FlyAsync(ItemFeedbackView view, Vector3 place, ContextID destination)
    {
        _audioController.FireAndForget("event:/SFX/Other/Item_Fly");
        var start = view.Transform.Position;
        var turn = new Vector3(start.X + (0.7f * (place.X - start.X)), start.Y, 0);
        await Await(view.MoveAlong([turn, place], Pace.PerSecond(FLIGHT_SPEED), Ease.InBack));
        if (_viewContextListController.TryGetContext(destination, out var target) && target.Receiver is { } receiver)
            Tweens.Sequence(receiver).Append(receiver.ScaleTo(SWELLING, 0.08, Ease.OutQuad))
                .Append(receiver.ScaleTo(1, 0.24, Ease.OutBack));
    }

    /// <summary>
    /// A single thing flies with its name, until the next one comes. The names of several would run into each other, and whatever they fly
    /// out of has just told them.
    /// </summary>
    private void MakeRoomForName(object gain)
    {
        var isNext = _clock.GameSeconds - _lastGain >= MIN_TIME_BETWEEN_NAMES;
        _lastGain = _clock.GameSeconds;
        _alone = isNext ? gain : null;
        if (isNext)
            HideName();
    }

    private void HideName()
    {
        _named?.FadeOutFeedbackText(FADE);
        _named = null;
    }
}
