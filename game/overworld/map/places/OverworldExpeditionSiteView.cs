using System.Numerics;
using Amberlea.Expeditions;

namespace Amberlea.Overworld;

/// <summary>A site, which grows with its level and shows it in stars.</summary>
public sealed class OverworldExpeditionSiteView : OverworldLocationView
{
    [Inject] private readonly ExpeditionManager _expeditions = null!;
    [Inject] private readonly ExpeditionPanelSceneController _expeditionPanel = null!;
    [Inject] private readonly AudioController _audio = null!;

    private SpriteRenderer _signpost = null!;

    public override string LocationName => DataStore.Get<SiteExpeditionData>().Get(LocationID).Name;

    /// <summary>Above the level that it has, which may be yet to be shown.</summary>
    public override Vector2 MarkerDisplayOffset => Above(Object.Runtime.Pictures.Find(GetSpriteName(LocationID, Level)));

    private ExpeditionSite? Site => _expeditions.ExpeditionSites.GetValueOrDefault(LocationID.Value);

    private int Level => Site?.CurrentLevel ?? 1;

    /// <param name="level">Counted from 1.</param>
    public static string GetSpriteName(ID siteID, int level) => $"{siteID}_{Shown(level):00}";

    protected override void BuildParts() => _signpost = Picture.AddSprite("Stars", picture: null, MapLayers.Standing(new(-0.2f, -0.66f)));

    protected override void OnLoadComplete()
    {
        ShowLevel(Overworld.SiteUpgradedAnimationPlayingID == LocationID.Value ? Level - 1 : Level);
        _signpost.Enabled &= !IsDiscoveryPending;
        ObserveOwn(h => Map.OnPlaySiteUpgradeAnimation += h, h => Map.OnPlaySiteUpgradeAnimation -= h, UpgradeSequenceAsync);
        Observe<ExpeditionManager.ExpeditionChangedHandler>(
            h => _expeditions.OnExpeditionCreated += h, h => _expeditions.OnExpeditionCreated -= h, OnExpeditionCreated);
    }

    protected override void SetupOverworldView() => ShowLevel(Level);

    protected override void HandleTap()
    {
        if (!IsDiscovered)
        {
            PassPointerClickToExpeditionMarker();
        }
        else if (Site is { CanInteract: true } site)
        {
            // Not through a pin: a story's may stand here too, and a trip that was back before the map was opened has none.
            _audio.FireAndForget("event:/SFX/OverworldScene/Map_Pin_Tap");
            _expeditionPanel.OpenMenuAsync(site).Forget();
        }
    }

    private static int Shown(int level) => Math.Clamp(level, 1, ExpeditionSiteProgressionSequenceModel.LEVELS);

    /// <summary>A site that needs no discovery comes with its quarter.</summary>
    private void OnExpeditionCreated(ID expeditionID) => _signpost.Enabled |= expeditionID == LocationID && Picture.Object.Active;

    private async Task UpgradeSequenceAsync()
    {
        await Seconds(1);
        await MapEffects.TransformAsync(this, SetupOverworldView);
    }

    private void ShowLevel(int level)
    {
        ShowPicture(GetSpriteName(LocationID, level));
        _signpost.Picture = Object.Runtime.Pictures.Find($"map-stars-{Shown(level)}");
        _signpost.Enabled = Site is not null && IsDiscovered;
    }
}
