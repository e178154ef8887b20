using System.Collections.ObjectModel;

namespace Amberlea.Recipes;

/// <summary>Opens a list of things to be had for other things.</summary>
public sealed class PurchaseMenuSceneController() : PanelSceneController<PurchaseMenu>("PurchaseMenu")
{
    /// <param name="title">A finished text, as is the subtitle.</param>
    public async Task OpenMenuAsync(ReadOnlyCollection<PurchaseMenu.PuchaseMenuItem> puchaseMenuItemList, string title, string subtitle)
    {
        await LoadSceneAsync();
        TargetComponent.PuchaseMenuItemList = puchaseMenuItemList;
        TargetComponent.SetTitleAndSubtitle(title, subtitle);
    }
}

[Scene("PurchaseMenu")]
public sealed class PurchaseMenuScene : SceneDescription
{
    private SceneObject _workbench = null!;

    public override void Build(Scene scene)
    {
        var canvas = scene.AddCanvas("Canvas", CanvasOrder.PANEL);
        PurchaseMenu.Build(canvas);
        _workbench = canvas.AddPanel("Workbench", Layout.Centre(0, 0));
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Factory<ItemInformationReward.Factory>().From(_workbench, ItemInformationReward.Build);
        bindings.Factory<PurchaseMenuCell.Factory>().From(_workbench, PurchaseMenuCell.Build);
    }
}
