/*
 * Builds the title screen and runs the start of the game beneath it. The scene description passes
 * a new canvas to the view, which lays out the landscape, loading bar, spinner and version label.
 * Once started, the view listens for login and loading events, then waits in turn for a restart in
 * progress and the login engine, starts the game and unloads its own scene. The events only switch
 * the spinner and music; the landscape moves aside whenever the spinner goes off.
 */
using Quillon.Gatewise.Core;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Localisation;

namespace Amberlea.App;

/// <summary>The first thing to be seen: shows the title while the player is logged in and the game starts under it.</summary>
public sealed class SplashSceneView : Component
{
    private const float SPINNER_FADE = 0.2f;

    [Inject] private readonly LoginCore _loginCore = null!;
    [Inject] private readonly IGameStarter _gameStarter = null!;
    [Inject] private readonly EventBus _eventBus = null!;
    [Inject] private readonly RestartController _restartController = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private TitleLandscape _landscape = null!;
    private Image _loadingImage = null!;
    private LocalisedText _versionInfoLabel = null!;
    private bool _spinnerActive;

    public static SplashSceneView Build(Canvas canvas)
    {
        var view = canvas.Object.Add<SplashSceneView>();
        view._landscape = TitleLandscape.Build(canvas);
        LoadingBar.Build(canvas, Layout.Bottom(760, 124).Moved(0, 56));
        view._loadingImage = LoadingImageAnimation.Build(canvas, Layout.BottomRight(170, 170).Moved(-56, 48));
        view._versionInfoLabel = canvas.AddText(
            "Version", "", TextStyle.Small.In(Color.White.WithAlpha(0.8f)).At(0, 0), Layout.BottomLeft(400, 40).Moved(28, 20));
        return view;
    }

    public void StartSpinner() => Show(true);

    public void StopSpinner() => Show(false);

    protected override void OnStart()
    {
        // Listeners are added before StartGameAsync is called, because that method runs at once up
        // to its first unfinished wait and may already raise these events.
        _eventBus.AddListener(GlobalEventType.LoginUIActive, StopSpinner, Destroyed);
        _eventBus.AddListener(GlobalEventType.LoginUIActive, PlayMusic, Destroyed);
        _eventBus.AddListener(GlobalEventType.IncrementLoadingProgress, StartSpinner, Destroyed);
        _versionInfoLabel.SetTextExplicit(Object.Runtime.Device.ApplicationVersion);
        // Starts transparent, so that the first fade goes from 0 to 1.
        _loadingImage.Color = Color.White.WithAlpha(0);
        StartSpinner();
        StartGameAsync().Forget();
    }

    private async Task StartGameAsync()
    {
        if (_restartController.IsRestarting)
            await Await(_restartController.GetRestartAwaiter);

        // If this throws, neither the start of the game nor the unloading below is reached, and
        // the title stays.
        await Await(_loginCore.StartEngine(CancellationToken.None));
        _gameStarter.StartGame();
        await Await(_gameStarter.SplashSceneUnloadDelay);
        Object.Runtime.Scenes.Unload(Object.Scene).Forget();
    }

    /// <summary>Whoever has something to answer first hears the title's music, as loud as this device is set.</summary>
    private void PlayMusic()
    {
        _audioController.SetAudioVolumes();
        _audioController.PlayMusicEvent("event:/Music/Title");
    }

    private void Show(bool isActive)
    {
        // Loading progress can be reported many times; without this check each report would
        // restart the fade and the landscape's move.
        if (_spinnerActive == isActive)
            return;

        _spinnerActive = isActive;
        _landscape.MoveAside(!isActive);
        Tweens.Kill(_loadingImage);
        _loadingImage.FadeTo(isActive ? 1 : 0, SPINNER_FADE);
    }
}

[Scene(RestartController.SPLASH_SCENE_NAME)]
public sealed class SplashScene : SceneDescription
{
    public override void Build(Scene scene) => SplashSceneView.Build(scene.AddCanvas("Splash"));
}
