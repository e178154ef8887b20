using System.Numerics;
using Amberlea.Garden;
using Quillon.Gatewise.UI;

namespace Amberlea.App;

/// <summary>
/// The way to one screen for pictures and tests: goes through the real start, answers its questions as a new guest who
/// agrees to everything, leaves out the opening cutscenes, and opens the screen.
/// </summary>
public sealed class Shortcut(Runtime runtime, string? screen = null)
{
    private const string FIRST_SCREEN = "GardenScene";

    private static readonly string[] COVERS = [RestartController.SPLASH_SCENE_NAME, "SceneTransitionScene"];

    private static readonly Dictionary<string, string> ANSWERS = new()
    {
        [nameof(LoginSelectAccountTypeView)] = "NewGame",
        [nameof(LoginGDPRView)] = "Accept",
        [nameof(LoginUpdateRecommendedNotificationView)] = "Skip",
    };

    private readonly string _screen = screen ?? FIRST_SCREEN;

    /// <summary>Another answer to the first question leads there.</summary>
    private readonly bool _recovers = screen == nameof(LoginRecoverAccountListView);

    private Vector2? _pressed;
    private bool _isOpening;

    /// <summary>Lets the opening cutscenes play, as for a real new player.</summary>
    public bool KeepsOpening { get; init; }

    /// <summary>The screen stands, and nothing covers it.</summary>
    public bool IsThere =>
        IsOpen(_screen) && (!COVERS.Any(IsOpen) || ANSWERS.ContainsKey(_screen) || _recovers || COVERS.Contains(_screen));

    private Container? Game => runtime.Scenes.Find<GameCoreSceneAssistant>()?.Object.Scene.Container;

    /// <summary>Does the next thing, once a frame before the frame itself.</summary>
    public void Step()
    {
        if (_pressed is { } at)
        {
            runtime.Input.Release(0, at);
            _pressed = null;
            return;
        }

        if (IsThere)
            return;

        runtime.Project.Resolve<Opening>().IsSkipped = !KeepsOpening;
        if (!COVERS.Any(IsOpen) && Game?.All<SceneController>().Any(c => c is { Mode: SceneControllerMode.Root, IsLoaded: true }) == true)
            Open();
        else if (runtime.Scenes.Loaded.LastOrDefault(s => ANSWERS.ContainsKey(s.Name)) is { } question)
            Press(question);
    }

    private bool IsOpen(string scene) => runtime.Scenes.Loaded.Any(s => s.Name == scene);

    private void Press(Scene question)
    {
        var answer = _recovers && question.Name == nameof(LoginSelectAccountTypeView) ? "Recover" : ANSWERS[question.Name];
        if (question.FindAll<Button>().FirstOrDefault(b => b.Object.Name == answer) is not { IsOn: true } button)
            return;

        _pressed = ((UiRect)button.Transform).WorldRect.Centre;
        runtime.Input.Press(0, _pressed.Value);
    }

    private void Open()
    {
        if (_isOpening)
            return;

        _isOpening = true;
        var controllers = Game!.All<SceneController>();
        if (controllers.FirstOrDefault(c => c.SceneAssetID == _screen) is { } controller)
            controller.LoadSceneAsync().Forget();
        else
            runtime.Scenes.Load(_screen).Loaded.Forget(); // A notice that a new guest never sees is laid over her garden.
    }
}
