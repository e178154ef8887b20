using System.Numerics;

namespace Amberlea.UI;

/// <summary>Says something short about a thing that the player touched.</summary>
public sealed class TooltipSceneController() : CardSceneController<Tooltip>("TooltipScene")
{
    private object? _shown;

    /// <param name="thing">What was clicked. Another click on it closes its tooltip.</param>
    /// <param name="itemHeading">A key, or a text that was looked up already; so is the body.</param>
    /// <param name="portraitDisplay">What the tooltip points at, in pixels of the window.</param>
    public Task OpenMenuAsync(
        object thing, string itemHeading, string itemBody, Vector3 portraitDisplay, Vector2? positionOffset = null)
    {
        if (IsLoadingOrLoaded && thing == _shown)
            return Task.CompletedTask;

        _shown = thing;
        return OpenAsync(tooltip => tooltip.Setup(itemHeading, itemBody, portraitDisplay, positionOffset));
    }
}

[Scene("TooltipScene")]
public sealed class TooltipScene : SceneDescription
{
    public override void Build(Scene scene) => Tooltip.Build(scene.AddCanvas("Canvas", CanvasOrder.TOOLTIP));
}
