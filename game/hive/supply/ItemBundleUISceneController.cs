/*
 * Loads and unloads the scene of the bundle strip, whose Build must run before Bind, because Bind
 * takes the parents for its factories from the strip that Build stores.
 */
using Amberlea.HUD;

namespace Amberlea.Hive;

/// <summary>Opens the strip of bundles beside the merge table.</summary>
public sealed class ItemBundleUISceneController() : HUDSceneController<ItemBundleUI>("ItemBundleUI")
{
    public Task OpenMenuAsync() => LoadSceneAsync();

    public async Task CloseMenuAsync()
    {
        // An unloaded scene has no strip to animate; otherwise the unload waits until the
        // animation has ended.
        if (IsLoaded)
            await TargetComponent.AnimateOutAsync();
        await UnloadSceneAsync();
    }
}

[Scene("ItemBundleUI")]
public sealed class ItemBundleUIScene : SceneDescription
{
    private ItemBundleUI _strip = null!;

    public override void Build(Scene scene) => _strip = ItemBundleUI.Build(scene.AddCanvas("Canvas", CanvasOrder.SIDE_PANEL));

    public override void Bind(Bindings bindings)
    {
        bindings.Factory<ItemBundlePortrait.Factory>().From(_strip.Portraits, ItemBundlePortrait.Build);
        bindings.Factory<FloatingHelpTextUI.Factory>()
            .From(_strip.Object, parent => FloatingHelpTextUI.Build(parent, "MERGE_TABLE_FULL_HELP"));
        bindings.Factory<EntityItemDisplay.Factory>().From(_strip.Object, EntityItemDisplay.Build);
    }
}
