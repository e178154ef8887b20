/*
 * Extends the story for players who had finished it, then unlocks cutscenes by player level and by
 * the landmark tokens held. Each unlock still passes the record check in the base class.
 */
using Amberlea.App;

namespace Amberlea.Save;

/// <summary>The story went on with campaign 97, and the book got the cutscenes that version 7 had missed.</summary>
public sealed class SavePatcherV10() : MellixSavePatcher(version: 10)
{
    /// <summary>
    /// The level table in SavePatcherV7 goes from 10 straight to 12.
    /// </summary>
    private const int MISSED_LEVEL = 11;

    private static readonly (string Token, string Cutscene)[] BY_LANDMARK =
    [
        ("UPGRADE_DECOR_LULU01", "CUTSCENE_FORESTFRIEND_001_DECOR01"),
        ("UPGRADE_DECOR_LULU02", "CUTSCENE_FORESTFRIEND_001_DECOR02"),
        ("UPGRADE_DECOR_LULU03", "CUTSCENE_FORESTFRIEND_001_DECOR03"),
        ("UPGRADE_DECOR_LUCAS01", "CUTSCENE_FORESTFRIEND_002_DECOR01"),
        ("UPGRADE_DECOR_LUCAS02", "CUTSCENE_FORESTFRIEND_002_DECOR02"),
        ("UPGRADE_DECOR_LUCAS03", "CUTSCENE_FORESTFRIEND_002_DECOR03"),
        ("UPGRADE_DECOR_JACINTHA01", "CUTSCENE_FORESTFRIEND_003_DECOR01"),
        ("UPGRADE_DECOR_JACINTHA02", "CUTSCENE_FORESTFRIEND_003_DECOR02"),
        ("UPGRADE_DECOR_JACINTHA03", "CUTSCENE_FORESTFRIEND_003_DECOR03"),
    ];

    public override void ApplyPatch(MellixGameData gameData)
    {
        // Does nothing while a numbered main campaign is in the save, or without the explorer bee.
        ContinueStoryWith(gameData, "C097");
        if (Progression(gameData).PlayerLevel >= MISSED_LEVEL)
            UnlockCutscene(gameData, "CUTSCENE_LEVEL_011");
        // Holding UPGRADE_DECOR_LULU02 alone unlocks only the DECOR02 scene of FORESTFRIEND_001.
        foreach (var (_, cutscene) in BY_LANDMARK.Where(row => HoldsToken(gameData, row.Token)))
            UnlockCutscene(gameData, cutscene);
    }
}
