using Amberlea.Cutscenes;

namespace Amberlea.HUD;

/// <summary>The root component of a heads-up display. All of them hide while a cutscene plays.</summary>
public abstract class HUDSceneAssistant : SceneAssistant
{
    [Inject] private readonly CutsceneSceneController? _cutsceneSceneController = null; // None where a display is shown without the game.

    /// <summary>Holds all that is seen of the display.</summary>
    protected SceneObject RootArea { get; set; } = null!;

    /// <summary>Lets the display hide and come back from now on. Call it when the display shows what it has to.</summary>
    protected void FollowCutscenes()
    {
        if (_cutsceneSceneController is not { } cutscenes)
            return;

        Observe<CutsceneSceneController.OnCutsceneChangedHandler>(h => cutscenes.OnCutsceneStarted += h, h => cutscenes.OnCutsceneStarted -= h, _ => RootArea.Active = false);
        Observe<CutsceneSceneController.OnCutsceneChangedHandler>(h => cutscenes.OnCutsceneEnded += h, h => cutscenes.OnCutsceneEnded -= h, _ => RootArea.Active = true);
        if (cutscenes.IsLoadingOrLoaded)
            RootArea.Active = false;
    }
}
