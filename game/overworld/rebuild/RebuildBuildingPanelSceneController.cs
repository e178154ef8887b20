namespace Amberlea.Overworld;

/// <summary>Opens the panel in which a ruin is rebuilt.</summary>
public sealed class RebuildBuildingPanelSceneController() : PanelSceneController<RebuildBuildingPanelView>(SCENE)
{
    public const string SCENE = "RebuildBuildingPanelScene";

    /// <summary>The house that the panel shows, or showed last.</summary>
    public ID BuildingID { get; set; } = InWorldOrderBoardView.NOTICE_BOARD_BUILDING_ID;

    public Task OpenMenuAsync(ID buildingID)
    {
        BuildingID = buildingID;
        return LoadSceneAsync();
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
