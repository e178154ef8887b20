/*
 * Runs the start of the game as one sequence. Init stores the systems and wraps StartSystemsAsync
 * in an Initialisation, which InitialiseAsync runs, so Init must come first. The cover begins to
 * appear while the systems load; when both are done, TransitionSceneLoadedTask completes and the
 * first screen is loaded.
 */
using Amberlea.Audio;
using Amberlea.DataManagement.DataStoreSystem;
using Amberlea.Items;
using Amberlea.ModalDialogSystem;
using Amberlea.SceneControllerSystem;
using Amberlea.TimeManagement;
using Engine;

namespace Amberlea.Core;

/// <summary>Brings the game's systems up in their order, then opens the first screen.</summary>
public sealed class GameCoreSceneAssistant : Component
{
    /// <summary>
    /// Completed in StartSystemsAsync alone. Code that awaits it may run on inside TrySetResult,
    /// before the first screen begins to load.
    /// </summary>
    private readonly TaskCompletionSource _transitionSceneLoadedCompletionSource = new();
    private StartingGameSceneLoader _startingGameSceneLoader = null!;
    private GameInitialisationCompleteListController _listeners = null!;
    private InventoryCategoryLookup _inventoryCategoryLookup = null!;
    private Inventory _inventory = null!;
    private DataStore _dataStore = null!;
    private AmbienceController _ambienceController = null!;
    private ModalDialogController _modalDialogController = null!;
    private TimeController _timeController = null!;
    private CheatTimeController _cheatTimeController = null!;
    private ITransitionSceneShower _transitionSceneShower = null!;
    private Initialisation _initialisation = null!;

    /// <summary>Ends when the screen is covered and the first screen is about to open.</summary>
    public Task TransitionSceneLoadedTask => _transitionSceneLoadedCompletionSource.Task;

    [Inject]
    public void Init(
        StartingGameSceneLoader startingGameSceneLoader,
        GameInitialisationCompleteListController listeners,
        InventoryCategoryLookup inventoryCategoryLookup,
        Inventory inventory,
        DataStore dataStore,
        AmbienceController ambienceController,
        ModalDialogController modalDialogController,
        TimeController timeController,
        CheatTimeController cheatTimeController,
        ITransitionSceneShower transitionSceneShower)
    {
        _startingGameSceneLoader = startingGameSceneLoader;
        _listeners = listeners;
        _inventoryCategoryLookup = inventoryCategoryLookup;
        _inventory = inventory;
        _dataStore = dataStore;
        _ambienceController = ambienceController;
        _modalDialogController = modalDialogController;
        _timeController = timeController;
        _cheatTimeController = cheatTimeController;
        _transitionSceneShower = transitionSceneShower;
        _initialisation = new(StartSystemsAsync);
    }

    public Task InitialiseAsync() => _initialisation.RunAsync();

    private async Task StartSystemsAsync()
    {
        // Started but not awaited, so that covering the screen and loading run side by side. If
        // the cover takes 1 second and the systems 3, the wait is about 3, not 4.
        var covered = _transitionSceneShower.ShowTransitionSceneAsync();
        _cheatTimeController.Initialise();
        // The calls are made in this order, but none waits for the one before it to end. A system
        // here can't count on another being ready.
        await Await(Object.Runtime.Waits.All(
            _dataStore.InitialiseAsync(),
            _inventoryCategoryLookup.InitialiseAsync(),
            _inventory.InitialiseAsync(),
            _timeController.InitialiseAsync()));

        // Listeners are told only after all four systems are ready, and before the first screen
        // exists.
        _listeners.Notify();
        _ambienceController.PostGameStarted();
        _modalDialogController.PostGameStarted();
        // The systems may be ready before the cover is. Without this wait the first screen could
        // open in plain view.
        await Await(covered);
        _transitionSceneLoadedCompletionSource.TrySetResult();
        await Await(_startingGameSceneLoader.LoadStartingSceneAsync());
    }
}
