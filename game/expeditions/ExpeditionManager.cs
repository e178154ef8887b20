/*
 * Brings saved expeditions and campaigns back through their factories and tracks them until they
 * are collected. Once the game is initialised, RebuildAsync maps stories to campaigns, waits for
 * the bees and restores the saved models. The story and site factories call back into Register,
 * which fills the dictionaries here and, through Announce, listens for completion. A finished
 * expedition joins _completeExpeditions, and Destroy takes it out again when it is collected. The
 * dictionaries here and those in the save model mirror each other, so an entry has to be added to
 * or removed from both together.
 */
using Amberlea.Bees;
using Amberlea.Levels;
using Amberlea.Mail;
using Amberlea.Services;
using Amberlea.Shop;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>
/// Owns every expedition and campaign: brings them back from the save, and keeps the queue of those that wait to be collected.
/// </summary>
public sealed class ExpeditionManager(ExpeditionListModel model) : IGameInitialisationCompleteListener
{
    public const double EXPEDITION_AD_COOLDOWN_DURATION = 3600;
    /// <summary>
    /// Compared with &gt;=, so level 99 itself already qualifies.
    /// </summary>
    public const int LEVEL_TO_GENERATE_EXPEDITIONS = 99;

    /// <summary>
    /// Destroy compares against this ID to queue the closing dialog, so it must name the campaign
    /// that ends the story.
    /// </summary>
    public static readonly ID CURRENT_LAST_CAMPAIGN = new("C123");

    /// <summary>
    /// Manager and factories need each other. The site and story factories take the manager as a
    /// Lazy, which breaks the circle when they are constructed.
    /// </summary>
    [Inject] private readonly ExpeditionSite.Factory _expeditionSiteFactory = null!;
    [Inject] private readonly ExpeditionStory.Factory _expeditionStoryFactory = null!;
    [Inject] private readonly ExpeditionCampaign.Factory _expeditionCampaignFactory = null!;
    [Inject] private readonly ExpeditionGenerated.Factory _generatedExpeditionFactory = null!;
    [Inject] private readonly BeeListController _beeManager = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly IGameInitialisationCompleteAwaiter _gameInitialisation = null!;
    [Inject] private readonly ModalDialogController _modalDialogController = null!;
    [Inject] private readonly GenericModalDialogSceneController _genericDialog = null!;
    [Inject] private readonly NewsletterSubscribeModalDialogSceneController _newsletterDialog = null!;
    [Inject] private readonly SupportDeskConfigSettings _supportSettings = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    [Inject] private readonly IRestartCancellationTokenProvider _restart = null!;
    [Inject] private readonly Timer.Factory _timerFactory = null!;
    [Inject] private readonly Timer.ExistingFactory _timerExistingFactory = null!;
    [Inject] private readonly SaveRestorer _restorer = null!;
    [Inject] private readonly IWaits _waits = null!;

    /// <summary>
    /// Keyed by the ID's text. Stories, generated expeditions and discovered sites share it, so an
    /// ID must be unique across these kinds: TryAdd in Announce would pass over a second one.
    /// </summary>
    private readonly OrderedDictionary<string, Expedition> _allExpeditions = [];
    private readonly OrderedDictionary<ID, ExpeditionStory> _expeditionStories = [];
    private readonly OrderedDictionary<string, ExpeditionSite> _expeditionSites = [];
    private readonly OrderedDictionary<ID, ExpeditionGenerated> _generatedExpeditions = [];
    private readonly OrderedDictionary<ID, ExpeditionCampaign> _expeditionCampaigns = [];
    /// <summary>
    /// Filled by RebuildAsync before any story is restored, because a story's Setup asks
    /// GetCampaignID for its campaign.
    /// </summary>
    private readonly Dictionary<ID, ID> _campaignIDForStoryIDLookup = [];
    private readonly List<ID> _completeExpeditions = [];

    public delegate void ExpeditionChangedHandler(ID expeditionID);

    public delegate void CampaignChanged(ID campaignID);

    /// <param name="showsSequenceOnCollect">Something is about to be shown, so listeners should open nothing.</param>
    public delegate void ExpeditionDestroyedHandler(ID id, bool showsSequenceOnCollect);

    /// <summary>Also comes for a site each time that it is ready again.</summary>
    public event ExpeditionChangedHandler? OnExpeditionCreated;

    /// <summary>
    /// Comes after the expedition has started, but before a generated one may be made up in answer.
    /// </summary>
    public event ExpeditionChangedHandler? OnExpeditionStarted;

    /// <summary>It has joined the queue. Doesn't come for those that ended while the game was closed.</summary>
    public event ExpeditionChangedHandler? OnExpeditionCompleted;

    /// <summary>It was collected. Also comes for a site, which stays.</summary>
    public event ExpeditionDestroyedHandler? OnExpeditionDestroyed;

    public event CampaignChanged? OnCampaignCreated;

    /// <summary>
    /// Carries a campaign's ID, although it shares the delegate with expeditions.
    /// OnExpeditionDestroyed doesn't come for a campaign.
    /// </summary>
    public event ExpeditionDestroyedHandler? OnCampaignDestroyed;

    /// <summary>Of the sites only those that are discovered.</summary>
    public IReadOnlyDictionary<string, Expedition> AllExpeditions => _allExpeditions;

    public IReadOnlyDictionary<ID, ExpeditionStory> ExpeditionStories => _expeditionStories;

    /// <summary>Those of the open quarters, discovered or not.</summary>
    public IReadOnlyDictionary<string, ExpeditionSite> ExpeditionSites => _expeditionSites;

    public IReadOnlyDictionary<ID, ExpeditionGenerated> GeneratedExpeditions => _generatedExpeditions;

    public IReadOnlyDictionary<ID, ExpeditionCampaign> ExpeditionCampaigns => _expeditionCampaigns;

    /// <summary>Those that wait to be collected, the oldest first.</summary>
    public IReadOnlyList<ID> CompleteExpeditions => _completeExpeditions;

    /// <summary>While it runs, no advert shortens an expedition.</summary>
    public Timer? ExpeditionAdCooldownTimer
    {
        get;
        // Field and save are written together, so a null clears the saved timer too and a restart
        // can't bring back a cooldown that has ended.
        private set => (field, model.ExpeditionAdCooldownTimer) = (value, value?.Model);
    }

    public Task InitialiseAsync() => _gameInitialisation.WaitForInitialisationCompleted();

    public void OnGameInitialisationCompleted()
    {
        // Runs unawaited. The campaign lookup is filled before the first await, but the saved
        // expeditions may come back only later, when the bees are ready.
        RebuildAsync().Forget();
        _milestoneManager.OnPlayerLevelChanged += OnPlayerLevelChanged;
        // The resumed timer gets the same callback as a new one, so it clears itself in the same
        // way when it ends.
        ExpeditionAdCooldownTimer = _timerExistingFactory.Resume(model.ExpeditionAdCooldownTimer, ExpeditionAdCooldownCompleted);
    }

    public void AddCampaign(ID campaignID) => _expeditionCampaignFactory.Create(campaignID);

    /// <summary>
    /// Throws for an ID that no campaign lists, and also before RebuildAsync has filled the lookup.
    /// </summary>
    public ID GetCampaignID(ID expeditionID) => _campaignIDForStoryIDLookup.GetValueOrDefault(expeditionID)
        ?? throw new ArgumentException("ExpeditionStory cannot find Campaign for provided ExpeditionID", nameof(expeditionID));

    /// <returns>The next trip of the story that ends with an item; null while that story isn't told.</returns>
    public ExpeditionStory? FindStoryThatBrings(ID itemID)
    {
        var episodes = _dataStore.Get<StoryExpeditionData>();
        // Only the last episode's reward is compared, but the trip returned is the campaign's
        // current one. If a campaign lists A, B and C, C brings the item and the story stands at
        // A, the result is A. An empty ExpeditionList would throw at [^1].
        var campaign = _expeditionCampaigns.Values.FirstOrDefault(
            campaign => episodes.Get(campaign.ExpeditionList[^1]).RewardItems.Any(reward => reward.ItemID == itemID));
        return campaign is null ? null : _expeditionStories.GetValueOrDefault(campaign.GetCurrentExpedition());
    }

    public void StartExpedition(Expedition expedition, IReadOnlyList<ID> expeditionBees)
    {
        expedition.StartExpedition(expeditionBees);
        OnExpeditionStarted?.Invoke(expedition.ExpeditionID);
        // The start may have put the last idle story in progress, which is one of the conditions
        // for a generated expedition.
        TryCreateGeneratedExpedition();
    }

    /// <returns>The one that has waited longest to be collected.</returns>
    public Expedition? PeekCompleteExpeditions() =>
        _completeExpeditions.Count > 0 ? AllExpeditions.GetValueOrDefault(_completeExpeditions[0].Value) : null;

    /// <summary>
    /// A discovered site counts only while it is pristine and can be started and afforded; after
    /// its first collected run it reports Low at most.
    /// </summary>
    public bool DoesRequireAttention() => _allExpeditions.Values.Any(expedition => expedition.GetAttentionLevel() == AttentionLevel.High);

    /// <summary>
    /// Throws while a cooldown is still running. ExpeditionAdCooldownCompleted sets the property to
    /// null, which permits the next start.
    /// </summary>
    public void StartExpeditionAdCooldownTimer() => ExpeditionAdCooldownTimer = ExpeditionAdCooldownTimer is null
        ? _timerFactory.Create(EXPEDITION_AD_COOLDOWN_DURATION, ExpeditionAdCooldownCompleted)
        : throw new InvalidOperationException("Expedition ad cooldown timer already exists.");

    /// <summary>Makes up an errand if an explorer would else have nothing to do.</summary>
    public void TryCreateGeneratedExpedition()
    {
        // Makes at most one per call. With 2 pending expeditions and 3 available explorers, 2 < 3
        // lets one more be made; with 3 pending nothing happens. The pending ones are counted so
        // that repeated calls don't pile up errands nobody can take.
        if (_milestoneManager.PlayerLevel >= LEVEL_TO_GENERATE_EXPEDITIONS
            && CalculateNumPendingGeneratedExpeditions() < _beeManager.GetAvailableBeeCount(BeeJob.Explorer)
            && AreAllStoryExpeditionsInProgress())
        {
            _generatedExpeditionFactory.Create();
        }
    }

    public int CalculateNumPendingGeneratedExpeditions() => _generatedExpeditions.Values.Count(expedition => expedition.CanStart);

    /// <summary>
    /// Also true when there are no stories at all, since All holds for an empty collection.
    /// </summary>
    public bool AreAllStoryExpeditionsInProgress() => _expeditionStories.Values.All(story => story.IsInProgress);

    internal void Register(ExpeditionCampaign campaign)
    {
        // A campaign whose ID is already known is ignored: the first one stays, the save is
        // untouched and no event is raised.
        if (!_expeditionCampaigns.TryAdd(campaign.CampaignID, campaign))
            return;

        model.ExpeditionCampaignModels[campaign.CampaignID.Value] = campaign.Model;
        OnCampaignCreated?.Invoke(campaign.CampaignID);
    }

    internal void Register(ExpeditionStory story)
    {
        if (!_expeditionStories.TryAdd(story.ExpeditionID, story))
            return;

        // Written before Announce, so listeners to OnExpeditionCreated find the story in the save
        // already. For a restored story this puts its own model back under the same key.
        model.ExpeditionStoryModels[story.ExpeditionID.Value] = story.Model;
        Announce(story);
    }

    internal void Register(ExpeditionGenerated expedition)
    {
        var id = expedition.ExpeditionID;
        // A duplicate is an error here, whereas a story or campaign that is registered twice is
        // silently passed over.
        if (!_generatedExpeditions.TryAdd(id, expedition))
            throw new ArgumentException($"A Generated Expedition with the ID {id} is already registered!", nameof(expedition));

        model.ExpeditionGeneratedModels[id.Value] = expedition.Model;
        Announce(expedition);
    }

    /// <summary>
    /// Called on loading, on discovery and after each collected run. It writes nothing to the save,
    /// because RegisterExpeditionSite has done that.
    /// </summary>
    internal void Register(ExpeditionSite site) => Announce(site);

    /// <summary>Keeps a site, which is no expedition before it's discovered.</summary>
    internal void RegisterExpeditionSite(ExpeditionSite site)
    {
        // Undiscovered sites are saved too, but raise no event and stay out of AllExpeditions.
        if (_expeditionSites.TryAdd(site.ExpeditionID.Value, site))
            model.ExpeditionSiteModels[site.ExpeditionID.Value] = site.Model;
    }

    /// <summary>
    /// Removes what was collected, and a campaign that is told. The save forgets first: a listener may bring the ID back.
    /// </summary>
    internal void Destroy(ID id, bool showsSequenceOnCollect)
    {
        // Leaves the queue before any event is raised, so a listener that calls
        // PeekCompleteExpeditions gets the next one. For a campaign's ID this does nothing.
        _completeExpeditions.Remove(id);
        // The kind is found by trying to remove the ID from one dictionary after another; the
        // first that held it decides the branch.
        if (_expeditionStories.Remove(id))
        {
            _allExpeditions.Remove(id.Value);
            model.ExpeditionStoryModels.Remove(id.Value);
        }
        else if (_expeditionCampaigns.Remove(id))
        {
            model.ExpeditionCampaignModels.Remove(id.Value);
            OnCampaignDestroyed?.Invoke(id, showsSequenceOnCollect);
            if (id == CURRENT_LAST_CAMPAIGN)
                AnnounceEndOfStory();
            // Returns here so that a campaign's end isn't also reported as a collected expedition.
            return;
        }
        else if (_generatedExpeditions.Remove(id))
        {
            _allExpeditions.Remove(id.Value);
            model.ExpeditionGeneratedModels.Remove(id.Value);
        }
        else
        {
            // A site arrives here and is removed from nothing but the queue. If its collection
            // sets off a shop offer, the flag becomes true, which keeps ExpeditionsCompleteHUD
            // from opening the next expedition by itself.
            showsSequenceOnCollect |= ShopOfferController.DoesExpeditionFireOffer(id);
        }

        OnExpeditionDestroyed?.Invoke(id, showsSequenceOnCollect);
    }

    private async Task RebuildAsync()
    {
        foreach (var campaign in _dataStore.Get<CampaignData>().Items)
        {
            // Should two campaigns list the same story, the later one in the data wins.
            foreach (var storyID in campaign.ExpeditionList)
                _campaignIDForStoryIDLookup[storyID] = campaign.ID;
        }

        // Restore looks assigned bees up in AllBees, so they have to be loaded first.
        await _beeManager.InitialisationAwaiter;
        Restore(model.ExpeditionStoryModels, _expeditionStoryFactory.Create);
        Restore(model.ExpeditionSiteModels, _expeditionSiteFactory.Create);
        Restore(model.ExpeditionGeneratedModels, _generatedExpeditionFactory.Create);

        // Campaigns come last, so that each finds its story as it was saved.
        _restorer.RestoreEach(model.ExpeditionCampaignModels, (_, saved) => _expeditionCampaignFactory.Create(saved));
        // Subscribed only after restoring. While no story is registered,
        // AreAllStoryExpeditionsInProgress is true, and a bee update could make up an expedition
        // too early.
        _beeManager.OnBeeTaskUpdated += OnBeeTaskUpdated;
    }

    private void Restore<TModel>(Dictionary<string, TModel> models, Func<TModel, Expedition> create)
        where TModel : ExpeditionModel => _restorer.RestoreEach(models, (id, saved) =>
    {
        // The bee that is found is discarded. The lookup serves to fail inside RestoreEach on an
        // ID that AllBees lacks, before the expedition is created from the list.
        _restorer.RestoreEach(saved.AssignedBees, bee => _ = _beeManager.AllBees[bee.Value]);
        create(saved);
    });

    private void Announce(Expedition expedition)
    {
        // Fails for a site that comes round again, so its completion handler isn't attached twice.
        // OnExpeditionCreated is still raised below.
        if (_allExpeditions.TryAdd(expedition.ExpeditionID.Value, expedition))
        {
            expedition.OnExpeditionComplete += OnExpeditionComplete;
            // Story and site Setup call Resume before registering, so one may arrive already
            // complete. It is queued directly, without sound or OnExpeditionCompleted.
            if (expedition.IsComplete)
                _completeExpeditions.Add(expedition.ExpeditionID);
        }

        OnExpeditionCreated?.Invoke(expedition.ExpeditionID);
    }

    private void OnExpeditionComplete(ID expeditionID)
    {
        _audioController.FireAndForget("event:/SFX/OverworldScene/Expedition_Finish");
        // Queued before the event, because the HUD's handler looks at the queue to decide whether
        // to show its button.
        _completeExpeditions.Add(expeditionID);
        OnExpeditionCompleted?.Invoke(expeditionID);
        GenerateWhenBeesAreFreeAsync().Forget();
    }

    private async Task GenerateWhenBeesAreFreeAsync()
    {
        // Waits a frame so that available explorers are counted after the completion has been
        // dealt with, not in the middle of it.
        await _waits.NextFrame(_restart.CancellationToken);
        TryCreateGeneratedExpedition();
    }

    private void OnBeeTaskUpdated(ID beeID, string? taskID)
    {
        // Updates for bees outside GardenerBees prompt no check.
        if (_beeManager.GardenerBees.ContainsKey(beeID.Value))
            TryCreateGeneratedExpedition();
    }

    private void OnPlayerLevelChanged(int oldLevel, int newLevel)
    {
        if (newLevel == 1)
            AddCampaign(MilestoneManager.CAMPAGIN_KICKOFF_ID);
    }

    /// <summary>Offers letters only where there is somebody who writes them.</summary>
    private void AnnounceEndOfStory()
    {
        var end = new ModalDialog(
            "CONTEND_END_TITLE", "CONTEND_END_DESC", [new("CONTINUE")], _genericDialog, ImagePath: "PORTRAIT_BEE_GARDENER_01");
        // Without a support desk the plain dialog is queued. Otherwise a copy replaces text,
        // buttons and callback; its BodyKey holds two texts already localised and joined, not a
        // key.
        _modalDialogController.Enqueue(!_supportSettings.HasDesk ? end : end with
        {
            BodyKey = $"{_texts.GetString("CONTEND_END_DESC")} {_texts.GetString("CONTEND_END_QUESTION")}",
            Buttons = [new("SIGN_UP", "HUD_Mail"), new("NO_THANKS")],
            Callback = answer =>
            {
                // Any other answer just ends the dialog.
                if (answer == ModalDialogResultType.ACCEPTED)
                    _modalDialogController.Enqueue(new NewsletterSubscribeModalDialog(_newsletterDialog));
            },
        });
    }

    private void ExpeditionAdCooldownCompleted() => ExpeditionAdCooldownTimer = null;
}
