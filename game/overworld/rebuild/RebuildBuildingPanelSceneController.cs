namespace Amberlea.Overworld;

/// <summary>Opens the panel in which a ruin is rebuilt.</summary>
public sealed class RebuildBuildingPanelSceneController : PlaceholderSceneController<RebuildBuildingPanelView>
{
    public const string SCENE = "RebuildBuildingPanelScene";

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => SCENE;

    /// <summary>The house that the panel shows, or showed last.</summary>
    public ID BuildingID { get; set; } = InWorldOrderBoardView.NOTICE_BOARD_BUILDING_ID;

    public Task OpenMenuAsync(ID buildingID)
    {
        BuildingID = buildingID;
        return LoadSceneAsync();
    }

    public async Task CloseMenuAsync()
    {
        if (IsLoaded)
            await TargetComponent.AnimateOutAsync();
        await UnloadSceneAsync();
    }
}

[Scene(RebuildBuildingPanelSceneController.SCENE)]
public sealed class RebuildBuildingPanelScene : SceneDescription
{
    private RebuildBuildingPanelView _panel = null!;

    public override void Build(Scene scene) => _panel = RebuildBuildingPanelView.Build(scene.AddDialogCanvas(CanvasOrder.PANEL));

    public override void Bind(Bindings bindings)
    {
        bindings.Factory<ItemInformationCost.Factory>().From(_panel.Costs, ItemInformationCost.Build);
        bindings.Factory<ItemInformationReward.Factory>().From(_panel.Rewards, ItemInformationReward.Build);
    }
}
