/*
 * Shows a town building as a ruin or rebuilt, with badges, sign and smoke to match, and decides
 * what a tap on it does. BuildParts has to run before OnLoadComplete, which sets the first look
 * through SetupOverworldView and then listens for orders and for the rebuild animation. SetRebuilt
 * switches the look, and IsShownRebuilt keeps what is on display, while Overworld knows whether
 * the building has been rebuilt. The two can differ until RebuildSequenceAsync has made the
 * change.
 */
using Amberlea.Cutscenes;
using Amberlea.Expeditions;

namespace Amberlea.Overworld;

/// <summary>A house of the town: a ruin until it is rebuilt, and then perhaps a store to walk into.</summary>
public class OverworldBuildingView : OverworldLocationView
{
    private const double BADGE_DELAY = 2;

    [Inject] private readonly BuildingSceneLookup _interiors = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly RebuildBuildingPanelSceneController _rebuildPanel = null!;
    [Inject] private readonly ExpeditionPanelSceneController _expeditionPanel = null!;
    [Inject] private readonly ExpeditionManager _expeditions = null!;
    [Inject] private readonly OrderManager _orders = null!;
    [Inject] private readonly AudioController _audio = null!;

    private AttentionBadgeUI _attentionBadge = null!;
    private RebuildAttentionBadgeUI _rebuildAttentionBadge = null!;
    private SpecialOverworldBuildingSign _sign = null!;
    /// <summary>
    /// Null for a building that has no entry among the chimneys of MapEffects.
    /// </summary>
    private SceneObject? _smoke;

    public override string LocationName => Data.Name;

    /// <summary>It is shown whole, which comes a little later than its token.</summary>
    public bool IsShownRebuilt { get; private set; }

    protected OrderManager Orders => _orders;

    protected AudioController Audio => _audio;

    protected virtual string RebuiltPicture => LocationID.Value;

    private OverworldBuildingData Data => DataStore.Get<OverworldBuildingData>().TryGet(LocationID, out var data)
        ? data
        : throw new InvalidOperationException($"Couldn't find overworld building data for id: {LocationID}");

    /// <summary>
    /// Checks nothing itself: HandleTap calls it only for a building that is shown rebuilt and can
    /// be entered.
    /// </summary>
    public void OpenBuilding()
    {
        // A store that came by a story, or with its quarter, has no spots yet.
        Overworld.SetUpShopItemSpotsForBuilding(LocationID);
        _audio.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_House_Enter");
        _interiors.Get(LocationID).SwitchToSceneAsync().Forget();
    }

    protected override void BuildParts()
    {
        var canvas = AddBadgeCanvas();
        _attentionBadge = AttentionBadgeUI.Build(canvas, Layout.Fill());
        _rebuildAttentionBadge = RebuildAttentionBadgeUI.Build(canvas, Layout.Fill());
        // The badge and the sign lead to the same method as a tap on the house, so an override of
        // HandleTap serves them too.
        _rebuildAttentionBadge.SetButtonAction(HandleTap);
        _sign = SpecialOverworldBuildingSign.Build(Picture.Object, "map-sign-store");
        _sign.SetButtonAction(HandleTap);
        _smoke = MapEffects.AddChimneySmoke(Picture.Object, LocationID);
    }

    protected override void OnLoadComplete()
    {
        SetupOverworldView();
        RefreshAttentionWithItems();
        Observe<Action>(h => _orders.OnOrderUpdated += h, h => _orders.OnOrderUpdated -= h, RefreshAttention);
        ObserveOwn(h => Map.OnPlayRebuildAnimation += h, h => Map.OnPlayRebuildAnimation -= h, RebuildSequenceAsync);
    }

    protected override void SetupOverworldView()
    {
        // When the rebuild animation is still to play for this building, it starts as a ruin
        // although it counts as rebuilt, and RebuildSequenceAsync reveals it.
        SetRebuilt(Overworld.IsBuildingRebuilt(LocationID) && Overworld.RebuildAnimationPlayingID != LocationID.Value);
        RefreshAttention();
    }

    protected virtual void SetRebuilt(bool rebuilt)
    {
        IsShownRebuilt = rebuilt;
        ShowPicture(rebuilt ? RebuiltPicture : $"{LocationID}_LOCKED");
        _sign.Object.Active = rebuilt && Data.CanEnterBuilding;
        _smoke?.Active = rebuilt;
    }

    protected override void RefreshAttention()
    {
        if (Overworld.AutoPanAnimationPlaying || !Picture.Object.Active)
        {
            HideBadges();
            return;
        }

        var level = Overworld.GetAttentionLevelForBuilding(LocationID);
        var isRebuilt = Overworld.IsBuildingRebuilt(LocationID);
        // The level goes to one badge only and the other is cleared, so a house never shows both.
        _attentionBadge.SetAttentionBadgeLevel(isRebuilt ? level : AttentionLevel.None);
        _rebuildAttentionBadge.SetAttentionBadgeLevel(isRebuilt ? AttentionLevel.None : level);
        PointOut(Object, level == AttentionLevel.High);
    }

    protected override void PostDiscoverAnimationActions()
    {
        if (Data.DiscoverCutscene is { } cutscene)
            _cutscenes.StartCutsceneAsync(cutscene).Forget();
    }

    protected override void HandleTap()
    {
        if (!IsDiscovered)
        {
            PassPointerClickToExpeditionMarker();
            return;
        }

        if (IsLocked)
            return;

        if (!IsShownRebuilt)
        {
            _audio.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_House_Locked");
            // A ruin that a story rebuilds leads to the expedition that brings its token. If none
            // is found, the locked sound is all that happens.
            if (!Data.RebuildViaCamapign)
                _rebuildPanel.OpenMenuAsync(LocationID).Forget();
            else if (_expeditions.FindStoryThatBrings(Data.UpgradeTokenID!) is { } trip)
                _expeditionPanel.OpenMenuAsync(trip).Forget();
        }
        else if (Data.CanEnterBuilding)
        {
            OpenBuilding();
        }
    }

    private async Task RebuildSequenceAsync()
    {
        HideBadges();
        // The look changes while the house is shrunk in the dust. The badges, hidden above, are
        // refreshed 2 seconds after it has popped out.
        await MapEffects.TransformAsync(this, () => SetRebuilt(rebuilt: true));
        await Seconds(BADGE_DELAY);
        RefreshAttention();
    }

    private void HideBadges()
    {
        _attentionBadge.SetAttentionBadgeLevel(AttentionLevel.None);
        _rebuildAttentionBadge.SetAttentionBadgeLevel(AttentionLevel.None);
    }
}
