using System.Numerics;
using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Levels;
using Amberlea.Recipes;
using Amberlea.Visitor;

namespace Amberlea.Hive;

/// <summary>Runs a visit to the hive: its two story scenes, and the way into merge mode and back.</summary>
public sealed class HiveSceneAssistant : PlaceholderGameSceneAssistant
{
    private const float TRAVEL_PAN_DELAY = 1;

    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly HiveSceneController _hiveSceneController = null!;
    [Inject] private readonly MergeGridView _table = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly BeeListController _beeListController = null!;
    [Inject] private readonly RecipeManager _recipeManager = null!;
    [Inject] private readonly HiveSceneBackButtonHUDSceneController _backButton = null!;
    [Inject] private readonly TooltipTravelController _travel = null!;
    [Inject] private readonly WorkshopRecipeBookSceneController _recipeBook = null!;
    [Inject] private readonly ItemBundleUISceneController _bundles = null!;
    [Inject] private readonly MergeGridAbilityHUDSceneController _clearTool = null!;
    [Inject] private readonly HCCharacterController _hcCharacterController = null!;
    [Inject] private readonly OffScreenIndicatorPanel _arrows = null!;
    private bool _showsMergeModeOverlays;
    private bool _isChangingOverlays;

    public required HiveCamera Camera { get; init; }

    public required IReadOnlyList<HiveWorkshopBeeView> SceneBees { get; init; }

    public required SceneObject HCCharacterRootObject { get; init; }

    protected override void OnCreated()
    {
        base.OnCreated();
        HCCharacterRootObject.Active = false;
    }

    protected override void OnStart() => StartAsync().Forget();

    protected override void OnDestroyed()
    {
        if (!_hiveManager.IsInMergeMode)
            return;

        // The next visit begins with the whole room, not with the close view of the table.
        _hiveSceneController.CameraData = null;
        _hiveManager.EnterMergeMode(isEnteringMergeMode: false);
    }

    private async Task StartAsync()
    {
        Observe<HiveManager.OnUpgradeTokenEarnedHandler>(
            h => _hiveManager.OnUpgradeTokenEarned += h, h => _hiveManager.OnUpgradeTokenEarned -= h, token =>
            {
                if (_hiveManager.IsInMergeMode)
                    Camera.ShowRoomOrTable();
                PlayCutsceneForUpgradeToken(token);
            });
        await Await(_hiveManager.InitialiseAsync());
        await Await(_recipeManager.InitialiseAsync());
        await Await(_hcCharacterController.InitialisationAwaiter);

        if (!_hiveManager.HasBeenVisited)
        {
            PlayCutscene("CUTSCENE_HIVE_INTRO", Camera.ResearchStation);
            _hiveManager.HasBeenVisited = true;
        }

        ShowBeesAtHome();
        Observe<BeeListController.BeeCreatedHandler>(
            h => _beeListController.OnBeeCreated += h, h => _beeListController.OnBeeCreated -= h, _ => ShowBeesAtHome());
        HCCharacterRootObject.Active = true;
        Observe<HiveManager.MergeModeStateChangedDelegate>(
            h => _hiveManager.OnMergeModeStateChanged += h, h => _hiveManager.OnMergeModeStateChanged -= h, OnMergeModeStateChanged);
        if (_hiveManager.IsInMergeMode)
            OnMergeModeStateChanged(isEnteringMergeMode: true);

        var hasDestination = await FollowPendingTravelAsync();
        Observe<HiveManager.OnTooltipSceneChangeHandler>(
            h => _hiveManager.OnTooltipSceneChange += h, h => _hiveManager.OnTooltipSceneChange -= h, Camera.PanToLocationFromGuideTooltip);
        if (!hasDestination)
            Camera.CheckIfShouldPanCameraOnEnter();
    }

    /// <returns>Whether the player came to see something.</returns>
    private async Task<bool> FollowPendingTravelAsync()
    {
        if (_travel is not { TargetTravelDestination: HiveSceneController.SCENE, InScenePanLocation: { } location })
            return false;

        _travel.ResetValues();
        await Seconds(TRAVEL_PAN_DELAY);
        if (!_hiveManager.IsInMergeMode)
            Camera.PanToLocationFromGuideTooltip(location);
        return true;
    }

    private void ShowBeesAtHome()
    {
        foreach (var figure in SceneBees)
        {
            figure.Object.Active = _beeListController.AllBees.TryGetValue(figure.BeeID, out var bee)
                && bee is not { Job: BeeJob.Explorer, BeeModel.HasTask: true };
        }
    }

    private void PlayCutsceneForUpgradeToken(string upgradeTokenID)
    {
        if (MilestoneManager.STARTING_HIVE_UPGRADE_ID != upgradeTokenID)
            return;

        if (_recipeBook.IsLoaded)
            _recipeBook.CloseMenuAsync().Forget();
        PlayCutscene("CUTSCENE_MERGE_INTRO", _table.UnlockedBounds.Centre);
    }

    private void PlayCutscene(string cutsceneID, Vector2 lookAt)
    {
        Camera.ShowWithCutscene(lookAt);
        _cutscenes.StartCutsceneAsync(cutsceneID, displayAsOverlay: true).Forget();
    }

    private void OnMergeModeStateChanged(bool isEnteringMergeMode)
    {
        if (Object.IsEnding)
            return;

        ChangeOverlaysAsync().Forget();
        Camera.ShowRoomOrTable();
        if (isEnteringMergeMode)
            _arrows.HideAllIndicators();
        else
            _arrows.ShowAllIndicators();
    }

    /// <summary>One change at a time: an overlay can't be closed while it loads, nor opened while it slides out.</summary>
    private async Task ChangeOverlaysAsync()
    {
        if (_isChangingOverlays)
            return;

        _isChangingOverlays = true;
        try
        {
            while (_showsMergeModeOverlays != _hiveManager.IsInMergeMode)
            {
                _showsMergeModeOverlays = _hiveManager.IsInMergeMode;
                await Await(_showsMergeModeOverlays
                    ? Object.Runtime.Waits.All(_bundles.OpenMenuAsync(), _clearTool.OpenMenuAsync(), _backButton.OpenHUDAsync())
                    : Object.Runtime.Waits.All(_bundles.CloseMenuAsync(), _clearTool.CloseMenuAsync(), _backButton.CloseHUDAsync()));
            }
        }
        finally
        {
            _isChangingOverlays = false;
        }
    }
}
