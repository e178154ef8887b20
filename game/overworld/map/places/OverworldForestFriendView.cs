using Amberlea.Cutscenes;
using Amberlea.Friends;

namespace Amberlea.Overworld;

/// <summary>A friend's home, whose ID is the friend's. The first knock brings the introduction, and then the door opens.</summary>
public sealed class OverworldForestFriendView : OverworldLocationView
{
    [Inject] private readonly BuildingSceneLookup _interiors = null!;
    [Inject] private readonly ForestFriendManager _friends = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly AudioController _audio = null!;

    private AttentionBadgeUI _attentionBadge = null!;
    private SpecialOverworldBuildingSign _sign = null!;
    private UpgradeableDecor _decor = null!;
    private bool _isIntroducing;

    public override string LocationName => Data.LocationName;

    private ForestFriendData Data => DataStore.Get<ForestFriendData>().Get(LocationID);

    public void OpenBuilding()
    {
        if (_isIntroducing)
            return;

        if (_friends.ForestFriendCollection[LocationID].FriendshipLevel == 0 && Data.IntroductionCutscene is { } introduction)
            EnterAfterAsync(introduction).Forget();
        else
            Enter();
    }

    protected override void BuildParts()
    {
        var additions = (Place.DecorTokens ?? [])
            .Select((token, i) => new UpgradeableDecor.TokenToSpriteEntry(token, $"{LocationID}_HOME_{i + 1:00}"));
        _decor =
            Picture.Object.Add(new UpgradeableDecor { SpriteUpgrades = [.. additions.Reverse(), new(Token: null, $"{LocationID}_HOME")] });
        _attentionBadge = AttentionBadgeUI.Build(AddBadgeCanvas(), Layout.Fill());
        _sign = SpecialOverworldBuildingSign.Build(Picture.Object, "map-sign-home");
        _sign.SetButtonAction(HandleTap);
        MapEffects.AddChimneySmoke(Picture.Object, LocationID);
    }

    protected override void OnLoadComplete()
    {
        if (IsDiscoveryPending && Overworld is { DiscoverAnimationCutscene: true, DiscoverAnimationCutsceneExpeditionID: { } expedition })
            Map.DiscoverLocationAnimation(expedition, LocationID);

        _decor.OnAppearanceChanged += FitTapArea;
        RefreshAttention();
        RefreshAttentionWithItems();
    }

    protected override void RefreshAttention()
    {
        _sign.Object.Active = _friends.GetFriendshipLevelForForestFriend(LocationID) > 0;

        // The token comes before the sequence, and the badge would give the home away.
        var level = Picture.Object.Active ? _friends.GetAttentionLevelForForestFriend(LocationID) : AttentionLevel.None;
        _attentionBadge.SetAttentionBadgeLevel(level);
        PointOut(Object, level == AttentionLevel.High);
    }

    protected override void HandleTap()
    {
        if (!IsDiscovered)
            PassPointerClickToExpeditionMarker();
        else if (!IsLocked)
            OpenBuilding();
    }

    /// <summary>Not tied to this view, which goes if the cutscene takes the whole screen.</summary>
    private async Task EnterAfterAsync(CutsceneData introduction)
    {
        _isIntroducing = true;
        var isOver = await _cutscenes.WatchCutsceneAsync(introduction);
        _isIntroducing = false;
        if (isOver)
            Enter();
    }

    private void Enter()
    {
        _audio.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_House_Enter");
        _interiors.Get(LocationID).SwitchToSceneAsync().Forget();
    }
}
