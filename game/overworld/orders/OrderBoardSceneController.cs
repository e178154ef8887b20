namespace Amberlea.Overworld;

/// <summary>Opens the notice board or the garden store's bouquet orders.</summary>
public sealed class OrderBoardSceneController : SceneController
{
    public enum OrderBoardType
    {
        BarterBoard = 0,
        GardenStore = 1,
    }

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "OrderBoard";

    public Task OpenMenuAsync(OrderBoardType orderBoardType) => LoadSceneAsync(); // TODO: the scene

    public Task CloseMenuAsync() => UnloadSceneAsync();
}
