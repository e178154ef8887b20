using Quillon.Extensions;

namespace Amberlea.Garden;

/// <summary>What the save keeps of anything that stands in the garden.</summary>
[SavedObject]
public abstract class GridEntityModel
{
    protected GridEntityModel()
    {
    }

    protected GridEntityModel(ID itemID, Vector2Int gridPosition) =>
        (EntityID, ItemID, GridPosition) = (GUIDGenerator.NewGUID(), itemID, gridPosition);

    /// <summary>Base64, so it may hold "/" and "+".</summary>
    [Saved] public string EntityID { get; private set; } = null!;

    [Saved] public ID ItemID { get; private set; } = null!;

    /// <summary>The cell from which its footprint is counted.</summary>
    [Saved] public Vector2Int GridPosition { get; set; }
}
