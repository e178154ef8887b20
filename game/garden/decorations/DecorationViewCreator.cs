namespace Amberlea.Garden;

/// <summary>Sets down a decoration of the starting garden.</summary>
public sealed class DecorationViewCreator : TileViewCreator
{
    [Inject] private readonly DecorationController.NewFactory _decorationFactory = null!;
    [Inject] private readonly FootprintDataProvider _footprints = null!;

    protected override FootprintData Footprint => _footprints.Get(ItemID, RotationDirection.LEFT);

    protected override void CreateEntity() => _decorationFactory.Create(ItemID, GridPosition, RotationDirection.LEFT);
}

public sealed class DecorationCreationTile(ID decorationID) : CreationTile<DecorationViewCreator>(decorationID);
