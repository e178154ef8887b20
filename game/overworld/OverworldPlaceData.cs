namespace Amberlea.Overworld;

/// <summary>Where something stands on the map.</summary>
/// <param name="RequiredDiscoverTokenID">Until it is held, a little cloud hides the place.</param>
/// <param name="DecorTokens">The additions to a friend's home, in the order in which they come.</param>
public sealed record OverworldPlaceData(
    ID ID,
    OverworldPlaceKind Kind,
    Vector2Int Cell,
    ID? RequiredDiscoverTokenID = null,
    IReadOnlyList<ID>? DecorTokens = null) : BaseData(ID);

public enum OverworldPlaceKind
{
    /// <summary>Nothing is there but the pin at the edge of the fog.</summary>
    FOG = 0,
    BUILDING = 1,
    FRIEND = 2,
    SITE = 3,
    STORY = 4,
    HIVE = 5,

    /// <summary>Generated expeditions come and go here.</summary>
    GENERATED = 6,
}
