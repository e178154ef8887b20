namespace Amberlea.Garden;

/// <summary>Plants a tree of the starting garden.</summary>
public sealed class TreeViewCreator : TileViewCreator
{
    [Inject] private readonly TreeController.NewFactory _treeFactory = null!;
    [Inject] private readonly FootprintDataProvider _footprints = null!;

    protected override FootprintData Footprint => _footprints.Get(ItemID);

    protected override void CreateEntity() => _treeFactory.Create(ItemID, GridPosition);
}

public sealed class TreeCreationTile(ID treeID) : CreationTile<TreeViewCreator>(treeID);
