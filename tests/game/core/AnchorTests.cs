using System.Numerics;
using Amberlea.Tests.Engine;

namespace Amberlea.Tests.Core;

public sealed class AnchorTests : IDisposable
{
    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_spot_is_known_as_long_as_its_object_and_then_gives_way()
    {
        var id = new ContextID("Spot");
        var scene = _game.Load(
            s =>
            {
                s.Add("Camera", new Vector3(1, 2, 0)).Add(new Camera { Size = 5 });
                s.Add("Tree", new Vector3(1, 7, 0)).Add(new ViewContextProvider { ContextID = id });
            },
            b => b.Bind<ViewContextListController>());
        var spots = scene.Container.Resolve<ViewContextListController>();
        Assert.True(spots.TryGetContext(id, out var context) && context.IsWorldSpace);
        Assert.Equal(new Vector3(640, 720, 0), spots.TransformToScreenSpace(context).Position);
        Assert.False(spots.ContainsContext(new("spot")));

        var next = scene.Add("Next");
        Assert.Throws<ContextIDAlreadyRegisteredException>(() => spots.Register(id, next, () => default));
        scene.At("Tree")!.Destroy();
        Assert.True(spots.ContainsContext(id));
        spots.Register(id, next, () => new(Vector3.One, false));
        _game.Frame();
        Assert.True(spots.TryGetContext(id, out context));
        Assert.Equal(Vector3.One, spots.TransformToScreenSpace(context).Position);

        next.Destroy();
        _game.Frame();
        Assert.False(spots.TryGetContext(id, out _));
        Assert.Throws<ContextIDNotRegisteredException>(() => spots.Deregister(id));

        var owner = scene.Add("Owner");
        using (spots.CreateViewContextProviderScope(id, owner, () => default))
        {
            owner.Destroy();
            _game.Frame();
            spots.Register(id, scene.Add("Heir"), () => default);
        }

        Assert.True(spots.ContainsContext(id));
    }

    [Fact]
    public void A_spot_goes_with_its_object_though_nobody_looks_for_it_again()
    {
        var scene = _game.Load(_ => { }, b => b.Bind<ViewContextListController>());
        var spots = scene.Container.Resolve<ViewContextListController>();
        var (left, next) = (new ContextID("Left"), new ContextID("Next"));
        spots.Register(left, scene.Add("Left"), () => default);
        scene.At("Left")!.Destroy();
        _game.Frame();
        spots.Register(next, scene.Add("Next"), () => default);
        Assert.Throws<ContextIDNotRegisteredException>(() => spots.Deregister(left));
        Assert.True(spots.ContainsContext(next));
    }

    [Fact]
    public void A_widget_s_spot_is_its_middle_however_it_lies_in_its_parent()
    {
        var scene = _game.Load(
            s => s.AddCanvas("Canvas").AddPanel("Bar", Layout.Top(200, 100)).Add(new ViewContextProvider { ContextID = new("Bar") }),
            b => b.Bind<ViewContextListController>());
        Assert.True(scene.Container.Resolve<ViewContextListController>().TryGetContext(new("Bar"), out var context));
        var bar = ((UiRect)scene.At("Canvas/Bar")!.Transform).WorldRect;
        Assert.Equal(new Vector3(bar.Centre, 0), context.Position);
    }

    [Fact]
    public void A_blocker_keeps_taps_from_what_lies_behind_until_it_has_faded()
    {
        var (behind, blocked) = (0, 0);
        var scene = _game.Load(
            s => s.AddCanvas("Canvas").AddButton("Behind", "", ButtonStyle.Primary, Layout.Fill()).OnClicked += () => behind++,
            FullScreenInputBlocker.Install);
        var blocker = scene.Container.Resolve<FullScreenInputBlocker.Factory>().Create(0.5f, 50, () => blocked++);
        Tap();
        Assert.Equal((0, 1), (behind, blocked));
        _game.Frame(30);
        Assert.Equal(0.5f, blocker.BlockerImage.Alpha, 2);

        var closed = blocker.Close();
        Tap();
        Assert.Equal((0, 2), (behind, blocked));
        _game.Frame(30);
        Tap();
        Assert.True(closed.IsCompletedSuccessfully);
        Assert.Equal((1, 2), (behind, blocked));

        scene.Container.Resolve<FullScreenInputBlocker.Factory>().Create(0, 50, null);
        Tap();
        Assert.Equal(1, behind);
    }

    [Fact]
    public void Two_pointers_are_followed_and_the_left_button_is_the_first_finger()
    {
        var touches = new TouchTracker();
        Pointer left = new(-1, default), second = new(1, default);
        Assert.True(touches.TryAddTouch(second) && touches.TryAddTouch(left));
        Assert.True(touches.TryGetFirstTouch(out var first) && first == left);
        Assert.Throws<InvalidOperationException>(() => touches.TryAddTouch(left));
        Assert.False(touches.TryAddTouch(new(0, default)) || touches.TryRemoveTouch(new(0, default)));
        Assert.False(touches.TryAddTouch(new(2, default)) || touches.TryAddTouch(new(-3, default)));
        Assert.True(touches.TryRemoveTouch(left) && !touches.TryRemoveTouch(left));

        touches.AllowMultitouchTracking = false;
        Assert.False(touches.TryAddTouch(left));
        touches.ClearAllTouches();
        Assert.True(touches.TryAddTouch(left));
    }

    private void Tap()
    {
        var at = _game.Runtime.Screen.Size / 2;
        _game.Runtime.Input.Press(0, at);
        _game.Runtime.Input.Release(0, at);
        _game.Frame(2);
    }
}
