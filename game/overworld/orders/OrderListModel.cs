using Quillon.Keystrand.Data;

namespace Amberlea.Overworld;

/// <summary>What the save keeps of the notice board and of the garden store's bouquet orders: one order for each slot.</summary>
[SavedObject]
public sealed class OrderListModel : IDataBucket
{
    /// <summary>In the device's local time.</summary>
    [Saved] public DateTime LastDateOrdersRefreshed { get; set; }

    [Saved] public List<OrderInfoModel> OrderBoardOrders { get; private set; } = [];

    [Saved] public List<OrderInfoModel> GardenStoreOrders { get; private set; } = [];

    public void Clear()
    {
        LastDateOrdersRefreshed = default;
        OrderBoardOrders.Clear();
        GardenStoreOrders.Clear();
    }
}

/// <summary>What somebody asks for, and what they give for it.</summary>
[SavedObject]
public sealed class OrderInfoModel(OrderDifficultyLevel orderDifficulty)
{
    /// <summary>Also names the place on the screen from which the rewards fly.</summary>
    [Saved] public string OrderID { get; private set; } = GUIDGenerator.NewGUID();

    [Saved] public OrderInfoState OrderState { get; set; }

    [Saved] public OrderDifficultyLevel OrderDifficulty { get; private set; } = orderDifficulty;

    /// <summary>The house that asks; none for a bouquet.</summary>
    [Saved] public ID? RequesterID { get; set; }

    [Saved] public ItemCollection CostList { get; set; } = [];

    [Saved] public ItemCollection RewardList { get; set; } = [];

    [Saved] public bool HasBeenSeen { get; set; }

    /// <summary>When it was traded or turned down, by the server's clock.</summary>
    [Saved] public DateTime OrderCompleteTime { get; set; }
}

public enum OrderDifficultyLevel
{
    Easy = 0,
    Medium = 1,
    Hard = 2,
}

public enum OrderInfoState
{
    /// <summary>Nobody had anything to ask for; the slot is empty.</summary>
    Disabled = 0,

    /// <summary>Traded or turned down; the slot waits for its next order.</summary>
    Cooldown = 1,

    Active = 2,
}
