using Amberlea.Collection;
using Amberlea.Cutscenes;
using Amberlea.Friends;
using Amberlea.HUD;
using Amberlea.Levels;
using Quillon.Keystrand.Localisation;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

/// <summary>Zuduvev's stall: he stands behind his counter at the left, and the last four rows of crates fill the rest.</summary>
public sealed class ShipmentEventPanelView : Component, IPanel
{
    private const int ROW_TO_SHOW_CUTSCENE = 1;
    private const int ROW_COUNT = ShipmentEventController.BASE_NUMBER_ROWS;
    private static readonly ID CUTSCENE_GROUP_SHIPMENT = new("CUTSCENE_GROUP_SHIPMENT");

    [Inject] private readonly ShipmentEventController.Settings _settings = null!;
    [Inject] private readonly SelectedItemRequirementPanel.Factory _selections = null!;
    [Inject] private readonly ShipmentDialogs _dialogs = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly MilestoneManager _milestones = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly TimeController _time = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    [Inject] private readonly AudioController _audio = null!;
    private readonly HashSet<Row> _rowsWithUnclaimedRewards = [];
    private SceneObject _stall = null!;
    private SkeletonImage _zuduvev = null!;
    private SceneObject _goods = null!;
    private ShipmentDeliveryView _delivery = null!;
    private MysteryBox _mysteryBox = null!;
    private ShipmentRowView[] _rows = null!;
    private SceneObject _guidance = null!;
    private Image _guidanceArrow = null!;
    private Countdown _countdown = null!;
    private ItemCounter _whistles = null!;
    private Button _howToButton = null!;
    private Button _closeButton = null!;
    private ForestFriendChatPanel _chat = null!;
    private RollerDoor _door = null!;
    private BackNavigationComponent _backKey = null!;
    private ShipmentEventController _shipment = null!;
    private Task _entering = Task.CompletedTask;
    private bool _isLeaving;

    public event Action? OnCloseRequested;

    public static ShipmentEventPanelView Build(Scene scene)
    {
        var canvas = scene.AddCanvas("Canvas", CanvasOrder.PANEL);
        var view = canvas.Object.Add<ShipmentEventPanelView>();
        var stall = view._stall = canvas.AddPanel("Stall", Layout.Fill());
        stall.AddBackground("Tent", "stall-backdrop");
        var floor = stall.AddPanel("Floor", Layout.Centre(Canvas.REFERENCE.X, Canvas.REFERENCE.Y));
        floor.AddImage("Boards", "stall-floor", Layout.Bottom(0, 0).Moved(0, -222));
        view.BuildCounter(floor.AddPanel("Corner", Layout.BottomLeft(480, 900).Moved(36, 22)));
        view.BuildRows(floor);
        view.BuildTop(stall);
        view._chat = ForestFriendChatPanel.Build(scene.AddCanvas("Speech", CanvasOrder.CUTSCENE), HUDPlaces.Speech);
        view._door = RollerDoor.Build(canvas);
        view._backKey = canvas.Object.Add(new BackNavigationComponent { BackEvent = view.HandleBackKey });
        return view;
    }

    public async Task SetupAsync(ShipmentEventController shipment)
    {
        _shipment = shipment;
        _audio.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        _entering = _door.RollAsync(_stall, isEntering: true);
        ShowHost();
        Listen();
        DrawRows();
        shipment.LogEvent("EventUIOpened");
        shipment.GenerateFreshRowIfNeeded();

        var isFirstOpen = !shipment.Model.WasFirstOpened;
        shipment.Model.WasFirstOpened = true;
        await _entering;
        if (isFirstOpen && !_isLeaving)
            Introduce();
    }

    public async Task AnimateOutAsync()
    {
        // An open crate lies over the door, and could be filled in a stall that has shut.
        _isLeaving = true;
        foreach (var selection in Object.Scene.FindAll<SelectedItemRequirementPanel>())
            selection.RequestClose();
        await _entering;
        _chat.Object.Active = false;
        await _door.RollAsync(_stall, isEntering: false);
    }

    protected override void OnCreated()
    {
        _whistles.ItemID = _settings.HurryItemID;
        _whistles.Object.At("Icon")!.Add(new ViewContextProvider { ContextID = new(_settings.HurryItemID) });
    }

    protected override void OnDestroyed() => _audio.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");

    private void BuildCounter(SceneObject corner)
    {
        _zuduvev = corner.AddPanel("Zuduvev", Layout.Bottom(0, 0).Moved(-40, 436)).Add<SkeletonImage>();
        _zuduvev.Transform.LocalScale = new(1.2f);
        var counter = corner.AddImage("Counter", "stall-counter", Layout.Bottom(0, 0));
        _goods = counter.AddImage("Goods", "stall-goods", Layout.Bottom(0, 0)).Object;
        _delivery = ShipmentDeliveryView.Build(counter, Layout.Bottom(384, 340).Moved(0, 36));
        _mysteryBox = MysteryBox.Build(counter, Layout.TopRight(170, 170).Moved(4, 146));
    }

    /// <summary>The first row lies over the guidance's dimming, so that only its crates can be tapped then.</summary>
    private void BuildRows(SceneObject floor)
    {
        _rows = [.. Enumerable.Range(0, ROW_COUNT).Select(i => ShipmentRowView.Build(floor, $"Row {i + 1}", PlaceOf(i)))];
        _guidance = floor.AddImage("Guidance", Layout.Fill(-Canvas.REFERENCE.X), Palette.DIM.WithAlpha(0.5f)).Object;
        _guidance.Active = false;
        _rows[0].Object.SiblingIndex = int.MaxValue;
        _guidanceArrow = _rows[0].AddImage("Guidance arrow", "stall-arrow", Layout.Left(130, 130).Moved(-130, 0));
        _guidanceArrow.Object.Active = false;

        static Layout PlaceOf(int row) => Layout.BottomRight(0, 0).Moved(-36, 22 + ((ROW_COUNT - 1 - row) * ShipmentRowView.HEIGHT));
    }

    private void BuildTop(SceneObject stall)
    {
        stall.AddImage("Awning", "stall-awning", Layout.Top(0, 0));
        stall.AddPanel("Sign", Layout.Top(0, 0).Moved(-90, -78)).AddRibbon("SHIPMENT_TITLE", width: 640);
        _howToButton = stall.AddHowToButton(Layout.TopLeft(96, 96).Moved(24, -22));
        _countdown = Countdown.Build(stall, Layout.TopLeft(310, 0).Moved(140, -44));
        _whistles = ItemCounter.Build(stall, "Whistles", HUDPlaces.Nectar, picture: "ui-counter");
        ItemCounter.Build(stall, "Amber", HUDPlaces.Amber);
        _closeButton = stall.AddCloseButton();
        ((UiRect)_closeButton.Transform).Apply(HUDPlaces.Settings);
    }

    private void ShowHost()
    {
        _zuduvev.Show(Object.Runtime.Skeletons.Find("friend"), skin: "Character1");
        _zuduvev.Skeleton!.Play("Idle", loop: true);
        _countdown.Follow(
            () => _shipment.Model.SerialisedEndTime - _time.Now,
            left => _texts.GetString("SHIPMENT_TIMEREMAINING", _timeHelper.GetShortPreviewTimeString(left)));

        var isFair = _shipment.Model.HasDeliveries;
        (_whistles.Object.Active, _delivery.Object.Active, _goods.Active) = (isFair, isFair, !isFair);
        if (!isFair)
            return;

        _delivery.Setup(_shipment);
        _mysteryBox.Setup(_shipment);
    }

    private void Listen()
    {
        var shipment = _shipment;
        Observe<Action<bool>>(h => shipment.OnActionReadinessChanged += h, h => shipment.OnActionReadinessChanged -= h, _ => DrawRows());
        Observe<Action<Row, int>>(h => shipment.OnRowCompleted += h, h => shipment.OnRowCompleted -= h, HandleRowCompleted);
        Observe(h => shipment.OnNewRowAdded += h, h => shipment.OnNewRowAdded -= h, DrawRows);
        Observe(h => shipment.OnInitialRowsCompleted += h, h => shipment.OnInitialRowsCompleted -= h, HandleInitialRowsCompleted);
        Observe<Action<EventController>>(h => shipment.OnEventCleaningUp += h, h => shipment.OnEventCleaningUp -= h, _ => Close());
        if (shipment.Model.WasCleanedUp)
            Close(); // He left while his stall was loading.
        _closeButton.OnClicked += HandleCloseRequest;
        _howToButton.OnClicked += () =>
        {
            _audio.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
            shipment.LogEvent("ShipmentEventHowToDialogShown");
            _dialogs.ShowHowTo(shipment.Model);
        };
        foreach (var row in _rows)
        {
            row.OnCrateTapped += OpenSelectedItemPanel;
            row.OnClaimed += claimed =>
            {
                _rowsWithUnclaimedRewards.Remove(claimed);
                DrawRows();
            };
        }
    }

    private void DrawRows()
    {
        var rows = _shipment.Model.Rows;
        var first = rows.Count - ROW_COUNT;
        for (var i = 0; i < ROW_COUNT; i++)
            _rows[i].Setup(_shipment, first + i, showTapToClaim: _rowsWithUnclaimedRewards.Contains(rows[first + i]));
    }

    private void Introduce()
    {
        if (ZuduvevLines.Greeting(_shipment.Model) is { } greeting)
            Say(greeting);
        _shipment.TriggerEventStartMainRewardDialog();
        _dialogs.ShowHowTo(_shipment.Model);
        _guidance.Active = _guidanceArrow.Object.Active = true;
        Tweens.Sequence(_guidanceArrow)
            .Interval(0.1)
            .Call(() => _audio.FireAndForget("event:/SFX/BasicUI/Tutorial_Bouncy_Arrow"))
            .Append(_guidanceArrow.PunchPosition(new(25, 0), 2, vibrato: 2, elasticity: 0))
            .Interval(1.5)
            .RepeatForever();
    }

    private void OpenSelectedItemPanel(ItemRequirement crate, Transform card)
    {
        if (_isLeaving)
            return;

        Tweens.Kill(_guidanceArrow);
        _guidance.Active = _guidanceArrow.Object.Active = false;
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Special_Small");
        _selections.Create(_shipment, crate, card);
    }

    private void HandleRowCompleted(Row row, int rowNumber)
    {
        _audio.FireAndForget("event:/SFX/Other/Event_Complete_Row");
        if (row == _shipment.LastInitialRow)
            return;

        _rowsWithUnclaimedRewards.Add(row);
        var stories = _dataStore.Get<CutsceneCollectionData>().Get(CUTSCENE_GROUP_SHIPMENT).CutsceneList;
        if (rowNumber == ROW_TO_SHOW_CUTSCENE && _milestones.NextShipmentEventCutsceneIndex < stories.Count)
            _cutscenes.StartCutsceneAsync(stories[_milestones.NextShipmentEventCutsceneIndex++].CutsceneID, displayAsOverlay: true)
                .Forget();
        else
            Say(ZuduvevLines.RowFinished(), then: _shipment.GenerateFreshRowIfNeeded);
    }

    private void HandleInitialRowsCompleted()
    {
        _audio.FireAndForget("event:/SFX/Other/Event_Complete");
        Say(ZuduvevLines.InitialRowsFinished(_shipment.Model));
        _shipment.TriggerInitialRowsCompletedDialog();
    }

    private void Say(string line, Action? then = null) => _chat.Show("LB_EmoteSpeak", line, inputBlockerSortOrder: -1, _stall, then);

    /// <summary>His words lie over the stall: the key ends them as a click does, and leaves only then.</summary>
    private void HandleBackKey()
    {
        if (!_chat.Enabled)
        {
            HandleCloseRequest();
            return;
        }

        _chat.TryEndLine();
        _backKey.HearAgain();
    }

    /// <summary>At a fair the first request brings the offer of whistles instead, if there is time for it.</summary>
    private void HandleCloseRequest()
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        if (!_shipment.Model.EventStarterShopPackAdded && _shipment.ActivateEventStarter())
            _backKey.HearAgain();
        else
            Close();
    }

    private void Close() => OnCloseRequested?.Invoke();
}
