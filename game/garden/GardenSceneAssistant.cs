using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Hive;
using Amberlea.Levels;
using Amberlea.Save;
using Gatewise.Managers;

namespace Amberlea.Garden;

/// <summary>The root of the garden: says when it has loaded, keeps a beginner's camera still, and plays the opening.</summary>
public sealed class GardenSceneAssistant : PlaceholderGameSceneAssistant
{
    private const string OPENING_CUTSCENE = "CUTSCENE_NEWGAME";
    private const string GARDEN_INTRO_CUTSCENE = "CUTSCENE_GARDEN_INTRO";
    private const double SECONDS_TO_BACKUP_SAVE = 5;

    [Inject] private readonly Opening _opening = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly CutsceneSceneController _cutsceneSceneController = null!;
    [Inject] private readonly GardenGridEntityViewListController _viewList = null!;
    [Inject] private readonly BeeViewListControllerBase _beeViews = null!;
    [Inject] private readonly InWorldHiveView _inWorldHiveView = null!;
    [Inject] private readonly IPersistenceManager _persistenceManager = null!;
    [Inject] private readonly MellixAccountProvider _accountProvider = null!;
    [Inject] private readonly IGameInitialisationCompleteAwaiter _gameInitialisationCompleteAwaiter = null!;
    [Inject] private readonly TileViewCreatorListController _tileViewCreators = null!;

    public override Task LoadCriticalAssets() => Await(Object.Runtime.Waits.All(
        _viewList.GetInitialisationAwaiter(),
        _beeViews.GetInitialisationAwaiter(),
        _inWorldHiveView.GetInitialisationAwaiter(),
        _tileViewCreators.InitialisationAwaiter));

    protected override void OnStart() => StartAsync().Forget();

    private async Task StartAsync()
    {
        await Await(_milestoneManager.InitialiseAsync());
        await Await(_gameInitialisationCompleteAwaiter.WaitForInitialisationCompleted());
        if (_accountProvider.GetIsSaveDataUnusualAndProbablyBroken())
            ForceBackupSaveAsync().Forget();

        if (_milestoneManager.PlayerLevel < MilestoneManager.LEVEL_TO_UNLOCK_CAMERA)
        {
            // The lock holds in every scene, so its handler outlives the garden.
            CameraController.LockCamera = true;
            _milestoneManager.OnPlayerLevelChanged += UnlockCamera;
        }

        if (_milestoneManager.ShouldShowInitialCutscene && !_opening.IsSkipped)
        {
            _milestoneManager.ShouldShowInitialCutscene = false;
            _cutsceneSceneController.OnCutsceneEnded += PlayGardenIntro;
            OpeningCurtain.Build(Object.Scene);
            await _cutsceneSceneController.StartCutsceneAsync(OPENING_CUTSCENE, displayAsOverlay: true);
        }
    }

    private async Task ForceBackupSaveAsync()
    {
        await Seconds(SECONDS_TO_BACKUP_SAVE);
        Log.Info("[backup save] Game data might be broken, forcing save just in case.");
        _persistenceManager.QueueSave(CancellationToken.None);
    }

    private void UnlockCamera(int oldLevel, int newLevel)
    {
        if (newLevel < MilestoneManager.LEVEL_TO_UNLOCK_CAMERA)
            return;

        _milestoneManager.OnPlayerLevelChanged -= UnlockCamera;
        CameraController.LockCamera = false;
    }

    private void PlayGardenIntro(string endedCutsceneID)
    {
        if (endedCutsceneID != OPENING_CUTSCENE)
            return;

        _cutsceneSceneController.OnCutsceneEnded -= PlayGardenIntro;
        if (!_milestoneManager.ShouldShowGardenIntroCutscene)
            return;

        _milestoneManager.ShouldShowGardenIntroCutscene = false;
        _cutsceneSceneController.StartCutsceneAsync(GARDEN_INTRO_CUTSCENE, displayAsOverlay: true).Forget();
    }
}
