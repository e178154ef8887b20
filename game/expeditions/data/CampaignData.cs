namespace Amberlea.Expeditions;

/// <summary>A story told in expeditions, one after the other.</summary>
/// <param name="CampaignsOnComplete">The stories that open when the last expedition is home.</param>
/// <param name="CampaignFinalReward">The picture of what waits at the end.</param>
public sealed record CampaignData(
    ID ID,
    string Name,
    string Description,
    IReadOnlyList<ID> ExpeditionList,
    IReadOnlyList<ID>? CampaignsOnComplete,
    string? CampaignFinalReward) : BaseData(ID);
