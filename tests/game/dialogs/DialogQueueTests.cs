using Amberlea.App;
using Gatewise.Managers;

namespace Amberlea.Tests.Dialogs;

public sealed class DialogQueueTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.New();
    private readonly List<string> _answers = [];

    private ModalDialogController Dialogs => _game.Get<ModalDialogController>();

    private string Shown =>
        _game.Screens.Contains("GenericModalDialog", StringComparison.Ordinal) ? _game.TextOf("Dialog/Ribbon/Title") : "";

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Dialogs_come_one_after_the_other_and_each_answer_reaches_who_asked()
    {
        using (Dialogs.CreateDialogStashScope(this))
        {
            Ask("last", priority: 1);
            Ask("first", answered: _ => Ask("a further question"));
            Ask("second");
            _game.Play();
            Assert.Equal((3, false), (Dialogs.DialogQueueLength, Dialogs.IsShowingDialog));
        }

        _game.Play(0.01);
        Assert.True(Dialogs.IsShowingDialog);
        foreach (var (title, button) in new[] { ("first", "Accept"), ("second", "Decline"), ("a further question", "Accept"),
            ("last", "Accept") })
        {
            _game.Play();
            Assert.Equal(title, Shown);
            _game.Tap($"Buttons/{button}");
        }

        _game.Play();
        Assert.Equal(["first ACCEPTED", "second DECLINED", "a further question ACCEPTED", "last ACCEPTED"], _answers);
        Assert.Equal((0, false, ""), (Dialogs.DialogQueueLength, Dialogs.IsShowingDialog, Shown));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.05)]
    [InlineData(1)]
    public void A_dialog_whose_screen_goes_comes_back_on_the_next_one(double seconds)
    {
        Ask("Really?");
        _game.Play(seconds);
        var other = new OtherScreen();
        _game.Runtime.Scenes.Register(other.SceneAssetID, () => new Engine.TestRuntime.Described(s => s.Add("Root"), null));
        _game.Runtime.Scenes.Find<GameCoreSceneAssistant>()!.Object.Scene.Container.Inject(other);
        other.Open().Forget();
        _game.Until(() => !_game.Screens.Contains("GardenScene", StringComparison.Ordinal), "the other screen").Play(3);

        Assert.Equal("Really?", Shown);
        _game.Tap("Buttons/Accept").Play();
        Assert.Equal(["Really? ACCEPTED"], _answers);
    }

    [Fact]
    public void After_an_error_nobody_handles_one_tap_leads_back_into_the_game()
    {
        Ask("Really?");
        _game.Play();
        _game.Expect("A bee has lost her way.").Expect("So has her sister.");
        var saving = _game.Runtime.Project.Resolve<IPersistenceManager>();
        Log.Exception(new InvalidOperationException("A bee has lost her way."));
        Log.Exception(new InvalidOperationException("So has her sister."));
        _game.Play();
        Ask("Nobody hears this.");
        Assert.EndsWith("ErrorDialog", _game.Screens);
        Assert.Equal((true, 0, ""), (saving.IsSavingBlocked, Dialogs.DialogQueueLength, Shown));
        var over = Dialogs;

        _game.Tap("Restart").GoIn().Play();
        Assert.DoesNotContain("Dialog", _game.Screens);
        Assert.False(saving.IsSavingBlocked || _game.Runtime.Project.Resolve<ErrorDialogController>().IsShowingError);
        Assert.Single(_game.Analytics.Logged, "GameReloadedFromError");
        Assert.Empty(_answers);

        over.Enqueue(new("Too late", "", [], _game.Get<GenericModalDialogSceneController>()));
        Ask("Better now?");
        _game.Play();
        Assert.Equal("Better now?", Shown);
    }

    [Fact]
    public void The_back_key_closes_what_opened_last_but_nothing_below_a_dialog()
    {
        var canvas = _game.Runtime.Scenes.Loaded[^1].AddCanvas("Test");
        var closed = "";
        foreach (var name in new[] { "a", "b", "c" })
        {
            var component = canvas.AddPanel(name, Layout.Fill()).Add(new BackNavigationComponent { BackEvent = () => closed += name });
            _game.Play(0.1);
            component.HearAgain();
        }

        _game.PressBack();
        Ask("Really?");
        _game.Play();
        _game.PressBack();
        _game.Tap("Buttons/Accept").Play();
        Assert.Equal("c", closed);

        var navigation = _game.Get<IBackNavigationController>();
        navigation.RegisterBlocker(canvas.Object);
        _game.PressBack();
        navigation.DeregisterBlocker(canvas.Object);
        _game.PressBack();
        Assert.Equal("c", closed);
        _game.PressBack();
        _game.PressBack();
        _game.PressBack();
        Assert.Equal("cba", closed);
    }

    private void Ask(string question, int priority = 0, ModalDialogResult? answered = null) => Dialogs.Enqueue(new(
        question,
        "",
        [new("YES"), new("NO")],
        _game.Get<GenericModalDialogSceneController>(),
        answer =>
        {
            _answers.Add($"{question} {answer}");
            answered?.Invoke(answer);
        },
        Priority: priority));

    private sealed class OtherScreen : SceneController
    {
        public override SceneControllerMode Mode => SceneControllerMode.Root;

        public override string SceneAssetID => "OtherScreen";

        public Task Open() => LoadSceneAsync();
    }
}
