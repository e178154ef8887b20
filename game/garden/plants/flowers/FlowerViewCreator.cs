namespace Amberlea.Garden;

/// <summary>Plants a flower of the starting garden, which may have come some way already.</summary>
public sealed class FlowerViewCreator : TileViewCreator
{
    [Inject] private readonly FlowerController.NewFactory _flowerFactory = null!;
    [Inject] private readonly FootprintDataProvider _footprints = null!;

    public int StartingSequenceElementIndex { get; init; }

    public int StartingSequenceInteractionCount { get; init; }

    protected override FootprintData Footprint => _footprints.Get(ItemID);

    protected override void CreateEntity() =>
        _flowerFactory.Create(ItemID, GridPosition, StartingSequenceElementIndex, StartingSequenceInteractionCount);
}

public sealed class FlowerCreationTile(ID flowerID, int stageIndex, int interactionCount) : CreationTile<FlowerViewCreator>(flowerID)
{
    protected override FlowerViewCreator NewCreator() =>
        new() { StartingSequenceElementIndex = stageIndex, StartingSequenceInteractionCount = interactionCount };
}
