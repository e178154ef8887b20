using System.Numerics;
using Amberlea.Collection;
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.HUD;

namespace Amberlea.Overworld;

// The four scripted moments of the map. The README tells how they are asked for.
public sealed partial class OverworldView
{
    private const float DECOR_DELAY = 0.2f;

    [Inject] private readonly FullScreenInputBlocker.Factory _blockerFactory = null!;
    [Inject] private readonly NewLocationDiscoveredPanel.Factory _bannerFactory = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly OffScreenIndicatorPanel _arrows = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly OverworldRidazadazStatusHUDSceneController _townList = null!;
    [Inject] private readonly OverworldStatusHUDSceneController _tripList = null!;
    [Inject] private readonly LetterboxingViewHUDSceneController _letterbox = null!;
    [Inject] private readonly OverworldSceneController _sceneController = null!;
    [Inject] private readonly IRestartCancellationTokenProvider _restart = null!;

    private readonly HashSet<ID> _beingDiscovered = [];

    /// <summary>What the sequences still owe the rest of the game: first that of the one that plays, then those that wait for it.</summary>
    private readonly List<Action> _unsettled = [];

    /// <summary>The camera has reached the place with this ID, as with the next two.</summary>
    public event Action<string>? OnPlayDiscoveryAnimation;

    public event Action<string>? OnPlayRebuildAnimation;

    public event Action<string>? OnPlaySiteUpgradeAnimation;

    /// <summary>A sequence is over, and badges may show again.</summary>
    public event Action? OnRefreshOverworldLocationAttentionBadges;

    /// <param name="fogSection">The quarter's token.</param>
    public void UnlockFogSection(string fogSection, ID overworldLocationID) => Play(
        async () =>
        {
            var view = await BeginAtAsync(overworldLocationID);
            await Seconds(0.5);
            await ArriveAsync(view.Position);
            AnimateFogTiles(fogSection);
            _audio.FireAndForget("event:/Stings/Lift_Fog");
            await Seconds(1);
        },
        settle: () =>
        {
            _overworld.CheckUpgradeInventory();
            _overworld.DiscoverAnimationCutscene = false;
            _overworld.DiscoverAnimationCutsceneExpeditionID = null;
            _overworld.SetFogUnlockTransitionID("");
        });

    /// <summary>After a cutscene both the friend's home and the expedition panel ask for it; it plays once.</summary>
    public void DiscoverLocationAnimation(ID expeditionID, ID locationID)
    {
        if (!_beingDiscovered.Add(locationID))
            return;

        Play(() => DiscoverAsync(expeditionID), settle: () =>
        {
            _beingDiscovered.Remove(locationID);
            _overworld.DiscoveryAnimationPlayingID = null;
        });
    }

    public void RebuildLocationAnimation(ID upgradeToken, ID locationID)
    {
        var decors = Object.FindAll<UpgradeableDecor>().Where(decor => decor.SpriteUpgrades.Any(look => look.Token == upgradeToken))
            .ToList();
        foreach (var decor in decors)
            decor.SetRebuildSequenceActive(true);

        Play(
            async () =>
            {
                var view = await BeginAtAsync(locationID, sound: "event:/SFX/OverworldScene/Rebuild_Building");
                await ArriveAsync(view.Position + new Vector2(0, 0.5f));
                OnPlayRebuildAnimation?.Invoke(locationID.Value);
                for (var i = 0; i < decors.Count; i++)
                    decors[i].RebuildSequenceAsync(i * DECOR_DELAY).Forget();
                await Seconds(1.8);
            },
            settle: () => _overworld.RebuildAnimationPlayingID = null);
    }

    public void SiteUpgradeAnimation(ID locationID) => Play(
        async () =>
        {
            var view = await BeginAtAsync(locationID, sound: "event:/SFX/OverworldScene/Rebuild_Building");
            await ArriveAsync(view.Position);
            OnPlaySiteUpgradeAnimation?.Invoke(locationID.Value);
            await Seconds(1.8);
        },
        settle: () => _overworld.SiteUpgradedAnimationPlayingID = null);

    /// <summary>Opens the quarter, lifts its fog and thins that of the next one.</summary>
    public void AnimateFogTiles(string fogSection)
    {
        _overworld.CheckUpgradeInventory();
        foreach (var section in _overworld.GetUnlockedSectionInfo().Where(section => section.UpgradeKey == fogSection))
            _fog.AnimateThenClearMapZoneAsync(section.SectionID.Value).Forget();
        if (_overworld.TryGetNextSectionToUnlock(out var next))
            _fog.ThinMapZoneToHalfFog(next);
    }

    public void UnloadUIScenesForTransition()
    {
        _townList.CloseMenuAsync().Forget();
        _tripList.CloseMenuAsync().Forget();
    }

    private void ListenForSequences()
    {
        Observe<OverworldManager.FogSectionUnlockedHandler>(
            h => _overworld.FogSectionUnlocked += h, h => _overworld.FogSectionUnlocked -= h, UnlockFogSection);
        Observe<OverworldManager.OnDiscoveryLocationUnlockedHandler>(
            h => _overworld.OnDiscoveringLocationUnlocked += h,
            h => _overworld.OnDiscoveringLocationUnlocked -= h,
            DiscoverLocationAnimation);
        Observe<OverworldManager.OnLocationRebuiltConsentHandler>(
            h => _overworld.OnLocationRebuildConsent += h, h => _overworld.OnLocationRebuildConsent -= h, RebuildLocationAnimation);
        Observe<OverworldManager.OnSiteUpgradedHandler>(
            h => _overworld.OnSiteUpgraded += h, h => _overworld.OnSiteUpgraded -= h, SiteUpgradeAnimation);
        Observe<Action>(h => _sceneController.OnSceneUnloadStarted += h, h => _sceneController.OnSceneUnloadStarted -= h, SettleAll);
    }

    /// <summary>A cutscene may take the map away in the middle of a sequence; the dialogs must not stay held back then.</summary>
    private void SettleAll()
    {
        while (_unsettled.Count > 0 && !_restart.CancellationToken.IsCancellationRequested)
            Settle(_unsettled[0]);
    }

    private async Task DiscoverAsync(ID expeditionID)
    {
        await Until(() => _sceneController.IsLoaded);
        if (!_dataStore.Get<StoryExpeditionData>().TryGet(expeditionID, out var story))
            throw new InvalidOperationException("Cannot trigger Discovery Animation for a non Story Expedition.");

        var view = await BeginAtAsync(story.LocationID);
        await ArriveAsync(view.Position);
        _audio.FireAndForget("event:/Stings/New_Location_Discovered");
        OnPlayDiscoveryAnimation?.Invoke(view.LocationID.Value);
        var banner = _bannerFactory.Create(view.LocationName
            ?? throw new InvalidOperationException($"Location name should not be null for LocationID {view.LocationID}"));
        banner.AnimatePanel(animatePanelIn: true);
        await Seconds(3);
        banner.AnimatePanel(animatePanelIn: false);
        await Seconds(1);
        banner.Object.Destroy();
        _audio.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        _overworld.DiscoverAnimationEnded(view.LocationID.Value);
    }

    /// <summary>Keeps the player's hands off the map while the steps run, after those of a sequence that was asked for earlier.</summary>
    /// <param name="settle">Clears what was noted for the sequence.</param>
    private void Play(Func<Task> steps, Action settle) => PlayAsync(steps, settle).Forget();

    private async Task PlayAsync(Func<Task> steps, Action settle)
    {
        var blocker = _blockerFactory.Create(0, CanvasOrder.PANEL, null);
        _hasDestination = true;
        _unsettled.Add(settle);
        await Until(() => _unsettled.FirstOrDefault() == settle);
        await steps();

        blocker.Object.Destroy();
        _letterbox.HideLetterBoxingAsync().Forget();
        Settle(settle);
        OnRefreshOverworldLocationAttentionBadges?.Invoke();
        _arrows.ShowAllIndicators();
    }

    private void Settle(Action settle)
    {
        if (!_unsettled.Remove(settle))
            return;

        _overworld.AutoPanAnimationPlaying = false;
        settle();
        if (_unsettled.Count == 0)
            _dialogs.RemoveDialogStash(OverworldManager.SEQUENCE_STASH);
    }

    /// <summary>Clears the screen of lists and arrows, and lets the bars in.</summary>
    private async Task<OverworldLocationView> BeginAtAsync(ID locationID, string? sound = null)
    {
        await Seconds(0.1);

        // No dialog comes from now on, but one may have opened in the moment of the player's click, and may lead to a cutscene.
        await Until(() => !_dialogs.IsAwaitingAnswer && !_cutscenes.IsLoadingOrLoaded);
        UnloadUIScenesForTransition();
        var view = _overworldLocations.GetValueOrDefault(locationID)
            ?? throw new InvalidOperationException($"Overworld Locations doesn't contain {locationID}");
        if (sound is not null)
            _audio.FireAndForget(sound);
        _letterbox.ShowLetterBoxingAsync().Forget();
        _arrows.HideAllIndicators();
        return view;
    }

    private async Task ArriveAsync(Vector2 position)
    {
        while (_camera.IsAutoSequencePlaying)
            await Await(_camera.GetAutoSequenceTask());
        StartPan(position);
        await Await(_camera.GetAutoSequenceTask());
        await Seconds(0.25);
    }
}
