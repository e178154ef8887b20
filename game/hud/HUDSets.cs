using Amberlea.Tutorials;

namespace Amberlea.HUD;

/// <summary>The HUDs that each kind of world loads with itself, in the order in which they begin to load.</summary>
public sealed class HUDSets(Container container)
{
    public SceneController[] Garden =>
    [
        .. OfWorld(Get<GardenToolsHUDSceneController>()),
    ];

    public SceneController[] Overworld => OfWorld(Get<OverworldToolsHUDSceneController>());

    public SceneController[] Hive => OfWorld();

    /// <summary>A store or a friend's house.</summary>
    public SceneController[] Building =>
    [
        Get<CurrencyHUDSceneController>(),
        Get<OfflineHUDSceneController>(),
        Get<DebugHUDSceneController>(),
        Get<ItemFeedbackHUDSceneController>(),
        Get<CollectionsHUDSceneController>(),
        Get<ShopHUDSceneController>(),
        Get<TutorialHUDSceneController>(),
    ];

    private SceneController[] OfWorld(params SceneController[] tools) =>
    [
        Get<CurrencyHUDSceneController>(),
        Get<SettingsHUDSceneController>(),
        Get<OfflineHUDSceneController>(),
        Get<DebugHUDSceneController>(),
        .. tools,
        Get<NavigationHUDSceneController>(),
        Get<CollectionsHUDSceneController>(),
        Get<ShopHUDSceneController>(),
        Get<EventHUDSceneController>(),
        Get<IncomingAlertsHUDSceneController>(),
        Get<ItemFeedbackHUDSceneController>(),
        Get<TutorialHUDSceneController>(),
        Get<PowerItemsHUDSceneController>(),
    ];

    private T Get<T>()
        where T : SceneController => container.Resolve<T>();
}
