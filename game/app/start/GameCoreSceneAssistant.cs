namespace Amberlea.App;

/// <summary>Brings the game's systems up in their order, then opens the first screen.</summary>
public sealed class GameCoreSceneAssistant : Component
{
    [Inject] private readonly StartingGameSceneLoader _startingGameSceneLoader = null!;
    [Inject] private readonly GameInitialisationCompleteListController _listeners = null!;
    [Inject] private readonly InventoryCategoryLookup _inventoryCategoryLookup = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly AmbienceController _ambienceController = null!;
    [Inject] private readonly ModalDialogController _modalDialogController = null!;
    [Inject] private readonly TimeController _timeController = null!;
    [Inject] private readonly CheatTimeController _cheatTimeController = null!;
    [Inject] private readonly ITransitionSceneShower _transitionSceneShower = null!;
    [Inject] private readonly HeadStart.Request? _headStart = null;

    private readonly TaskCompletionSource _transitionSceneLoadedCompletionSource = new();
    private Initialisation _initialisation = null!;

    /// <summary>Ends when the screen is covered and the first screen is about to open.</summary>
    public Task TransitionSceneLoadedTask => _transitionSceneLoadedCompletionSource.Task;

    [Inject]
    public void Init() => _initialisation = new(StartSystemsAsync);

    public Task InitialiseAsync() => _initialisation.RunAsync();

    private async Task StartSystemsAsync()
    {
        var covered = _transitionSceneShower.ShowTransitionSceneAsync();
        _cheatTimeController.Initialise();
        await Await(Object.Runtime.Waits.All(
            _dataStore.InitialiseAsync(),
            _inventoryCategoryLookup.InitialiseAsync(),
            _inventory.InitialiseAsync(),
            _basicDetailsProvider.InitialiseAsync(),
            _spriteAddressProvider.InitialiseAsync(),
            _timeController.InitialiseAsync()));

        if (_headStart is not null)
            Object.Scene.Container.Make<HeadStart>().Give(_headStart.Level);
        _listeners.Notify();
        _ambienceController.PostGameStarted();
        _modalDialogController.PostGameStarted();
        await Await(covered);
        _transitionSceneLoadedCompletionSource.TrySetResult();
        await Await(_startingGameSceneLoader.LoadStartingSceneAsync());
    }
}
