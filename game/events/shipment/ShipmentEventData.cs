namespace Amberlea.Events;

/// <summary>An event at which Zuduvev asks for rows of crates.</summary>
/// <param name="RequirementItemTypes">What he asks for; none for his usual wishes.</param>
public sealed record ShipmentEventData(
    ID EventID,
    IReadOnlyList<ID>? RequirementItemTypes,
    IReadOnlyList<ShipmentEventData.Reward> Rewards) : EventData(EventID)
{
    private const int INITIAL_ROWS = 4;

    public override void Validate()
    {
        base.Validate();
        if (Rewards.Count == 0)
            throw new InvalidOperationException($"Shipment Event {EventID} has an empty dictionary of rewards");

        foreach (var reward in Rewards)
        {
            if (reward.RowIndex is < 0 or >= INITIAL_ROWS)
                throw new InvalidOperationException(
                    $"Shipment Event {EventID} has a reward with an index higher than the number of initial rows");
            if (reward.ItemAmount.Amount == 0)
                throw new InvalidOperationException($"Shipment Event {EventID} has an empty reward items");
        }
    }

    /// <summary>What one of the first rows pays.</summary>
    /// <param name="HCValue">Its worth in amber: the row asks for goods to match.</param>
    public readonly record struct Reward(int RowIndex, ItemAmount ItemAmount, int HCValue);
}
