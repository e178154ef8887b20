using Amberlea.Tests.Engine;
using Quillon.Keystrand.Core;
using Quillon.Keystrand.Interfaces;

namespace Amberlea.Tests.Foundation.Loading;

public sealed class SceneLoaderTests : IDisposable
{
    private readonly FoundationGame _game = new();
    private readonly ISceneLoader _loader;

    public SceneLoaderTests()
    {
        _loader = _game.Get<ISceneLoader>();
        Register("View", s => s.Add("View").Add<FoundationCoreView>());
        Register("Main", s => s.Add("Main"));
    }

    private string Loaded => string.Join(' ', _game.Runtime.Scenes.Loaded.Select(s => s.Name));

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Requests_for_a_scene_that_is_loading_share_it_and_the_next_main_scene_takes_it_down()
    {
        var loads = 0;
        _loader.OnUISceneLoaded += _ => loads++;
        var first = _loader.LoadUISceneAsync<FoundationCoreView>("View");
        var second = _loader.LoadUISceneAsync<FoundationCoreView>("View");
        _game.Frames.Frame();
        Assert.Same(first.Result, second.Result);
        Assert.Equal(1, loads);

        var main = _loader.SwitchMainScene("Main");
        _game.Frames.Frame();
        Assert.True(main.IsCompletedSuccessfully);
        Assert.True(_loader.IsCurrentMainScene("Main"));
        Assert.False(_loader.IsUILoaded("View"));
        Assert.Equal("FoundationCoreView Main", Loaded);
    }

    [Fact]
    public void A_switch_takes_down_the_main_scene_that_the_loader_brought_and_no_other()
    {
        Register("Other", s => s.Add("Other"));
        Register("Foreign", s => s.Add("Foreign"));
        _game.Frames.Await(_loader.SwitchMainScene("Main"));
        _game.Frames.Await(_loader.SwitchMainScene("Main"));
        _game.Frames.Await(_loader.SwitchMainScene("Other"));
        Assert.Equal("FoundationCoreView Other", Loaded);

        var foreign = _game.Runtime.Scenes.Load("Foreign");
        _game.Frames.Await(foreign.Loaded);
        _game.Runtime.Scenes.Active = foreign.Scene;
        _game.Frames.Await(_loader.SwitchMainScene("Main"));
        Assert.Equal("FoundationCoreView Other Foreign Main", Loaded);
    }

    [Fact]
    public void A_scene_without_its_view_stays_and_one_that_fails_fails_all_who_wait()
    {
        Register("Hidden", s =>
        {
            var view = s.Add("View");
            view.Add<FoundationCoreView>();
            view.Active = false;
        });
        var hidden = _loader.LoadUISceneAsync<FoundationCoreView>("Hidden");
        _game.Frames.Await(hidden);
        Assert.Null(hidden.Result);
        Assert.True(_loader.IsUILoaded("Hidden"));
        Assert.Equal("Unable to find UI Scene object at path Hidden", _game.Frames.Lines[^1].Text);

        Register("Broken", _ => throw new InvalidDataException("broken"));
        var waiting = new[]
        {
            _loader.LoadUISceneAsync<FoundationCoreView>("Broken"),
            _loader.LoadUISceneAsync<FoundationCoreView>("Broken"),
        };
        _game.Frames.Frame(2);
        Assert.All(waiting, w => Assert.True(w.IsFaulted));
        Assert.False(_loader.IsUILoaded("Broken"));
    }

    private void Register(string name, Action<Scene> build) =>
        _game.Runtime.Scenes.Register(name, () => new TestRuntime.Described(build, null));
}
