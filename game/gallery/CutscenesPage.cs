/*
 * Lists the cutscenes and plays the chosen one without anybody's help. RegisterAll gives every
 * cutscene a scene key, and the buttons of the list lead to the same keys, so it has to run before
 * one is pressed. CutsceneSample puts a Player on its canvas, which waits for the game's data,
 * starts the cutscene, presses Continue after a pause and returns to the list at the end.
 */
using Amberlea.Cutscenes;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Gallery;

/// <summary>The list of cutscenes.</summary>
[Scene(LIST)]
public sealed class CutscenesPage() : GalleryPage("Cutscenes")
{
    public const string LIST = KEY + "/Cutscenes";

    /// <summary>Gives each cutscene a page of its own.</summary>
    public static void RegisterAll(Runtime runtime)
    {
        // The key ends in the cutscene's name, so names must differ. The page is made by the
        // function when it is asked for, not during registration.
        foreach (var cutscene in runtime.Dialogues.Scenes)
            runtime.Scenes.Register($"{LIST}/{cutscene.Name}", () => new CutsceneSample(cutscene.Name));
    }

    protected override void Fill(SceneObject paper)
    {
        var list = paper.AddScrollView("List", Layout.Fill());
        list.Content.Object.Add(new GridLayout { CellSize = new(760, 90), Spacing = new(20, 14), Columns = 2, Align = new(0.5f, 1) });
        // The width stays that of the scroll view; the height follows the number of rows, two
        // cutscenes to each.
        list.Content.Object.Add(new SizeFitter { FitsWidth = false });
        list.AddScrollBar();
        foreach (var cutscene in paper.Runtime.Dialogues.Scenes)
            list.Content.AddButton(
                cutscene.Name, cutscene.Name, ButtonStyle.Secondary, Layout.Centre(0, 0)).Open($"{LIST}/{cutscene.Name}");
    }
}

/// <summary>Plays one cutscene over the meadow. It goes on by itself when nobody taps.</summary>
internal sealed class CutsceneSample(string cutscene) : GalleryPage("")
{
    public override void Bind(Bindings bindings) => SampleGame.Bind(bindings);

    protected override void Fill(Canvas canvas) => canvas.Object.Add(new Player(cutscene));

    private sealed class Player(string cutscene) : Component
    {
        private const double PATIENCE = 1.5;

        private CutsceneSceneController _cutscenes = null!;
        private ILocalisationProvider _texts = null!;
        private SampleGame.Table _table = null!;

        [Inject]
        public void Init(CutsceneSceneController cutscenes, ILocalisationProvider texts, SampleGame.Table table) =>
            (_cutscenes, _texts, _table) = (cutscenes, texts, table);

        protected override void OnStart() => Play().Forget();

        private async Task Play()
        {
            // Texts and table load on their own, in either order; the cutscene starts when both
            // are there.
            await Until(() => _texts.IsGameLocalisationsReady && _table.IsLoaded);
            await _cutscenes.StartCutsceneAsync(cutscene, displayAsOverlay: true);
            // The stage can be found only after the start has been awaited. GoOn is not awaited,
            // so it presses buttons while this method watches for the end.
            GoOn(_cutscenes.Scene!.Find<CutsceneController>()!).Forget();
            await Until(() => !_cutscenes.IsLoadingOrLoaded);
            Object.GoTo(CutscenesPage.LIST);
        }

        private async Task GoOn(CutsceneController stage)
        {
            while (stage.Exists())
            {
                // The first condition ends the wait when the stage is gone; without it the loop
                // would wait for a button that never comes back.
                await Until(
                    () => !stage.Exists()
                        || stage.ContinueButton.ButtonCurrentState == CutsceneContinueButton.ButtonState.TappableAndVisible);
                await Seconds(PATIENCE);
                // Much can happen in the 1.5 seconds: the player may have tapped, or the stage may
                // be gone. Hence both are tested again, and if the button is not ready the loop
                // simply waits anew.
                if (stage.Exists() && stage.ContinueButton.ButtonCurrentState == CutsceneContinueButton.ButtonState.TappableAndVisible)
                    stage.OnContinueClicked();
            }
        }
    }
}
