namespace Amberlea.Tests.Engine;

public sealed class AssetsTests : IDisposable
{
    private readonly string _content = Directory.CreateTempSubdirectory("amberlea-content-").FullName;
    private readonly TestRuntime _game;

    public AssetsTests()
    {
        Directory.CreateDirectory(Path.Combine(_content, "Localisation"));
        File.WriteAllText(Path.Combine(_content, "Localisation", "Core_English.json"), "{}");
        _game = new(_content);
    }

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_content, true);
    }

    [Fact]
    public void A_load_ends_in_a_later_frame_and_every_handle_is_given_back_on_its_own()
    {
        var assets = _game.Runtime.Assets;
        var first = assets.Load<TextAsset>("Core_English.json");
        var second = assets.Load<TextAsset>("Localisation/Core_English");
        Assert.False(first.IsDone);
        second.Dispose();

        _game.Frame(2);
        Assert.Equal(new("Core_English", "{}"), first.Result);
        Assert.True(second.IsDone);
        Assert.Equal(1, assets.HeldCount);

        first.Dispose();
        first.Dispose();
        Assert.Equal(0, assets.HeldCount);
        Assert.Equal("{}", first.Result!.Text);
    }

    [Fact]
    public void What_is_in_memory_is_there_before_the_frame_is_drawn()
    {
        _game.Runtime.Assets.AddLoader(key => Task.FromResult<string?>(key));
        AssetHandle<string>? handle = null;
        _game.Load(scene => scene.Add("Card").Add(new Card { Started = assets => handle = assets.Load<string>("picture") }));
        Assert.Equal("picture", handle!.Result);
    }

    [Theory]
    [InlineData("Nowhere")]
    [InlineData("../Localisation/Core_English")]
    public void A_key_that_is_not_packaged_fails_its_handle_and_nothing_else(string key)
    {
        var handle = _game.Runtime.Assets.Load<TextAsset>(key);
        _game.Frame(2);
        Assert.IsType<FileNotFoundException>(handle.Error);
        Assert.Null(_game.Runtime.Assets.Resource(key));
        Assert.Empty(_game.Lines);
    }

    private sealed class Card : Component
    {
        public required Action<AssetStore> Started { get; init; }

        protected override void OnStart() => Started(Object.Runtime.Assets);
    }
}
