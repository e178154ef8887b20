namespace Amberlea.App;

/// <summary>Holds the systems of the running game. Nothing in it is seen.</summary>
[Scene("GameCoreScene")]
public sealed class GameCoreScene : SceneDescription
{
    public override void Build(Scene scene) => scene.Add(nameof(GameCoreSceneAssistant)).Add<GameCoreSceneAssistant>();

    public override void Bind(Bindings bindings)
    {
        GameCoreAssetInstaller.InstallBindings(bindings);
        GameCoreControllerInstaller.InstallBindings(bindings);
        GameCoreFactoryInstaller.InstallBindings(bindings);
        GameCoreSceneControllerInstaller.InstallBindings(bindings);
        GameCoreSettings.InstallBindings(bindings);
    }
}
