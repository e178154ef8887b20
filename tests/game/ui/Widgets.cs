using Amberlea.Tests.Engine;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.UI;

/// <summary>Scenes with a few widgets and what widgets need. Texts are shown by their keys.</summary>
internal static class Widgets
{
    public static Scene Show(this TestRuntime game, Action<Scene> build, Action<Bindings>? bind = null) => game.Load(build, b => Bind(b, bind), null);

    /// <summary>Widgets that also know the player's things.</summary>
    public static Scene Show(this TestPlayer player, Action<Scene> build, Action<Bindings>? bind = null) => player.Game.Load(build, b => Bind(b, bind), player.Rules);

    private static void Bind(Bindings bindings, Action<Bindings>? bind)
    {
        bindings.Instance(new LocalisationConfiguration());
        bindings.Bind<ILocalisationProvider>().To<PassthroughLocalisationProvider>();
        bindings.Bind<FoundationUserData>();
        bindings.Bind<EventBus>();
        bindings.Bind<AudioController>();
        bindings.Bind<Quillon.Keystrand.Utilities.AssetLoader>();
        bindings.Bind<AssetLoader>().AndInterfaces();
        bindings.Bind<SpriteAddressProvider>();
        bindings.Bind<ViewContextListController>();
        bindings.Bind<TimeHelper>();
        bind?.Invoke(bindings);
    }
}
