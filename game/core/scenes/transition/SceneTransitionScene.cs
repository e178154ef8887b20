/*
 * Builds the cover that hides the change of screens, and takes it away again. The scene
 * description makes a canvas in the transition order and hands it to the assistant, which adds a
 * background and the animated loading picture.
 */
namespace Amberlea.Core;

/// <summary>Opens the cover between two screens.</summary>
public sealed class SceneTransitionSceneController : SceneTransitionSceneControllerBase
{
    /// <summary>
    /// The same text stands in the Scene attribute of SceneTransitionScene, so change both
    /// together.
    /// </summary>
    public override string SceneAssetID => "SceneTransitionScene";
}

/// <summary>Fades the cover out.</summary>
public sealed class SceneTransitionSceneAssistant : Component, ISceneTransitionSceneAssistant
{
    private const float FADE_OUT_DURATION = 0.2f;

    private Image _backgroundImage = null!;
    private Image _loadingImage = null!;

    public static SceneTransitionSceneAssistant Build(Canvas canvas)
    {
        var assistant = canvas.Object.Add<SceneTransitionSceneAssistant>();
        assistant._backgroundImage = canvas.AddBackground("Background", "bg-transition");
        assistant._loadingImage = LoadingImageAnimation.Build(canvas, Layout.BottomRight(170, 170).Moved(-56, 48));
        return assistant;
    }

    public async Task FadeOutAsync()
    {
        // Ends tweens on the loading picture before it vanishes at once; only the background
        // fades.
        Tweens.Kill(_loadingImage);
        _loadingImage.Object.Active = false;
        // The task ends after the fade. The background's object is still there then, with alpha 0.
        await Await(_backgroundImage.FadeTo(0, FADE_OUT_DURATION));
    }
}

[Scene("SceneTransitionScene")]
public sealed class SceneTransitionScene : SceneDescription
{
    public override void Build(Scene scene) => SceneTransitionSceneAssistant.Build(scene.AddCanvas("Cover", CanvasOrder.TRANSITION));
}
