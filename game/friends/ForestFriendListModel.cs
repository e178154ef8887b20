using System.Diagnostics.CodeAnalysis;
using Quillon.Keystrand.Data;

namespace Amberlea.Friends;

/// <summary>What the save keeps of the forest friends.</summary>
[SavedObject]
public sealed class ForestFriendListModel : IDataBucket
{
    [Saved(Reuse = true)]
    public Dictionary<string, ForestFriendStateModel> AllForestFriendStates { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>In the device's local time.</summary>
    [Saved]
    public DateTime LastBoonsRefreshedDate { get; set; }

    public void Clear()
    {
        AllForestFriendStates.Clear();
        LastBoonsRefreshedDate = DateTime.MinValue;
    }

    public void PostDeserialise()
    {
        foreach (var (id, state) in AllForestFriendStates)
            state.EntityID = new(id);
    }
}

/// <summary>What a friend does at the player's next visit.</summary>
public enum VisitBoon
{
    None = 0,
    Quip = 1,
    Request = 2,
    Gift = 3,
}

/// <summary>One friendship.</summary>
[SavedObject]
public sealed class ForestFriendStateModel
{
    /// <summary>A friendship outlives the loss of this member: its key in the list says the same.</summary>
    [Saved, AllowNull]
    public ID EntityID { get; set; } = null!;

    /// <summary>Towards the next level.</summary>
    [Saved]
    public int FriendshipPoints { get; set; }

    /// <summary>0 until the first visit.</summary>
    [Saved]
    public int FriendshipLevel { get; set; }

    [Saved(Reuse = true)]
    public Dictionary<string, int> GiftedItemAmounts { get; } = new(StringComparer.OrdinalIgnoreCase);

    [Saved]
    public List<string> VisitQuipQueue { get; private set; } = [];

    [Saved]
    public VisitBoon NextVisitBoon { get; set; }

    /// <summary>The oldest first.</summary>
    [Saved]
    public List<ForestFriendRequestModel> ActiveRequests { get; private set; } = [];

    [Saved("NextRequestTimer", SkipDefault = true)]
    public TimerBaseModel? NextRequestTimerModel { get; set; }
}

/// <summary>A friend's wish: for one item, or for any of a type. Two wishes for the same are equal.</summary>
[SavedObject]
public sealed record ForestFriendRequestModel
{
    [Saved]
    public ID RequestID { get; init; } = null!;

    /// <summary>It belongs to the friend's story, and the player can't clear it.</summary>
    [Saved]
    public bool IsStoryLineRequest { get; init; }

    public bool DoesItemFulfillRequest(ItemData itemData) => itemData.ID == RequestID || (itemData.ItemTypes?.Contains(RequestID) ?? false);

    public bool Equals(ForestFriendRequestModel? other) => RequestID == other?.RequestID;

    public override int GetHashCode() => RequestID.GetHashCode();
}
