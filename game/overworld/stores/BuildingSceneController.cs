using Amberlea.HUD;

namespace Amberlea.Overworld;

/// <summary>Opens a house that can be entered from the map. Going back leads to the map again.</summary>
public abstract class BuildingSceneController(HUDSets huds, string sceneAssetID) : SceneController(huds.Building)
{
    public sealed override SceneControllerMode Mode => SceneControllerMode.Standard;

    public sealed override string SceneAssetID => sceneAssetID;

    public Task SwitchToSceneAsync() => LoadSceneAsync();
}

public sealed class ForestFriendLuluSceneController(HUDSets huds) : BuildingSceneController(huds, "ForestFriendLulu");

public sealed class ForestFriendLucasSceneController(HUDSets huds) : BuildingSceneController(huds, "ForestFriendLucas");

public sealed class ForestFriendJacinthaSceneController(HUDSets huds) : BuildingSceneController(huds, "ForestFriendJacintha");

public sealed class ForestFriendSamiraSceneController(HUDSets huds) : BuildingSceneController(huds, "ForestFriendSamira");

public sealed class ForestFriendRavenSceneController(HUDSets huds) : BuildingSceneController(huds, "ForestFriendRaven");

public sealed class ForestFriendRickSceneController(HUDSets huds) : BuildingSceneController(huds, "ForestFriendRick");

public sealed class StoreCafeSceneController(HUDSets huds) : BuildingSceneController(huds, "StoreCafeScene");

public sealed class StoreDecorationSceneController(HUDSets huds) : BuildingSceneController(huds, "StoreDecorationScene");

public sealed class StoreGardenSceneController(HUDSets huds) : BuildingSceneController(huds, "StoreGardenScene");
