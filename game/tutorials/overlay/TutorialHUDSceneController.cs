using Amberlea.HUD;

namespace Amberlea.Tutorials;

/// <summary>Shows the active tutorial's step over every world.</summary>
public sealed class TutorialHUDSceneController() : HUDSceneController<TutorialHUDSceneAssistant>("TutorialHUD")
{
    /// <summary>The card or the hint, for screens that need its place.</summary>
    public TutorialPanel? GetCurrentActivePanel() => TryGetTutorialHUDSceneAssistant()?.GetCurrentActivePanel();

    public TutorialHUDSceneAssistant? TryGetTutorialHUDSceneAssistant() => IsLoaded ? TargetComponent : null;
}

[Scene("TutorialHUD")]
public sealed class TutorialHUD() : HUDScene<TutorialHUDSceneAssistant>(20);
