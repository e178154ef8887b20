using Amberlea.Expeditions;

namespace Amberlea.HUD;

/// <summary>Opens and closes one of the map's two lists.</summary>
public abstract class OWStatusSceneController(string sceneAssetID) : PanelSceneController<OWStatusPanel>(sceneAssetID)
{
    public Task OpenMenuAsync() => LoadSceneAsync();
}

/// <summary>The scene of one of the map's lists, with the factories of all kinds of rows.</summary>
public abstract class OWStatusScene<TPanel> : SceneDescription
    where TPanel : OWStatusPanel, new()
{
    private SceneObject _workbench = null!;

    public override void Build(Scene scene)
    {
        var canvas = scene.AddCanvas("Canvas", CanvasOrder.SIDE_PANEL);
        canvas.Object.Add<TPanel>().Build(canvas);
        _workbench = canvas.AddPanel("Workbench", Layout.Centre(0, 0));
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Factory<OWStatusElementBuilding.Factory>().From(_workbench, OWStatusElementBuilding.Build);
        bindings.Factory<OWStatusElementFriend.Factory>().From(_workbench, OWStatusElementFriend.Build);
        bindings.Factory<OWStatusElementExpeditionAvailable.Factory>().From(_workbench, OWStatusElementExpeditionAvailable.Build);
        bindings.Factory<OWStatusElementExpeditionInProgress.Factory>().From(_workbench, OWStatusElementExpeditionInProgress.Build);
        bindings.Factory<OWStatusElementEvent.Factory>().From(_workbench, OWStatusElementEvent.Build);
        bindings.Factory<OWStatusElementExpansion.Factory>().From(_workbench, OWStatusElementExpansion.Build);
        bindings.Factory<BeePortraitDisplay.Factory>().From(_workbench, BeePortraitDisplay.Build);
        bindings.Factory<ItemInformationIcon.Factory>().From(_workbench, ItemInformationIcon.Build);
    }
}
