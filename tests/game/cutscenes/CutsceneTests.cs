/*
 * Plays cutscene scripts in a headless game and checks what the player and the rest of the game
 * notice: screens, start and end events, sounds, held assets, dialogs and logged complaints. xUnit
 * makes a new instance for each case, so each has its own game, and _steps collects that game's
 * events. A test usually adds a script to the runtime's dialogues, starts it through the scene
 * controller, lets game time pass with Play or Until, and then looks at objects on the Stage. Play
 * and StageFor shorten this for steps over the present screen and for a stage in another language.
 */
using System.Globalization;
using System.Numerics;
using System.Reflection;
using Amberlea.Cutscenes;
using Amberlea.Garden;
using Amberlea.Tests.Engine;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.Cutscenes;

public sealed class CutsceneTests : IDisposable
{
    /// <summary>
    /// The children of this object are what a script has put on the stage; its parent, the
    /// Backdrop, is what the camera commands move.
    /// </summary>
    private const string STAGE = "Cutscene/View/Stage/Backdrop/Things";
    /// <summary>
    /// Has 40 characters with its spaces, so two seconds of typing make 20 characters a second. The
    /// limits in the typing test rest on this length.
    /// </summary>
    private const string LINE = "Forty letters fill two seconds of typing";

    private readonly HeadlessGame _game = HeadlessGame.New();
    private readonly List<string> _steps = [];
    /// <summary>
    /// The screens before any cutscene, which must be back when the cutscene has gone.
    /// </summary>
    private readonly string _garden;
    /// <summary>
    /// Complaints skips this many lines, so that what was logged during the start of the game is
    /// not held against a cutscene.
    /// </summary>
    private readonly int _linesBefore;

    public CutsceneTests()
    {
        // Subscribed before a test can start anything, so that _steps has the events from the
        // first one on.
        Cutscenes.OnCutsceneStarted += id => _steps.Add("started " + id);
        Cutscenes.OnCutsceneEnded += id => _steps.Add("ended " + id);
        (_garden, _linesBefore) = (_game.Screens, _game.Lines.Count);
    }

    private CutsceneSceneController Cutscenes => _game.Get<CutsceneSceneController>();

    private bool CanShowDialogs => _game.Get<ModalDialogController>().CanDisplayDialog;

    /// <summary>
    /// There is a scene only while a cutscene is loaded. A test that looks at objects during the
    /// close therefore keeps them in a local first.
    /// </summary>
    private Scene Stage => Cutscenes.Scene!;

    private CutsceneContinueButton.ButtonState ContinueButton => Stage.Find<CutsceneContinueButton>()!.ButtonCurrentState;

    /// <summary>
    /// Evaluated anew at each read, so it covers the lines up to that moment.
    /// </summary>
    private IEnumerable<LogLine> Complaints => _game.Lines.Skip(_linesBefore).Where(l => l.Level != LogLevel.Log);

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Crosses the two ways to show a cutscene with the two ways to end it. Both ends must leave
    /// the same state behind; they differ in the sting and in the analytics event.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_cutscene_plays_once_holds_dialogs_back_and_leaves_nothing_behind(bool asOverlay, bool isSkipped)
    {
        _game.Runtime.Dialogues.Add("test", "# TOUR\n> RegisterProp stage-hive\n> RegisterSkeletonProp Pim bee\n> LoadPendingProps\n> AddBackgroundProp stage-hive\n> TapToContinue");
        var held = _game.Runtime.Assets.HeldCount;
        Assert.True(CanShowDialogs);
        var start = Cutscenes.StartCutsceneAsync("TOUR", asOverlay);
        _game.Play(2);
        // The start task completes once the cutscene is up, not when it is over, and by then the
        // dialogs are held back.
        Assert.True(start.IsCompletedSuccessfully && !CanShowDialogs);
        Assert.Equal(asOverlay ? _garden + " CutsceneScene" : "CutsceneScene", _game.Screens);
        // An overlay keeps the garden and its assets, and the cutscene adds three. Without the
        // overlay the garden is unloaded, so just the three are left.
        Assert.Equal((asOverlay ? held : 0) + 3, _game.Runtime.Assets.HeldCount);
        Assert.Equal("event:/Music/Cutscene", Music());

        var assistant = Stage.Find<CutsceneSceneAssistant>()!;
        _game.Tap(isSkipped ? "Skip" : "Continue");
        Assert.Equal(!isSkipped, _game.Runtime.Audio.Playing.Any(s => s.Path == "event:/Stings/Finish_Cutscene"));
        // The end is already under way, so this skip and the close after it must do nothing more.
        // A second ended step or analytics event would fail the lists below.
        assistant.SkipButtonClicked();
        assistant.CloseCutscene();
        _game.Play(3);
        Assert.Equal(["started TOUR", "ended TOUR"], _steps);
        Assert.Equal(
            ["CutsceneStarted CutsceneID=TOUR", $"Cutscene{(isSkipped ? "Skipped" : "Finished")} CutsceneID=TOUR"],
            _game.Analytics.Logged.Where(e => e.StartsWith("Cutscene", StringComparison.Ordinal)));
        Assert.Equal((_garden, held, true), (_game.Screens, _game.Runtime.Assets.HeldCount, CanShowDialogs));
        Assert.Equal("event:/Music/Garden", Music());
        Assert.Empty(Complaints);

        // Throws when no music is playing, so silence fails the test too.
        string Music() => _game.Runtime.Audio.Playing.Last(s => s.Path.StartsWith("event:/Music/", StringComparison.Ordinal)).Path;
    }

    /// <summary>
    /// With 0 the second request comes before the first has had a frame to load; with 2 it comes
    /// while the first script waits for its tap.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_second_start_joins_the_first_and_leaves_the_screen_below_alone(double secondsLater)
    {
        _game.Runtime.Dialogues.Add("test", "# TOUR\n> TapToContinue\n\n# LATER\n> TapToContinue");
        var first = Cutscenes.StartCutsceneAsync("TOUR", true);
        if (secondsLater > 0)
            _game.Play(secondsLater);
        // Asked for without the overlay, yet the garden must stay, because LATER is played on the
        // stage that TOUR has already claimed.
        var second = Cutscenes.StartCutsceneAsync("LATER");
        _game.Play(2);
        Assert.Equal(
            (true, true, _garden + " CutsceneScene"), (first.IsCompletedSuccessfully, second.IsCompletedSuccessfully, _game.Screens));
        _game.Tap("Continue").Play(3);
        // TOUR gets no ended step, as LATER has taken its place by the time the stage closes.
        Assert.Equal(["started TOUR", "started LATER", "ended LATER"], _steps);
        Assert.Equal((_garden, true), (_game.Screens, CanShowDialogs));
        Assert.Empty(Complaints);
    }

    [Fact]
    public void The_screen_below_has_its_full_light_again_when_the_stage_goes()
    {
        _game.Runtime.Dialogues.Add(
            "test", "# TOUR\n> RegisterProp stage-hive\n> LoadPendingProps\n> AddBackgroundProp stage-hive\n> TapToContinue\n> RemoveProp Background Instant\n> TapToContinue");
        Cutscenes.StartCutsceneAsync("TOUR", true).Forget();
        // The tap passes the first wait, so RemoveProp runs, and the second wait keeps the stage
        // open for the check.
        _game.Play(2).Tap("Continue");
        Assert.Equal(0, Stage.Find<CutsceneController>()!.CutsceneAsOverlayImage.Alpha);
    }

    [Fact]
    public void A_skipped_cutscene_fades_from_the_screen_below()
    {
        Play("> TapToContinue");
        var stage = Stage;
        stage.Find<CutsceneSceneAssistant>()!.SkipButtonClicked();
        _game.Play(0.1);
        // A tenth of a second into the skip the group must be partly transparent; a hard cut would
        // give 0 or 1.
        Assert.InRange(stage.Find<CutsceneSceneAssistant>()!.Object.Get<Group>()!.Alpha, 0.1f, 0.9f);
        Assert.Equal(_garden, _game.Play().Screens);
    }

    [Fact]
    public void A_double_press_of_the_back_key_skips_nothing_unseen()
    {
        _game.Runtime.Dialogues.Add("test", "# TOUR\n> TapToContinue");
        Cutscenes.StartCutsceneAsync("TOUR", displayAsOverlay: true).Forget();
        _game.Play(0.5).PressBack().Play();
        // The first press leaves the cutscene on the screen; it takes another one to end it.
        Assert.Equal(_garden + " CutsceneScene", _game.Screens);
        Assert.Equal(_garden, _game.PressBack().Play().Screens);
    }

    [Fact]
    public void A_cutscene_asked_for_while_another_closes_waits_for_it()
    {
        // Play adds its own scene under the name "test", so LATER is added under another name.
        _game.Runtime.Dialogues.Add("later", "# LATER\n> TapToContinue");
        Play("> TapToContinue");
        Cutscenes.CloseCutsceneAsync().Forget();
        // Follows the close without a frame between them, so the old stage is still there when the
        // new one is asked for.
        Cutscenes.StartCutsceneAsync("LATER", displayAsOverlay: true).Forget();
        _game.Play(2);
        // The end of TEST must not let the dialogs go while LATER needs them held.
        Assert.False(CanShowDialogs);
        _game.Tap("Continue").Play(3);
        Assert.Equal(["started TEST", "ended TEST", "started LATER", "ended LATER"], _steps);
        Assert.Equal((_garden, true), (_game.Screens, CanShowDialogs));
    }

    [Fact]
    public void A_cutscene_asked_for_behind_a_dialog_waits_for_the_answer_and_for_the_scene_that_it_brings()
    {
        _game.Runtime.Dialogues.Add("test", "# FIRST\n> TapToContinue\n\n# LATER\n> TapToContinue");
        // The answer's callback starts FIRST. LATER is asked for while the dialog is still
        // unanswered, so it has to wait for the dialog and then for FIRST.
        _game.Get<ModalDialogController>().Enqueue(new("Shall we?", "", [new("OKAY")], _game.Get<GenericModalDialogSceneController>(), _ =>
            Cutscenes.StartCutsceneAsync("FIRST", displayAsOverlay: true).Forget()));
        var watching = Cutscenes.WatchCutsceneAsync(new("LATER", DisplayCutsceneAsOverlay: true));
        _game.Play().AcceptDialog().Play(2).Tap("Continue").Play(2);
        Assert.Equal(["started FIRST", "ended FIRST", "started LATER"], _steps);
        // Unlike the task of StartCutsceneAsync, this one stays open until its cutscene has ended,
        // and then gives true.
        Assert.False(watching.IsCompleted);
        _game.Tap("Continue").Until(() => watching.IsCompleted, "the end");
        Assert.True(watching.Result);
    }

    [Fact]
    public void A_cutscene_whose_screen_goes_lets_the_dialogs_go_however_far_it_had_come()
    {
        _game.Runtime.Dialogues.Add("test", "# TOUR\n> TapToContinue");
        var garden = _game.Get<GardenSceneController>();
        // Asks for the overlay just as the garden beneath it begins to unload. No stage may be
        // left over the viewer, and the dialogs must be free again.
        garden.OnSceneUnloadStarted += () => Cutscenes.StartCutsceneAsync("TOUR", displayAsOverlay: true).Forget();
        _game.Get<CutsceneViewerSceneController>().ShowCutsceneViewerSceneAsync().Forget();
        _game.Play(3);
        Assert.Equal(("CutsceneViewerScene", true), (_game.Screens, CanShowDialogs));

        // This time the stage is already up, over the viewer, when the switch to the garden takes
        // the screen away.
        Play("> TapToContinue");
        garden.SwitchToSceneAsync().Forget();
        _game.Play(3);
        Assert.Equal((_garden, true), (_game.Screens, CanShowDialogs));
    }

    [Fact]
    public void A_cutscene_that_is_switched_off_or_has_no_script_keeps_nobody_waiting()
    {
        // When switched off, a start completes at once with no frame played, raises no event and
        // does not hold the dialogs.
        Cutscenes.CutscenesEnabled = false;
        Assert.True(Cutscenes.StartCutsceneAsync("CUTSCENE_HIVE_INTRO").IsCompletedSuccessfully);
        Assert.Equal(
            (0, true, "Cutscenes Disabled. Would have played cutscene CUTSCENE_HIVE_INTRO"),
            (_steps.Count, CanShowDialogs, _game.Lines[^1].Text));

        Cutscenes.CutscenesEnabled = true;
        foreach (var asOverlay in new[] { true, false })
        {
            // The ended event comes even for a scene that no script has, so that whoever waits for
            // it can go on. Each of the two modes logs one complaint.
            Cutscenes.StartCutsceneAsync("NOWHERE", asOverlay).Forget();
            _game.Play(4);
            Assert.Equal(("ended NOWHERE", _garden, true), (_steps[^1], _game.Screens, CanShowDialogs));
        }

        Assert.Equal(["No script has a scene \"NOWHERE\".", "No script has a scene \"NOWHERE\"."], Complaints.Select(l => l.Text));
    }

    [Fact]
    public void A_line_types_itself_with_sounds_until_a_tap_shows_it_and_the_next_goes_on()
    {
        Play($"""
            > RegisterProp Pim_Half_Happy
            > LoadPendingProps
            > AddCharacter Pim Half Happy
            > SetCharacterStagePosition Pim BottomRight Instant
            > SetSpeakingCharacter Pim
            [Pim: {LINE}] A text that is no key is shown as it is.
            [Pim: {LINE}] The same again.
            """);
        var bubble = Stage.Find<DialogueView>()!;
        // A set, because a sound that lasts several frames is met again at each of them and must
        // count once. The 40 characters give ten sounds, one for every four.
        var sounds = new HashSet<SoundInstance>();
        // Waits for the first few characters, so that the two seconds measured next leave out the
        // time before the typing begins.
        Assert.InRange(SecondsUntil(() => bubble.LineText.VisibleCharacters is > 0 and < 5), 0.2, 0.5);
        Assert.Equal(2, SecondsUntil(() => bubble.LineText.VisibleCharacters >= LINE.Length), 0.1);
        Assert.Equal(10, sounds.Count);
        Assert.Equal("Pim", bubble.CharacterNameText!.Text);
        // Looks at the text after no, one and two flips; a negative horizontal scale would mean
        // mirror writing.
        for (var turns = 0; turns < 3; turns++)
        {
            Assert.True(bubble.LineTextRectangle.WorldScale.X > 0, $"The text is mirrored after {turns} turns.");
            Stage.Find<CharacterListController>()!.FlipCharacter("Pim");
        }

        // The button can be tapped one second after the line is complete, and the tap then brings
        // the next line.
        Assert.Equal(1, SecondsUntil(() => ContinueButton == CutsceneContinueButton.ButtonState.TappableAndVisible), 0.1);

        _game.Tap("Continue").Play(0.5);
        // Half a second at 20 characters a second makes about 10. All 40 would mean that the line
        // was not typed but shown at once.
        Assert.InRange(bubble.LineText.VisibleCharacters, 5, 25);
        // Falls into the typing, so it completes the line instead of leaving it. The tap after it
        // ends the script.
        _game.Tap("Continue");
        Assert.True(bubble.LineText.VisibleCharacters >= LINE.Length);
        Assert.Equal(CutsceneContinueButton.ButtonState.Tapped, ContinueButton);
        _game.Tap("Continue");
        Assert.Equal(_garden, _game.Screens);
        Assert.Empty(Complaints);

        double SecondsUntil(Func<bool> isReached)
        {
            // Uses the game's clock, so the result is in played seconds, whatever the speed of the
            // machine.
            var start = _game.Runtime.Clock.SecondsSinceStart;
            _game.Until(
                isReached,
                "the next state of the line",
                () => sounds.UnionWith(_game.Runtime.Audio.Playing.Where(s => s.Path == "event:/SFX/Other/Dialog_Characters")));
            return _game.Runtime.Clock.SecondsSinceStart - start;
        }
    }

    [Fact]
    public void A_listener_closes_her_mouth_and_is_dimmed()
    {
        Play("""
            > RegisterProp Pim_Half_Happy
            > RegisterProp Lulu_Half_Surprised
            > LoadPendingProps
            > AddCharacter Pim Half Happy
            > AddCharacter Lulu Half Surprised
            > SetSpeakingCharacter Pim
            [Pim: Hello] Hello
            > SetSpeakingCharacter Lulu
            [Lulu: Oh] Oh
            """);
        _game.Play(2);
        // The script registers only the speaking faces, so the ones with the suffix _Listening
        // have to come along with them.
        Assert.Equal(("Pim_Half_Happy", "Lulu_Half_Surprised_Listening"), (FaceOf("Pim"), FaceOf("Lulu")));
        Assert.Equal((false, true), (IsDimmed("Pim"), IsDimmed("Lulu")));
        _game.Tap("Continue").Play(2);
        Assert.Equal(("Pim_Half_Happy_Listening", "Lulu_Half_Surprised"), (FaceOf("Pim"), FaceOf("Lulu")));
        Assert.Equal((true, false), (IsDimmed("Pim"), IsDimmed("Lulu")));

        Image PortraitOf(string name) => Stage.Find<CharacterListController>()!.GetActiveCharacterWithID(name).Object.Find<Image>()!;
        string FaceOf(string name) => PortraitOf(name).Picture!.Key;
        // White leaves the colours of a picture as they are, so any other tint counts as dimmed.
        bool IsDimmed(string name) => PortraitOf(name).Color != Color.White;
    }

    /// <summary>
    /// The ranges lie around 0.1 and 0.5 and do not overlap, so one fixed pivot for both pictures
    /// would fail a case.
    /// </summary>
    [Theory]
    [InlineData("prop-piano", 0.05f, 0.15f)]
    [InlineData("ITEM_002b", 0.4f, 0.6f)]
    public void A_new_prop_has_the_pivot_of_its_picture(string picture, float lowest, float highest)
    {
        Play($"> RegisterProp {picture}\n> LoadPendingProps\n> AddProp Thing {picture}\n> TapToContinue");
        _game.Play(1);
        // The scene object is called Prop whatever the script names it; Thing is the name by which
        // script commands address it.
        Assert.InRange(((UiRect)Stage.At(STAGE + "/Prop")!.Transform).Pivot.Y, lowest, highest);
    }

    [Theory]
    [InlineData("Pim Full Happy", "> FlipCharacter Pim\n> SetCharacterStagePosition Pim Left Instant")]
    [InlineData("Pim Full Happy", "> FlipCharacter Pim\n> SetCharacterStagePosition Pim Right Instant")]
    [InlineData("Narrator TopCap Neutral", "> SetCharacterStagePosition Narrator TopRight Instant")]
    public void Whoever_takes_a_place_can_be_read(string character, string steps)
    {
        // The words of the character joined by underscores are the picture's name, as in
        // Pim_Full_Happy. The first word alone is the ID by which the character is found later.
        Play($"> RegisterProp {character.Replace(' ', '_')}\n> LoadPendingProps\n> AddCharacter {character}\n{steps}\n> TapToContinue");
        _game.Until(() => ContinueButton == CutsceneContinueButton.ButtonState.TappableAndVisible, "the character in its place");
        var bubble = Stage.Find<CharacterListController>()!.GetActiveCharacterWithID(character.Split(' ')[0]).DialogueView;
        Assert.True(bubble.LineTextRectangle.WorldScale.X > 0);
    }

    /// <summary>Each command that there is, with the seconds for which it holds the script when it is asked to wait.</summary>
    private static readonly (double Seconds, string Command)[] ALL_COMMANDS =
    [
        (0, "RegisterProp stage-hive"), (0, "RegisterProp stage-green"), (0, "RegisterProp prop-kettle"), (0, "RegisterProp prop-stove"),
        (0, "RegisterProp Pim_Full_Happy"), (0, "RegisterProp Pim_Full_Sad"), (0, "RegisterSkeletonProp Bee bee BEE_GARDENER_02"),
        (0, "RegisterColour Gold 1 0.8 0.2 1"),
        (0.05, "LoadPendingProps"),
        (0, "AddBackgroundProp stage-hive"), (0.3, "SetBackgroundSprite stage-green Fade 0.3 true"),
        (0.2, "ColourBackgroundProp Gold 0.2 Linear true"),
        (0, "SetCameraPos 10 20"), (0.2, "MoveCamera 40 30 0.2 InOutSine true"), (0.2, "MoveXCamera 50 0.2 Linear true"),
        (0.2, "MoveYCamera 60 0.2 None true"),
        (0, "AddProp Kettle prop-kettle"), (0, "SetPropSprite Kettle prop-stove"), (0, "SetPropPos Kettle 5 6"),
        (0.2, "MoveProp Kettle 50 60 0.2 OutBack true"),
        (0.2, "MoveXProp Kettle 70 0.2 Linear true"), (0.2, "MoveYProp Kettle 80 0.2 Linear true"), (0, "SetPropRotation Kettle 10"),
        (0.2, "RotateProp Kettle 350 0.2 Linear true"),
        (0, "SetPropPivotPoint Kettle 0.5 0"), (0.2, "ScaleProp Kettle 2 3 0.2 Linear true"), (0.2, "FadeProp Kettle 0.5 0.2 Linear true"),
        (0.2, "ColourProp Kettle Gold 0.2 Linear true"),
        (0, "AddSubtitle Kettle TAP_TO_CONTINUE 1 2"), (0, "SetSubtitleText Kettle CONTINUE"), (0, "SetSubtitlePos Kettle 3 4"),
        (0.2, "MoveSubtitle Kettle 30 40 0.2 Linear true"),
        (0.2, "ScaleSubtitle Kettle 2 2 0.2 Linear true"), (0.2, "FadeSubtitle Kettle 0.5 0.2 Linear true"),
        (0.2, "ColourSubtitle Kettle Red 0.2 Linear true"),
        (0, "AddCharacter Pim Full Happy"), (0.3, "SetCharacterStagePosition Pim Right Move 0.3 true"), (0, "SetSpeakingCharacter Pim Sad"),
        (0, "SetSpeechBubblePositionOffset Pim 10 0"),
        (0, "PlayEmote Pim Idea"), (0, "SetCharacterSprite Pim Happy"), (0, "SetCharacterSkeleton Pim Bee Wave true"),
        (0, "SetCharacterScale Pim 2"), (0, "SetCharacterOffset Pim 10 5"), (0, "FlipCharacter Pim"),
        (0, "AddSkeletonProp Bee Fly true"), (0, "SetSkeletonPropPos Bee 7 8"), (0.2, "MoveSkeletonProp Bee 70 80 0.2 Linear true"),
        (0.2, "MoveXSkeletonProp Bee 90 0.2 Linear true"),
        (0.2, "MoveYSkeletonProp Bee 95 0.2 Linear true"), (0.2, "ScaleSkeletonProp Bee 2 0.2 Linear true"),
        (0, "FlipSkeletonProp Bee true"), (0.2, "FadeSkeletonProp Bee 0.5 0.2 Linear true"),
        (2, "SetAnimationSkeletonProp Bee Wave true true"),
        (0.2, "FadeOverlayToColour Black 0.2 true"), (1, "TapToContinue"),
        (0.2, "RemoveProp Kettle Move 0.2 true"), (0.2, "RemoveSubtitle Kettle Fade 0.2 true"), (0.3, "RemoveCharacter Pim Move 0.3 true"),
        (0.2, "RemoveSkeletonProp Bee Fade 0.2 true"),
    ];

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Every_command_does_its_work_and_holds_the_script_as_long_as_it_is_told(bool waits)
    {
        // GetMethods without flags returns public methods only. The names are not made distinct
        // here, so one name on two methods would fail the comparison with the list.
        var known = typeof(CutsceneController).Assembly.GetTypes().SelectMany(t => t.GetMethods())
            .Select(m => m.GetCustomAttribute<ScriptCommandAttribute>()?.Name).OfType<string>().ToArray();
        Assert.Equal(
            known.Order(StringComparer.Ordinal),
            ALL_COMMANDS.Select(c => c.Command.Split(' ')[0]).Distinct().Order(StringComparer.Ordinal));
        // A new command needs an entry in ALL_COMMANDS as well as a higher number here.
        Assert.Equal(55, known.Length);

        // Opens a stage whose runner can be given the Look command before the long script starts
        // on it.
        Play("> TapToContinue");
        var times = new List<double>();
        var runner = Stage.Find<DialogueRunner>()!;
        runner.AddCommandHandler("Look", () => times.Add(_game.Runtime.Clock.SecondsSinceStart));
        // Look runs before the first command and after each one, so command i took times[i + 1] -
        // times[i]. When nothing is to wait, true becomes false only in commands with seconds:
        // "FlipSkeletonProp Bee true" has 0 and stays as it is, since its true is no request to
        // wait.
        _game.Runtime.Dialogues.Add("all", "# ALL\n> Look\n" + string.Concat(ALL_COMMANDS.Select(c =>
            $"> {(waits || c.Seconds == 0 ? c.Command : c.Command.Replace(" true", " false", StringComparison.Ordinal))}\n> Look\n")) + "> TapToContinue");
        runner.StartDialogue("ALL");
        // When they wait, the commands before the tap hold the script for 6.85 s in all. Otherwise
        // they run side by side, and 4 s cover the longest, the animation of 2 s.
        _game.Play(waits ? 13 : 4);
        // The Backdrop moves against the camera, so a camera at 50, 60 puts it at -50, -60. Prop,
        // Subtitle and Figure stand where their last moves took them.
        Assert.Equal(
            "Backdrop (-50, -60) 1, 1; Prop (70, 80) 2, 3; Subtitle (30, 40) 2, 2; Character (300, -60) 1, 1; Figure (90, 95) 2, 2",
            string.Join("; ", [TellPlace(Stage.At(STAGE)!.Parent!), .. Stage.At(STAGE)!.Children.Select(TellPlace)]));
        Assert.Equal(Color.Black, Stage.At("Cutscene/Colour")!.Get<Image>()!.Color);

        // The commands that remove things come after TapToContinue, so the stage is emptied only
        // by this tap.
        _game.Tap("Continue").Play(2);
        Assert.Equal(ALL_COMMANDS.Length + 1, times.Count);
        Assert.Empty(Stage.At(STAGE)!.Children);
        // TapToContinue is left out because its time depends on when the test taps.
        // LoadPendingProps has no argument to stop it from waiting, so it takes its time in both
        // cases.
        foreach (var (i, (seconds, command)) in ALL_COMMANDS.Index().Where(c => c.Item.Command != "TapToContinue"))
            Assert.True(
                Math.Abs(times[i + 1] - times[i] - (waits || command == "LoadPendingProps" ? seconds : 0)) < 0.08,
                $"{command} took {times[i + 1] - times[i]:0.00} s.");
        Assert.Empty(Complaints);

        static string TellPlace(SceneObject thing)
        {
            var (place, scale) = (thing.Transform.LocalPosition, thing.Transform.LocalScale);
            return string.Create(CultureInfo.InvariantCulture, $"{thing.Name} ({place.X:0}, {place.Y:0}) {scale.X:0}, {scale.Y:0}");
        }
    }

    /// <summary>
    /// In English a subtitle is hidden unless it is forced; in French it is shown without that.
    /// </summary>
    [Theory]
    [InlineData(LanguageId.English, false, null)]
    [InlineData(LanguageId.English, true, "Click to go on")]
    [InlineData(LanguageId.French, false, "Click to go on")]
    public void Subtitles_are_for_those_who_need_them_and_change_no_timing(LanguageId language, bool areForced, string? text)
    {
        _game.Runtime.Dialogues.Add(
            "test",
            "# SIGN\n> AddSubtitle Sign TAP_TO_CONTINUE 0 100\n> MoveSubtitle Sign 0 200 1\n> RemoveSubtitle Sign Fade 1\n> TapToContinue");
        Cutscenes.ForceSubtitlesForEnglish = areForced;
        var stage = StageFor(language);
        stage.Find<CutsceneSceneAssistant>()!.PlayCutscene("SIGN", true);
        _game.Play(0.1);
        var sign = stage.At(STAGE + "/Subtitle/Text")!;
        // Null means that the subtitle exists but is not active in the tree.
        Assert.Equal(text, sign.IsActiveInTree ? sign.Get<Label>()!.Text : null);
        // Move and fade take a second each, so the sign goes after 2 s: at 0.1 + 1.7 = 1.8 s it
        // must still exist, at 2.2 s it must be gone. This holds for the hidden one too.
        _game.Play(1.7);
        Assert.False(sign.IsGone);
        _game.Play(0.4);
        Assert.True(sign.IsGone);
    }

    [Theory]
    [InlineData(TestRuntime.FRAME, 1280)]
    [InlineData(0.04, 960)]
    [InlineData(0.1, 2560)]
    public void Every_cutscene_of_the_game_plays_to_its_end_can_be_read_and_skipped_at_any_moment(double frame, int width)
    {
        _game.Resize(width, 720).FrameSeconds = frame;
        foreach (var scene in _game.Runtime.Dialogues.Scenes.Select(s => s.Name).ToArray())
        {
            // Towards the end, who has said the last word is just leaving the stage.
            var length = SecondsOf(scene, double.PositiveInfinity);
            // Skips at once, halfway and at three points near the end. If a cutscene were shorter
            // than 0.3 s, the negative value would also skip at once.
            foreach (var skipAfter in new[] { 0, length / 2, length - 0.3, length - 0.2, length - 0.1 })
                SecondsOf(scene, skipAfter);
            Assert.Empty(Complaints);
        }

        double SecondsOf(string scene, double skipAfter)
        {
            Cutscenes.StartCutsceneAsync(scene, displayAsOverlay: true).Forget();
            _game.Until(() => Cutscenes.IsLoaded, scene);
            var seconds = 0.0;
            // Adds up the frames played. Until the skip is due, continue is pressed at each frame,
            // so an endless skipAfter gives the length for the fastest reader.
            for (; Cutscenes.IsLoadingOrLoaded; seconds += frame)
            {
                Assert.True(seconds < 60, scene + " never ends.");
                if (seconds < skipAfter)
                    Stage.Find<CutsceneController>()!.OnContinueClicked();
                else
                    Stage.Find<CutsceneSceneAssistant>()!.SkipButtonClicked();
                _game.Frames(1, frame);
                // The frame just played may have unloaded the stage, and then there is nothing to
                // read.
                if (Cutscenes.IsLoaded)
                    AssertReadable(scene);
            }

            Assert.Equal("ended " + scene, _steps[^1]);
            return seconds;
        }

        void AssertReadable(string scene)
        {
            // Bubbles that are still fading are passed over; only a fully visible one has to be
            // readable.
            foreach (var bubble in Stage.FindAll<DialogueView>().Where(b => b.IsDialogueActive && b.BubbleGroup.Alpha == 1))
            {
                var place = ((UiRect)bubble.Transform).WorldRect;
                // Takes the smaller gap to the window's edges on each axis. In a window 1280 wide,
                // a bubble from 1000 to 1300 has gaps of 1000 and -20, and the -20 fails.
                Assert.True(
                    Vector2.Min(place.Min, _game.Runtime.Screen.Size - place.Max) is { X: >= 0, Y: >= 0 },
                    $"The window cuts \"{bubble.LineText.Text}\" in {scene}.");

                var line = bubble.LineText;
                // Judges only bubbles without a name whose text has two lines. If the text is 1000
                // wide unwrapped, a widest line of 800 leaves about 200 for the other and fails,
                // while 600 passes.
                Assert.True(
                    bubble.CharacterNameText is not null || line.LineCount != 2 || line.Measure(line.Rect.Width).X < 0.7f * line.Measure().X,
                    $"The caption \"{line.Text}\" in {scene} leaves a word alone.");
            }
        }
    }

    [Fact]
    public void The_list_of_cutscenes_comes_back_as_it_was_left()
    {
        Cutscenes.CutscenesEnabled = false;
        _game.Get<CutsceneViewerSceneController>().ShowCutsceneViewerSceneAsync().Forget();
        _game.Play(3);
        // Opening the list switches cutscenes on again; otherwise a choice from it would only be
        // logged.
        Assert.True(Cutscenes.CutscenesEnabled);
        var list = _game.Runtime.Scenes.Find<CutsceneViewerSceneAssistant>()!;
        // There is nothing to replay until a cutscene has been played from the list.
        Assert.False(list.ReplayButton.Object.Active);
        list.ScrollView.NormalisedPosition = new(0, 0.25f);
        _game.Play(0.5);
        list.HandleButtonOnClickEvent("CUTSCENE_NEWGAME");
        _game.Play(3).Tap("Skip").Play(3);
        Assert.Equal("CUTSCENE_NEWGAME", _game.TextOf("PlayAgain"));
        Assert.Equal(0.25f, _game.Runtime.Scenes.Find<CutsceneViewerSceneAssistant>()!.ScrollView.NormalisedPosition.Y, 2);
    }

    /// <summary>Plays steps over the garden, to the point at which they show something.</summary>
    private void Play(string steps)
    {
        _game.Runtime.Dialogues.Add("test", "# TEST\n" + steps);
        Cutscenes.StartCutsceneAsync("TEST", true).Forget();
        // Gives the stage time to load, so that callers can use Stage straight away.
        _game.Play(0.1);
    }

    /// <summary>A stage for a player with another language, in which no text is there yet.</summary>
    private Scene StageFor(LanguageId language)
    {
        var scenes = _game.Runtime.Scenes;
        // Abroad shows nothing and is there for its bindings, which put another localisation
        // provider between the game's core scene and the stage.
        scenes.Register("Abroad", () => new TestRuntime.Described(_ => { }, bindings =>
        {
            bindings.Instance(new LocalisationConfiguration
            {
                EnableLocalisation = true,
                SupportedLanguages = [LanguageId.English, language],
                LocalisationSpreadsheets = [new("Texts", "", [new("Game")])],
            });
            bindings.Bind<ILocalisationProvider>().To<PassthroughLocalisationProvider>();
        }));
        var abroad = scenes.Load("Abroad", _game.Runtime.Scenes.Loaded.Single(s => s.Name == "GameCoreScene").Container);
        _game.Play(0.1);
        var texts = abroad.Scene.Container.Resolve<ILocalisationProvider>();
        texts.LoadSystemStrings();
        texts.UpdateCurrentLanguage(language, default).Forget();
        texts.LoadLanguageStrings(default, false).Forget();
        // The two updates above are not awaited, so the game has to play on until both the
        // language and its texts are there.
        _game.Until(() => texts.IsGameLocalisationsReady && texts.Language == language, "the other language");
        // Loaded beneath Abroad's container, so the stage finds that localisation provider before
        // the game's own.
        var stage = scenes.Load("CutsceneScene", abroad.Scene.Container);
        _game.Play(0.1);
        return stage.Scene;
    }
}
