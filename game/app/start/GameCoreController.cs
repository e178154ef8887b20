using Amberlea.Save;
using Gatewise.Managers;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Localisation;

namespace Amberlea.App;

/// <summary>Starts the game core once between two restarts. A start that a restart has overtaken ends without a word.</summary>
public sealed class GameCoreController(
    GameCoreController.Settings settings,
    IPersistenceManager persistenceManager,
    MellixUserData mellixUserData,
    AudioController audioController,
    CoreSceneLoadingStrategy coreSceneLoadingStrategy,
    DLCDataManager dlcDataManager,
    ILocalisationProvider localisationProvider)
    : IGameStarter, IGameCoreRestarter
{
    private Task? _initialiseTask;
    private bool _isInitialised;
    private Task _unloadOperation = Task.CompletedTask;

    public Task SplashSceneUnloadDelay => coreSceneLoadingStrategy.TransitionSceneLoadedAwaiter;

    public void StartGame() => StartGameAsync().Forget();

    public async Task StartGameAsync()
    {
        if (_isInitialised)
            return;

        if (_initialiseTask is { } running)
        {
            await running;
            return;
        }

        // Whatever restarts the game begins with a new one.
        var run = SplashSceneUnloadDelay;
        _initialiseTask = StartAsync(run);
        await _initialiseTask;
        if (run != SplashSceneUnloadDelay)
            return;

        _initialiseTask = null;
        _isInitialised = true;
    }

    public async Task RestartAsync()
    {
        if (!_unloadOperation.IsCompleted)
        {
            await _unloadOperation;
            return;
        }

        _initialiseTask = null;
        _isInitialised = false;
        await (_unloadOperation = coreSceneLoadingStrategy.UnloadCoreSceneAsync());
    }

    private async Task StartAsync(Task run)
    {
        try
        {
            await _unloadOperation;
            mellixUserData.Initialise();

            // What is heard of the scenes before they are shown, such as a full nectar bowl, is as loud as all else.
            audioController.SetAudioVolumes();
            dlcDataManager.LoadDLCManifest();
            localisationProvider.LoadDLCLanguageStrings();
            await coreSceneLoadingStrategy.LoadAndInitialiseCoreSceneAsync(settings.GameCoreSceneName);
        }
        catch (Exception exception) when (run != SplashSceneUnloadDelay)
        {
            Log.Info("A restart has overtaken the start of the game: " + exception.Message);
        }

        if (run != SplashSceneUnloadDelay)
            return;

        audioController.PostGameStarted();
        if (mellixUserData.SavingEnabled)
            persistenceManager.StartSaveLoop();
    }

    /// <param name="GameCoreSceneName">The scene that holds the running game's systems.</param>
    public sealed record Settings(string GameCoreSceneName = "GameCoreScene");
}
