/*
 * Tries parts of the login library apart from the usual login: a hand-made behaviour tree, the
 * routine runner and a styled button. xUnit makes a new instance for each test and disposes it
 * afterwards, so no test sees another's TestPlatform. Time is simulated: the tests advance it with
 * Settle or Frame and then compare what has happened.
 */
using System.Numerics;
using Amberlea.Tests.Engine;
using Amberlea.Tests.Platform;
using Gatewise;
using Gatewise.Managers;
using Gatewise.Nodes;
using Quillon.Gatewise.Core;

namespace Amberlea.Tests.Login;

/// <summary>What the login library offers to games with other flows and screens than ours.</summary>
public sealed class LibraryTests : IDisposable
{
    private readonly TestPlatform _platform = new();

    public void Dispose() => _platform.Dispose();

    [Fact]
    public void A_flow_can_make_its_guest_unasked_wait_for_assets_and_give_a_call_up_early()
    {
        using var game = new LoginGame(_platform.Start()).Start();
        var loader = new Loader();
        var scene = game.Client.Frames.Runtime.Scenes.Loaded.Single(s => s.Name == LoginCore.SceneName);
        var services = scene.Container.Resolve<LoginServices>() with { AssetLoader = loader };
        var tree = new BehaviourTree(Behave.InOrder(
            Behave.Not(new HasRemoteAccounts()),
            new NewGame(),
            new LoadAssets(),
            new GetSettings { NSilentRetries = 2, NNoisyRetries = 0 }));
        bool? result = null;
        tree.OnFinished += success => result = success;
        tree.Variables.Set(services);
        // Start has already set the scene's own flow going, so it is switched off before the
        // second tree acts on the same game.
        scene.Find<LoginCoreView>()!.Flow.Enabled = false;
        scene.Add("Other flow").Add(new BehaviourOwner { Tree = tree });
        tree.Start();
        _platform.Server.Log.Clear();
        _platform.Server.Faults.Answer = "nonsense";
        game.Settle();
        // The tree has made its guest but has no result yet, because LoadAssets waits for the
        // loader's task.
        Assert.Equal(((int)Hubline.Constants.AccountTypes.GUEST, null), (game.Client.Accounts.GetAccountType(), result));

        loader.Done.SetResult();
        game.Settle(3);
        // Two silent tries and no noisy ones make two requests in all, the first included, and
        // then the tree ends with false.
        Assert.Equal((false, 2), (result, _platform.Server.Log.To("settings").Count));
    }

    [Fact]
    public void Routines_run_one_after_the_other_and_a_repeated_action_until_all_are_stopped()
    {
        using var game = _platform.Start();
        game.Frames.Runtime.Enter();
        var (runner, calls) = (game.Get<RoutineRunner>(), "");
        // Due times in seconds: a at 1, b at 1.5, the dot at 1.9, c at 2.5, d at 3, the dot again
        // at 3.8. The frames stop at 4.5, and without OnGamesceneDestroyed the next 45 would bring
        // a dot at 5.7.
        runner.RunRoutinesSequentially([Once("a", delay: 1), Once("b", delay: 0.5)]);
        runner.RunRoutinesConcurrently([Once("d", delay: 1), Once("c", delay: 0.5)], delay: 2);
        runner.RunActionAfterDelay(() => calls += ".", delay: 1.9, once: false);
        game.Frames.Frame(45, seconds: 0.1);
        runner.OnGamesceneDestroyed();
        game.Frames.Frame(45, seconds: 0.1);
        Assert.Equal("ab.cd.", calls);

        IEnumerator<Wait> Once(string name, double delay) => RoutineRunner.ActionAfterDelay(() => calls += name, delay, once: true);
    }

    [Fact]
    public void A_styled_button_gives_way_under_the_finger_and_comes_back()
    {
        using var game = new TestRuntime();
        var button = game.Load(scene =>
        {
            var face = scene.AddCanvas("Canvas").AddImage("Button", Layout.Centre(200, 100), Color.White);
            var title = face.AddLabel("Title", "Go", TextStyle.Body, Layout.Fill());
            var look = new LoginPanelButtonConfig(PictureIndex.Missing, TextStyle.Button);
            face.Object.Add(new LoginPanelButton { Background = face, TitleLabel = title, Config = look });
        }).Find<LoginPanelButton>()!;
        // The label was made with TextStyle.Body, so this style can only come from the button's
        // Config.
        Assert.Equal(TextStyle.Button, button.TitleLabel.Style);

        var rest = button.Transform.LocalPosition;
        game.Runtime.Input.Press(0, new(640, 360));
        game.Frame();
        Assert.Equal(rest + new Vector3(5, -5, 0), button.Transform.LocalPosition);
        game.Runtime.Input.Release(0, new(640, 360));
        game.Frame();
        Assert.Equal(rest, button.Transform.LocalPosition);
    }

    /// <summary>
    /// Keeps LoadAssets waiting until the test itself completes Done.
    /// </summary>
    private sealed class Loader : IDLCAssetLoader
    {
        public TaskCompletionSource Done { get; } = new();

        public Task LoadAllAssetsAsync(CancellationToken cancellationToken) => Done.Task;
    }
}
