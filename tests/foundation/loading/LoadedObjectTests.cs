using Amberlea.Tests.Engine;
using Quillon.Extensions.Managers;
using Quillon.Keystrand.UI;
using Quillon.Keystrand.Utilities;

namespace Amberlea.Tests.Foundation.Loading;

public sealed class LoadedObjectTests : IDisposable
{
    private readonly TestRuntime _game = new();
    private readonly Dictionary<string, TaskCompletionSource<Picture?>> _loads = [];
    private readonly Scene _scene;

    public LoadedObjectTests()
    {
        _game.Runtime.Assets.AddLoader(key => (_loads[key] = new()).Task);
        _game.Runtime.Assets.AddLoader(key => Task.FromResult<Template?>(new(parent => parent.AddChild(key).Add<SpriteRenderer>())));
        _scene = _game.Load(scene => scene.Add("Garden"), bindings => bindings.Bind<Quillon.Keystrand.Utilities.AssetLoader>());
    }

    private AssetStore Assets => _game.Runtime.Assets;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_picture_that_arrives_last_is_shown_and_each_load_is_given_back()
    {
        var view = _scene.Add("Picture").Add<AsyncSpriteRenderer>();
        view.LoadSpriteAsyncVoid("first");
        view.LoadSpriteAsyncVoid("second");
        _game.Frame(2);
        Arrive("second");
        Arrive("first");
        Assert.Equal(("first", 1), (view.Sprite!.Key, Assets.HeldCount));

        var failing = view.LoadSpriteAsync("nowhere");
        _game.Frame(2);
        _loads["nowhere"].SetResult(null);
        _game.Frame();
        Assert.IsType<AssetNotLoadedException<Picture>>(failing.Exception!.InnerException);
        Assert.Equal("first", view.Sprite.Key);

        view.LoadSpriteAsyncVoid("late");
        _game.Frame(2);
        view.Object.Destroy();
        _game.Frame();
        Arrive("late");
        Assert.Equal(0, Assets.HeldCount);
    }

    [Fact]
    public void A_picture_comes_out_of_an_atlas_and_one_that_is_missing_leaves_the_one_before()
    {
        var rose = PictureIndex.Missing with { Key = "rose" };
        var flowers = new PictureIndex();
        flowers.Add(rose);
        Assets.AddLoader(key => Task.FromResult(key == "flowers" ? new SpriteAtlas(flowers) : null));
        var (image, renderer) = (
            _scene.AddCanvas("Canvas").Object.AddChild("Image", new UiRect()).Add<AsyncImage>(),
            _scene.Add("Picture").Add<AsyncSpriteRenderer>());

        Task[] found = [image.LoadSpriteFromAtlasAsync("flowers", "rose"), renderer.LoadSpriteFromAtlasAsync("flowers", "rose")];
        _game.Frame(2);
        Assert.All(found, f => Assert.True(f.IsCompletedSuccessfully));
        Task[] missing =
        [
            image.LoadSpriteFromAtlasAsync("flowers", "lily"),
            renderer.LoadSpriteFromAtlasAsync("flowers", "lily"),
            image.LoadSpriteFromAtlasAsync("trees", "oak"),
        ];
        _game.Frame(2);

        Assert.Equal(
            "Sprite with name: (lily) not found in atlas at addressable path: (flowers)", missing[0].Exception!.InnerException!.Message);
        Assert.True(missing[1].IsCompletedSuccessfully);
        Assert.IsType<AssetNotLoadedException<SpriteAtlas>>(missing[2].Exception!.InnerException);
        Assert.Equal((rose, rose, 2), (image.Sprite, renderer.Sprite, Assets.HeldCount));
    }

    [Fact]
    public void Whoever_wants_no_handle_gets_the_asset_or_nothing_and_leaves_none_behind()
    {
        var rose = Assets.GetAssetAsync<Picture>("rose", release: true, default);
        var nowhere = Assets.GetAssetAsync<Picture>("nowhere", release: false, default);
        var late = Assets.GetAssetAsync<Picture>("late", release: false, new(true));
        var ignored = Assets.GetAssetAsync<Picture>("ignored", release: false, new(true), ignoreWarning: true);
        var several = Assets.BulkAssetLoad<Template>(["a", "b", "a"]);
        _game.Frame(2);
        _loads["nowhere"].SetResult(null);
        foreach (var key in new[] { "rose", "late", "ignored" })
            Arrive(key);
        _game.Frame();

        Assert.Equal(("rose", null, null), (rose.Result!.Key, nowhere.Result, ignored.Result));
        Assert.True(late.IsCanceled);
        Assert.Equal(["a", "b"], several.Result.Keys);
        Assert.Equal(2, Assets.HeldCount);
        AddressableUtility.ReleaseBulkLoadedAssets(several.Result);
        Assert.Equal(0, Assets.HeldCount);
    }

    [Fact]
    public void A_template_is_given_back_with_what_was_made_from_it()
    {
        var garden = _scene.At("Garden")!;
        var wrong = _scene.Container.Make<AddressableTemplateFactory<AsyncImage>>().InstantiateAsync("rose", garden, default);
        _game.Frame(2);
        Assert.Equal("No component of type: Quillon.Keystrand.UI.AsyncImage on object: rose", wrong.Exception!.InnerException!.Message);
        Assert.Equal((0, 0), (garden.Children.Count, Assets.HeldCount));

        var made = _scene.Container.Make<AddressableTemplateFactory<SpriteRenderer>>().InstantiateAsync("lily", garden, default);
        _game.Frame(2);
        Assert.Equal(("lily", 1), (made.Result.Object.Name, Assets.HeldCount));
        made.Result.Object.Destroy();
        _game.Frame();
        Assert.Equal(0, Assets.HeldCount);
    }

    [Theory]
    [InlineData(AsyncOperationHandleLifetime.WhenDisabled, 0, 0)]
    [InlineData(AsyncOperationHandleLifetime.WhenDestroyed, 1, 0)]
    [InlineData(AsyncOperationHandleLifetime.Manual, 1, 1)]
    public void A_load_is_held_as_long_as_its_holder_is_told(
        AsyncOperationHandleLifetime lifetime, int heldAfterDisabling, int heldAfterDestruction)
    {
        var holder = _scene.Add("Holder").Add(new AsyncOperationLifetimeHandler { Lifetime = lifetime });
        holder.SetHandle(Assets.Load<Template>("rose"));
        holder.Enabled = false;
        Assert.Equal(heldAfterDisabling, Assets.HeldCount);
        holder.Object.Destroy();
        _game.Frame();
        Assert.Equal(heldAfterDestruction, Assets.HeldCount);
    }

    private void Arrive(string key)
    {
        _loads[key].SetResult(PictureIndex.Missing with { Key = key });
        _game.Frame();
    }
}
