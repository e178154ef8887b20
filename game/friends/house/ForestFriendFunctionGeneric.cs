using System.Numerics;
using Amberlea.HUD;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Friends;

/// <summary>
/// A visit to a friend: what the day brings, the list of wishes, and the answer to each gift with its hearts. One answer
/// plays at a time, and a gift ends the one before it.
/// </summary>
public sealed class ForestFriendFunctionGeneric : Component
{
    private const float BOON_DELAY = 0.1f;
    private const int POINTS_PER_HEART = 10;
    private const int LINE_BLOCKER_ORDER = CanvasOrder.SCREEN - 1;

    /// <summary>From the friend's lower edge to where the hearts set out, in units of the world.</summary>
    private static readonly Vector3 CHEST = new(0, 0.7f, 0);

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;
    [Inject] private readonly AnimationHeart.Factory _animationHeartFactory = null!;
    [Inject] private readonly ForestFriendRequestElement.Factory _forestFriendRequestElementFactory = null!;
    [Inject] private readonly FullScreenInputBlocker.Factory _inputBlockerFactory = null!;
    [Inject] private readonly ModalDialogController _modalDialogManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly ForestFriendGiftingMenuSceneController _giftingMenu = null!;
    [Inject] private readonly CameraController _cameraController = null!;
    [Inject] private readonly ISceneControllerBackNavigator _sceneControllerBackNavigator = null!;
    [Inject] private readonly IRandom _random = null!;

    private readonly List<ForestFriendRequestElement> _activeRequestElements = [];
    private readonly List<AnimationHeart> _hearts = [];
    private ForestFriendChatPanel _chatPanel = null!;
    private ForestFriendPanelButton _forestFriendPanelButton = null!;
    private SceneObject _activeRequestsPanel = null!;
    private Button _backButton = null!;

    private Routine? _sequence;
    private Action? _afterGiftAnimation;
    private Action? _afterLine;
    private FullScreenInputBlocker? _inputBlocker;
    private ModalDialogController.DialogStashScope? _dialogStash;

    public required ID ForestFriendID { get; init; }

    public required SkeletonRenderer ForestFriendInScene { get; init; }

    internal SceneObject RequestsHolder { get; private set; } = null!;

    private FriendshipLevelData LevelData => _forestFriendManager.GetLevelData(ForestFriendID);

    public static ForestFriendFunctionGeneric Build(Canvas canvas, ID friendID, SkeletonRenderer friend)
    {
        var house = canvas.Object.Add(new ForestFriendFunctionGeneric { ForestFriendID = friendID, ForestFriendInScene = friend });
        house._activeRequestsPanel = canvas.AddPanel("Wishes", HUDPlaces.Wishes);
        var paper = house.RequestsHolder = house._activeRequestsPanel.AddImage("Paper", "ui-panel", Layout.TopStrip(0)).Object;
        paper.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 8, Padding = new(28, 24, 28, 34) });
        paper.Add(new SizeFitter { FitsWidth = false });
        paper.AddText("Title", "FRIEND_WISHES", TextStyle.Heading, Layout.Centre(0, 48));
        house._activeRequestsPanel.Active = false;

        house._chatPanel = ForestFriendChatPanel.Build(canvas, HUDPlaces.Speech);
        house._chatPanel.Dimming = 0.2f; // The speaker herself sits behind it.
        house._forestFriendPanelButton = ForestFriendPanelButton.Build(canvas, Layout.Centre(230, 216).Moved(390, 230));
        house._backButton = HUDButton.Build(canvas, "Back", "icon-back", HUDPlaces.Back);
        canvas.Object.Add(new BackNavigationComponent { BackEvent = house.OnBackButtonTapped });
        return house;
    }

    public ForestFriend GetForestFriend() => _forestFriendManager.ForestFriendCollection[ForestFriendID];

    /// <summary>The gifting menu has shown its part of a gift; the answer to a perfect one has waited for that.</summary>
    public void GiftAnimationFinished() => CallOnce(ref _afterGiftAnimation);

    protected override void OnStart()
    {
        var friends = _forestFriendManager;
        SetupActiveRequestPanel();

        // The first visit brings a wish, which is listed once it has been told.
        friends.CheckForLevelUp(ForestFriendID);
        Observe<ForestFriendManager.OnForestFriendRequestAddedHandler>(
            h => friends.OnForestFriendRequestAdded += h, h => friends.OnForestFriendRequestAdded -= h, _ => SetupActiveRequestPanel());
        Observe<ForestFriendManager.OnForestFriendRequestRemovedHandler>(
            h => friends.OnForestFriendRequestRemoved += h, h => friends.OnForestFriendRequestRemoved -= h, _ => SetupActiveRequestPanel());
        Observe<ForestFriendManager.OnItemGiftedHandler>(h => friends.OnItemGifted += h, h => friends.OnItemGifted -= h, ItemGifted);
        Observe(h => _giftingMenu.OnSceneLoaded += h, h => _giftingMenu.OnSceneLoaded -= h, MakeRoomForGiftingMenu);
        Observe(h => _giftingMenu.OnSceneUnloaded += h, h => _giftingMenu.OnSceneUnloaded -= h, MakeRoomForGiftingMenu);
        _chatPanel.OnChatPanelCloseStart += HandleLineClosed;
        _backButton.OnClicked += OnBackButtonTapped;
        Tweens.Call(this, BOON_DELAY, PlayBoon);
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
    }

    protected override void OnDestroyed() => EndSequence();

    private static void CallOnce(ref Action? waiting)
    {
        var call = waiting;
        waiting = null;
        call?.Invoke();
    }

    /// <summary>A visit brings at most the day's boon and one wish.</summary>
    private void PlayBoon()
    {
        var friend = GetForestFriend();
        if (friend.NextVisitBoon == VisitBoon.Quip)
            SayHelloQuip();
        else if (friend.NextVisitBoon == VisitBoon.Gift)
            BuildGiftFromForestFriend();

        if (friend.NextVisitBoon != VisitBoon.Request)
        {
            friend.NextVisitBoon = VisitBoon.None;
            _forestFriendManager.CheckForRequestRefreshForForestFriendID(ForestFriendID);
        }

        if (friend.NextVisitBoon == VisitBoon.Request)
            _forestFriendManager.AddRequestForForestFriend(ForestFriendID, predefinedItemType: null, isStorylineRequest: false);
        friend.NextVisitBoon = VisitBoon.None;
    }

    private void SayHelloQuip()
    {
        var points = GetForestFriend().FriendshipPoints;
        _forestFriendManager.FriendshipAnimationStart();
        Say(_random.Pick(LevelData.Quips), () => _sequence = StartRoutine(ShowHearts(points, points, LevelData.TargetPoints, count: 1)));
    }

    private void BuildGiftFromForestFriend()
    {
        Say(_random.Pick(_dataStore.Get<ForestFriendData>().Get(ForestFriendID).GiftForPlayerQuips), afterwards: null);
        _forestFriendManager.AddGiftFromForestFriend(ForestFriendID);
    }

    private void Say(QuipData line, Action? afterwards)
    {
        _afterLine = afterwards;
        _chatPanel.Show(line.ImageAddress, line.QuipText, LINE_BLOCKER_ORDER);
        Play("Talk");
    }

    private void HandleLineClosed()
    {
        Play("Idle");
        CallOnce(ref _afterLine);
    }

    private void ItemGifted(ID itemID)
    {
        EndSequence();
        _backButton.Object.Active = false;
        var friend = GetForestFriend();
        var (level, oldPoints, target) = (friend.FriendshipLevel, friend.FriendshipPoints, LevelData.TargetPoints);
        var hearts = Math.Max(1, _forestFriendManager.ItemGivenToForestFriend(itemID, ForestFriendID) / POINTS_PER_HEART);

        // What a new level leaves over counts towards the next one.
        var newPoints = friend.FriendshipLevel > level ? target : friend.FriendshipPoints;
        Play("Happy");

        _afterGiftAnimation = () => _sequence = StartRoutine(AnswerGift(itemID, ShowHearts(oldPoints, newPoints, target, hearts)));
        if (!_forestFriendManager.IsGiftDiscoveredAndPerfect(itemID, ForestFriendID))
            GiftAnimationFinished();
    }

    private IEnumerator<Wait> AnswerGift(ID itemID, IEnumerator<Wait> hearts)
    {
        HoldDialogs();
        if (_activeRequestElements.Find(row => row.IsCompleted) is { } fulfilled)
        {
            // The list is hidden beside the gifting menu, which is about to close; the tick is what the player wants to see.
            _activeRequestsPanel.Active = true;
            yield return fulfilled.DoCompleteEffect();
            SetupActiveRequestPanel();
        }

        _forestFriendManager.FriendshipAnimationStart();
        var response = _forestFriendManager.GetFriendResponseToItem(ForestFriendID, itemID);
        Say(response, () => _sequence = StartRoutine(hearts));
        ReleaseDialogs();
    }

    /// <summary>Hearts burst out of the friend in a fan, and fly into the heart that shows the friendship.</summary>
    /// <param name="targetPoints">What fills that heart.</param>
    private IEnumerator<Wait> ShowHearts(int oldPoints, int newPoints, int targetPoints, int count)
    {
        _inputBlocker = _inputBlockerFactory.Create(0, CanvasOrder.PANEL, null);
        HoldDialogs();
        _forestFriendPanelButton.AnimateFriendshipHeartAppear(oldPoints, newPoints, targetPoints);
        Play("Happy");
        yield return Wait.Frame;

        _audioController.FireAndForget("event:/SFX/Other/Item_Appear");
        var start = _cameraController.WorldToScreenPoint(ForestFriendInScene.Transform.Position + CHEST);
        var spread = count < 6 ? 70f : 110f;
        for (var i = 0; i < count; i++)
        {
            _hearts.Add(_animationHeartFactory.Create());
            _hearts[i].Burst(start, degrees: 90 - (spread / 2) + (spread / count * (i + 0.5f)));
        }

        yield return Wait.Seconds(0.7);
        _audioController.FireAndForget("event:/SFX/Other/Item_Fly");
        var flights = _hearts.ConvertAll(heart => heart.FlyTo(_forestFriendPanelButton.Transform.Position));
        yield return Wait.Until(() => flights.TrueForAll(flight => flight.IsOver));

        DestroyHearts();
        yield return _forestFriendPanelButton.AnimateFriendshipHeartPulse();
        yield return Wait.Seconds(0.5);
        yield return _forestFriendPanelButton.AnimateFriendshipHeartDisappear();

        _sequence = null;
        Play("Idle");
        _forestFriendManager.FriendshipAnimationEnd();
        _backButton.Object.Active = true;
        EndSequence();
    }

    /// <summary>Ends the answer wherever it stands, with all that it holds.</summary>
    private void EndSequence()
    {
        _sequence?.Stop();
        (_sequence, _afterLine, _afterGiftAnimation) = (null, null, null);
        DestroyHearts();
        _forestFriendPanelButton.Hide();
        if (_inputBlocker.Exists())
            _inputBlocker.Object.Destroy();
        ReleaseDialogs();
    }

    private void DestroyHearts()
    {
        _hearts.ForEach(heart => heart.Object.Destroy());
        _hearts.Clear();
    }

    private void HoldDialogs() => _dialogStash ??= _modalDialogManager.CreateDialogStashScope(this);

    private void ReleaseDialogs()
    {
        _dialogStash?.Dispose();
        _dialogStash = null;
    }

    private void Play(string animation) => ForestFriendInScene.Skeleton?.Play(animation, loop: true);

    private void SetupActiveRequestPanel()
    {
        _activeRequestElements.ForEach(row => row.Object.Destroy());
        _activeRequestElements.Clear();
        foreach (var request in GetForestFriend().ActiveRequests)
            _activeRequestElements.Add(_forestFriendRequestElementFactory.Create(request, ForestFriendID));
        RefreshRequestPanelActiveState();
    }

    private void RefreshRequestPanelActiveState() =>
        _activeRequestsPanel.Active = !_giftingMenu.IsLoaded && _activeRequestElements.Count > 0;

    private void MakeRoomForGiftingMenu()
    {
        RefreshRequestPanelActiveState();
        _chatPanel.SetPlace(
            _giftingMenu.IsLoaded ? HUDPlaces.SpeechBesideLeftPanel : HUDPlaces.Speech, showsPortrait: !_giftingMenu.IsLoaded);
    }

    private void OnBackButtonTapped()
    {
        if (!_backButton.Interactable)
            return;

        _backButton.Interactable = false;
        _sceneControllerBackNavigator.NavigateBack();
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _audioController.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_House_Leave");
    }
}
