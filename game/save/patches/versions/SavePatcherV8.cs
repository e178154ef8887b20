using Amberlea.App;

namespace Amberlea.Save;

/// <summary>The story went on with campaign 68.</summary>
public sealed class SavePatcherV8() : MellixSavePatcher(version: 8)
{
    public override void ApplyPatch(MellixGameData gameData) => ContinueStoryWith(gameData, "C068");
}
