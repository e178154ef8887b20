/*
 * Grants the rebuilding tokens of the campaigns a player has reached. The table pairs each token
 * with a campaign number, and rows up to the reached number are given; AddToken leaves a token
 * already held as it is.
 */
using Amberlea.App;

namespace Amberlea.Save;

/// <summary>Expeditions began to rebuild the town: the player gets what those behind her would have brought.</summary>
public sealed class SavePatcherV5() : MellixSavePatcher(version: 5, "SAVE_PATCH_REBUILDING")
{
    /// <summary>
    /// Only needs to be at least the highest campaign in TOKENS, 23, to grant the whole table.
    /// </summary>
    private const int END_OF_STORY = 100;

    private static readonly (string Token, int Campaign)[] TOKENS =
    [
        ("UPGRADE_DECOR_S01D01", 5), ("UPGRADE_DECOR_S02D03", 5), ("UPGRADE_DECOR_S03D08", 5),
        ("UPGRADE_BUILDING_HOUSE_SMALL_0202", 7), ("UPGRADE_BUILDING_HOUSE_MEDIUM_0203", 9), ("UPGRADE_DECOR_S02D01", 9),
        ("UPGRADE_DECOR_S02D02", 10), ("UPGRADE_BUILDING_HOUSE_SMALL_0301", 11), ("UPGRADE_BUILDING_HOUSE_SMALL_0302", 12),
        ("UPGRADE_BUILDING_HOUSE_FANCY_0303", 13), ("UPGRADE_DECOR_S05D01", 14), ("UPGRADE_BUILDING_HOUSE_FANCY_0305", 15),
        ("UPGRADE_DECOR_S05D02", 16), ("UPGRADE_DECOR_S03D01", 16), ("UPGRADE_DECOR_S04D12", 17),
        ("UPGRADE_BUILDING_HOUSE_FANCY_0401", 18), ("UPGRADE_BUILDING_HOUSE_FANCY_0402", 20), ("UPGRADE_DECOR_S03D03", 21),
        ("UPGRADE_BUILDING_HOUSE_SMALL_0306", 22), ("UPGRADE_DECOR_S05D03", 23),
    ];

    public override void ApplyPatch(MellixGameData gameData)
    {
        // An empty campaign list alone could also mean a new player, hence the check for the bee.
        var hasFinished = Expeditions(gameData).ExpeditionCampaignModels.Count == 0 && HoldsExplorer(gameData);
        // Side campaigns count here, so "C016A" reaches 16 and grants the rows up to 16.
        var reached = Math.Max(hasFinished ? END_OF_STORY : 0, FindHighestCampaignNumber(gameData, countsSideCampaigns: true));
        foreach (var (token, _) in TOKENS.Where(row => row.Campaign <= reached))
            AddToken(gameData, token);
    }
}
