using Amberlea.HUD;

namespace Amberlea.Overworld;

/// <summary>Opens a house that can be entered from the map. Going back leads to the map again.</summary>
public abstract class BuildingSceneController(HUDSets huds) : SceneController(huds.Building)
{
    public override SceneControllerMode Mode => SceneControllerMode.Standard;

    public Task SwitchToSceneAsync() => LoadSceneAsync();
}

public sealed class ForestFriendLuluSceneController(HUDSets huds) : BuildingSceneController(huds)
{
    public override string SceneAssetID => "ForestFriendLulu";
}

public sealed class ForestFriendLucasSceneController(HUDSets huds) : BuildingSceneController(huds)
{
    public override string SceneAssetID => "ForestFriendLucas";
}

public sealed class ForestFriendJacinthaSceneController(HUDSets huds) : BuildingSceneController(huds)
{
    public override string SceneAssetID => "ForestFriendJacintha";
}

public sealed class ForestFriendSamiraSceneController(HUDSets huds) : BuildingSceneController(huds)
{
    public override string SceneAssetID => "ForestFriendSamira";
}

public sealed class ForestFriendRavenSceneController(HUDSets huds) : BuildingSceneController(huds)
{
    public override string SceneAssetID => "ForestFriendRaven";
}

public sealed class ForestFriendRickSceneController(HUDSets huds) : BuildingSceneController(huds)
{
    public override string SceneAssetID => "ForestFriendRick";
}

public sealed class StoreCafeSceneController(HUDSets huds) : BuildingSceneController(huds)
{
    public override string SceneAssetID => "StoreCafeScene";
}

public sealed class StoreDecorationSceneController(HUDSets huds) : BuildingSceneController(huds)
{
    public override string SceneAssetID => "StoreDecorationScene";
}

public sealed class StoreGardenSceneController(HUDSets huds) : BuildingSceneController(huds)
{
    public override string SceneAssetID => "StoreGardenScene";
}
