/*
 * Shows the visit's slots and turns taps and watched adverts into calls of
 * SnailEventController.Collect. Build lays out the panel and Setup binds it to the controller. A
 * collection changes the model and inventory first, and only then does ShowCollectionAsync play
 * the show, with the slots still as they were last drawn. The hidden controls double as the sign
 * that a show is running. Buttons follow the inventory's change event, and the panel closes itself
 * when the event is cleaned up.
 */
using Amberlea.Collection;
using Amberlea.Services;
using Quillon.Extensions;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Events;

/// <summary>Pockets and her slots. What is collected is the player's at once; the running light and the pop are only the show.</summary>
public sealed class SnailEventPanelView : Component
{
    private const int MOST_LIT_SLOTS = 6;
    /// <summary>
    /// A full run of six slots takes 6 * 0.22 = 1.32 seconds.
    /// </summary>
    private const double SECONDS_PER_LIT_SLOT = 0.22;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly CollectionUIInformation _book = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly EventItemFeedbackModalDialogSceneController _itemFeedback = null!;
    [Inject] private readonly SnailEventHowToModalDialogSceneController _howTo = null!;
    [Inject] private readonly FullScreenInputBlocker.Factory _blockers = null!;
    [Inject] private readonly TimeController _time = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    [Inject] private readonly AudioController _audio = null!;
    private PanelFrame _frame = null!;
    private SkeletonImage _pockets = null!;
    private Countdown _countdown = null!;
    private Button _howToButton = null!;
    private SnailRowItemHolder[] _slots = null!;
    private SceneObject _controls = null!;
    private Button _freeButton = null!;
    private AmberButton _collectButton = null!;
    private VideoRewardButton _videoButton = null!;
    private SnailEventController _snail = null!;

    /// <summary>
    /// No separate flag is kept: ShowCollectionAsync hides the controls for as long as it runs, so
    /// anything else that hid them would also block collecting.
    /// </summary>
    private bool IsCollecting => !_controls.Active;

    public static SnailEventPanelView Build(Canvas canvas)
    {
        var view = canvas.Object.Add<SnailEventPanelView>();
        var frame = view._frame = PanelFrame.Build(canvas, "ITEMSNAIL_NAME", width: 1720, height: 790);
        view._howToButton = frame.Paper.AddHowToButton(Layout.TopLeft(88, 88).Moved(-28, 28));

        var meadow = frame.Body.AddImage("Meadow", "snail-meadow", Layout.Left(0, 0).Moved(6, 6));
        meadow.AddSpeechBubble("SNAIL_GREETING", Layout.Top(400, 140).Moved(0, -36), tailX: -70);
        view._pockets = meadow.AddPanel("Pockets", Layout.Bottom(0, 0).Moved(-6, 112)).Add<SkeletonImage>();
        view._pockets.Transform.LocalScale = new(1.3f);
        view._countdown = Countdown.Build(meadow, Layout.Bottom(290, 0).Moved(0, -18));

        var slots = frame.Body.AddImage("Slots", "ui-card", Layout.Fill(492, 8, 6, 140));
        // Seven columns put the 21 slots in three rows.
        slots.Object.Add(new GridLayout { CellSize = new(SnailRowItemHolder.SIZE), Spacing = new(2, 6), Columns = 7, Align = new(0.5f) });
        view._slots = [.. Enumerable.Range(0, SnailEventController.EVENT_ITEM_COUNT).Select(_ => SnailRowItemHolder.Build(slots))];

        ItemCounter.Build(frame.Body, "Amber", Layout.BottomRight(230, 66).Moved(-10, 32));
        var controls = view._controls = frame.Body.AddPanel("Controls", Layout.BottomRight(1140, 104).Moved(-6, 12));
        controls.Add(new LineLayout { Spacing = 16, Align = new(0.5f) });
        view._videoButton = VideoRewardButton.Build(controls, placement: "ItemSnail", Layout.Centre(250, 88));
        view._freeButton = controls.AddTextButton("Free", "FREE", ButtonStyle.Primary, Layout.Centre(390, 104));
        view._collectButton = AmberButton.Build(controls, "Collect", "COLLECT", Layout.Centre(390, 104));
        return view;
    }

    /// <summary>
    /// Meant to run once for each view, as a second call would add every button handler again.
    /// </summary>
    public void Setup(SnailEventController snail)
    {
        _snail = snail;
        _audio.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        _pockets.Show(Object.Runtime.Skeletons.Find("snail"));
        _pockets.Skeleton!.Play("IDLE", loop: true);
        _countdown.Follow(
            () => snail.Model.SerialisedEndTime - _time.Now,
            left => _texts.GetString("SNAIL_TIME_REMAINING", _timeHelper.GetShortPreviewTimeString(left)));
        // Comes first because it may refill a sold-out list, and slots should show what the
        // controller now holds.
        PopulateRows();
        UpdateButtons();

        _howToButton.OnClicked += ShowHowToModalDialog;
        _freeButton.OnClicked += () => Collect(paidByAd: false);
        _collectButton.Button.OnClicked += () => Collect(paidByAd: false);
        _videoButton.OnRewarded += () => Collect(paidByAd: true);
        // Collect does not redraw the buttons itself. The controller marks the free item or the
        // advert as used before it adds the item, so the change event finds the new state.
        Observe<ItemChangedHandler>(
            h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => UpdateButtons());
        // Subscribes before the flag is checked below: a clean-up that is already over will not be
        // announced again.
        Observe<Action<EventController>>(h => snail.OnEventCleaningUp += h, h => snail.OnEventCleaningUp -= h, _ => _frame.RequestClose());
        if (snail.Model.WasCleanedUp)
            _frame.RequestClose(); // She left while her panel was loading.

        // Opens the explanation unasked as long as the book does not list her as discovered.
        if (!_book.IsGuestDiscovered(GuestCollectionData.GUEST_ITEMSNAIL_CHARACTER))
            ShowHowToModalDialog();
        snail.Model.HasVisited = true;
    }

    protected override void OnDestroyed() => _audio.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");

    private void ShowHowToModalDialog() => _dialogs.Enqueue(new("ITEMSNAIL_SUBTITLE", "ITEMSNAIL_HOWTO", [new("OKAY")], _howTo)
    {
        IsOver = () => _snail.Model.WasCleanedUp,
    });

    private void PopulateRows()
    {
        // An empty list counts as sold out too, so this fills it as well as replacing one where
        // everything was taken.
        if (_snail.IsSoldOut)
            _snail.ClearListAndRepopulate();
        // A list shorter than the slots gives null for the rest instead of failing.
        for (var i = 0; i < _slots.Length; i++)
            _slots[i].Show(_snail.ItemList.ElementAtOrDefault(i));
    }

    /// <summary>
    /// The free button and the amber button share one place and are never shown together. The
    /// advert is offered only after the free item, and once in a visit.
    /// </summary>
    private void UpdateButtons()
    {
        var isFree = !_snail.Model.FreeItemGiven;
        (_freeButton.Object.Active, _collectButton.Object.Active) = (isFree, !isFree);
        _collectButton.ShowPrice(SnailEventController.BUY_ITEM_HC_COST, _snail.CanAffordItem);
        _videoButton.Offer(!isFree && !_snail.Model.AdWatched);
    }

    private void Collect(bool paidByAd)
    {
        // An advert may outlast the panel: then there is the item, but no show.
        var canShow = !IsGone && !IsCollecting && !_frame.IsClosing;
        // The order matters: a plain tap during a show stops at the first test, so nothing is paid
        // or taken. A watched advert goes on to collect regardless. A null result, for a sold-out
        // list or a refused payment, does not match the pattern and ends here.
        if ((canShow || paidByAd) && _snail.Collect(paidByAd) is var (item, slot) && canShow)
            ShowCollectionAsync(item, _slots[slot]).Forget();
    }

    /// <summary>
    /// The item is already the player's when this starts, so the light has no say in the outcome;
    /// it only has to end on the slot that the controller chose.
    /// </summary>
    private async Task ShowCollectionAsync(ID item, SnailRowItemHolder won)
    {
        var blocker = _blockers.Create(0, CanvasOrder.PANEL, null);
        blocker.Object.Add<BackNavigationBlocker>();
        // Hiding both makes IsCollecting true and takes away the close button until the show is
        // over.
        _controls.Active = _frame.CloseButton.Object.Active = false;

        // With fewer than six enabled slots the run is just shorter: three take 0.66 seconds.
        foreach (var slot in _slots.Shuffle().Where(slot => slot.IsItemEnabled).Take(MOST_LIT_SLOTS))
        {
            _audio.FireAndForget("event:/SFX/Other/Select_Entity");
            await LightUpAsync(slot, SECONDS_PER_LIT_SLOT);
        }

        _audio.FireAndForget("event:/SFX/Other/Event_Complete_Row");
        var figure = _pockets.Skeleton!;
        figure.Play(RandomExtensions.FlipCoin() ? "HAPPY" : "IDLE_BrowFlex");
        // The time comes from "HAPPY" whichever animation was picked, less half a second, so the
        // skeleton must contain that animation.
        await LightUpAsync(won, figure.Data.Find("HAPPY")!.Seconds - 0.5);
        figure.Play("IDLE", loop: true);
        await Await(won.Pop());

        blocker.Close().Forget();
        // Has to be undone on the way out, or IsCollecting would stay true and no further tap
        // would collect.
        _controls.Active = _frame.CloseButton.Object.Active = true;
        _dialogs.Enqueue(new RewardModalDialog("REWARDS_COLON", "REWARDS_COLON", [new("TAP_TO_CONTINUE")], _itemFeedback, new(item, 1)));
        // Refilling waits until the last item has popped, so that new things do not appear in the
        // middle of the show.
        if (_snail.IsSoldOut)
            PopulateRows();
    }

    private async Task LightUpAsync(SnailRowItemHolder slot, double seconds)
    {
        slot.ShowTargetImage(true);
        await Seconds(seconds);
        slot.ShowTargetImage(false);
    }
}
