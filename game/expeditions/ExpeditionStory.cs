/*
 * Turns a story record into an expedition that can be played. The factory builds it from a new or
 * saved model, Setup fills in the design data and resumes it, and only then does the manager
 * register it. When a success is collected, its cutscene starts, if it has one.
 */
using Amberlea.Cutscenes;

namespace Amberlea.Expeditions;

/// <summary>One episode of a campaign. It may end with a cutscene.</summary>
public sealed class ExpeditionStory(ExpeditionStoryModel model) : Expedition(model)
{
    [Inject] private readonly CutsceneSceneController _cutsceneSceneController = null!;

    public ExpeditionStoryModel Model { get; } = model;

    /// <summary>Plays when a success is collected.</summary>
    public CutsceneData? CompleteCutscene { get; private set; }

    protected override void OnCompleteConfirmed(bool showsSequenceOnCollect)
    {
        base.OnCompleteConfirmed(showsSequenceOnCollect);
        // Starts after the base class has dealt with the collection and isn't waited for. A failed
        // trip plays nothing.
        if (WasSuccessful && CompleteCutscene is { } cutscene)
            _cutsceneSceneController.StartCutsceneAsync(cutscene).Forget();
    }

    private void Setup(DataStore dataStore)
    {
        var story = dataStore.Get<StoryExpeditionData>().Get(ExpeditionID);
        // Throws unless the manager's campaign lookup is filled and lists this story, so stories
        // can't be created before RebuildAsync has built it.
        var campaign = dataStore.Get<CampaignData>().Get(Manager.GetCampaignID(ExpeditionID));
        CompleteCutscene = story.CompleteCutscene;
        // Name and description are the campaign's, so its episodes share them; place, time, bee
        // power and items are the episode's own. A story has no bonus items.
        SetFromData(
            campaign.Name ?? "",
            campaign.Description,
            story.LocationID,
            story.ExpeditionTime,
            story.BeePower,
            story.BeePowerBonus,
            story.RequiredItems,
            story.RewardItems,
            bonusItems: null,
            story.ExpeditionType,
            story.LocationIcon);
        // Comes last, once duration and the other values are set.
        Resume();
    }

    /// <summary>Makes stories and registers them with the manager.</summary>
    public sealed class Factory(Lazy<ExpeditionManager> expeditionManager, DataStore dataStore)
        : Factory<ExpeditionStoryModel, ExpeditionStory>
    {
        public ExpeditionStory Create(ID expeditionID) => Create(new ExpeditionStoryModel { ExpeditionID = expeditionID });

        public override ExpeditionStory Create(ExpeditionStoryModel argument1)
        {
            var story = base.Create(argument1);
            story.Setup(dataStore);
            // Registering raises OnExpeditionCreated, so the story must be fully set up by now.
            expeditionManager.Value.Register(story);
            return story;
        }
    }
}
