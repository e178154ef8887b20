namespace Amberlea.Garden;

/// <summary>One cell of the garden as a new player finds it.</summary>
/// <param name="IsAccessible">False under the hive and the nectar bowl.</param>
/// <param name="Entity">What stands here at first. A large thing is named by its cell with the lowest x and y.</param>
/// <param name="StageIndex">How far a plant has grown.</param>
public sealed record GardenCellData(ID ID, Vector2Int Position, bool IsAccessible, ID? Entity, int? StageIndex, int? InteractionCount)
    : BaseData(ID);
