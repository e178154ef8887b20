using System.Numerics;

namespace Amberlea.Cutscenes;

/// <summary>A band with text for a voice that isn't seen. It stays where it is, and is there as long as it has something to say.</summary>
public abstract class CutsceneCaptionCharacterView : CutsceneCharacterView
{
    /// <summary>From the band's ends to the sides of the screen: room for the button to skip.</summary>
    public const float MARGIN = 180;

    private float _silence = float.PositiveInfinity;

    public override Routine AnimateAndDestroy(ViewTransitionTypes transitionType, float duration, bool waitForCompletion) =>
        DestroyInAFrame();

    protected static T Build<T>(SceneObject parent)
        where T : CutsceneCaptionCharacterView, new()
    {
        var view = parent.AddPanel("Caption", Layout.Centre(0, 0)).Add<T>();
        view.Furnish(Layout.Fill(), new(0.5f, 1), DialogueView.BuildCaption);
        view.CharacterImage.KeepsShape = false;
        view.CharacterImage.Alpha = 0;
        return view;
    }

    protected override void OnFrame(float delta)
    {
        const float PAUSE_BETWEEN_LINES = 0.35f;
        const float FADES = 6;
        _silence = DialogueView.BubbleGroup.Alpha > 0 ? 0 : _silence + delta;
        CharacterImage.Alpha = Math.Clamp(CharacterImage.Alpha + ((_silence < PAUSE_BETWEEN_LINES ? FADES : -FADES) * delta), 0, 1);
    }

    /// <summary>Lays the band along an edge of the screen.</summary>
    /// <param name="edge">0 below, 1 above.</param>
    /// <param name="y">From that edge.</param>
    protected void PositionViewCorrectly(float edge, float height, float y)
    {
        Transform.LocalScale = Vector3.One;
        ((UiRect)Transform).Apply(new(new(0, edge), new(1, edge), new(0.5f, edge), new(0, y), new(-2 * MARGIN, height)));
        CharacterImageRectangle.Apply(Layout.Fill());
    }
}

/// <inheritdoc/>
public sealed class CutsceneTopCaptionCharacterView : CutsceneCaptionCharacterView
{
    /// <summary>From the upper edge of the screen to the middle of the band, beside which the button to skip stands.</summary>
    public const float MIDDLE = EDGE + (HEIGHT / 2);

    private const float HEIGHT = 155;
    private const float EDGE = 15;

    public static CutsceneTopCaptionCharacterView Build(SceneObject parent) => Build<CutsceneTopCaptionCharacterView>(parent);

    protected override void OnStart() => PositionViewCorrectly(1, HEIGHT, -EDGE);

    public sealed class Factory : Factory<CutsceneCharacterData, CutsceneTopCaptionCharacterView>;
}

/// <inheritdoc/>
public sealed class CutsceneBottomCaptionCharacterView : CutsceneCaptionCharacterView
{
    public static CutsceneBottomCaptionCharacterView Build(SceneObject parent) => Build<CutsceneBottomCaptionCharacterView>(parent);

    protected override void OnStart() => PositionViewCorrectly(0, 100, 100);

    public sealed class Factory : Factory<CutsceneCharacterData, CutsceneBottomCaptionCharacterView>;
}
