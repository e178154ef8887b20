using Engine;
using Hubline;
using Quillon.Keystrand.Configuration;
using Quillon.Keystrand.Core;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Interfaces;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers;
using Quillon.Keystrand.Managers.Analytics;
using Quillon.Keystrand.SceneLoading;
using Quillon.Keystrand.Utilities;

namespace Quillon.Keystrand.Injection;

/// <summary>What the foundation is told about the game that it serves.</summary>
public sealed record FoundationSettings(
    FoundationConfiguration Foundation,
    LocalisationConfiguration Localisation,
    ServerConstants Server,
    string ContentKey,
    DatabaseConfiguration? Database = null);

/// <summary>Binds the foundation's services for the whole run. Each is made when it's first asked for.</summary>
public static class KeystrandGlobalInstaller
{
    public static void InstallBindings(Bindings bindings, FoundationSettings settings)
    {
        bindings.Instance(settings.Server);
        bindings.Bind<ISceneLoader>().To<SceneLoader>().OnNewObject("SceneLoader");
        bindings.Bind<FoundationCore>();
        bindings.Bind<FoundationUserData>();
        bindings.Bind<AnalyticsManager>();
        bindings.Bind<EventBus>();
        bindings.Bind<TimeManager>();
        bindings.Instance(settings.Foundation);
        bindings.Instance(settings.Localisation);
        var provider = bindings.Bind<ILocalisationProvider>();
        _ = settings.Localisation.GracefulLocalisation
            ? provider.To<PassthroughLocalisationProvider>()
            : provider.To<LocalisationProvider>();
        bindings.Instance(new EncryptionProvider(settings.ContentKey));
        bindings.Bind<JsonDataUtility>();
        bindings.Bind<DLCDataManager>();
        bindings.Bind<AssetLoader>();
        foreach (var table in settings.Database?.DatabaseTables ?? [])
            table.Bind(bindings);
    }
}
