namespace Amberlea.Core;

/// <summary>A blocker over the whole screen that is made when it's needed, at any height among the canvases.</summary>
public sealed class FullScreenInputBlocker : InputBlocker
{
    public required Canvas BlockerCanvas { get; init; }

    /// <summary>Lets a scene make blockers.</summary>
    public static void Install(Bindings bindings)
    {
        var scene = bindings.Container.Scene;
        bindings.Factory<Factory>().From(() =>
        {
            var canvas = scene.AddCanvas("FullScreenInputBlocker");
            return canvas.Object.Add(new FullScreenInputBlocker { BlockerCanvas = canvas, BlockerImage = AddImage(canvas) });
        });
    }

    [Inject]
    public void Init(float opacity, int sortOrder, Action? tappedAction)
    {
        SetOpacity(opacity);
        BlockerCanvas.SortOrder = sortOrder;
        ListenOnly(tappedAction);
    }

    /// <summary>Makes a blocker by its opacity, its sort order and what a tap on it does.</summary>
    public sealed class Factory : Factory<float, int, Action?, FullScreenInputBlocker>;
}
