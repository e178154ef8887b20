using System.Globalization;
using System.Reflection;
using Amberlea.Audio;
using Amberlea.Core;
using Amberlea.CutsceneSystem;
using Amberlea.CutsceneSystem.CutsceneControllers;
using Amberlea.CutsceneSystem.CutsceneScene;
using Amberlea.CutsceneSystem.CutsceneViewerScene;
using Amberlea.CutsceneSystem.Dialogues;
using Amberlea.ModalDialogSystem;
using Amberlea.RestartSystem;
using Amberlea.SceneControllerSystem;
using Amberlea.SceneManagement;
using Amberlea.Tests.Engine;
using Engine;
using Quillon.Keystrand.Injection;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Tests.Cutscenes;

/// <summary>Cutscenes over a screen of the game, with its real texts, pictures and figures.</summary>
public sealed class CutsceneTests : IDisposable, IRestartController, IGameContextAsyncRestartableRegistrationProvider, ICutsceneUserData, IAnalyticsService
{
    private const string STAGE = "Cutscene/View/Stage/Backdrop/Things";
    private const string LINE = "Forty letters fill two seconds of typing";

    private readonly TestRuntime _game = new();
    private readonly Container _core;

    public CutsceneTests()
    {
        _game.Runtime.Scenes.Register(typeof(CutsceneSceneInstaller).Assembly);
        foreach (var screen in new[] { "Garden", "Cover" })
            _game.Runtime.Scenes.Register(screen, () => new TestRuntime.Described(s => s.Add(screen).Add<Screen>(), null));
        _core = _game.Load(s => s.Add("Core"), bindings =>
        {
            var languages = new LocalisationConfiguration
            {
                GracefulLocalisation = true,
                EnableLocalisation = true,
                SupportedLanguages = [LanguageId.English, LanguageId.French],
                LocalisationSpreadsheets = [new("Texts", "", [new("Game")])],
            };
            KeystrandGlobalInstaller.InstallBindings(bindings, new(new(), languages, new(), "0123456789abcdef"));
            bindings.Instance<IRestartController>(this).As<IRestartCancellationTokenProvider>();
            bindings.Instance<IGameContextAsyncRestartableRegistrationProvider>(this);
            bindings.Instance<ICutsceneUserData>(this);
            bindings.Instance<IAnalyticsService>(this);
            bindings.Bind<AssetLoader>();
            bindings.Bind<AudioController>();
            bindings.Bind<MellixSceneControllerDirector>().As<IInitialisable>();
            SceneControllerSystemInstaller.Install<MellixSceneControllerDirector>(bindings, false);
            bindings.Bind<Cover>();
            SceneControllerSystemInstaller.BindSceneTransitionSceneController<Cover>(bindings);
            bindings.Bind<ModalDialogController>().To<Dialogs>();
            bindings.Bind<Garden>();
            bindings.Bind<CutsceneSceneController>();
            bindings.Bind<CutsceneViewerSceneController>();
            bindings.Instance(new CutsceneViewerSceneAssistant.Settings());
        }).Container;
        _core.Resolve<ILocalisationProvider>().LoadSystemStrings();
        _core.Resolve<ILocalisationProvider>().LoadLanguageStrings(default, false).Forget();
        _core.Resolve<ModalDialogController>().PostGameStarted();
        Cutscenes.OnCutsceneStarted += id => _game.Steps.Add("started " + id);
        Cutscenes.OnCutsceneEnded += id => _game.Steps.Add("ended " + id);
        _core.Resolve<Garden>().Open().Forget();
        Pass(3);
    }

    public bool CutscenesEnabled { get; set; } = true;

    public bool ForceSubtitlesForEnglish { get; set; }

    bool IRestartController.IsRestarting => false;

    CancellationToken IRestartCancellationTokenProvider.CancellationToken => default;

    bool IAnalyticsService.CrashReportsEnabled { get; set; }

    private CutsceneSceneController Cutscenes => _core.Resolve<CutsceneSceneController>();

    private bool CanShowDialogs => _core.Resolve<ModalDialogController>().CanDisplayDialog;

    private string Screens => string.Join(' ', _game.Runtime.Scenes.Loaded.Select(s => s.Name).Where(n => n != "Test"));

    private Scene Stage => _game.Runtime.Scenes.Loaded.Single(s => s.Name == "CutsceneScene");

    private CutsceneContinueButton.ButtonState ContinueButton => Stage.Find<CutsceneContinueButton>()!.ButtonCurrentState;

    public void Dispose() => _game.Dispose();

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
        Pass(2);
        Assert.True(start.IsCompletedSuccessfully && !CanShowDialogs);
        Assert.Equal(asOverlay ? "Garden CutsceneScene" : "CutsceneScene", Screens);
        Assert.Equal(held + 3, _game.Runtime.Assets.HeldCount);
        Assert.Equal("started TOUR, CutsceneStarted CutsceneID=TOUR", _game.TakeSteps());

        var assistant = Stage.Find<CutsceneSceneAssistant>()!;
        if (isSkipped)
            assistant.SkipButtonClicked();
        else
            Stage.Find<CutsceneController>()!.OnContinueClicked();
        _game.Frame(3);
        assistant.SkipButtonClicked();
        assistant.CloseCutscene();
        Pass(3);
        Assert.Equal($"Cutscene{(isSkipped ? "Skipped" : "Finished")} CutsceneID=TOUR, ended TOUR", _game.TakeSteps());
        Assert.Equal(("Garden", held, true), (Screens, _game.Runtime.Assets.HeldCount, CanShowDialogs));
        NothingWentWrong();
    }

    [Fact]
    public void A_cutscene_that_is_switched_off_or_has_no_script_keeps_nobody_waiting()
    {
        CutscenesEnabled = false;
        Assert.True(Cutscenes.StartCutsceneAsync("CUTSCENE_HIVE_INTRO").IsCompletedSuccessfully);
        Assert.Equal(("", true, "Cutscenes Disabled. Would have played cutscene CUTSCENE_HIVE_INTRO"), (_game.TakeSteps(), CanShowDialogs, _game.Lines[^1].Text));

        CutscenesEnabled = true;
        foreach (var asOverlay in new[] { true, false })
        {
            Cutscenes.StartCutsceneAsync("NOWHERE", asOverlay).Forget();
            Pass(4);
            Assert.Equal("started NOWHERE, CutsceneStarted CutsceneID=NOWHERE, CutsceneFinished CutsceneID=NOWHERE, ended NOWHERE", _game.TakeSteps());
            Assert.Equal(("Garden", true), (Screens, CanShowDialogs));
        }

        Assert.All(_game.Lines.Where(l => l.Level != LogLevel.Log), l => Assert.Equal((LogLevel.Warning, "No script has a scene \"NOWHERE\"."), (l.Level, l.Text)));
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
        var sounds = new HashSet<SoundInstance>();
        Assert.InRange(Measure(() => bubble.LineText.VisibleCharacters is > 0 and < 5), 0.2, 0.5);
        Assert.Equal(2, Measure(() => bubble.LineText.VisibleCharacters >= LINE.Length), 0.1);
        Assert.Equal(10, sounds.Count);
        Assert.Equal("Pim", bubble.CharacterNameText!.Text);
        Assert.True(bubble.LineTextRectangle.WorldScale.X > 0, "The text is mirrored.");
        Assert.Equal(1, Measure(() => ContinueButton == CutsceneContinueButton.ButtonState.TappableAndVisible), 0.1);

        Tap();
        Pass(1);
        Assert.InRange(bubble.LineText.VisibleCharacters, 5, 25);
        Tap();
        Pass(0.1);
        Assert.True(bubble.LineText.VisibleCharacters >= LINE.Length);
        Assert.Equal(CutsceneContinueButton.ButtonState.Tapped, ContinueButton);
        Tap();
        Pass(0.2);
        Assert.Equal("Garden", Screens);
        NothingWentWrong();

        double Measure(Func<bool> isReached)
        {
            var seconds = 0.0;
            for (; !isReached() && seconds < 10; seconds += TestRuntime.FRAME)
            {
                _game.Frame();
                sounds.UnionWith(_game.Runtime.Audio.Playing.Where(s => s.Path == "event:/SFX/Other/Dialog_Characters"));
            }

            return seconds;
        }

        void Tap()
        {
            _game.Runtime.Input.Press(0, new(300, 300));
            _game.Runtime.Input.Release(0, new(300, 300));
            _game.Frame(2);
        }
    }

    /// <summary>Each command that there is, with the seconds for which it holds the script when it is asked to wait.</summary>
    private static readonly (double Seconds, string Command)[] ALL_COMMANDS =
    [
        (0, "RegisterProp stage-hive"), (0, "RegisterProp stage-porch"), (0, "RegisterProp prop-kettle"), (0, "RegisterProp prop-gate"),
        (0, "RegisterProp Pim_Full_Happy"), (0, "RegisterProp Pim_Full_Sad"), (0, "RegisterSkeletonProp Bee bee BEE_GARDENER_02"), (0, "RegisterColour Gold 1 0.8 0.2 1"),
        (0.05, "LoadPendingProps"),
        (0, "AddBackgroundProp stage-hive"), (0.3, "SetBackgroundSprite stage-porch Fade 0.3 true"), (0.2, "ColourBackgroundProp Gold 0.2 Linear true"),
        (0, "SetCameraPos 10 20"), (0.2, "MoveCamera 40 30 0.2 InOutSine true"), (0.2, "MoveXCamera 50 0.2 Linear true"), (0.2, "MoveYCamera 60 0.2 None true"),
        (0, "AddProp Kettle prop-kettle"), (0, "SetPropSprite Kettle prop-gate"), (0, "SetPropPos Kettle 5 6"), (0.2, "MoveProp Kettle 50 60 0.2 OutBack true"),
        (0.2, "MoveXProp Kettle 70 0.2 Linear true"), (0.2, "MoveYProp Kettle 80 0.2 Linear true"), (0, "SetPropRotation Kettle 10"), (0.2, "RotateProp Kettle 350 0.2 Linear true"),
        (0, "SetPropPivotPoint Kettle 0.5 0"), (0.2, "ScaleProp Kettle 2 3 0.2 Linear true"), (0.2, "FadeProp Kettle 0.5 0.2 Linear true"), (0.2, "ColourProp Kettle Gold 0.2 Linear true"),
        (0, "AddSubtitle Kettle TAP_TO_CONTINUE 1 2"), (0, "SetSubtitleText Kettle CONTINUE"), (0, "SetSubtitlePos Kettle 3 4"), (0.2, "MoveSubtitle Kettle 30 40 0.2 Linear true"),
        (0.2, "ScaleSubtitle Kettle 2 2 0.2 Linear true"), (0.2, "FadeSubtitle Kettle 0.5 0.2 Linear true"), (0.2, "ColourSubtitle Kettle Red 0.2 Linear true"),
        (0, "AddCharacter Pim Full Happy"), (0.3, "SetCharacterStagePosition Pim Right Move 0.3 true"), (0, "SetSpeakingCharacter Pim Sad"), (0, "SetSpeechBubblePositionOffset Pim 10 0"),
        (0, "PlayEmote Pim Idea"), (0, "SetCharacterSprite Pim Happy"), (0, "SetCharacterSkeleton Pim Bee Wave true"), (0, "SetCharacterScale Pim 2"), (0, "SetCharacterOffset Pim 10 5"), (0, "FlipCharacter Pim"),
        (0, "AddSkeletonProp Bee Fly true"), (0, "SetSkeletonPropPos Bee 7 8"), (0.2, "MoveSkeletonProp Bee 70 80 0.2 Linear true"), (0.2, "MoveXSkeletonProp Bee 90 0.2 Linear true"),
        (0.2, "MoveYSkeletonProp Bee 95 0.2 Linear true"), (0.2, "ScaleSkeletonProp Bee 2 0.2 Linear true"), (0, "FlipSkeletonProp Bee true"), (0.2, "FadeSkeletonProp Bee 0.5 0.2 Linear true"),
        (2, "SetAnimationSkeletonProp Bee Wave true true"),
        (0.2, "FadeOverlayToColour Black 0.2 true"), (1, "TapToContinue"),
        (0.2, "RemoveProp Kettle Move 0.2 true"), (0.2, "RemoveSubtitle Kettle Fade 0.2 true"), (0.3, "RemoveCharacter Pim Move 0.3 true"), (0.2, "RemoveSkeletonProp Bee Fade 0.2 true"),
    ];

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Every_command_does_its_work_and_holds_the_script_as_long_as_it_is_told(bool waits)
    {
        var known = typeof(CutsceneController).Assembly.GetTypes().SelectMany(t => t.GetMethods()).Select(m => m.GetCustomAttribute<ScriptCommandAttribute>()?.Name).OfType<string>().ToArray();
        Assert.Equal(known.Order(StringComparer.Ordinal), ALL_COMMANDS.Select(c => c.Command.Split(' ')[0]).Distinct().Order(StringComparer.Ordinal));
        Assert.Equal(55, known.Length);

        Play("> TapToContinue");
        var times = new List<double>();
        var runner = Stage.Find<DialogueRunner>()!;
        runner.AddCommandHandler("Look", () => times.Add(_game.Runtime.Clock.SecondsSinceStart));
        _game.Runtime.Dialogues.Add("all", "# ALL\n> Look\n" + string.Concat(ALL_COMMANDS.Select(c =>
            $"> {(waits || c.Seconds == 0 ? c.Command : c.Command.Replace(" true", " false", StringComparison.Ordinal))}\n> Look\n")) + "> TapToContinue");
        runner.StartDialogue("ALL");
        Pass(waits ? 13 : 4);
        Assert.Equal(
            "Backdrop (-50, -60) 1, 1; Prop (70, 80) 2, 3; Subtitle (30, 40) 2, 2; Character (300, -60) 1, 1; Figure (90, 95) 2, 2",
            string.Join("; ", [TellPlace(Stage.At(STAGE)!.Parent!), .. Stage.At(STAGE)!.Children.Select(TellPlace)]));
        Assert.Equal(Color.Black, Stage.At("Cutscene/Colour")!.Get<Image>()!.Color);

        Stage.Find<CutsceneController>()!.OnContinueClicked();
        Pass(2);
        Assert.Equal(ALL_COMMANDS.Length + 1, times.Count);
        Assert.Empty(Stage.At(STAGE)!.Children);
        foreach (var (i, (seconds, command)) in ALL_COMMANDS.Index().Where(c => c.Item.Command != "TapToContinue"))
            Assert.True(Math.Abs(times[i + 1] - times[i] - (waits || command == "LoadPendingProps" ? seconds : 0)) < 0.08, $"{command} took {times[i + 1] - times[i]:0.00} s.");
        NothingWentWrong();

        static string TellPlace(SceneObject thing)
        {
            var (place, scale) = (thing.Transform.LocalPosition, thing.Transform.LocalScale);
            return string.Create(CultureInfo.InvariantCulture, $"{thing.Name} ({place.X:0}, {place.Y:0}) {scale.X:0}, {scale.Y:0}");
        }
    }

    [Theory]
    [InlineData(LanguageId.English, false, false)]
    [InlineData(LanguageId.English, true, true)]
    [InlineData(LanguageId.French, false, true)]
    public void Subtitles_are_for_those_who_need_them_and_change_no_timing(LanguageId language, bool areForced, bool areShown)
    {
        ForceSubtitlesForEnglish = areForced;
        _core.Resolve<ILocalisationProvider>().UpdateCurrentLanguage(language, default).Forget();
        Pass(0.5);
        Play("> AddSubtitle Sign CUTSCENE_TEST_SIGN 0 100\n> MoveSubtitle Sign 0 200 1\n> RemoveSubtitle Sign Fade 1");
        var sign = Stage.At(STAGE + "/Subtitle/Text")!;
        Assert.Equal((areShown, areShown ? "CUTSCENE_TEST_SIGN" : ""), (sign.IsActiveInTree, sign.Get<Label>()!.Text));
        Pass(1.8);
        Assert.False(sign.IsGone);
        Pass(0.4);
        Assert.True(sign.IsGone);
    }

    [Fact]
    public void Every_cutscene_of_the_game_plays_to_its_end()
    {
        var scenes = _game.Runtime.Dialogues.Scenes.Select(s => s.Name).ToArray();
        Assert.Contains("CUTSCENE_NEWGAME", scenes);
        foreach (var scene in scenes)
        {
            Cutscenes.StartCutsceneAsync(scene, true).Forget();
            Pass(1);
            for (var i = 0; i < 3000 && Cutscenes.IsLoadingOrLoaded; i++)
            {
                _game.Frame(1, 0.1);
                if (_game.Runtime.Scenes.Find<CutsceneController>() is { } stage && ContinueButton == CutsceneContinueButton.ButtonState.TappableAndVisible)
                    stage.OnContinueClicked();
            }

            Assert.EndsWith("ended " + scene, _game.TakeSteps());
            NothingWentWrong();
        }
    }

    [Fact]
    public void The_list_of_cutscenes_comes_back_as_it_was_left()
    {
        CutscenesEnabled = false;
        _core.Resolve<CutsceneViewerSceneController>().ShowCutsceneViewerSceneAsync().Forget();
        Pass(2);
        var list = _game.Runtime.Scenes.Find<CutsceneViewerSceneAssistant>()!;
        Assert.Equal((true, false), (CutscenesEnabled, list.ReplayButton.Object.Active));
        list.ScrollView.NormalisedPosition = new(0, 0.25f);
        Pass(0.5);
        list.HandleButtonOnClickEvent("CUTSCENE_NEWGAME");
        Pass(2);
        Assert.Equal("CutsceneScene", Screens);
        Stage.Find<CutsceneSceneAssistant>()!.SkipButtonClicked();
        Pass(3);
        list = _game.Runtime.Scenes.Find<CutsceneViewerSceneAssistant>()!;
        Assert.Equal(("CUTSCENE_NEWGAME", 0.25f), (list.ReplayButton.Label!.Text, MathF.Round(list.ScrollView.NormalisedPosition.Y, 2)));
        NothingWentWrong();
    }

    void IRestartController.RestartGame() => throw new NotSupportedException();

    Task IRestartController.RestartGameAsync() => throw new NotSupportedException();

    void IRestartController.RestartGameAndLogout() => throw new NotSupportedException();

    void IGameContextAsyncRestartableRegistrationProvider.Register(IGameContextAsyncRestartable iGameContextAsyncRestartable)
    {
    }

    Task<bool> IAnalyticsService.CheckAsync() => Task.FromResult(true);

    void IAnalyticsService.LogEvent(string eventName, IReadOnlyList<EventParameter> parameters) => _game.Steps.Add($"{eventName} {string.Join(' ', parameters)}");

    void IAnalyticsService.SetUserID(string userID)
    {
    }

    void IAnalyticsService.SetUserProperty(string name, string value)
    {
    }

    private void Pass(double seconds) => _game.Frame((int)Math.Round(seconds / TestRuntime.FRAME));

    /// <summary>Plays steps over the garden, to the point at which they show something.</summary>
    private void Play(string steps)
    {
        _game.Runtime.Dialogues.Add("test", "# TEST\n" + steps);
        Cutscenes.StartCutsceneAsync("TEST", true).Forget();
        _game.Frame(6);
    }

    private void NothingWentWrong() => Assert.DoesNotContain(_game.Lines, l => l.Level != LogLevel.Log);

    private sealed class Garden : SceneController
    {
        public override SceneControllerMode Mode => SceneControllerMode.Root;

        public override string SceneAssetID => "Garden";

        public Task Open() => LoadSceneAsync();
    }

    private sealed class Cover : SceneTransitionSceneControllerBase
    {
        public override string SceneAssetID => "Cover";
    }

    private sealed class Screen : Component, ISceneTransitionSceneAssistant
    {
        public Task FadeOutAsync() => Seconds(0.2);
    }

    private sealed class Dialogs(SceneTransitionSceneControllerBase cover, IRestartController restarts, IWaits waits) : ModalDialogController(cover, restarts, waits);
}
