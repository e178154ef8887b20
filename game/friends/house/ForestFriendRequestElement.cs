using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Friends;

/// <summary>One wish on a friend's list. The player can turn it down, unless it belongs to the friend's story.</summary>
public sealed class ForestFriendRequestElement : Component
{
    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly DataStore _dataStore = null!;

    private AddressableImage _itemImage = null!;
    private Label _requestText = null!;
    private Image _checkImage = null!;
    private ConfirmationButton _clearRequestButton = null!;
    private string _picture = "";

    /// <summary>A gift has fulfilled it.</summary>
    public bool IsCompleted { get; private set; }

    public static ForestFriendRequestElement Build(SceneObject list)
    {
        var card = list.AddImage("Wish", "ui-card", Layout.Centre(0, 0)).Object;
        card.Add(new LineLayout { IsColumn = true, Spacing = 6, Padding = new(14, 12, 14, 16), Align = new(0.5f) });
        card.Add(new SizeFitter { FitsWidth = false });
        var row = card.Add<ForestFriendRequestElement>();
        row._itemImage = card.AddAddressableImage("Item", Layout.Centre(66, 66));
        row._requestText = card.AddLabel("Text", "", TextStyle.Detail.At(0.5f, 0.5f).Balanced(), Layout.Centre(262, 0));
        row._requestText.Object.Add(new SizeFitter { FitsWidth = false });
        row._clearRequestButton = card.AddTextButton<ConfirmationButton>(
            "Clear", "FRIEND_CLEAR_WISH", ButtonStyle.Secondary, Layout.Centre(200, 58));
        row._clearRequestButton.FloatingHelpTextOffset = new(-380, 0);
        row._checkImage = card.AddImage("Check", "icon-check", Layout.Centre(120, 120).Loose());
        row._checkImage.Object.Active = false;
        return row;
    }

    [Inject]
    public void Init(ForestFriendRequestModel request, ID forestFriendID)
    {
        _requestText.Text = _forestFriendManager.GetGeneratedRequestTextForItemType(request.RequestID);
        _clearRequestButton.Object.Active = !request.IsStoryLineRequest;
        _clearRequestButton.OnClicked += () =>
        {
            _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
            _forestFriendManager.RemoveForestFriendRequest(forestFriendID, request.RequestID);
        };
        Observe<ForestFriendManager.OnForestFriendRequestCompletedHandler>(
            h => _forestFriendManager.OnForestFriendRequestCompleted += h,
            h => _forestFriendManager.OnForestFriendRequestCompleted -= h,
            (friend, fulfilled) => IsCompleted |= friend == forestFriendID && fulfilled == request.RequestID);
        _picture = _dataStore.Get<ItemData>().TryGet(request.RequestID, out var item) ? item.ID : "icon-gift";
    }

    /// <summary>Ticks the wish off.</summary>
    public Tween DoCompleteEffect()
    {
        _checkImage.Transform.LocalScale = Vector3.Zero;
        _checkImage.Object.Active = true;
        return Tweens.Sequence(this).Append(_checkImage.ScaleTo(1, 0.4, Ease.OutBack)).Interval(0.25);
    }

    protected override void OnStart() => _itemImage.LoadSpriteAsyncVoid(_picture);

    public sealed class Factory : Factory<ForestFriendRequestModel, ID, ForestFriendRequestElement>;
}
