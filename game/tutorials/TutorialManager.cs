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

    private readonly TutorialListModel _model;
    private readonly Inventory _inventory;
    private readonly ILocalisationProvider _texts;
    private readonly Initialisation _initialisation;
    private Tutorial? _mainTutorial;
    private Tutorial? _hintTutorial;

    public TutorialManager(TutorialListModel model, DataStore dataStore, Inventory inventory, ILocalisationProvider texts, IWaits waits)
    {
        (_model, _inventory, _texts) = (model, inventory, texts);
        _initialisation = new(async () =>
        {
            await waits.All(dataStore.InitialisationAwaiter, inventory.InitialisationAwaiter);
            SetupMainTutorial();
            CheckIfShouldInitialiseNextTutorial();
        });
    }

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
    public Tutorial? GetActiveTutorial() => IsMainTutorialActive ? _mainTutorial : _hintTutorial is { IsComplete: false } ? _hintTutorial : null;

    private void SetupMainTutorial() =>
        Tutorial.NewBuilder(_inventory, _model.MainTutorialModel).AddSteps(Steps(MAIN_STEP_COUNT)).GetRef(out _mainTutorial).Build();

    private void CheckIfShouldInitialiseNextTutorial()
    {
        if (!IsMainTutorialActive && _hintTutorial is null)
            Tutorial.NewBuilder(_inventory, _model.HintTutorialModel).AddSteps(Steps(HINT_STEP_COUNT)).GetRef(out _hintTutorial).Build();
    }

    // TODO: the real steps.
    private static IEnumerable<TutorialStep> Steps(int count) => Enumerable.Repeat(new TutorialStep("", "", "", null, _ => { }), count);
}
