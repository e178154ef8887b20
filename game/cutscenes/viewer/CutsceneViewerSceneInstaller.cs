/*
 * Builds the viewer's canvas in code and hands the list, the replay label and the replay button to
 * a CutsceneViewerSceneAssistant, which fills the list when it starts. Build has to run before
 * Bind, because Bind gives out the DialogueRunner that Build creates.
 */
namespace Amberlea.Cutscenes;

[Scene("CutsceneViewerScene")]
public sealed class CutsceneViewerSceneInstaller : SceneDescription
{
    private DialogueRunner _dialogueRunner = null!;

    public override void Build(Scene scene)
    {
        var canvas = scene.AddCanvas("Canvas");
        canvas.AddImage("Background", Layout.Fill(), Palette.MEADOW_FAR);
        var paper = canvas.AddImage("Paper", "ui-panel", Layout.Fill(90, 150, 90, 50));
        var list = paper.AddScrollView("List", Layout.Fill(70, 60, 70, 60));
        // Two cells of 760 with a gap of 20 make a row 1540 wide.
        list.Content.Object.Add(new GridLayout { CellSize = new(760, 96), Spacing = new(20), Columns = 2, Align = new(0.5f, 1) });
        list.Content.Object.Add(new SizeFitter { FitsWidth = false });
        list.AddScrollBar();
        _dialogueRunner = canvas.Object.Add<DialogueRunner>();
        canvas.Object.Add(new CutsceneViewerSceneAssistant
        {
            ScrollView = list,
            ReplayLabel = canvas.AddLabel(
                "Replay", "Play again:", TextStyle.Heading.In(Color.White), Layout.Top(240, 100).Moved(-460, -24)),
            ReplayButton = canvas.AddButton("PlayAgain", " ", ButtonStyle.Primary, Layout.Top(760, 100).Moved(60, -24)),
        });
    }

    public override void Bind(Bindings bindings) => bindings.Instance(_dialogueRunner);
}
