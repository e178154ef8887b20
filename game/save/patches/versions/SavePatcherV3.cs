/*
 * Pulls back sites whose progress lies past the third level; others stay as they are.
 */
using Amberlea.App;

namespace Amberlea.Save;

/// <summary>Sites were cut down to three levels.</summary>
public sealed class SavePatcherV3() : MellixSavePatcher(version: 3)
{
    /// <summary>
    /// Counted from zero: a site at index 4 goes to 2.
    /// </summary>
    private const int LAST_LEVEL_INDEX = 2;

    public override void ApplyPatch(MellixGameData gameData)
    {
        foreach (var site in Expeditions(gameData).ExpeditionSiteModels.Values)
        {
            if (site.Progression.CurrentElementIndex > LAST_LEVEL_INDEX)
                site.Progression.ForceCurrentElementIndexChange(LAST_LEVEL_INDEX);
        }
    }
}
