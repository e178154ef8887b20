namespace Amberlea.Events;

/// <summary>Opens the stall of Zuduvev.</summary>
public sealed class ShipmentEventPanelSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "ShipmentEventPanelScene";

    public Task OpenMenuAsync(ShipmentEventController shipment) => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}

[Scene("ShipmentEventPanelScene")]
public sealed class ShipmentEventPanelScene : SceneDescription
{
    // TODO(events): the stall
    public override void Build(Scene scene) => scene.AddCanvas("Canvas");
}
