namespace Amberlea.Recipes;

/// <summary>Opens the book of recipes at a station of the hive.</summary>
public sealed class WorkshopRecipeBookSceneController : PanelSceneController<WorkshopRecipeBook>
{
    /// <summary>The open page counts as seen whoever closes the book, and also when the player travels on from it.</summary>
    public WorkshopRecipeBookSceneController()
        : base("WorkshopRecipeBook") => OnSceneUnloadStarted += () => Scene?.Find<WorkshopRecipeBook>()?.MarkRecipesAsSeen();

    public async Task OpenMenuAsync(ID stationID)
    {
        await LoadSceneAsync();
        TargetComponent.StationID = stationID;
    }
}

[Scene("WorkshopRecipeBook")]
public sealed class WorkshopRecipeBookScene : SceneDescription
{
    private SceneObject _workbench = null!;

    public override void Build(Scene scene)
    {
        var canvas = scene.AddCanvas("Canvas", CanvasOrder.PANEL);
        WorkshopRecipeBook.Build(canvas);
        _workbench = canvas.AddPanel("Workbench", Layout.Centre(0, 0));
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Factory<ItemInformationReward.Factory>().From(_workbench, ItemInformationReward.Build);
        bindings.Factory<ItemInformationCost.Factory>().From(_workbench, ItemInformationCost.Build);
        bindings.Factory<CraftingRecipeCell.Factory>().From(_workbench, CraftingRecipeCell.Build);
        bindings.Factory<CraftingStationCell.Factory>().From(_workbench, CraftingStationCell.Build);
        bindings.Factory<PurchaseMenuCell.Factory>().From(_workbench, PurchaseMenuCell.Build);
        bindings.Factory<RecipeGroupTab.Factory>().From(_workbench, RecipeGroupTab.Build);
        ConfirmationButton.Install(bindings);
    }
}
