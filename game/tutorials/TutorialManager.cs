using Amberlea.Friends;
using Amberlea.Overworld;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tutorials;

/// <summary>
/// Owns the main tutorial and the hints that follow it. Features ask it what to hold back from a new player; both tutorials are
/// unknown until <see cref="InitialiseAsync"/> has ended.
/// </summary>
public sealed class TutorialManager : IInitialisable
{
    public const int MAIN_STEP_COUNT = 28;
    public const int HINT_STEP_COUNT = 32;

    /// <summary>Explanations let rewards and level-ups go first.</summary>
    public const int DIALOG_PRIORITY = 1;

    public static readonly ID SHEARS_ITEMID = new("ITEM_035");

    private readonly TutorialListModel _model;
    private readonly Initialisation _initialisation;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly GenericModalDialogSceneController _genericDialog = null!;
    [Inject] private readonly IWaits _waits = null!;

    // The features that the steps listen to ask this manager in turn.
    [Inject] private readonly Lazy<ForestFriendManager> _friends = null!;
    [Inject] private readonly Lazy<OverworldManager> _overworld = null!;
    [Inject] private readonly Lazy<MainTutorialSteps> _mainSteps = null!;
    [Inject] private readonly Lazy<HintTutorialSteps> _hintSteps = null!;
    [Inject] private readonly Lazy<NurtureSpeedUp> _nurtureSpeedUp = null!;
    private Tutorial? _mainTutorial;
    private Tutorial? _hintTutorial;

    public TutorialManager(TutorialListModel model) => (_model, _initialisation) = (model, new(SetUpAsync));

    public Tutorial? MainTutorial => _mainTutorial;

    /// <summary>None until the main tutorial is complete.</summary>
    public Tutorial? HintTutorial => _hintTutorial;

    public bool IsMainTutorialActive => _mainTutorial is { IsComplete: false };

    /// <summary>The title of the steps that ask the player to plant.</summary>
    public string TutorialStepPlantSeedlings => _texts.GetString("TUTORIAL_STEP_PLANT_SEEDLINGS");

    public bool IsPlantSeedlingsStep => _mainTutorial?.CurrentStep is { } step && step.TitleText == TutorialStepPlantSeedlings;

    public bool HintPanelCollapsed
    {
        get => _model.HintPanelCollapsed;
        set => _model.HintPanelCollapsed = value;
    }

    /// <summary>The player has been asked once whether she wants to send too few explorers.</summary>
    public bool ShownBeePowerNagScreen
    {
        get => _model.ShownBeePowerNagScreen;
        set => _model.ShownBeePowerNagScreen = value;
    }

    public bool ShownBouquetOrderIntroScreen
    {
        get => _model.ShownBouquetOrderIntroScreen;
        set => _model.ShownBouquetOrderIntroScreen = value;
    }

    public void Initialize() => InitialiseAsync().Forget();

    public Task InitialiseAsync() => _initialisation.RunAsync();

    /// <returns>None when both are complete.</returns>
    public Tutorial? GetActiveTutorial() =>
        IsMainTutorialActive ? _mainTutorial : _hintTutorial is { IsComplete: false } ? _hintTutorial : null;

    public void DisplayTutorialCompleteDialog() => Tell("TUTORIAL_STEP_GREAT_JOB", "TUTORIAL_STEP_GREAT_JOB_BODY");

    public void DisplayBeePowerInfoDialog() => Tell("TUTORIAL_DIALOG_BEEPOWER_TITLE", "TUTORIAL_DIALOG_BEEPOWER_BODY");

    private async Task SetUpAsync()
    {
        await _waits.All(
            _dataStore.InitialisationAwaiter,
            _inventory.InitialisationAwaiter,
            _friends.Value.InitialiseAsync(),
            _overworld.Value.InitialiseAsync());
        SetupMainTutorial();
    }

    private void SetupMainTutorial()
    {
        var steps = _mainSteps.Value.Build();
        var main = Tutorial.NewBuilder(_inventory, _model.MainTutorialModel).AddSteps(steps).GetRef(out _mainTutorial).Build();
        if (main.IsComplete)
        {
            SetupHintTutorial();
            return;
        }

        _nurtureSpeedUp.Value.Start();
        main.OnTutorialComplete += _nurtureSpeedUp.Value.Stop;
        main.OnTutorialComplete += SetupHintTutorial;
    }

    private void SetupHintTutorial() =>
        Tutorial.NewBuilder(_inventory, _model.HintTutorialModel).AddSteps(_hintSteps.Value.Build()).GetRef(out _hintTutorial).Build();

    private void Tell(string title, string body) =>
        _dialogs.Enqueue(new ModalDialog(title, body, [new("OKAY")], _genericDialog, Priority: DIALOG_PRIORITY));
}
