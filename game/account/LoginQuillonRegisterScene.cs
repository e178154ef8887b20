using Quillon.Gatewise.UI;

namespace Amberlea.Account;

/// <summary>Opens the screen on which a player links her garden to a maker account.</summary>
public sealed class LoginQuillonViewSceneController : PlaceholderSceneController<LoginQuillonRegisterSceneAssistant>
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => LoginQuillonRegisterScene.KEY;

    public Task OpenSceneAsync() => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}

/// <summary>Hands the account with which the player signs in to the game.</summary>
public sealed class LoginQuillonRegisterSceneAssistant : Component
{
    [Inject] private readonly LoginQuillonController _loginQuillonController = null!;
    [Inject] private readonly LoginQuillonViewSceneController _loginQuillonSceneController = null!;

    public required LoginQuillonView View { get; init; }

    protected override void OnStart()
    {
        View.OnClosed += () => _loginQuillonSceneController.CloseMenuAsync().Forget();
        View.OnReceivedQuillonAccessToken += _loginQuillonController.OnLoginQuillonCallback;
        View.ShowView(null);
    }
}

[Scene(KEY)]
public sealed class LoginQuillonRegisterScene : SceneDescription
{
    public const string KEY = "LoginQuillonRegisterScene";


    public override void Build(Scene scene)
    {
        var view = LoginQuillonScene.BuildOverGame(scene, KEY, CanvasOrder.PANEL);
        view.Object.Add(new LoginQuillonRegisterSceneAssistant { View = view });
    }
}
