using Amberlea.App;
using Amberlea.Tests.Engine;
using Amberlea.Tests.Foundation;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Utilities;

namespace Amberlea.Tests.Data;

/// <summary>The game's real design data for tests of what reads it.</summary>
internal static class DesignData
{
    /// <summary>Loads the data into a container that also has the test's own bindings.</summary>
    public static Container Load(TestRuntime game, Action<Bindings>? bind = null)
    {
        var container = Install<MellixDataStoreLoader>(game, bind);
        container.Resolve<DataStore>().InitialiseAsync().Forget();
        game.Frame(5);
        return container;
    }

    public static Container Install<TLoader>(TestRuntime game, Action<Bindings>? bind = null)
        where TLoader : DataStoreLoader
    {
        var container = game.Load(_ => { }, bindings =>
        {
            bindings.Bind<JsonDataUtility>();
            bindings.Instance(new EncryptionProvider(TestContent.KEY));
            bindings.Bind<DLCDataManager>();
            DataStoreSystemInstaller.Install<TLoader>(bindings);
            bind?.Invoke(bindings);
        }).Container;
        container.Resolve<DLCDataManager>().LoadDLCManifest();
        return container;
    }
}
