namespace Amberlea.UI;

/// <summary>Opens the card that tells how to get an item.</summary>
public sealed class GuideTooltipSceneController() : CardSceneController<GuideTooltip>("GuideToolTipScene")
{
    /// <param name="isOnShow">The player has seen the thing openly, so the card makes no secret of a plant that she hasn't met.</param>
    public Task OpenMenuAsync(ID itemID, bool isOnShow = false) => OpenAsync(card => card.Setup(itemID, isOnShow));
}

[Scene("GuideToolTipScene")]
public sealed class GuideToolTipScene : SceneDescription
{
    public override void Build(Scene scene) => GuideTooltip.Build(scene.AddCanvas("Canvas", CanvasOrder.TOOLTIP));

    public override void Bind(Bindings bindings)
    {
        var card = bindings.Container.Scene.Find<GuideTooltip>()!;
        bindings.Bind<ItemGuide>();
        bindings.Bind<GuideTravel>();
        bindings.Factory<ItemInformationReward.Factory>().From(card.CraftingPanelItemHolder, ItemInformationReward.Build);
    }
}
