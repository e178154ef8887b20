namespace Amberlea.Events;

/// <summary>Opens Zuduvev's stall over the screen.</summary>
public sealed class ShipmentEventPanelSceneController() : PanelSceneController<ShipmentEventPanelView>("ShipmentEventPanelScene")
{
    private ShipmentEventController _shipment = null!;

    public Task OpenMenuAsync(ShipmentEventController shipment)
    {
        _shipment = shipment;
        return LoadSceneAsync();
    }

    protected override Task SetupAsync(ShipmentEventPanelView panel)
    {
        panel.SetupAsync(_shipment).Forget();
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
