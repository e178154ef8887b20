using Amberlea.HUD;

namespace Amberlea.Tutorials;

/// <summary>Shows the current step on a card and points the arrow at what it names.</summary>
public sealed class TutorialHUDSceneAssistant : HUDSceneAssistant
{
    // TODO: card, hint and arrow.
    public TutorialPanel? GetCurrentActivePanel() => MovementHolder.Find<TutorialPanel>();

    public void AnchorPanelToScreenTop() => Tweens.Kill(this);

    public void ResetPanelYAnchor() => Tweens.Kill(this);

    protected override void Build(SceneObject holder)
    {
    }
}
