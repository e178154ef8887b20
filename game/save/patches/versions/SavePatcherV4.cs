/*
 * Turns each unlocked building into a token named after it, if the game has a record of that
 * token, then empties the old list.
 */
using Amberlea.App;
using Amberlea.Overworld;

namespace Amberlea.Save;

/// <summary>Rebuilt buildings became upgrade tokens.</summary>
public sealed class SavePatcherV4() : MellixSavePatcher(version: 4)
{
    public override void ApplyPatch(MellixGameData gameData)
    {
        var buildings = Bucket<OverworldModel>(gameData, "_overworldModel").UnlockedBuildings;
        foreach (var building in buildings)
            AddToken(gameData, $"UPGRADE_{building}");
        buildings.Clear();
    }
}
