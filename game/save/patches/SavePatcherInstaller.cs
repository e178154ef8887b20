/*
 * Binds the patch director, the record lookup and the patchers for versions 2 to 13. The patchers
 * share one interface, and the director takes them as a list, picks those that are due and sorts
 * them by Version, so the order of binding here doesn't decide the order of running.
 */
using Amberlea.App;

namespace Amberlea.Save;

/// <inheritdoc/>
public sealed class MellixSavePatcherDirector(Lazy<IReadOnlyList<ISavePatcher<MellixGameData>>> patchers)
    : SavePatcherDirector<MellixGameData>(patchers);

/// <summary>Binds the steps that bring older saves up to the present form. Every change of that form adds one.</summary>
public static class SavePatcherInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        // Also bound as restartable: Restart empties the message keys, which would otherwise pile
        // up over restarts.
        bindings.Bind<MellixSavePatcherDirector>().As<IGlobalRestartable>();
        bindings.Bind<PackagedRecords>();
        BindSavePatcher<SavePatcherV2>(bindings);
        BindSavePatcher<SavePatcherV3>(bindings);
        BindSavePatcher<SavePatcherV4>(bindings);
        BindSavePatcher<SavePatcherV5>(bindings);
        BindSavePatcher<SavePatcherV6>(bindings);
        BindSavePatcher<SavePatcherV7>(bindings);
        BindSavePatcher<SavePatcherV8>(bindings);
        BindSavePatcher<SavePatcherV9>(bindings);
        BindSavePatcher<SavePatcherV10>(bindings);
        BindSavePatcher<SavePatcherV11>(bindings);
        BindSavePatcher<SavePatcherV12>(bindings);
        BindSavePatcher<SavePatcherV13>(bindings);
    }

    public static void BindSavePatcher<TSavePatcher>(Bindings bindings)
        where TSavePatcher : class, ISavePatcher<MellixGameData> =>
        bindings.Bind<ISavePatcher<MellixGameData>>().To<TSavePatcher>();
}
