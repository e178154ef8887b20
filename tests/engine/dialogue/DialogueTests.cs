/*
 * Plays short scripts through a DialogueRunner and checks the order of commands, lines and
 * endings. The constructor puts the runner and a Told view on one object, adds SCRIPT and
 * registers three commands: one that is done at once, one that returns a wait and one that returns
 * a routine. The runner waits for the callbacks it hands to the view, so a test moves a scene on
 * by calling Done, by asking for advancement or by letting frames pass.
 */
namespace Amberlea.Tests.Engine;

public sealed class DialogueTests : IDisposable
{
    /// <summary>
    /// Lines without a name in brackets are numbered within their scene, and the named one counts
    /// too, while commands don't: VISIT_1, HELLO, VISIT_3.
    /// </summary>
    private const string SCRIPT = """
        // A short visit.
        # VISIT
        > Place Pim 12.5
        > Place "Old Quill" -3 true
        Pim: Good morning!
        [HELLO] Quill: Who is there?
        > Nap 0.5
        > March
        Nobody answers.

        # EMPTY
        """;

    private readonly TestRuntime _game = new();
    private readonly DialogueRunner _runner;
    private readonly Told _view;

    public DialogueTests()
    {
        _runner = _game.Runtime.ProjectScene.Add("Runner").Add<DialogueRunner>();
        _view = _runner.Object.Add(new Told(_game.Steps));
        _runner.Script = new();
        _runner.Script.Add("visit.txt", SCRIPT);
        _runner.AddView(_view);
        _runner.AddCommandHandler("Place", Place);
        _runner.AddCommandHandler("Nap", (float seconds) => _game.Runtime.Waits.Seconds(seconds));
        _runner.AddCommandHandler("March", () => _view.StartRoutine(March()));
        _runner.OnDialogueComplete += () => _game.Steps.Add("end");
        _game.Frame();

        // The names and the default of these parameters matter: the runner reads arguments by
        // them, so x may not be left out but flip may, and messages such as "Place needs x." quote
        // them. Invariant formatting keeps 12.5 from becoming 12,5 under another culture.
        void Place(string who, float x, bool flip = false) => _game.Steps.Add(FormattableString.Invariant($"{who} at {x} {flip}"));

        IEnumerator<Wait> March()
        {
            yield return Wait.Frame;
            _game.Steps.Add("marched");
        }
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_scene_runs_its_commands_and_waits_for_what_they_begin()
    {
        _runner.StartDialogue("VISIT");
        // The commands and the first line run within StartDialogue, with no frame in between.
        Assert.Equal("Pim at 12.5 False, Old Quill at -3 True, run line:VISIT_1 by Pim: Good morning!", _game.TakeSteps());
        _view.Done!();
        Assert.Equal("dismiss, run line:HELLO by Quill: Who is there?", _game.TakeSteps());
        _view.UserRequestedViewAdvancement();
        Assert.Equal("interrupt, dismiss", _game.TakeSteps());
        // Four frames make 0.4 seconds, less than the nap of 0.5. During the next four the nap
        // ends, March takes its frame, and only then the last line comes.
        _game.Frame(4, 0.1);
        Assert.Empty(_game.Steps);
        _game.Frame(4, 0.1);
        Assert.Equal("marched, run line:VISIT_3 by : Nobody answers.", _game.TakeSteps());
        _view.Done!();
        Assert.Equal("dismiss, complete, end", _game.TakeSteps());
        Assert.Equal(["VISIT", "EMPTY"], _runner.Script.Scenes.Select(s => s.Name));
    }

    [Fact]
    public void A_missing_scene_ends_with_a_warning_and_a_destroyed_runner_without_an_end()
    {
        _runner.StartDialogue("PARTY");
        // A scene that can't be found still completes, so whoever waits for the end isn't left
        // hanging.
        Assert.Equal("complete, end", _game.TakeSteps());
        Assert.Equal(LogLevel.Warning, Assert.Single(_game.Lines).Level);

        _runner.StartDialogue("VISIT");
        _game.TakeSteps();
        _runner.Object.Destroy();
        _game.Frame();
        // The callback was handed out before the runner was destroyed. Calling it late must
        // neither go on with the scene nor write to the log.
        _view.Done!();
        _game.Frame();
        Assert.Empty(_game.Steps);
        Assert.Single(_game.Lines);
    }

    [Theory]
    [InlineData("> Dance", "test, line 2: There is no command Dance.")]
    [InlineData("> Place Pim", "test, line 2: Place needs x.")]
    [InlineData("> Place Pim far", "test, line 2: \"far\" is no number for x of Place.")]
    [InlineData("> Place Pim 1 true 4", "test, line 2: Place takes 3 arguments, not 4.")]
    public void A_wrong_command_stops_the_scene_and_names_its_place(string command, string reason)
    {
        _runner.Script.Add("test", "# WRONG\n" + command);
        _runner.StartDialogue("WRONG");
        Assert.Equal("FormatException: " + reason, Assert.Single(_game.Lines).Text);
        Assert.Empty(_game.Steps);
    }

    [Theory]
    [InlineData("Pim: Hello", "test, line 1: This stands before the first scene. A scene begins with \"# NAME\".")]
    [InlineData("# VISIT", "test, line 1: There is a scene VISIT already.")]
    [InlineData("# NEW\n\n> Place \"Pim 3", "test, line 3: A closing quotation mark is missing.")]
    public void A_wrong_script_is_refused_with_its_place(string text, string reason) =>
        Assert.Equal(reason, Assert.Throws<FormatException>(() => _runner.Script.Add("test", text)).Message);

    [Fact]
    public void Letters_appear_one_by_one_and_an_interruption_stops_them()
    {
        var canvas = _game.Runtime.ProjectScene.Add("Canvas", new UiRect());
        var label = canvas.AddChild("Line", new UiRect()).Add<Label>();
        var group = label.Object.Add<Group>();
        label.Text = "<color=red>Good</color> morning";
        _game.Frame();
        var (typed, stop) = (0, new InterruptToken());
        _view.StartRoutine(DialogueEffects.Fade(group, 0, 1, 0.4f, stop));
        // The routine runs up to its first wait within StartRoutine, so the token can be
        // interrupted before any frame.
        Assert.Equal((0f, true), (group.Alpha, stop.CanInterrupt));
        _game.Frame(2, 0.1);
        // Two frames are 0.2 of 0.4 seconds, half of the way from 0 to 1.
        Assert.Equal(0.5f, group.Alpha, 3);
        _game.Frame(3, 0.1);
        Assert.Equal((1f, false), (group.Alpha, stop.CanInterrupt));

        var typing = _view.StartRoutine(DialogueEffects.Typewriter(label, 20, () => typed++, stop));
        Assert.Equal(0, label.VisibleCharacters);
        _game.Frame(3, 0.1);
        // 20 letters a second for 0.3 seconds make 6, with one call of the action for each.
        Assert.Equal((6, 6), (label.VisibleCharacters, typed));
        stop.Interrupt();
        _game.Frame(5, 0.1);
        Assert.Equal((6, true, true), (typed, typing.IsOver, stop.WasInterrupted));
    }

    private sealed class Told(List<string> steps) : DialogueViewBase
    {
        /// <summary>
        /// RunLine only keeps the callback, so a line lasts until the test calls it. InterruptLine
        /// and DismissLine answer at once, which lets the runner go on within the same call.
        /// </summary>
        public Action? Done { get; private set; }

        public override void RunLine(LocalisedLine dialogueLine, Action onDialogueLineFinished)
        {
            Done = onDialogueLineFinished;
            steps.Add($"run {dialogueLine.LineID} by {dialogueLine.CharacterName}: {dialogueLine.TextWithoutCharacterName}");
        }

        public override void InterruptLine(LocalisedLine dialogueLine, Action onInterruptLineFinished)
        {
            steps.Add("interrupt");
            onInterruptLineFinished();
        }

        public override void DismissLine(Action onDismissalComplete)
        {
            steps.Add("dismiss");
            onDismissalComplete();
        }

        public override void DialogueComplete() => steps.Add("complete");
    }
}
