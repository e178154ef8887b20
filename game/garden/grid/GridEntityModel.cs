using System.Diagnostics.CodeAnalysis;

namespace Amberlea.Garden;

/// <summary>What the save keeps of anything that stands in the garden.</summary>
[SavedObject]
public abstract class GridEntityModel
{
    /// <summary>An entity whose cell can't be read is dropped: on any other it might stand on a neighbour.</summary>
    [Saved(nameof(GridPosition)), DisallowNull] private Vector2Int? _gridPosition;

    protected GridEntityModel()
    {
    }

    protected GridEntityModel(ID itemID, Vector2Int gridPosition) =>
        (EntityID, ItemID, GridPosition) = (GUIDGenerator.NewGUID(), itemID, gridPosition);

    /// <summary>Base64, so it may hold "/" and "+".</summary>
    [Saved, AllowNull] public string EntityID { get; internal set; } = null!;

    [Saved] public ID ItemID { get; private set; } = null!;

    /// <summary>The cell from which its footprint is counted.</summary>
    public Vector2Int GridPosition
    {
        get => _gridPosition.GetValueOrDefault();
        set => _gridPosition = value;
    }
}
