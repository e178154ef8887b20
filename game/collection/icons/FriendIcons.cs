using Amberlea.Friends;

namespace Amberlea.Collection;

/// <summary>An icon of a forest friend.</summary>
public abstract class FriendIconBase : EntityIconBase
{
    [Inject] private readonly ForestFriendManager _forestFriendManager = null!;

    protected override bool EntityIsDiscovered => _forestFriendManager.IsForestFriendDiscovered(EntityID);
}

/// <summary>A friend's face in her row, which takes the taps. She stays unknown until the player has met her.</summary>
public sealed class FriendIconButton : FriendIconBase
{
    public const string UNKNOWN = "CollectionFriendUnknown";

    protected override bool IsVeiled => !Information.IsFriendRevealed(EntityID);

    protected override string IconImageSpriteAddress => IsVeiled ? UNKNOWN : $"PORTRAIT_{EntityID}";

    /// <summary>Until the player has met her, her row opens no page.</summary>
    protected override bool NeedsAttention => !IsVeiled && base.NeedsAttention;

    public static FriendIconButton Build(IPlaced parent, ID id, Layout layout)
    {
        var icon = Build<FriendIconButton>(parent, id, layout);
        icon.AddBadge(right: -14, top: -10);
        return icon;
    }
}

/// <summary>The large picture on a friend's page.</summary>
public sealed class FriendIconDisplay : FriendIconBase
{
    protected override string IconImageSpriteAddress => $"{EntityID}_Full";
}

/// <summary>A guest's face in her row.</summary>
public sealed class GuestIconButton : EntityIconBase
{
    protected override bool EntityIsDiscovered => Information.IsGuestDiscovered(EntityID);

    protected override string IconImageSpriteAddress =>
        EntityIsDiscovered ? GuestCollectionData.GuestLookup[EntityID].IconAddress : FriendIconButton.UNKNOWN;

    public static GuestIconButton Build(IPlaced parent, ID id, Layout layout)
    {
        var icon = Build<GuestIconButton>(parent, id, layout);
        icon.AddBadge(right: -14, top: -10);
        return icon;
    }
}

/// <summary>The large picture on a guest's page.</summary>
public sealed class GuestIconDisplay : EntityIconBase
{
    protected override bool EntityIsDiscovered => true;

    protected override string IconImageSpriteAddress => GuestCollectionData.GuestLookup[EntityID].FullImageAddress;
}
