namespace Amberlea.HUD;

/// <summary>Opens and closes one of the map's two lists.</summary>
public abstract class OWStatusSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public Task OpenMenuAsync() => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync(); // TODO(hud/status): slide out first
}

/// <summary>The list of houses and friends.</summary>
public sealed class OverworldRidazadazStatusHUDSceneController : OWStatusSceneController
{
    public override string SceneAssetID => "OverworldRidazadazStatusHUD";
}

/// <summary>The list of trips.</summary>
public sealed class OverworldStatusHUDSceneController : OWStatusSceneController
{
    public override string SceneAssetID => "OverworldStatusHUD";
}

[Scene("OverworldRidazadazStatusHUD")]
public sealed class OverworldRidazadazStatusHUD : SceneDescription
{
    public override void Build(Scene scene) => scene.Add("Town"); // TODO(hud/status): the list
}

[Scene("OverworldStatusHUD")]
public sealed class OverworldStatusHUD : SceneDescription
{
    public override void Build(Scene scene) => scene.Add("Trips"); // TODO(hud/status): the list
}
