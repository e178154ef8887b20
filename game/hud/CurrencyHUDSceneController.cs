namespace Amberlea.HUD;

/// <summary>Opens the player's level and money over a world.</summary>
public sealed class CurrencyHUDSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "CurrencyHUD";
}

[Scene("CurrencyHUD")]
public sealed class CurrencyHUD : SceneDescription
{
    /// <summary>Over the world and below every panel and dialog.</summary>
    private const int SORT_ORDER = 10;

    public override void Build(Scene scene) => CurrencyHUDSceneAssistant.Build(scene.AddCanvas("Canvas", SORT_ORDER));
}
