namespace Amberlea.Expeditions;

/// <summary>
/// Tells a story: opens its expeditions one after the other, and a failed one again. After the last it opens what follows.
/// </summary>
public sealed class ExpeditionCampaign
{
    private readonly CampaignData _data;
    private readonly ExpeditionManager _expeditionManager;
    private readonly ExpeditionStory.Factory _expeditionStoryFactory;

    private ExpeditionCampaign(
        ExpeditionCampaignModel model, CampaignData data, ExpeditionManager manager, ExpeditionStory.Factory stories) =>
        (Model, _data, _expeditionManager, _expeditionStoryFactory) = (model, data, manager, stories);

    public ExpeditionCampaignModel Model { get; }

    public ID CampaignID => Model.CampaignID;

    public string Name => _data.Name;

    public IReadOnlyList<ID> ExpeditionList => _data.ExpeditionList;

    public int CurrentExpeditionIndex => Model.CurrentExpeditionIndex;

    public bool CheckIfCampaignIsComplete() => CurrentExpeditionIndex >= ExpeditionList.Count;

    public ID GetCurrentExpedition() => ExpeditionList.ElementAtOrDefault(CurrentExpeditionIndex) ?? throw new ArgumentOutOfRangeException(
        paramName: null, "CurrentExpeditionIndex is out of range in _expeditionList. Expeditions for this campaign may be finished.");

    private void AssignCampaignExpedition()
    {
        var storyID = GetCurrentExpedition();
        var story = _expeditionManager.ExpeditionStories.GetValueOrDefault(storyID) ?? _expeditionStoryFactory.Create(storyID);
        story.OnExpeditionCompleteConfirmed += _ =>
        {
            if (story.WasSuccessful)
                IncrementExpeditionIndex();
            else
                _expeditionManager.OnExpeditionDestroyed += Retry;
        };
    }

    /// <summary>A failed story comes back under its ID, so it has to be gone first.</summary>
    private void Retry(ID destroyedID, bool showsSequenceOnCollect)
    {
        if (destroyedID != GetCurrentExpedition())
            return;

        _expeditionManager.OnExpeditionDestroyed -= Retry;
        AssignCampaignExpedition();
    }

    private void IncrementExpeditionIndex()
    {
        Model.CurrentExpeditionIndex++;
        if (CheckIfCampaignIsComplete())
            OnCampaignCompleted();
        else
            AssignCampaignExpedition();
    }

    private void OnCampaignCompleted()
    {
        foreach (var campaignID in _data.CampaignsOnComplete ?? [])
            _expeditionManager.AddCampaign(campaignID);
        _expeditionManager.Destroy(CampaignID, showsSequenceOnCollect: true);
    }

    /// <summary>Makes campaigns and registers them with the manager. One that is already being told is left as it is.</summary>
    public sealed class Factory(Lazy<ExpeditionManager> expeditionManager, DataStore dataStore, ExpeditionStory.Factory storyFactory)
    {
        public ExpeditionCampaign Create(ID campaignID) => Create(new ExpeditionCampaignModel(campaignID));

        public ExpeditionCampaign Create(ExpeditionCampaignModel model)
        {
            var manager = expeditionManager.Value;
            if (manager.ExpeditionCampaigns.TryGetValue(model.CampaignID, out var registered))
                return registered;
            if (!dataStore.Get<CampaignData>().TryGet(model.CampaignID, out var data))
                throw new KeyNotFoundException($"Unable to get {nameof(CampaignData)} for {nameof(CampaignID)} {model.CampaignID}");

            var campaign = new ExpeditionCampaign(model, data, manager, storyFactory);
            campaign.AssignCampaignExpedition();
            manager.Register(campaign);
            return campaign;
        }
    }
}
