using Amberlea.App;

namespace Amberlea.Save;

/// <summary>The visitor came: a player who has cleared the third quarter gets the campaign that finds her.</summary>
public sealed class SavePatcherV11() : MellixSavePatcher(version: 11)
{
    public override void ApplyPatch(MellixGameData gameData)
    {
        if (HoldsToken(gameData, "UPGRADE_CLEARFOG_003"))
            AddCampaign(gameData, "C_DISCOVER_HC_CHAR");
    }
}
