namespace Amberlea.Friends;

/// <summary>Opens the list of what the player can give, in a friend's house.</summary>
public sealed class ForestFriendGiftingMenuSceneController : PlaceholderSceneController<ForestFriendGiftingMenu>
{
    private Task _closing = Task.CompletedTask;

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "InventoryMenu";

    public Task OpenMenuAsync() => LoadSceneAsync();

    /// <summary>Whoever asks while the menu slides out waits for the same end.</summary>
    public Task CloseMenuAsync() => _closing.IsCompleted ? _closing = SlideOutAsync() : _closing;

    private async Task SlideOutAsync()
    {
        if (IsLoaded)
            await TargetComponent.AnimateOutAsync();
        await UnloadSceneAsync();
    }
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
