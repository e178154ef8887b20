using Amberlea.App;

namespace Amberlea.Save;

/// <inheritdoc/>
public sealed class MellixSavePatcherDirector(Lazy<IReadOnlyList<ISavePatcher<MellixGameData>>> patchers)
    : SavePatcherDirector<MellixGameData>(patchers);

/// <summary>Binds the steps that bring older saves up to the present form. Every change of that form adds one.</summary>
public static class SavePatcherInstaller
{
    public static void InstallBindings(Bindings bindings) =>
        bindings.Bind<MellixSavePatcherDirector>().As<IGlobalRestartable>();

    public static void BindSavePatcher<TSavePatcher>(Bindings bindings)
        where TSavePatcher : class, ISavePatcher<MellixGameData> =>
        bindings.Bind<ISavePatcher<MellixGameData>>().To<TSavePatcher>();
}
