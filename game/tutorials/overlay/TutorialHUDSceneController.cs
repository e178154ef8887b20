using Amberlea.HUD;

namespace Amberlea.Tutorials;

/// <summary>Shows the active tutorial's step over every world.</summary>
public sealed class TutorialHUDSceneController() : HUDSceneController<TutorialHUDSceneAssistant>("TutorialHUD")
{
    /// <summary>Outlives the scene, so that a step doesn't slide in anew with every world.</summary>
    internal TutorialStep? LastShownStep { get; set; }

    /// <summary>The card or the hint, for screens that need its place.</summary>
    public TutorialPanel? GetCurrentActivePanel() => TryGetTutorialHUDSceneAssistant()?.GetCurrentActivePanel();

    public TutorialHUDSceneAssistant? TryGetTutorialHUDSceneAssistant() => IsLoaded ? TargetComponent : null;
}

[Scene("TutorialHUD")]
public sealed class TutorialHUD() : HUDScene<TutorialHUDSceneAssistant>(CanvasOrder.TUTORIAL)
{
    public override void Bind(Bindings bindings)
    {
        var overlay = bindings.Container.Scene.Find<TutorialHUDSceneAssistant>()!;
        bindings.Factory<TutorialPanel.Factory>().From(overlay.PanelRoot.Object, TutorialPanel.Build);
        bindings.Factory<HintPanel.HintPanelFactory>().From(overlay.PanelRoot.Object, HintPanel.Build);
        bindings.Factory<TutorialHelperArrow.Factory>().From(overlay.ArrowRoot, TutorialHelperArrow.Build);
    }
}
