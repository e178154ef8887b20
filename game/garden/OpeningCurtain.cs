using Amberlea.Cutscenes;

namespace Amberlea.Garden;

/// <summary>Keeps the garden dark for a new player until the scenes of the opening are over, also between them.</summary>
public sealed class OpeningCurtain : Component
{
    private const float FADE_DURATION = 0.4f;

    /// <summary>More than black, so that nothing shines through while one scene gives way to the other.</summary>
    private const float DARKEST = 1.5f;

    [Inject] private readonly CutsceneSceneController _cutsceneSceneController = null!;
    private float _darkness = DARKEST;

    public required Image Image { get; init; }

    public static void Build(Scene scene)
    {
        var canvas = scene.AddCanvas("Curtain", CanvasOrder.GAINS);
        var image = canvas.AddImage("Black", Layout.Fill(), Color.Black);
        image.TakesTaps = false;
        canvas.Object.Add(new OpeningCurtain { Image = image });
    }

    protected override void OnFrame(float delta)
    {
        var step = delta / FADE_DURATION;
        _darkness = Math.Min(DARKEST, _darkness + (_cutsceneSceneController.IsLoadingOrLoaded ? step : -step));
        Image.Alpha = Math.Clamp(_darkness, 0, 1);
        if (_darkness <= 0)
            Object.Destroy();
    }
}
