/*
 * Checks which picture a view shows, and how many assets stay held, when loads end late, in the
 * wrong order, without a result or after the view is gone. The constructor adds a loader that
 * answers with a pending task kept in _loads, and End finishes that task, so the test decides when
 * a picture arrives. A load has to be started before End is called for its key, or the lookup
 * fails. Held then tells whether pictures no longer needed were let go.
 */
using Amberlea.Tests.Engine;

namespace Amberlea.Tests.Assets;

/// <summary>Views whose pictures come when the test says so.</summary>
public sealed class AddressableViewTests : IDisposable
{
    private readonly TestRuntime _game = new();
    /// <summary>
    /// Keeps the latest pending load of a key. A new request for the same key that reaches the
    /// loader replaces the entry, and the earlier task can then no longer be finished through End.
    /// </summary>
    private readonly Dictionary<string, TaskCompletionSource<Picture?>> _loads = [];
    private readonly Container _container;
    private readonly SceneObject _root;

    public AddressableViewTests()
    {
        _game.Runtime.Assets.AddLoader(key => (_loads[key] = new()).Task);
        var scene = _game.Load(_ => { }, bindings =>
        {
            bindings.Bind<Quillon.Keystrand.Utilities.AssetLoader>();
            bindings.Bind<AssetLoader>().AndInterfaces();
        });
        _container = scene.Container;
        _root = scene.AddCanvas("Canvas").Object;
    }

    private int Held => _game.Runtime.Assets.HeldCount;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void An_image_shows_what_was_asked_for_last_and_holds_nothing_else()
    {
        var image = _root.AddPanel("Image", Layout.Fill()).Add(new AddressableImage { EnableImageOnCreation = false });
        image.LoadSpriteAsyncVoid("old", shouldEnableOnceLoaded: false);
        image.LoadSpriteAsyncVoid("new", shouldEnableOnceLoaded: false);
        // The newer picture arrives first. The older one that follows must neither replace it nor
        // stay held, hence the count of 1.
        var newer = End("new");
        End("old");
        Assert.Equal((newer, false, 1), (image.Picture, image.Enabled, Held));

        image.LoadSpriteAsyncVoid("late");
        // Clear drops the picture shown and also disowns the load still under way, so its late
        // result must change nothing and the count falls to 0.
        image.Clear();
        End("late");
        Assert.Equal((null, false, 0), (image.Picture, image.Enabled, Held));

        image.LoadSpriteAsyncVoid("next");
        var next = End("next");
        Assert.Equal((next, true, 1), (image.Picture, image.Enabled, Held));

        image.LoadSpriteAsyncVoid("too late");
        // Destroying the view has the same duty as Clear: the picture shown and the one still to
        // come must both be released.
        image.Object.Destroy();
        End("too late");
        Assert.Equal(0, Held);
    }

    [Fact]
    public void A_missing_picture_leaves_the_old_one_and_is_no_fault_of_the_game()
    {
        var sprite = _root.AddPanel("Sprite", Layout.Fill()).Add<AddressableSpriteRenderer>();
        sprite.LoadSpriteAsyncVoid("there");
        var there = End("there");
        sprite.LoadSpriteAsyncVoid("nowhere");
        // A null result plays the missing asset. The call that nobody awaits logs an error with
        // the key and keeps the old picture, and no line of level Exception may appear.
        End("nowhere", exists: false);
        Assert.Equal((there, 1), (sprite.SpriteRenderer.Picture, Held));
        Assert.Contains(_game.Lines, line => line.Level == LogLevel.Error && line.Text.Contains("nowhere", StringComparison.Ordinal));
        Assert.DoesNotContain(_game.Lines, line => line.Level == LogLevel.Exception);

        // The awaited call hands the failure to its caller instead. The key is requested afresh
        // after its first failure; otherwise End would set a finished task again and throw.
        var awaited = sprite.LoadSpriteAsync("nowhere");
        End("nowhere", exists: false);
        Assert.IsAssignableFrom<AssetNotLoadedException>(awaited.Exception?.InnerException);
    }

    [Fact]
    public void What_was_fetched_ahead_is_held_until_it_is_loaded_in_earnest()
    {
        var loader = _container.Resolve<AssetLoader>();
        loader.PreloadSprite("leaf");
        // Fetching the same key twice ahead must still count as one held picture.
        loader.PreloadSprite("leaf");
        End("leaf");
        Assert.Equal(1, Held);

        using var cancelled = new CancellationTokenSource();
        var load = loader.LoadSpriteAsync("leaf", cancelled.Token);
        cancelled.Cancel();
        // A cancelled load ends with null and not with an exception, and it also gives up the hold
        // left by the preload.
        End("leaf");
        Assert.Equal((null, 0), (load.Result, Held));

        loader.PreloadSprite("petal");
        loader.Dispose();
        Assert.Equal(0, Held);
    }

    [Fact]
    public void A_figure_is_shown_in_its_skin_or_hidden()
    {
        var key = _game.Runtime.Skeletons.Keys.First();
        var view = _root.AddPanel("Figure", Layout.Fill()).Add<AddressableSkeletonAnimation>();
        view.LoadSkeletonDataAssetAsyncVoid(key, "", shouldEnableRendererOnceLoaded: false);
        // The skeleton does not wait for End, so a few frames are enough. The flag keeps the
        // renderer off though its data is there.
        _game.Frame(3);
        Assert.Equal((key, false), (view.SkeletonAnimation.Skeleton?.Data.Key, view.SkeletonAnimation.Enabled));
    }

    private Picture? End(string key, bool exists = true)
    {
        // The first frame lets a load just begun reach the loader, and the last one lets the view
        // take up the result. The picture is a copy of one base picture under the asked key, so
        // pictures of different keys compare as unequal.
        _game.Frame();
        var picture = exists ? _game.Runtime.Pictures.Find("ui-card") with { Key = key } : null;
        _loads[key].SetResult(picture);
        _game.Frame();
        return picture;
    }
}
