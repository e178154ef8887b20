using Amberlea.App;
using Amberlea.Save;
using Amberlea.Tests.Platform;
using Hubline;
using Hubline.ServerCommands;
using Quillon.Keystrand.Data;

namespace Amberlea.Tests.Save;

/// <summary>One start of the game on a device, signed in at the real server: account, save and choices; no screens or patchers.</summary>
internal sealed class PlayedGame(TestPlatform platform, string device = "device", Action<Bindings>? bind = null) : IDisposable
{
    private readonly TestGame _game = platform.Start(device, save: bindings =>
    {
        MellixGlobalDataBucketInstaller.InstallBindings(bindings);
        bindings.Bind<MellixSavePatcherDirector>();
        MellixGlobalHublineInstaller.InstallBindings(bindings, new(), new());
        bind?.Invoke(bindings);
    });

    public Container Project => _game.Frames.Runtime.Project;

    public MellixGameData Save => Get<MellixGameData>();

    public MellixAccountProvider Account => Get<MellixAccountProvider>();

    public T Get<T>()
        where T : class => _game.Get<T>();

    public TBucket Bucket<TBucket>(string name)
        where TBucket : class, IDataBucket => SavePatcherHelper.GetDataBucket<TBucket>(Save, name)!;

    /// <summary>Signs in as a guest, who is the same on every device, and loads her save.</summary>
    public PlayedGame Load()
    {
        if (!Account.LoadLocalSave())
            Account.SetLocalSaveAccountID(TestGame.GUEST, (int)Hubline.Constants.AccountTypes.GUEST);
        _game.LogIn();
        Account.GenerateDefaultState();
        Account.LoadUserData(Run((factory, done, fail) => factory.GetUser(done, fail)));
        return this;
    }

    public void Store() => Run((factory, done, fail) => factory.SaveUserInAccountProvider(0, (command, _) => done(command), fail));

    public void Dispose() => _game.Dispose();

    private ReturnedData Run(Func<IServerCommandFactory, Action<ServerCommand>, Action<ServerCommand>, ServerCommand> make) =>
        _game.Ask<ReturnedData>(answer =>
        make(_game.Factory, command => answer(command.Data!), command => throw new InvalidOperationException($"{command.Data}")).Execute());
}
