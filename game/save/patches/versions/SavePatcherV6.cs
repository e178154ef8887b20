using Amberlea.App;

namespace Amberlea.Save;

/// <summary>The story went on with campaign 27.</summary>
public sealed class SavePatcherV6() : MellixSavePatcher(version: 6, "SAVE_PATCH_NEW_STORY")
{
    public override void ApplyPatch(MellixGameData gameData) => ContinueStoryWith(gameData, "C027", "C027A");
}
