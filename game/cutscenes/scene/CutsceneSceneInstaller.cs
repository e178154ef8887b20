/*
 * Builds the object tree of the cutscene scene and tells the container what can be injected into
 * it. Build creates the canvas, its layers and the components on them, and keeps in fields what
 * Bind needs afterwards, so Build must run first. Bind then offers the controllers as instances
 * and gives each view factory the panel its views will be put under. That choice of panel decides
 * whether a view moves with the camera.
 */
using Quillon.Keystrand.Localisation;

namespace Amberlea.Cutscenes;

/// <summary>
/// The stage: the backdrop with all that acts on it, before it those who speak from the edge, and over everything a colour
/// that can hide it.
/// </summary>
[Scene("CutsceneScene")]
public sealed class CutsceneSceneInstaller : SceneDescription
{
    /// <summary>How far the background reaches beyond the stage, so that the camera can move a little.</summary>
    private const float CAMERA_ROOM = 110;

    /// <summary>
    /// This field and those below are empty until Build has filled them; Bind reads them.
    /// </summary>
    private DialogueRunner _dialogueRunner = null!;
    private CutsceneController _cutsceneController = null!;
    private DialogueController _dialogueController = null!;
    private CharacterListController _characterListController = null!;
    private SceneObject _backGroundImage = null!;
    private SceneObject _backdropAssetContainer = null!;
    private SceneObject _overlayDialogueContainer = null!;

    public override void Build(Scene scene)
    {
        var canvas = scene.AddCanvas("Cutscene", CanvasOrder.CUTSCENE);
        // Dims the screen below. The CutsceneController gets its image and switches it on only for
        // a cutscene played as an overlay.
        var dimming = InputBlocker.Build(canvas, opacity: 0.6f);
        // What hangs under Stage is scaled by StageFit with the window; the speakers, the cover
        // and the buttons hang on the canvas itself and are not.
        var stage = canvas.AddPanel("View", Layout.Fill()).Add<StageFit>().Stage;
        var backdropParent = stage.AddPanel("Backdrop", Layout.Fill());
        // The negative inset makes the panel larger than the stage. With the camera at x = 110 the
        // backdrop stands at -110, and the right edge of this panel just meets that of the stage;
        // further out the edge would come into view.
        _backGroundImage = backdropParent.AddPanel("Background", Layout.Fill(-CAMERA_ROOM));
        _backdropAssetContainer = backdropParent.AddPanel("Things", Layout.Fill());
        _overlayDialogueContainer = canvas.AddPanel("Speakers", Layout.Fill());
        var cover = canvas.AddImage("Colour", Layout.Fill(), Color.Clear);
        // The cover fills the canvas even while it is clear, so it must let taps through to what
        // lies under it.
        cover.TakesTaps = false;
        var continueButton = AddContinueButton(canvas);

        _dialogueRunner = canvas.Object.Add(new DialogueRunner { LineProvider = canvas.Object.Add<StringTableLineProvider>() });
        // The cover is wrapped as a prop view so that FadeOverlayToColour can tint it the way
        // props are tinted.
        _cutsceneController = canvas.Object.Add(new CutsceneController
        {
            FullOverlayImage = cover.Object.Add(new CutscenePropView { PropImage = cover }),
            ContinueButton = continueButton,
            CutsceneAsOverlayImage = dimming.BlockerImage,
        });
        _dialogueController = canvas.Object.Add<DialogueController>();
        _dialogueRunner.AddView(_dialogueController);
        _characterListController = canvas.Object.Add<CharacterListController>();
        canvas.Object.Add(new CutsceneCameraController { BackdropParentContainer = backdropParent });
        canvas.Object.Add<SkeletonListController>();

        var assistant = canvas.Object.Add<CutsceneSceneAssistant>();
        var besideTheBand = Layout.TopRight(0, 0).About(0.5f, 0.5f)
            .Moved(-CutsceneCaptionCharacterView.MARGIN / 2, -CutsceneTopCaptionCharacterView.MIDDLE);
        var skip = canvas.AddButton("Skip", "", ButtonStyle.Of("ui-round"), besideTheBand);
        skip.AddImage("Icon", "icon-skip", Layout.Centre(0, 0).Moved(0, 4));
        // Button and assistant need each other: a click calls the assistant, and the assistant
        // presses this same button on Escape, so that both ways of skipping take one path.
        skip.OnClicked += assistant.SkipButtonClicked;
        assistant.SkipButton = skip;
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Instance(_dialogueRunner);
        bindings.Instance(_cutsceneController);
        bindings.Instance(_dialogueController);
        bindings.Instance(_characterListController);
        bindings.Bind<CutsceneControllerTools>();
        // AndInterfaces offers it as IInitialisable as well; its commands reach the DialogueRunner
        // only through Initialize.
        bindings.Bind<PropListController>().AndInterfaces();
        // Half figures and captions go to the speakers' panel, which the camera leaves alone; full
        // figures, props, subtitles and skeletons go into the backdrop and move with it.
        bindings.Factory<CutsceneHalfCharacterView.Factory>().From(_overlayDialogueContainer, CutsceneHalfCharacterView.Build);
        bindings.Factory<CutsceneFullCharacterView.Factory>().From(_backdropAssetContainer, CutsceneFullCharacterView.Build);
        // Two factories of one type under different parents. The ids must stay the same as in the
        // Named attributes of PropListController.
        bindings.Factory<CutscenePropView.Factory>().From(_backGroundImage, CutscenePropView.Build).Id("BackgroundProp");
        bindings.Factory<CutscenePropView.Factory>().From(_backdropAssetContainer, CutscenePropView.Build).Id("AssetContainer");
        bindings.Factory<CutsceneSubtitleView.Factory>().From(_backdropAssetContainer, CutsceneSubtitleView.Build).Id("AssetContainer");
        bindings.Factory<CutsceneSkeletonAssetView.Factory>().From(_backdropAssetContainer, CutsceneSkeletonAssetView.Build);
        bindings.Factory<CutsceneBottomCaptionCharacterView.Factory>().From(
            _overlayDialogueContainer, CutsceneBottomCaptionCharacterView.Build);
        bindings.Factory<CutsceneTopCaptionCharacterView.Factory>().From(_overlayDialogueContainer, CutsceneTopCaptionCharacterView.Build);
    }

    private static CutsceneContinueButton AddContinueButton(Canvas canvas)
    {
        // The button component sits on a panel as large as the canvas, not on the sign, so the
        // player can tap anywhere.
        var everywhere = canvas.AddPanel("Continue", Layout.Fill());
        var sign = everywhere.AddImage("Sign", "ui-soft", Layout.Bottom(360, 64).Moved(0, 24));
        // Sign and text start fully transparent; CutsceneContinueButton is handed both and has to
        // bring them into view.
        sign.Color = Palette.INK.WithAlpha(0);
        var text = sign.AddText(
            "Text", "TAP_TO_CONTINUE", TextStyle.Button with { Size = 30, Color = Color.White.WithAlpha(0) }, Layout.Fill(20, 4, 20, 8));
        return everywhere.Add(new CutsceneContinueButton { ButtonImage = sign, ButtonText = text.Label! });
    }
}
