using Amberlea.App;
using Quillon.Keystrand.Core.Events;

namespace Amberlea.Tests.Core.Errors;

public sealed class ErrorDialogTests
{
    private const string FAULT = "The kettle fell over.";

    [Theory]
    [InlineData("SplashScene")]
    [InlineData("SceneTransitionScene")]
    [InlineData("GardenScene")]
    public void An_error_during_the_start_can_be_left_behind_as_well(string reached)
    {
        using var game = HeadlessGame.BeforeLogin().Expect(FAULT);
        var way = new Shortcut(game.Runtime);
        game.Await(reached, way.Step);
        Log.Exception(new InvalidOperationException(FAULT));
        AssertEndsInTheGarden(game);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    [InlineData(7)]
    public void A_step_of_the_login_that_breaks_can_be_left_behind_too(int step)
    {
        using var game = HeadlessGame.BeforeLogin().Expect(FAULT);
        var steps = 0;
        game.Get<EventBus>().AddListener(GlobalEventType.IncrementLoadingProgress, () => Kettle.FallIf(++steps == step));
        var way = new Shortcut(game.Runtime);
        game.Until(() => steps >= step, "the step", way.Step);
        AssertEndsInTheGarden(game);
    }

    [Theory]
    [InlineData(Moment.Build, SceneControllerMode.Root)]
    [InlineData(Moment.Start, SceneControllerMode.Root)]
    [InlineData(Moment.CriticalAssets, SceneControllerMode.Root)]
    [InlineData(Moment.CriticalAssets, SceneControllerMode.Standard)]
    [InlineData(Moment.CriticalAssets, SceneControllerMode.Overlay)]
    [InlineData(Moment.Frame, SceneControllerMode.Root)]
    public void A_screen_that_breaks_while_it_loads_or_runs_leads_back_into_the_garden(Moment moment, SceneControllerMode mode)
    {
        using var game = HeadlessGame.New().Expect(FAULT);
        var screen = new BrokenScreen(mode);
        game.Runtime.Scenes.Register(screen.SceneAssetID, () => new BrokenScene(moment));
        game.Runtime.Scenes.Find<GameCoreSceneAssistant>()!.Object.Scene.Container.Inject(screen);
        screen.Open().Forget();
        AssertEndsInTheGarden(game);
    }

    private static void AssertEndsInTheGarden(HeadlessGame game)
    {
        game.Await("ErrorDialog").Play(3).Tap("Restart").GoIn().Play(3);
        Assert.Equal("GardenScene", game.Screens);
        Assert.Single(game.Analytics.Logged, "GameReloadedFromError");
        Assert.Contains(game.Analytics.Logged, l => l.Contains(FAULT, StringComparison.Ordinal));
    }

    public enum Moment
    {
        Build,
        Start,
        CriticalAssets,
        Frame,
    }

    private sealed class BrokenScreen(SceneControllerMode mode) : SceneController
    {
        public override SceneControllerMode Mode => mode;

        public override string SceneAssetID => nameof(BrokenScreen);

        public Task Open() => LoadSceneAsync();
    }

    private sealed class BrokenScene(Moment moment) : SceneDescription
    {
        public override void Build(Scene scene)
        {
            Kettle.FallIf(moment == Moment.Build);
            scene.Add("Kitchen").Add(new Kettle(moment));
        }
    }

    private sealed class Kettle(Moment moment) : Component, ISceneControllerAssistant
    {
        public static void FallIf(bool itIsTime)
        {
            if (itIsTime)
                throw new InvalidOperationException(FAULT);
        }

        public async Task LoadCriticalAssets()
        {
            await NextFrame();
            FallIf(moment == Moment.CriticalAssets);
        }

        protected override void OnStart() => FallIf(moment == Moment.Start);

        protected override void OnFrame(float delta) => FallIf(moment == Moment.Frame);
    }
}
