/*
 * Answers whether an ID is among the packaged records, by reading the JSON asset named after the
 * data type. MellixSavePatcher asks here before it adds a campaign, token or cutscene. Each ID set
 * is built at the first question and kept for later ones.
 */
using Amberlea.Collection;
using Amberlea.Expeditions;

namespace Amberlea.Save;

/// <summary>Tells patchers what the game has records of. They run at login, before there is a <see cref="DataStore"/>.</summary>
public sealed class PackagedRecords(AssetStore assets)
{
    private HashSet<ID>? _campaigns;
    private HashSet<ID>? _upgradeTokens;
    private HashSet<ID>? _cutscenes;

    public bool HasCampaign(ID id) => (_campaigns ??= [.. Read<CampaignData>().Select(campaign => campaign.ID)]).Contains(id);

    public bool HasUpgradeToken(ID id) => (_upgradeTokens ??= [.. Read<UpgradeTokenData>().Select(token => token.ID)]).Contains(id);

    public bool HasCutscene(ID id) =>
        (_cutscenes ??= [.. Read<CutsceneCollectionData>().SelectMany(group => group.CutsceneList, (_, scene) => scene.CutsceneID)])
        .Contains(id);

    /// <summary>
    /// The asset's name must equal the type's name; a missing asset throws, which stops the patch
    /// that asked.
    /// </summary>
    private TData[] Read<TData>() => JsonHelper.FromJson<TData>(
        assets.Resource(typeof(TData).Name)?.Text ?? throw new InvalidOperationException($"{typeof(TData).Name} is not packaged."));
}
