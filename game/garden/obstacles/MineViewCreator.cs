namespace Amberlea.Garden;

/// <summary>Puts up an obstacle of the starting garden, at every start until a bee has worked on it.</summary>
public sealed class MineViewCreator : TileViewCreator
{
    [Inject] private readonly MineController.NewFactory _mineFactory = null!;

    protected override FootprintData Footprint => DataStore.Get<FootprintData>().Get(DataStore.Get<MineData>().Get(ItemID).FootprintID);

    protected override void CreateEntity() => _mineFactory.Create(ItemID, GridPosition);
}

public sealed class MineCreationTile(ID mineID) : CreationTile<MineViewCreator>(mineID);
