using System.Net;
using System.Text;
using Amberlea.Server;
using Amberlea.Tests.Engine;
using Amberlea.Tests.Foundation;
using Gatewise.ServerData;
using Hubline;
using Hubline.ServerCommands;
using Microsoft.Data.Sqlite;
using Quillon.Gatewise.Core;
using Quillon.Gatewise.Installer;
using Quillon.Keystrand.Injection;

namespace Amberlea.Tests.Platform;

/// <summary>The real platform server, and games that play on it.</summary>
internal sealed class TestPlatform : IDisposable
{
    public const string SECRET = "bXktdGVzdC1zZWNyZXQtMTIzNA==";
    public const string ADMIN_KEY = "open";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("amberlea");
    private readonly PlatformOptions _options;

    public TestPlatform(string publication = "{}", TimeProvider? clock = null)
    {
        var file = Path.Combine(_folder.FullName, "publication.json");
        File.WriteAllText(file, publication);
        _options = new()
        {
            DataFolder = Path.Combine(_folder.FullName, "server"),
            OAuthClientId = "amberlea",
            OAuthClientSecret = SECRET,
            AdminKey = ADMIN_KEY,
            PublicationFile = file,
            IsUnderTest = true,
            Clock = clock ?? TimeProvider.System,
            SendMail = (address, _, text) =>
            {
                Mails.Add((address, text));
                return Task.CompletedTask;
            },
        };
        Server = StartServer(_options);
    }

    public LocalPlatform Server { get; private set; }

    public List<(string Address, string Text)> Mails { get; } = [];

    /// <summary>Starts the game on a device; what the device keeps is there again at the next start.</summary>
    /// <param name="save">Binds another save than <see cref="TestSave"/>, with its account.</param>
    public TestGame Start(
        string device = "device", ServerConstants? constants = null, bool allowOfflinePlay = true, Action<Bindings>? save = null) =>
        new(Server, FolderOf(device), constants, allowOfflinePlay, save);

    public string FolderOf(string device) => Path.Combine(_folder.FullName, device);

    /// <summary>Stops the server and starts it as the game starts its own.</summary>
    /// <param name="meanwhile">Gets the path of the database.</param>
    /// <param name="signsIn">Whether it still knows maker accounts.</param>
    /// <param name="address">Where players reach it from now on.</param>
    public void RestartServer(Action<string>? meanwhile = null, bool signsIn = true, string address = "http://platform.localhost")
    {
        StopServer();
        meanwhile?.Invoke(Path.Combine(_options.DataFolder, "platform.db"));
        Server = StartServer(
            _options with { IsGamesOwn = true, OAuthClientSecret = signsIn ? SECRET : "", PublicAddress = address });
    }

    /// <summary>Offers a file of downloadable content.</summary>
    /// <param name="path">Begins with its version.</param>
    public void Offer(string path, string text)
    {
        var file = Path.Combine(FolderOf("server"), "content", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, TestContent.Encrypt(text));
    }

    /// <summary>Does what somebody does without the game.</summary>
    public T Browse<T>(Func<HttpClient, Task<T>> visit)
    {
        using var browser = Server.CreateClient();
        return Task.Run(() => visit(browser)).GetAwaiter().GetResult();
    }

    /// <summary>Brings news, coupons, mail or other settings to the players while the server runs.</summary>
    public void Publish(string document)
    {
        var (status, answer) = TryPublish(document);
        Assert.True(status == HttpStatusCode.OK, answer);
    }

    /// <returns>What the keeper is told.</returns>
    public (HttpStatusCode Status, string Text) TryPublish(string document) => Browse(async http =>
    {
        using var content = new StringContent(document, Encoding.UTF8, "application/json");
        content.Headers.Add("X-Admin-Key", ADMIN_KEY);
        using var answer = await http.PostAsync(new Uri("admin/publish", UriKind.Relative), content);
        return (answer.StatusCode, await answer.Content.ReadAsStringAsync());
    });

    /// <summary>Changes the database of a server that has stopped.</summary>
    /// <returns>The number of rows that changed.</returns>
    public static int Execute(string path, string sql)
    {
        using var data = new SqliteConnection($"Data Source={path};Pooling=False");
        data.Open();
        using var command = data.CreateCommand();
#pragma warning disable CA2100
        command.CommandText = sql;
#pragma warning restore CA2100
        return command.ExecuteNonQuery();
    }

    public void Dispose()
    {
        StopServer();
        _folder.Delete(recursive: true);
    }

    private static LocalPlatform StartServer(PlatformOptions options) =>
        Task.Run(() => LocalPlatform.StartAsync(options)).GetAwaiter().GetResult();

    private void StopServer() => Task.Run(async () => await Server.DisposeAsync()).GetAwaiter().GetResult();
}

/// <summary>One run of a game that is nothing but a client of the platform server.</summary>
internal sealed class TestGame : IDisposable
{
    public const string GUEST = "0b6fa5a2-6f0c-4c5e-9f55-2f1f1f6d7a11";
    public const string CONTENT_KEY = TestContent.KEY;

    private readonly HttpClient _http;

    public TestGame(LocalPlatform server, string folder, ServerConstants? constants, bool allowOfflinePlay, Action<Bindings>? save)
    {
        Constants = constants ?? new() { APINAME = "amberlea", OAUTH_CLIENT_ID = "amberlea", OAUTH_CLIENT_SECRET = TestPlatform.SECRET };
        Frames = new(folder: folder);
        _http = server.CreateClient();
        _http.BaseAddress = null; // The real game's client has none either.
        Frames.Runtime.Install(bindings =>
        {
            KeystrandGlobalInstaller.InstallBindings(bindings, new(new(), new(), Constants, CONTENT_KEY));
            bindings.Instance(_http);
            bindings.Instance<KeyChain>(KeyChain);
            bindings.Instance(new KeyChainAccessGroupData("user", "amberlea", "game"));
            GatewiseGlobalInstaller.Install(bindings, new() { AllowOfflinePlay = allowOfflinePlay });
            (save ?? BindTestSave)(bindings);
        });
    }

    public TestRuntime Frames { get; }

    public TestKeyChain KeyChain { get; } = new();

    public ServerConstants Constants { get; }

    public Device Device => Frames.Runtime.Device;

    public CacheFiles Caches => Get<CacheFiles>();

    public TestSave Save => Get<TestSave>();

    public PlatformServer<TestSave, TestProfile> Client => Get<PlatformServer<TestSave, TestProfile>>();

    public CommandServices Commands => Get<CommandServices>();

    public AccountProvider<TestSave, TestProfile> Accounts => Get<AccountProvider<TestSave, TestProfile>>();

    public IServerCommandFactory Factory => Get<IServerCommandFactory>();

    public T Get<T>()
        where T : class => Frames.Runtime.Project.Resolve<T>();

    /// <summary>The records of the player, as the last login or save left them.</summary>
    public ReturnedUserData<TestSave, TestProfile> Document { get; private set; } = null!;

    /// <summary>Makes a call and waits for its answer.</summary>
    public T Ask<T>(Action<Action<T>> call)
        where T : ReturnedData
    {
        Frames.Runtime.Enter();
        var answer = new TaskCompletionSource<T>();
        call(answer.SetResult);
        Frames.Await(answer.Task);
        return answer.Task.Result;
    }

    public TestGame LogIn(string guest = GUEST)
    {
        var login = TryLogIn(Hubline.Constants.AccountTypes.GUEST, guest);
        Assert.False(login.HasErrors(inOfflineMode: true), $"{login}");
        Get<IPlatformServer>().AccessToken = login.access_token;
        return this;
    }

    public LoginData TryLogIn(Hubline.Constants.AccountTypes type, string? id, string? token = null) => Ask<LoginData>(answer =>
        Get<IPlatformServer>().Login(Device.UniqueId, id, null, (int)type, token, null, null, reply => answer(reply)));

    public ReturnedUserData<TestSave, TestProfile> Load() =>
        Document = Ask<ReturnedUserData<TestSave, TestProfile>>(answer => Client.GetUser(reply => answer(reply)));

    /// <summary>Logs in, loads, and plays until there is that much honey.</summary>
    public TestGame Play(int honey)
    {
        LogIn();
        Assert.False(Load().HasErrors(inOfflineMode: true), $"{Document}");
        Save.Honey = honey;
        return this;
    }

    public ReturnedUserData<TestSave, TestProfile> Store() => Ask<ReturnedUserData<TestSave, TestProfile>>(answer =>
        Client.SaveUser(Document.user, Document.userGame!, Save.ToJson(), reply => answer(reply)));

    public void Dispose()
    {
        Frames.Dispose();
        _http.Dispose();
    }

    private void BindTestSave(Bindings bindings)
    {
        ConcreteGameDataInstallerUtility.BuildPlatformServer<TestSave, TestProfile>(bindings, Constants.PRODUCTION_SERVER_URL);
        ConcreteGameDataInstallerUtility.BuildAccountProvider<TestSave, TestProfile>(bindings);
    }
}

/// <summary>A calendar that stands still until the test lets time pass.</summary>
internal sealed class TestCalendar : TimeProvider
{
    private DateTimeOffset _now = new(2027, 4, 1, 8, 0, 0, TimeSpan.Zero);

    /// <summary>How far the device's clock is ahead of universal time.</summary>
    public TimeSpan Offset { get; set; }

    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.CreateCustomTimeZone("Test", Offset, null, null);

    public override DateTimeOffset GetUtcNow() => _now;

    public void Pass(TimeSpan time) => _now += time;
}

/// <summary>A key chain that lasts as long as a test.</summary>
internal sealed class TestKeyChain : KeyChain
{
    public Dictionary<string, string> Values { get; } = [];

    public override void SetService(string service)
    {
    }

    public override string? GetKeyChainValue(string key, string accessGroup) => Values.GetValueOrDefault(key);

    public override void SetKeyChainValue(string key, string value, string accessGroup) => Values[key] = value;

    public override void DeleteKeyChainValue(string key, string accessGroup) => Values.Remove(key);
}

/// <summary>A save with one thing in it.</summary>
[SavedObject]
internal sealed class TestSave : IServerGameData
{
    [Saved] public int Honey { get; set; }
    [Saved] public List<string> Flowers { get; set; } = [];

    public bool DataWipedPreload { get; set; }
    public bool DataValid => true;
    public bool DataCleared { get; set; }

    public void FromJsonOverwrite(string json, Action<string>? onError = null) => Json.Fill(this, json, new() { OnError = onError });

    public string ToJson() => Json.Write(this);

    public void ResetState() => GenerateDefaultState();

    public void GenerateDefaultState() => (Honey, Flowers) = (0, []);
}

[SavedObject]
internal sealed class TestProfile : IServerPublicData
{
    [Saved("level")] public uint Level { get; set; }

    public uint GetLevel() => Level;

    public string GetName() => "";

    public long GetLastGameStartTime() => 0;

    public T AsConcrete<T>() => (T)(object)this;
}
