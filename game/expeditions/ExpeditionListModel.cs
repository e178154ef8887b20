using System.Diagnostics.CodeAnalysis;
using Quillon.Keystrand.Data;

namespace Amberlea.Expeditions;

/// <summary>What the save keeps of all expeditions and campaigns, each by its ID. The key restores an ID that is lost.</summary>
[SavedObject]
public sealed class ExpeditionListModel : IDataBucket
{
    [Saved("AllCampaigns")]
    public Dictionary<string, ExpeditionCampaignModel> ExpeditionCampaignModels { get; private set; } = ByID<ExpeditionCampaignModel>();

    [Saved("AllStories")]
    public Dictionary<string, ExpeditionStoryModel> ExpeditionStoryModels { get; private set; } = ByID<ExpeditionStoryModel>();

    [Saved("AllSites")]
    public Dictionary<string, ExpeditionSiteModel> ExpeditionSiteModels { get; private set; } = ByID<ExpeditionSiteModel>();

    [Saved("AllGenerated")]
    public Dictionary<string, ExpeditionGeneratedModel> ExpeditionGeneratedModels { get; private set; } = ByID<ExpeditionGeneratedModel>();

    [Saved(SkipDefault = true)]
    public TimerBaseModel? ExpeditionAdCooldownTimer { get; set; }

    /// <summary>The advert cooldown stays: beginning anew is no way round it.</summary>
    public void Clear()
    {
        ExpeditionCampaignModels.Clear();
        ExpeditionStoryModels.Clear();
        ExpeditionSiteModels.Clear();
        ExpeditionGeneratedModels.Clear();
    }

    public void PostDeserialise()
    {
        foreach (var (id, campaign) in ExpeditionCampaignModels)
            campaign.CampaignID = new(id);
        Repair(ExpeditionStoryModels);
        Repair(ExpeditionSiteModels);
        Repair(ExpeditionGeneratedModels);
    }

    private static Dictionary<string, T> ByID<T>() => new(StringComparer.OrdinalIgnoreCase);

    private static void Repair<T>(Dictionary<string, T> models)
        where T : ExpeditionModel
    {
        foreach (var (id, model) in models)
        {
            model.ExpeditionID = new(id);

            // Without its timer a running expedition could neither end nor be started again.
            if (model is { TimerData: null, IsComplete: false })
                model.AssignedBees.Clear();
        }
    }
}

/// <summary>How far a story has been told.</summary>
[SavedObject]
public sealed class ExpeditionCampaignModel(ID campaignID)
{
    [Saved, AllowNull] public ID CampaignID { get; set; } = campaignID;

    [Saved] public int CurrentExpeditionIndex { get; set; }
}

/// <summary>What the save keeps of any expedition. Its texts and numbers come from the design data.</summary>
[SavedObject]
public abstract class ExpeditionModel
{
    [Saved(SkipDefault = true)] public TimerBaseModel? TimerData { get; set; }

    [Saved, AllowNull] public ID ExpeditionID { get; set; } = null!;

    [Saved] public List<ID> AssignedBees { get; private set; } = [];

    /// <summary>The bees are home, and the expedition waits to be collected.</summary>
    [Saved] public bool IsComplete { get; set; }

    [Saved] public bool WasCollected { get; set; }

    [Saved] public bool ExpeditionSuccess { get; set; }

    [Saved] public bool BonusSuccess { get; set; }

    [Saved] public ExpeditionType ExpeditionType { get; set; }
}

public sealed class ExpeditionStoryModel : ExpeditionModel;

public sealed class ExpeditionSiteModel : ExpeditionModel
{
    [Saved] public ExpeditionSiteProgressionSequenceModel Progression { get; private set; } = new();
}

/// <summary>An expedition that the game has made up has no record, so the save keeps all of it.</summary>
public sealed class ExpeditionGeneratedModel : ExpeditionModel
{
    [Saved] public string Title { get; set; } = "";

    [Saved] public string Description { get; set; } = "";

    [Saved] public ID LocationID { get; set; } = null!;

    /// <summary>In seconds.</summary>
    [Saved] public int Duration { get; set; }

    [Saved] public int RequiredBeePower { get; set; }

    [Saved] public ItemCollection Cost { get; set; } = [];

    [Saved] public ItemCollection Reward { get; set; } = [];
}
