using Amberlea.Bees;
using Amberlea.Events;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Overworld;

namespace Amberlea.App;

/// <summary>Binds what makes the running game's many small parts, new ones and those of the save.</summary>
public static class GameCoreFactoryInstaller
{
    public static void InstallBindings(Bindings bindings)
    {
        EntityBinder.Bind<FlowerController.ExistingFactory, FlowerController.NewFactory>(bindings);
        EntityBinder.Bind<MineController.ExistingFactory, MineController.NewFactory>(bindings);
        EntityBinder.Bind<ShrubController.ExistingFactory, ShrubController.NewFactory>(bindings);
        EntityBinder.Bind<CropController.ExistingFactory, CropController.NewFactory>(bindings);
        EntityBinder.Bind<TreeController.ExistingFactory, TreeController.NewFactory>(bindings);
        EntityBinder.Bind<DecorationController.ExistingFactory, DecorationController.NewFactory>(bindings);
        EntityBinder.Bind<WeedController.ExistingFactory, WeedController.NewFactory>(bindings);
        bindings.Bind<FootprintDataProvider>();

        bindings.Bind<BeeController.ExistingFactory>();
        bindings.Bind<BeeController.NewFactory>();
        bindings.Bind<ExpeditionCampaign.Factory>();
        bindings.Factory<ExpeditionSite.Factory>();
        bindings.Factory<ExpeditionStory.Factory>();
        bindings.Factory<ExpeditionGenerated.Factory>();
        bindings.Bind<OrderGenerator>();

        bindings.Factory<ShipmentEventController.Factory>();
        bindings.Factory<SnailEventController.Factory>();
        bindings.Bind<TimerServices>();
        bindings.Bind<Timer.Factory>();
        bindings.Bind<Timer.ExistingFactory>();
        bindings.Bind<RepeatingTimer.Factory>();
        bindings.Bind<RepeatingTimer.ExistingFactory>();
        bindings.Factory<WeedMicroEventController.Factory>();
        bindings.Factory<FloatingSeedMicroEventController.Factory>();
        bindings.Bind<ForestFriend.Factory>();
    }
}
