using Amberlea.Friends;

namespace Amberlea.HUD;

/// <summary>
/// The button that opens and closes the gifting menu. Its badge says that the player holds something that the friend would take.
/// </summary>
public sealed class FriendGiftingHUDSceneAssistant : HUDSceneAssistant
{
    [Inject] private readonly ForestFriendGiftingMenuSceneController _giftingMenu = null!;
    [Inject] private readonly ForestFriendManager _friends = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private HUDButton _button = null!;
    private ID? _forestFriendID;

    public void SetForestFriendID(ID forestFriendID)
    {
        _forestFriendID = forestFriendID;
        Refresh();
    }

    protected override void Build(SceneObject holder)
    {
        _button = HUDButton.Build(holder, "Gifts", "icon-gift", HUDPlaces.Tool);
        _button.OnClicked += OnOpenGiftingPanelTapped;
    }

    protected override void OnStart()
    {
        base.OnStart();
        Observe<ForestFriendManager.OnForestFriendRequestAddedHandler>(
            h => _friends.OnForestFriendRequestAdded += h, h => _friends.OnForestFriendRequestAdded -= h, _ => Refresh());
        Observe<ForestFriendManager.OnForestFriendRequestCompletedHandler>(
            h => _friends.OnForestFriendRequestCompleted += h, h => _friends.OnForestFriendRequestCompleted -= h, (_, _) => Refresh());
        Observe<ForestFriendManager.OnForestFriendRequestRemovedHandler>(
            h => _friends.OnForestFriendRequestRemoved += h, h => _friends.OnForestFriendRequestRemoved -= h, _ => Refresh());
        Observe(h => _giftingMenu.OnSceneLoaded += h, h => _giftingMenu.OnSceneLoaded -= h, Refresh);
        Observe(h => _giftingMenu.OnSceneUnloaded += h, h => _giftingMenu.OnSceneUnloaded -= h, Refresh);
    }

    private void Refresh()
    {
        _button.Icon.Picture = Object.Runtime.Pictures.Find(_giftingMenu.IsLoaded ? "icon-close" : "icon-gift");
        _button.Badge.SetAttentionBadgeLevel(_forestFriendID is null || _giftingMenu.IsLoaded
            ? AttentionLevel.None
            : _friends.GetInventoryAttentionLevelForForestFriend(_forestFriendID));
    }

    private void OnOpenGiftingPanelTapped()
    {
        var isOpen = _giftingMenu.IsLoaded;
        _audioController.FireAndForget(isOpen ? "event:/SFX/BasicUI/Button_Special_Close" : "event:/SFX/BasicUI/Button_Special");
        _audioController.FireAndForget(isOpen ? "event:/SFX/BasicUI/Menu_Close_Generic" : "event:/SFX/BasicUI/Menu_Open_Generic");
        (isOpen ? _giftingMenu.CloseMenuAsync() : _giftingMenu.OpenMenuAsync()).Forget();
    }
}
