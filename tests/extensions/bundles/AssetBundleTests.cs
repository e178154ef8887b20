/*
 * Checks how asset bundles are registered, fetched, kept, read and unloaded, without a network.
 * The test class is itself the message handler behind the manager's requests: a test puts archives
 * made by Bundle into _served under their addresses, and SendAsync answers from there and notes
 * each request in _asked. Loads go on while frames run, so a test starts one, runs frames and only
 * then looks at callbacks and counts. Failures the manager reports gather in _told.
 */
using System.IO.Compression;
using System.Net;
using Amberlea.Tests.Engine;
using Quillon.Extensions.Managers;

namespace Amberlea.Tests.Extensions;

public sealed class AssetBundleTests : HttpMessageHandler
{
    private const string SERVER = "https://bundles.example/{0}/";
    private const string PICTURES = "page\tpage-0\t64\t64\t1\nrose\t0\t0\t8\t8\t4\t4\t128\t\n";

    private readonly TestRuntime _game = new();
    private readonly Dictionary<string, byte[]> _served = [];
    private readonly List<string> _asked = [];
    private readonly List<string> _told = [];
    private readonly string _packaged;
    private readonly AssetBundleManager _bundles;

    public AssetBundleTests()
    {
        _packaged = Directory.CreateDirectory(Path.Combine(_game.Runtime.Device.DataFolder, "Packaged")).FullName;
        _bundles = new(_game.Runtime, new(this), _packaged);
        _bundles.OnDownloadFailure += (id, detail) => _told.Add($"{id}: {detail}");
    }

    /// <summary>
    /// The test runner calls this through the handler's own Dispose. The manager goes first, as it
    /// was built on the runtime.
    /// </summary>
    protected override void Dispose(bool disposing)
    {
        _bundles.Dispose();
        _game.Dispose();
        base.Dispose(disposing);
    }

    /// <summary>
    /// An address that isn't in _served gets a 404, which is how a test makes a download fail. The
    /// list is locked because requests may come from several threads, which a List can't take.
    /// </summary>
    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        var address = request.RequestUri!.ToString();
        lock (_asked)
            _asked.Add(address);
        return Task.FromResult(_served.TryGetValue(address, out var bytes)
            ? new HttpResponseMessage { Content = new ByteArrayContent(bytes) }
            : new HttpResponseMessage(HttpStatusCode.NotFound));
    }

    [Fact]
    public void A_manifest_on_the_server_leads_to_its_bundles_and_their_assets()
    {
        _served["https://bundles.example/Android/main"] = Bundle(("all", "all.manifest", """{"Bundles":{"Herbs":"v1"}}"""));
        _served["https://bundles.example/Android/Herbs"] = Bundle(
            ("Welcome", "w.txt", "Hello"), ("Flowers", "flowers/index.tsv", PICTURES));
        var loading = new List<bool>();
        _bundles.OnAssetLoading += loading.Add;

        // Starts as null, so that a callback that never came differs from one that told of a
        // failure.
        bool? outcome = null;
        Run(_bundles.RegisterBundleManifestFromUrl(SERVER + "main", autoLoadAssets: true, done => outcome = done, allowHttps: false));

        Assert.True(outcome);
        Assert.Equal((false, true), (loading[0], loading[^1]));
        Assert.Single(loading, isComplete => isComplete);
        // Ids are found whatever their case: registered as Herbs, asked for as HERBS here and as
        // herbs below.
        Assert.Equal("Hello", _bundles.GetAssetFromBundle<TextAsset>("HERBS", "Welcome")!.Text);
        Assert.Equal(8, _bundles.GetSpriteFromAtlas("Herbs", "Flowers", "rose")!.Width);
        Assert.Null(_bundles.GetSpriteFromAtlas("Herbs", "Flowers", "lily"));
        Assert.Null(_bundles.GetAssetFromBundle<SpriteAtlas>("Herbs", "Welcome"));

        // A version that is kept isn't fetched again; the manifest is.
        _bundles.UnloadAllAssetBundles();
        Run(_bundles.RegisterBundleManifestFromUrl(SERVER + "main", autoLoadAssets: true, null, allowHttps: false));
        Assert.True(_bundles.IsBundleLoaded("herbs"));
        Assert.Equal(2, _asked.Count(address => address.EndsWith("main", StringComparison.Ordinal)));
        Assert.Single(_asked, address => address.EndsWith("Herbs", StringComparison.Ordinal));

        // Another server's manifest takes the place of the first.
        _served["https://other.example/main"] = Bundle(("all", "all.manifest", """{"Bundles":{"Trees":"v1"}}"""));
        // Without loading, the bundle only has to be registered; the server doesn't even hold it.
        Run(_bundles.RegisterBundleManifestFromUrl("https://other.example/main", autoLoadAssets: false, done => outcome = done,
            allowHttps: true));
        Assert.True(_bundles.IsBundleRegistered("trees"));
    }

    [Fact]
    public void Two_loads_of_one_bundle_fetch_it_once_and_a_failure_is_told()
    {
        _served["https://bundles.example/a"] = Bundle(("Text", "t.txt", "x"));
        _served["https://bundles.example/damaged"] = [1, 2, 3];
        foreach (var id in new[] { "a", "damaged", "missing" })
            _bundles.RegisterBundle(id, null, 0, $"https://bundles.example/{id}", false, false, true);

        var done = new List<string>();
        // The ids a and A mean one bundle and share one request, and an unknown id makes none,
        // which leaves three. Each callback comes even when its load fails.
        foreach (var id in new[] { "a", "A", "damaged", "missing", "unknown" })
            _bundles.LoadAssetBundle(id, () => done.Add($"{id} {_bundles.IsBundleLoaded(id)}"));
        _game.Frame(10);

        // Sorted, because the order in which the loads end isn't part of what is checked.
        Assert.Equal(["A True", "a True", "damaged False", "missing False", "unknown False"], done.Order(StringComparer.Ordinal));
        Assert.Equal(3, _asked.Count);
        Assert.Equal(
            ["damaged: Bundle", "missing: Bundle", "missing: https://bundles.example/missing"], _told.Order(StringComparer.Ordinal));
    }

    [Fact]
    public void A_packaged_bundle_goes_after_use_unless_it_is_preserved()
    {
        File.WriteAllBytes(Path.Combine(_packaged, "own"), Bundle(("Text", "t.txt", "x"), ("Flowers", "f/index.tsv", PICTURES)));
        _bundles.RegisterBundle("own", null, 0, Path.Combine(_packaged, "own"), false, autoUnloadAfterUse: true, true);

        var taken = new List<string>();
        var loader = new AssetBundleBulkLoader<TextAsset>(_bundles);
        loader.AddItem("own", "Text", text => taken.Add(text!.Text), null);
        // An asset that isn't there still gets its callback, with null, which the string turns
        // into an empty entry.
        loader.AddItem("own", "None", text => taken.Add($"{text}"), () => taken.Add("done"));
        loader.LoadAllItems();
        _game.Frame(10);
        Assert.Equal(["x", "", "done"], taken);

        var atlas = new SpriteAtlasBulkLoader(_bundles, "own", "Flowers");
        // Notes whether the bundle is loaded during the callback: it must still be there then, and
        // gone once the loader has finished.
        atlas.AddLoadItem("rose", picture => taken.Add($"{picture!.Key} {_bundles.IsBundleLoaded("own")}"));
        atlas.LoadAllItems(() => taken.Add("all"));
        // The items were used up by the call before, so this one must not deliver the rose again.
        atlas.LoadAllItems(null);
        _game.Frame(10);
        Assert.Equal(["rose True", "all"], taken[3..]);
        Assert.False(_bundles.IsBundleLoaded("own"));
        Assert.Empty(_asked);
    }

    [Fact]
    public void Stopping_a_load_leaves_nothing_waiting()
    {
        _served["https://bundles.example/main"] = Bundle(("all", "all.manifest", """{"Bundles":{}}"""));
        var called = false;
        _bundles.RegisterBundle("a", null, 0, "https://bundles.example/main", false, false, true);
        _bundles.LoadAssetBundle("a", () => called = true);
        // Stopped before a frame has run, so the callback must never come. The same load is then
        // asked for again, to show that the stopped one doesn't block it.
        _bundles.StopAllDownloads();
        _game.Frame(5);
        Assert.False(called);

        _bundles.LoadAssetBundle("a", () => called = true);
        _game.Frame(5);
        Assert.True(called && _bundles.IsBundleLoaded("a"));

        // Somebody who goes away while her manifest loads keeps nobody waiting either.
        var caller = _game.Runtime.ProjectScene.Add("Leaving").Add<Caller>();
        caller.StartRoutine(
            _bundles.RegisterBundleManifestFromUrl("https://bundles.example/main", autoLoadAssets: true, null, allowHttps: true));
        // The routine's owner goes before the manifest has arrived. The second registration of the
        // same address has to finish nonetheless.
        caller.Object.Destroy();
        _game.Frame();
        bool? outcome = null;
        Run(_bundles.RegisterBundleManifestFromUrl("https://bundles.example/main", autoLoadAssets: false, done => outcome = done,
            allowHttps: true));
        Assert.True(outcome);

        _game.Load(_ => { });
        // Once the new scene is the active one, the bundle counts as unloaded.
        _game.Runtime.Scenes.Active = _game.Runtime.Scenes.Loaded[0];
        Assert.False(_bundles.IsBundleLoaded("a"));
    }

    /// <summary>
    /// The index names a place above or outside the bundle's folder, and the archive holds no such
    /// entry. Together with a picture index whose line breaks off, it has to end in a callback with
    /// null, while the sound text in the same bundle can still be read.
    /// </summary>
    [Theory]
    [InlineData("../secret.txt")]
    [InlineData("/etc/hostname")]
    public void A_bundle_gives_nothing_from_outside_or_damaged_and_keeps_nobody_waiting(string place)
    {
        _served["https://bundles.example/a"] = Bundle(
            ("Text", "t.txt", "x"), ("Outside", place, null), ("Flowers", "f/index.tsv", "rose\t0"));
        _bundles.RegisterBundle("a", "../..", 0, "https://bundles.example/a", false, false, true);
        List<object?> taken = [];
        _bundles.GetAssetFromBundleAsync<TextAsset>("a", "Outside", taken.Add);
        _bundles.GetAssetFromBundleAsync<SpriteAtlas>("a", "Flowers", taken.Add);
        _game.Frame(5);

        Assert.Equal([null, null], taken);
        Assert.Equal("x", _bundles.GetAssetFromBundle<TextAsset>("a", "Text")!.Text);
    }

    /// <summary>
    /// Gives the routine an owner in the project scene and 20 frames to finish; one that still
    /// waits after that fails the test.
    /// </summary>
    private void Run(IEnumerator<Wait> routine)
    {
        var running = _game.Runtime.ProjectScene.Add("Caller").Add<Caller>().StartRoutine(routine);
        _game.Frame(20);
        Assert.True(running.IsOver);
    }

    /// <summary>An archive with texts; an asset in a folder is named by the folder.</summary>
    private static byte[] Bundle(params (string Name, string Place, string? Text)[] assets)
    {
        using var bytes = new MemoryStream();
        // The archive writes its directory only when it is disposed, so this block must end before
        // the bytes are taken; leaveOpen keeps the stream usable until then.
        using (var archive = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
        {
            // The index maps each name to its place. A picture index is listed by its folder, so
            // flowers/index.tsv becomes flowers. Two assets of one name would throw here.
            Add(
                AssetBundle.INDEX,
                Json.Write(assets.ToDictionary(
                    a => a.Name, a => Path.GetFileName(a.Place) == PictureIndex.FILE ? Path.GetDirectoryName(a.Place)! : a.Place)));
            // An asset without text stays in the index but gets no entry, which makes a name that
            // leads nowhere.
            foreach (var (_, place, text) in assets.Where(a => a.Text is not null))
                Add(place, text!);

            void Add(string place, string text)
            {
                // Closed at the end of each call, as an archive being created can have only one
                // entry open at a time.
                using var writer = new StreamWriter(archive.CreateEntry(place).Open());
                writer.Write(text);
            }
        }

        return bytes.ToArray();
    }

    private sealed class Caller : Component;
}
