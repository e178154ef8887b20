namespace Amberlea.Friends;

/// <summary>Opens the list of what the player can give, in a friend's house.</summary>
public sealed class ForestFriendGiftingMenuSceneController() : PanelSceneController<ForestFriendGiftingMenu>("InventoryMenu")
{
    public Task OpenMenuAsync() => LoadSceneAsync();
}

[Scene("InventoryMenu")]
public sealed class ForestFriendGiftingMenuScene : SceneDescription
{
    private ForestFriendGiftingMenu _menu = null!;

    public override void Build(Scene scene) => _menu = ForestFriendGiftingMenu.Build(scene.AddCanvas("Canvas", CanvasOrder.SIDE_PANEL));

    public override void Bind(Bindings bindings)
    {
        bindings.Factory<InventoryItemView.Factory>().From(_menu.Cards, InventoryItemView.Build);
        bindings.Factory<GiftItemTooltip.Factory>().From(_menu.TooltipHolder, GiftItemTooltip.Build);
        FullScreenInputBlocker.Install(bindings);
    }
}
