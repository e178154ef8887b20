using Quillon.Gatewise.UI;

namespace Amberlea.Account;

/// <summary>Opens the screen on which a player links her garden to a maker account.</summary>
public sealed class LoginQuillonViewSceneController()
    : PanelSceneController<LoginQuillonRegisterSceneAssistant>(LoginQuillonRegisterScene.KEY)
{
    public Task OpenSceneAsync() => LoadSceneAsync();
}

/// <summary>Hands the account with which the player signs in to the game.</summary>
public sealed class LoginQuillonRegisterSceneAssistant : Component, IPanel
{
    private const double FADE_SECONDS = 0.25;

    [Inject] private readonly LoginQuillonController _loginQuillonController = null!;

    public event Action? OnCloseRequested;

    public required LoginQuillonView View { get; init; }

    public Task AnimateOutAsync() => Await(Object.Add(new Group { TakesTaps = false }).FadeTo(0, FADE_SECONDS));

    protected override void OnStart()
    {
        Object.Add<BackNavigationBlocker>(); // The view hears the key itself.
        View.OnClosed += () => OnCloseRequested?.Invoke();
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
