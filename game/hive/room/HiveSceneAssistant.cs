using System.Numerics;
using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Levels;
using Amberlea.Recipes;
using Amberlea.Tutorials;
using Amberlea.Visitor;

namespace Amberlea.Hive;

/// <summary>Runs a visit to the hive: its two story scenes, the way into merge mode and back, and where the camera looks.</summary>
public sealed class HiveSceneAssistant : PlaceholderGameSceneAssistant
{
    private const float PAN_DURATION = 0.5f;
    private const float PAN_DELAY = 0.1f;
    private const float TRAVEL_PAN_DELAY = 1;
    private const float MERGE_MODE_MOVE_DURATION = 0.25f;

    /// <summary>What the camera shows at its closest, a zoom of 0.3.</summary>
    private const float MERGE_MODE_HEIGHT = 3.6f;

    /// <summary>The share of the window's width that the HUDs and the bundles leave to the table.</summary>
    private const float WIDTH_FOR_TABLE = 0.74f;

    /// <summary>The share of the window's width by which the table stands left of the middle, away from the bundles.</summary>
    private const float TABLE_SHIFT = 0.035f;

    /// <summary>The canvas units that the tutorial's card and the bundles take at the right, side by side.</summary>
    private const float WIDTH_FOR_TUTORIAL = 860;

    /// <summary>How much more than its first view of the table merge mode lets the player see.</summary>
    private const float MERGE_MODE_LEEWAY = 1.3f;

    private static readonly ID RESEARCH_STATION = new("STATION_RESEARCH");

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
    [Inject] private readonly TutorialManager _tutorials = null!;
    private Routine? _cameraPanRoutine;
    private Routine? _mergeModeCameraRoutine;
    private Vector2? _cameraPanPositionOnCutsceneStart;
    private bool _showsMergeModeOverlays;
    private bool _isChangingOverlays;

    /// <summary>What a guide can show the player, by the name under which it asks.</summary>
    public required IReadOnlyDictionary<string, Transform> Places { get; init; }

    public required IReadOnlyList<HiveWorkshopBeeView> SceneBees { get; init; }

    public required SceneObject HCCharacterRootObject { get; init; }

    public required WorldBounds MergeModeCameraBounds { get; init; }

    private Vector2 ResearchStation => Places[RESEARCH_STATION].Position.AsVector2();

    /// <summary>Shows a named place, or the whole room.</summary>
    public void PanToLocationFromGuideTooltip(string location)
    {
        var target = Places.GetValueOrDefault(location)?.Position.AsVector2() ?? CameraStartingPosition;

        // From the merge table the camera has yet to step back.
        var zoom = _mergeModeCameraRoutine is { IsOver: false }
            ? HiveRoom.OverviewZoom(Object.Runtime.Screen.Size)
            : CameraController.CurrentZoom;
        _mergeModeCameraRoutine?.Stop();
        StopCurrentCameraPan();
        CameraController.InterruptAutoSequence(nameof(PanToLocationFromGuideTooltip));
        CameraController.AutoPanZoomSequence(target, zoom, PAN_DURATION, Ease.InOutQuad, nameof(PanToLocationFromGuideTooltip));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        HCCharacterRootObject.Active = false;
        FitRoomToWindow();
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
        Observe(h => _cutscenes.OnSceneLoaded += h, h => _cutscenes.OnSceneLoaded -= h, OnCutsceneStart);
        Observe(h => _cutscenes.OnSceneUnloaded += h, h => _cutscenes.OnSceneUnloaded -= h, OnCutsceneEnd);
        Observe<HiveManager.OnUpgradeTokenEarnedHandler>(
            h => _hiveManager.OnUpgradeTokenEarned += h, h => _hiveManager.OnUpgradeTokenEarned -= h, token =>
            {
                FitCameraToTable();
                PlayCutsceneForUpgradeToken(token);
            });
        await Await(_hiveManager.InitialiseAsync());
        await Await(_recipeManager.InitialiseAsync());
        await Await(_hcCharacterController.InitialisationAwaiter);

        if (!_hiveManager.HasBeenVisited)
        {
            PlayCutscene("CUTSCENE_HIVE_INTRO", ResearchStation);
            _hiveManager.HasBeenVisited = true;
        }

        ShowBeesAtHome();
        Observe<BeeListController.BeeCreatedHandler>(
            h => _beeListController.OnBeeCreated += h, h => _beeListController.OnBeeCreated -= h, _ => ShowBeesAtHome());
        HCCharacterRootObject.Active = true;
        Observe<HiveManager.MergeModeStateChangedDelegate>(
            h => _hiveManager.OnMergeModeStateChanged += h, h => _hiveManager.OnMergeModeStateChanged -= h, OnMergeModeStateChanged);
        Observe(h => Object.Runtime.Screen.OnResized += h, h => Object.Runtime.Screen.OnResized -= h, OnWindowResized);
        if (_hiveManager.IsInMergeMode)
            OnMergeModeStateChanged(isEnteringMergeMode: true);

        var hasDestination = await FollowPendingTravelAsync();
        Observe<HiveManager.OnTooltipSceneChangeHandler>(
            h => _hiveManager.OnTooltipSceneChange += h, h => _hiveManager.OnTooltipSceneChange -= h, PanToLocationFromGuideTooltip);
        if (!hasDestination)
            CheckIfShouldPanCameraOnEnter();
    }

    /// <returns>Whether the player came to see something.</returns>
    private async Task<bool> FollowPendingTravelAsync()
    {
        if (_travel is not { TargetTravelDestination: HiveSceneController.SCENE, InScenePanLocation: { } location })
            return false;

        _travel.ResetValues();
        await Seconds(TRAVEL_PAN_DELAY);
        if (!_hiveManager.IsInMergeMode)
            PanToLocationFromGuideTooltip(location);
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
        _cameraPanPositionOnCutsceneStart = lookAt;
        _cutscenes.StartCutsceneAsync(cutsceneID, displayAsOverlay: true).Forget();
    }

    private void OnCutsceneStart()
    {
        if (_cameraPanPositionOnCutsceneStart is not { } point)
            return;

        StopCurrentCameraPan();
        _cameraPanRoutine = StartRoutine(PanToHivePoint(point));
    }

    private void OnCutsceneEnd()
    {
        _cameraPanPositionOnCutsceneStart = null;
        StopCurrentCameraPan();
        CheckIfShouldPanCameraOnEnter();
    }

    private void OnMergeModeStateChanged(bool isEnteringMergeMode)
    {
        if (Object.IsEnding)
            return;

        ChangeOverlaysAsync().Forget();
        if (isEnteringMergeMode)
        {
            _arrows.HideAllIndicators();
            FitCameraToTable();
        }
        else
        {
            _arrows.ShowAllIndicators();
            ShowWholeRoom();
        }
    }

    private void OnWindowResized()
    {
        FitRoomToWindow();
        if (_hiveManager.IsInMergeMode)
            FitCameraToTable();
        else
            ShowWholeRoom();
    }

    /// <summary>The room's bounds take the window's shape. A view that was remembered in another window would not fit them.</summary>
    private void FitRoomToWindow()
    {
        var window = Object.Runtime.Screen.Size;
        CameraStartingBounds.Size = HiveRoom.CameraBounds(window);
        if (window != _hiveSceneController.WindowSize)
            (_hiveSceneController.WindowSize, _hiveSceneController.CameraData) = (window, null);
    }

    private void ShowWholeRoom() =>
        MoveCamera(CameraStartingBounds, CameraStartingPosition, HiveRoom.OverviewZoom(Object.Runtime.Screen.Size));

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

    /// <summary>In merge mode the camera goes as close as it can, and further off as the table grows, so that all of it is seen.</summary>
    private void FitCameraToTable()
    {
        if (!_hiveManager.IsInMergeMode)
            return;

        var (table, window) = (_table.UnlockedBounds, Object.Runtime.Screen.Size);
        var aspect = window.X / window.Y;
        var card = WIDTH_FOR_TUTORIAL / Math.Max(Canvas.REFERENCE.X, Canvas.REFERENCE.Y * aspect);
        var (share, shift) = _tutorials.IsMainTutorialActive ? (0.94f * (1 - card), card / 2) : (WIDTH_FOR_TABLE, TABLE_SHIFT);
        var height = Math.Max(MERGE_MODE_HEIGHT, Math.Max(table.Height, table.Width / share / aspect));
        var centre = table.Centre + new Vector2(height * aspect * shift, 0);
        MergeModeCameraBounds.Transform.Position = new(centre, 0);
        MergeModeCameraBounds.Size = new Vector2(aspect, 1) * height * MERGE_MODE_LEEWAY;
        MoveCamera(MergeModeCameraBounds, centre, CameraController.ZoomToShow(height));
    }

    private void MoveCamera(WorldBounds bounds, Vector2 position, float zoom)
    {
        _cameraPanRoutine?.Stop();
        _mergeModeCameraRoutine?.Stop();
        CameraController.Setup(bounds, CameraController.Position, CameraController.CurrentZoom, CameraMaxZoomConstraint);
        CameraController.AutoPanZoomSequence(position, zoom, MERGE_MODE_MOVE_DURATION, Ease.Linear, nameof(OnMergeModeStateChanged));
        _mergeModeCameraRoutine = StartRoutine(CheckOnArrival());

        IEnumerator<Wait> CheckOnArrival()
        {
            yield return CameraController.GetAutoSequenceTask();
            CheckIfShouldPanCameraOnEnter();
        }
    }

    /// <summary>Research that waits draws the eye, except at the table.</summary>
    private void CheckIfShouldPanCameraOnEnter()
    {
        if (_hiveManager.IsInMergeMode || _hiveManager.GetAttentionLevelForHiveStationID(RESEARCH_STATION) != AttentionLevel.High)
            return;

        _cameraPanRoutine?.Stop();
        _cameraPanRoutine = StartRoutine(PanToHivePoint(ResearchStation));
    }

    private IEnumerator<Wait> PanToHivePoint(Vector2 point)
    {
        yield return Wait.Seconds(PAN_DELAY);
        yield return CameraController.GetAutoSequenceTask();

        // Somebody else may have sent the camera off in the frame in which it became free.
        if (CameraController.IsAutoSequencePlaying)
            yield break;

        CameraController.AutoPanSequence(point, PAN_DURATION, Ease.InOutQuad, nameof(PanToHivePoint));
        yield return CameraController.GetAutoSequenceTask();
    }

    private void StopCurrentCameraPan()
    {
        if (_cameraPanRoutine is not { IsOver: false } pan)
            return;

        pan.Stop();
        CameraController.InterruptAutoSequence(nameof(StopCurrentCameraPan));
    }
}
