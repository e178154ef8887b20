namespace Amberlea.Events;

/// <summary>Opens Zuduvev's stall over the screen.</summary>
public sealed class ShipmentEventPanelSceneController : PlaceholderSceneController<ShipmentEventPanelView>
{
    private ShipmentEventController _shipment = null!;

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "ShipmentEventPanelScene";

    public Task OpenMenuAsync(ShipmentEventController shipment)
    {
        _shipment = shipment;
        return LoadSceneAsync();
    }

    public async Task CloseMenuAsync()
    {
        if (IsLoaded)
            await TargetComponent.AnimateOutAsync();
        await UnloadSceneAsync();
    }

    protected override Task PostSceneLoadAsync(CancellationToken cancellationToken)
    {
        TargetComponent.SetupAsync(_shipment).Forget();
        return Task.CompletedTask;
    }
}

[Scene("ShipmentEventPanelScene")]
public sealed class ShipmentEventPanelScene : SceneDescription
{
    public override void Build(Scene scene) => ShipmentEventPanelView.Build(scene);

    public override void Bind(Bindings bindings)
    {
        var scene = bindings.Container.Scene;
        ConfirmationButton.Install(bindings);
        bindings.Factory<SelectedItemRequirementPanel.Factory>()
            .From(() => SelectedItemRequirementPanel.Build(scene.AddCanvas("Selection", CanvasOrder.PANEL)));
    }
}
