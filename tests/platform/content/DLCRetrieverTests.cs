using System.Net;
using Amberlea.Tests.Foundation;
using Hubline;
using Quillon.Keystrand.DLC;

namespace Amberlea.Tests.Platform.Content;

public sealed class DLCRetrieverTests : IDisposable
{
    private const string OBJECT_SUM = "99914b932bd37a50b983c5e7c90ae93b";
    private const string LIST_SUM = "d751713988987e9331980363e24189ce";

    private readonly TestPlatform _platform = new();
    private readonly TestGame _game;
    private readonly Shelf _shelf = new();
    private readonly HttpClient _http;
    private readonly List<string> _events = [];

    public DLCRetrieverTests()
    {
        _game = _platform.Start();
        _http = new(_shelf);
        _shelf.Put("bees.json", "{}");
        _shelf.Put("trees.json", "[]");
        PutManifest(("bees", OBJECT_SUM), ("trees", LIST_SUM.ToUpperInvariant()));
    }

    public void Dispose()
    {
        _game.Dispose();
        _platform.Dispose();
        _http.Dispose();
        _shelf.Dispose();
    }

    [Fact]
    public void Only_what_differs_is_fetched_and_once_is_enough()
    {
        File.WriteAllText(Path.Combine(_game.Device.DataFolder, "bees.json"), TestContent.Encrypt("{}"));
        var retriever = NewRetriever();
        var running = retriever.RetrieveManifestAndRequiredDLC(false);
        Assert.Equal("Already retrieving", retriever.RetrieveManifestAndRequiredDLC(false).Exception!.InnerException!.Message);
        Assert.True(Await(running));
        Assert.Equal(["begin", "trees.json 0", "True"], _events);
        Assert.Equal(["_manifest.json", "trees.json"], _shelf.Asked);

        Assert.True(retriever.RetrieveManifestAndRequiredDLC(false).Result);
        Assert.Equal(2, _shelf.Asked.Count);
    }

    [Fact]
    public void A_file_that_fails_is_asked_for_again_and_then_fails_the_whole()
    {
        _shelf.Put("bees.json", "{ other }");
        var retriever = NewRetriever();
        Assert.False(Await(retriever.RetrieveManifestAndRequiredDLC(false)));
        Assert.Equal(["_manifest.json", "bees.json", "bees.json", "bees.json"], _shelf.Asked);
        Assert.False(_game.Get<DLCDataManager>().LoadDLCManifest());

        _shelf.Put("bees.json", "{}");
        Assert.True(Await(retriever.RetrieveManifestAndRequiredDLC(false)));
        Assert.True(File.Exists(Path.Combine(_game.Device.DataFolder, "trees.json")));
    }

    [Fact]
    public void Others_can_be_added_while_files_are_fetched()
    {
        _shelf.Put("late.json", "{}");
        var late = new ManifestItemData { file = "late", type = "json", md5 = OBJECT_SUM };
        var retriever = NewRetriever();
        Assert.Throws<InvalidOperationException>(() => retriever.AddFileToRetrievalQueue(late));
        retriever.OnBeginRetrieveNextDLC += (name, _) =>
        {
            if (name == "trees.json")
                retriever.AddFileToRetrievalQueue(late);
        };
        Assert.True(Await(retriever.RetrieveManifestAndRequiredDLC(false)));
        Assert.Equal(["_manifest.json", "bees.json", "trees.json", "late.json"], _shelf.Asked);
    }

    [Fact]
    public void Files_with_forbidden_names_are_never_asked_for()
    {
        PutManifest(("../bees", OBJECT_SUM), ("trees", LIST_SUM));
        Assert.False(Await(NewRetriever().RetrieveManifestAndRequiredDLC(true)));
        Assert.Equal(["_manifest.json", "trees.json"], _shelf.Asked);
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void Without_a_network_the_device_serves_if_that_is_allowed(bool isAllowed, bool isUpToDate)
    {
        Assert.True(Await(NewRetriever().RetrieveManifestAndRequiredDLC(false)));
        _game.Device.HasNetwork = false;
        var retriever = NewRetriever(
            isAllowed, new(_game.Get<Quillon.Keystrand.Utilities.JsonDataUtility>(), _game.Get<EncryptionProvider>()));
        Assert.Equal(isUpToDate, Await(retriever.RetrieveManifestAndRequiredDLC(false)));
        Assert.Equal(3, _shelf.Asked.Count);
    }

    private DLCRetriever NewRetriever(bool canUseOfflineDLC = true, DLCDataManager? files = null)
    {
        var runtime = _game.Frames.Runtime;
        var retriever = new DLCRetriever(
            files ?? _game.Get<DLCDataManager>(),
            new() { DownloadRetriesPerFile = 2, CanUseOfflineDLC = canUseOfflineDLC },
            new(_game.Get<IPlatformServer>(), runtime.Waits),
            _http,
            runtime.Context);
        retriever.DLCEndPoint = "http://shelf/";
        retriever.OnBeginRetrieveDLC += () => _events.Add("begin");
        retriever.OnBeginRetrieveNextDLC += (name, left) => _events.Add($"{name} {left}");
        retriever.OnResult += result => _events.Add(result.ToString());
        return retriever;
    }

    private bool Await(Task<bool> result)
    {
        _game.Frames.Await(result);
        return result.Result;
    }

    private void PutManifest(params (string File, string Sum)[] items) =>
        _shelf.Put("_manifest.json", Json.Write(new { Items = items.Select(i => new { file = i.File, type = "json", md5 = i.Sum }) }));

    /// <summary>A server with nothing but files.</summary>
    private sealed class Shelf : HttpMessageHandler
    {
        private readonly Dictionary<string, string> _files = [];

        public List<string> Asked { get; } = [];

        public void Put(string name, string text) => _files[name] = TestContent.Encrypt(text);

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            var name = request.RequestUri!.AbsolutePath[1..];
            Asked.Add(name);
            return Task.FromResult(_files.TryGetValue(name, out var text)
                ? new HttpResponseMessage(HttpStatusCode.OK) { Content = new StringContent(text) }
                : new HttpResponseMessage(HttpStatusCode.NotFound));
        }
    }
}
