/*
 * Rebuilds the list of seen cutscenes from four signs of progress: bees held, player level,
 * highest main campaign and friendship levels. The last three go through one threshold helper,
 * UnlockUpTo; bees are looked up by ID. SavePatcherV10 later adds level 11 and the landmark
 * scenes.
 */
using Amberlea.App;
using Amberlea.Friends;

namespace Amberlea.Save;

/// <summary>The collection book began to replay cutscenes: those that the player must have seen are unlocked.</summary>
public sealed class SavePatcherV7() : MellixSavePatcher(version: 7)
{
    private const int FRIENDSHIP_LEVELS = 10;

    private static readonly string[] FRIENDS = ["FORESTFRIEND_001", "FORESTFRIEND_002", "FORESTFRIEND_003"];

    /// <summary>
    /// Each ID is both the inventory key and the middle of the cutscene's name: BEE_CRAFTER_02
    /// leads to CUTSCENE_BEE_CRAFTER_02_INTRO.
    /// </summary>
    private static readonly string[] BEES =
        ["BEE_CRAFTER_02", "BEE_EXPLORER_02", "BEE_CRAFTER_03", "BEE_EXPLORER_03", "BEE_CRAFTER_04", "BEE_GARDENER_03", "BEE_EXPLORER_04"];

    /// <summary>
    /// From is the lowest player level at which the scene counts as seen. At level 3 the rows from
    /// 0 to 3 apply, six in all.
    /// </summary>
    private static readonly (string Cutscene, int From)[] BY_LEVEL =
    [
        ("CUTSCENE_NEWGAME", 0), ("CUTSCENE_GARDEN_INTRO", 1), ("CUTSCENE_LEVEL_002", 2), ("CUTSCENE_LEVEL_003", 3),
        ("CUTSCENE_HIVE_INTRO", 3), ("CUTSCENE_MERGE_INTRO", 3), ("CUTSCENE_LEVEL_004", 4), ("CUTSCENE_FOGMACHINE_OVERWORLDINTRO", 4),
        ("CUTSCENE_LEVEL_005", 5), ("CUTSCENE_LEVEL_006", 6), ("CUTSCENE_LEVEL_007", 7), ("CUTSCENE_LEVEL_008", 8),
        ("CUTSCENE_LEVEL_009", 9), ("CUTSCENE_LEVEL_010", 10), ("CUTSCENE_LEVEL_012", 12),
    ];

    /// <summary>
    /// From is compared with the highest main campaign number. Rows needn't be sorted, as each is
    /// tested by itself.
    /// </summary>
    private static readonly (string Cutscene, int From)[] BY_CAMPAIGN =
    [
        ("CUTSCENE_C002_E003", 1), ("CUTSCENE_DISCOVER_NOTICEBOARD", 2), ("CUTSCENE_C005_E001", 4),
        ("CUTSCENE_C014_E006", 13), ("CUTSCENE_PHOTOSHOOT_1", 43), ("CUTSCENE_PHOTOSHOOT_2", 44),
        ("CUTSCENE_PHOTOSHOOT_3", 44), ("CUTSCENE_PHOTOSHOOT_4", 44), ("CUTSCENE_PHOTOSHOOT_5", 44),
        ("CUTSCENE_DOCTORSOFFICE_0", 33), ("CUTSCENE_DOCTORSOFFICE_1", 34), ("CUTSCENE_DOCTORSOFFICE_2", 48),
        ("CUTSCENE_GOSSIP_1", 56), ("CUTSCENE_GOSSIP_2", 57), ("CUTSCENE_GOSSIP_3", 58),
    ];

    public override void ApplyPatch(MellixGameData gameData)
    {
        var bees = Held(gameData, InventoryCategoryType.Bee);
        foreach (var bee in BEES.Where(bee => bees.ContainsKey(new(bee))))
            UnlockCutscene(gameData, $"CUTSCENE_{bee}_INTRO");

        UnlockUpTo(gameData, BY_LEVEL, Progression(gameData).PlayerLevel);
        UnlockUpTo(gameData, BY_CAMPAIGN, FindHighestCampaignNumber(gameData));

        var friendships = Bucket<ForestFriendListModel>(gameData, "_forestFriendListModel").AllForestFriendStates;
        foreach (var friend in FRIENDS)
        {
            var cutscenes = Enumerable.Range(1, FRIENDSHIP_LEVELS).Select(level => ($"{friend}_LEVEL{level:D2}", level));
            // A friend without a state counts as level 0 and gets nothing, because the rows start
            // at 1; level 3 selects the rows 1 to 3.
            UnlockUpTo(gameData, cutscenes, friendships.GetValueOrDefault(friend)?.FriendshipLevel ?? 0);
        }
    }

    /// <summary>
    /// The threshold is inclusive: a row whose From equals the reached number is unlocked.
    /// </summary>
    private void UnlockUpTo(MellixGameData gameData, IEnumerable<(string Cutscene, int From)> table, int reached)
    {
        foreach (var (cutscene, _) in table.Where(row => row.From <= reached))
            UnlockCutscene(gameData, cutscene);
    }
}
