using Amberlea.GlobalInstallers;
using Amberlea.SavePatchers;
using Amberlea.SavePatcherSystem;
using Amberlea.ServerData;
using Amberlea.Tests.Engine;
using Amberlea.Tests.Platform;
using Engine;
using Hubline;
using Hubline.ServerCommands;
using Quillon.Gatewise.Installer;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.Injection;
using Quillon.Kilnwork;

namespace Amberlea.Tests.Save;

/// <summary>One start of the game on a device, signed in at the real server: the player's account, save and choices, no screens.</summary>
internal sealed class PlayedGame : IDisposable
{
    private readonly HttpClient _http;

    public PlayedGame(TestPlatform platform, string device = "device", Action<Bindings>? bind = null)
    {
        var server = new ServerConstants { APINAME = "amberlea" };
        var build = new BuildConfiguration { AllowOfflinePlay = true };
        _http = platform.Server.CreateClient();
        Frames = new(folder: platform.FolderOf(device));
        Frames.Runtime.Install(bindings =>
        {
            KeystrandGlobalInstaller.InstallBindings(bindings, new(new(), new(), server, TestGame.CONTENT_KEY));
            GatewiseGlobalInstaller.Install(bindings, build);
            bindings.Instance(_http);
            bindings.Instance<KeyChain>(new TestKeyChain());
            bindings.Instance(new KeyChainAccessGroupData("user", "amberlea", "game"));
            MellixGlobalDataBucketInstaller.InstallBindings(bindings);
            SavePatcherInstaller.InstallBindings(bindings);
            MellixGlobalHublineInstaller.InstallBindings(bindings, server, build);
            bind?.Invoke(bindings);
        });
    }

    public TestRuntime Frames { get; }

    public MellixGameData Save => Get<MellixGameData>();

    public MellixAccountProvider Account => Get<MellixAccountProvider>();

    public T Get<T>()
        where T : class => Frames.Runtime.Project.Resolve<T>();

    public TBucket Bucket<TBucket>(string name)
        where TBucket : class, IDataBucket => SavePatcherHelper.GetDataBucket<TBucket>(Save, name)!;

    /// <summary>Signs in as a guest, who is the same on every device, and loads her save.</summary>
    public PlayedGame Load()
    {
        if (!Account.LoadLocalSave())
            Account.SetLocalSaveAccountID(TestGame.GUEST, (int)Hubline.Constants.AccountTypes.GUEST);
        var login = (LoginData)Run((f, done, fail) => f.Login(
            Account.GetDeviceID(), TestGame.GUEST, null, (int)Hubline.Constants.AccountTypes.GUEST, null, null, null, done, fail))!;
        Get<IPlatformServer>().AccessToken = login.access_token;
        Account.GenerateDefaultState();
        Account.LoadUserData(Run((f, done, fail) => f.GetUser(done, fail)));
        return this;
    }

    public void Store() => Run((f, done, fail) => f.SaveUserInAccountProvider(0, (command, _) => done(command), fail));

    public void Dispose()
    {
        Frames.Dispose();
        _http.Dispose();
    }

    private ReturnedData? Run(Func<IServerCommandFactory, Action<ServerCommand>, Action<ServerCommand>, ServerCommand> make)
    {
        ServerCommand? done = null;
        make(Get<IServerCommandFactory>(), command => done = command, command => throw new InvalidOperationException($"{command.Data}")).Execute();
        for (var frame = 0; done is null; frame++)
        {
            Assert.True(frame < 100, "No answer came.");
            Frames.Frame();
        }

        return done.Data;
    }
}
