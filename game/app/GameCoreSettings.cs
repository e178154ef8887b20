using Amberlea.Bees;
using Amberlea.Events;
using Amberlea.Garden;
using Amberlea.Services;
using Amberlea.Visitor;

namespace Amberlea.App;

/// <summary>Binds the numbers by which the running game's controllers can be tuned.</summary>
public static class GameCoreSettings
{
    public static void InstallBindings(Bindings bindings)
    {
        bindings.Bind<SettingsTable>();
        bindings.Settings<EventDirector.Settings>("Event calendar");
        bindings.Settings<EventEndOfferController.Settings>("Event calendar");
        bindings.Settings<ShipmentEventController.Settings>("Shipments");
        bindings.Instance(new HapticFeedbackController.Settings());
        bindings.Instance(new HCCharacterSettings());
        bindings.Instance(new MellixAdMediationController.Settings());
        bindings.Instance(new MellixRewardedAdController.Settings());
        bindings.Instance(new LeaderboardsController.Settings());
        bindings.Settings<BeeActionSettings>("Bee actions");
        bindings.Settings<BeeController.Settings>("Explorers");
        bindings.Settings<NectarCollectionController.Settings>("Nectar collector");
        bindings.Settings<MicroEventDirector.Settings>("Garden surprises");
        bindings.Settings<WeedMicroEventController.Settings>("Garden surprises", prefix: "Weed");
        bindings.Settings<FloatingSeedMicroEventController.Settings>("Garden surprises", prefix: "FloatingSeed");
    }
}
