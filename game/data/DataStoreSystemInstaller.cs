namespace Amberlea.Data;

public static class DataStoreSystemInstaller
{
    /// <summary>Binds a store and the loader that fills it; both live as long as the container.</summary>
    public static void Install<TDataStoreLoader>(Bindings container)
        where TDataStoreLoader : DataStoreLoader
    {
        container.Bind<DataStoreLoader>().To<TDataStoreLoader>().As<IDisposable>();
        container.Bind<DataStore>().As<IDataStoreInitialiseAsync>();
    }
}
