namespace Amberlea.Garden;

/// <summary>An ornament in the garden. It does nothing but stand and, if it was drawn from both sides, turn.</summary>
public sealed class DecorationController : GridEntityController
{
    public DecorationController(DecorationModel model, DataStore dataStore)
        : base(model)
    {
        Data = dataStore.Get<DecorationData>().Get(model.ItemID);
        FootprintID = TryGetFootprintID(model.RotationDirection, out var footprintID)
            ? footprintID
            : throw new ArgumentOutOfRangeException(
                nameof(model), $"Cannot find footprint for {nameof(DecorationData)} with id - {ItemID}");
    }

    public new DecorationModel Model => (DecorationModel)base.Model;

    public DecorationData Data { get; }

    public RarityType Rarity => Data.Rarity;

    public bool IsAnimated => Data.IsAnimated;

    public bool IsRotatable => Data.IsRotatable;

    /// <param name="footprintID">The present one if it can't face that way.</param>
    public bool TryGetFootprintID(RotationDirection direction, out ID footprintID)
    {
        var found = Data.TryGetFootprintID(RotationDirectionHelper.GetRotationDirectionSuffix(ItemID, direction));
        footprintID = found ?? FootprintID;
        return found is not null;
    }

    public bool DoesRotationHaveFootprint(RotationDirection direction) => TryGetFootprintID(direction, out _);

    /// <summary>Turns it. The caller has made sure that it can face that way and that the cells are free.</summary>
    public bool TryRotateOnGrid(RotationDirection direction)
    {
        if (!TryGetFootprintID(direction, out var footprintID))
            throw new InvalidOperationException(
                "Tried to rotate a decoration that cannot be rotated! Otherwise, the data is configured incorrectly.");

        (Model.RotationDirection, FootprintID) = (direction, footprintID);
        return true;
    }

    public sealed class ExistingFactory : Factory<DecorationModel, DecorationController>;

    public sealed class NewFactory(ExistingFactory controllers, GardenGridEntityListController garden)
    {
        public DecorationController Create(ID itemID, Vector2Int gridPosition, RotationDirection rotationDirection)
        {
            var decoration = controllers.Create(new(itemID, gridPosition, rotationDirection));
            garden.Register(decoration);
            return decoration;
        }
    }
}
