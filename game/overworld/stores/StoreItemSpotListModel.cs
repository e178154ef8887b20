using Quillon.Keystrand.Data;

namespace Amberlea.Overworld;

/// <summary>What the save keeps of the stores.</summary>
[SavedObject]
public sealed class StoreItemSpotListModel : IDataBucket
{
    [Saved] public Dictionary<ID, StoreItemSpotModel> AllStoreItemSpotModels { get; private set; } = [];

    /// <summary>In the device's local time.</summary>
    [Saved] public DateTime LastDateStoreItemsRefreshed { get; set; }

    public void Clear() => AllStoreItemSpotModels = [];
}

[SavedObject]
public sealed class StoreItemSpotModel(ID entityID)
{
    [Saved] public ID EntityID { get; private set; } = entityID;

    /// <summary>What is on offer; nothing on an empty spot.</summary>
    [Saved] public ID? CurrentItemID { get; set; }

    /// <summary>The player has been in the store since the offer was drawn.</summary>
    [Saved] public bool Seen { get; set; }
}

/// <summary>A spot in a store, as everybody but its list sees it.</summary>
public sealed class StoreItemSpotController(StoreItemSpotModel model)
{
    /// <inheritdoc cref="StoreItemSpotModel.CurrentItemID"/>
    public ID? CurrentItemID => model.CurrentItemID;

    /// <inheritdoc cref="StoreItemSpotModel.Seen"/>
    public bool Seen => model.Seen;

    internal void SetCurrentItemID(ID? currentItemID, bool seenState) => (model.CurrentItemID, model.Seen) = (currentItemID, seenState);
}
