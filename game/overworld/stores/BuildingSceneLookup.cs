using System.Diagnostics.CodeAnalysis;

namespace Amberlea.Overworld;

/// <summary>
/// Knows which places of the map can be entered, and which of them the player is in. A friend's home has the friend's ID.
/// </summary>
public sealed class BuildingSceneLookup(
    ForestFriendLuluSceneController lulu,
    ForestFriendLucasSceneController lucas,
    ForestFriendJacinthaSceneController jacintha,
    ForestFriendSamiraSceneController samira,
    ForestFriendRavenSceneController raven,
    ForestFriendRickSceneController rick,
    StoreCafeSceneController cafe,
    StoreDecorationSceneController decorationStore,
    StoreGardenSceneController gardenStore)
{
    public static readonly ID CAFE = new("BUILDING_CAFE");
    public static readonly ID DECORATION_STORE = new("BUILDING_DECORATION");
    public static readonly ID GARDEN_STORE = new("BUILDING_GARDEN");

    private readonly OrderedDictionary<ID, BuildingSceneController> _interiors = new()
    {
        [new ID("FORESTFRIEND_001")] = lulu,
        [new ID("FORESTFRIEND_002")] = lucas,
        [new ID("FORESTFRIEND_003")] = jacintha,
        [new ID("FORESTFRIEND_004")] = samira,
        [new ID("FORESTFRIEND_005")] = raven,
        [new ID("FORESTFRIEND_010")] = rick,
        [CAFE] = cafe,
        [DECORATION_STORE] = decorationStore,
        [GARDEN_STORE] = gardenStore,
    };

    public BuildingSceneController Get(ID id) => _interiors[id];

    public bool TryGet(ID id, [NotNullWhen(true)] out BuildingSceneController? controller) => _interiors.TryGetValue(id, out controller);

    /// <returns>The place whose interior is loading or loaded, if there is one.</returns>
    public ID? GetLocationIDForOpenBuildingScene() => _interiors.FirstOrDefault(interior => interior.Value.IsLoadingOrLoaded).Key;
}
