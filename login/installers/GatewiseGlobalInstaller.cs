using Engine;
using Gatewise.Managers;
using Gatewise.ServerData;
using Hubline;
using Hubline.Data;
using Hubline.ServerCommands;
using Quillon.Gatewise.Core;
using Quillon.Kilnwork;

namespace Quillon.Gatewise.Installer;

/// <summary>
/// What signing in and the platform server need, whatever the game saves. It lives as long as the application.
/// The host binds what belongs to the machine: the <see cref="HttpClient"/> that reaches the server, and the <see cref="KeyChain"/>.
/// </summary>
public static class GatewiseGlobalInstaller
{
    public static void Install(Bindings bindings, BuildConfiguration buildConfiguration)
    {
        bindings.Bind<ServerCommandListener>();
        bindings.Bind<PlatformSettingsManager>();
        bindings.Bind<ReturnedDataSerialiser>().As<IDisposable>()
            .From(c => ReturnedDataSerialiser.ForInstallation(c.Resolve<Device>().DataFolder));
        bindings.Bind<CacheFiles>();
        bindings.Bind<KeyChainManager>();
        bindings.Bind<CommandServices>();
        bindings.Bind<AccountServices>();
        bindings.Bind<DLCManager>();
        bindings.Bind<LoginCore>().As<ILoginCore>();
        bindings.Bind<ErrorReportServices>();
        bindings.Bind<ErrorLoggingManager>().As<IDisposable>();
        bindings.Bind<ErrorLoggingBlocker>();
        bindings.Bind<RoutineRunner>().OnNewObject(nameof(RoutineRunner));
        bindings.Instance(buildConfiguration);
    }
}
