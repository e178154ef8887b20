using Amberlea.Friends;
using Amberlea.Overworld;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>Leaves the book for a friend's home on the map.</summary>
public sealed class FriendVisitButton : Component
{
    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;
    [Inject] private readonly OverworldSceneController _overworldSceneController = null!;
    [Inject] private readonly BuildingSceneLookup _buildingSceneLookup = null!;
    [Inject] private readonly AudioController _audioController = null!;
    private Button _button = null!;
    private AddressableImage _houseImage = null!;
    private AttentionBadgeUI _attentionBadgeUI = null!;

    public required ID FriendID { get; init; }

    public static FriendVisitButton Build(IPlaced parent, ID friendID, Layout layout)
    {
        var button = parent.AddButton("Visit", "", ButtonStyle.Secondary, layout);
        var visit = button.Object.Add(new FriendVisitButton { FriendID = friendID });
        visit._button = button;
        visit._houseImage = button.AddAddressableImage("Home", Layout.Left(100, 100).Moved(8, 12));
        var text = button.AddText("Text", "VISIT", ButtonStyle.Secondary.Text.OneLine(), Layout.Fill(104, 6, 26, 14));
        button.Label = text.Object.Get<Label>();
        visit._attentionBadgeUI = AttentionBadgeUI.Build(button, Layout.TopRight(44, 44).Moved(6, 12));
        button.OnClicked += visit.OnButtonPressed;
        return visit;
    }

    protected override void OnStart()
    {
        _attentionBadgeUI.SetAttentionBadgeLevel(_forestFriendManager.GetAttentionLevelForForestFriend(FriendID));
        _houseImage.LoadSpriteAsyncVoid($"{FriendID}_HOME");
        _button.Interactable = _buildingSceneLookup.GetLocationIDForOpenBuildingScene() != FriendID;
    }

    private void OnButtonPressed()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _button.Interactable = false;
        _overworldSceneController.VisitAsync(FriendID).Forget();
    }
}
