namespace Amberlea.Garden;

/// <summary>What the save keeps of a decoration that stands in the garden.</summary>
public sealed class DecorationModel : GridEntityModel
{
    public DecorationModel()
    {
    }

    public DecorationModel(ID itemID, Vector2Int gridPosition, RotationDirection rotationDirection)
        : base(itemID, gridPosition) => RotationDirection = rotationDirection;

    [Saved] public RotationDirection RotationDirection { get; set; }
}
