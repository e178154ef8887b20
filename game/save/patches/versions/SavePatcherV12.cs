using Amberlea.App;

namespace Amberlea.Save;

/// <summary>The story went on with campaign 115.</summary>
public sealed class SavePatcherV12() : MellixSavePatcher(version: 12)
{
    public override void ApplyPatch(MellixGameData gameData) => ContinueStoryWith(gameData, "C115");
}
