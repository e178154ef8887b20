using System.Numerics;
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.HUD;
using Amberlea.Recipes;
using Amberlea.Save;
using Quillon.Kilnwork;

namespace Amberlea.Tutorials;

/// <summary>Shows the current step on a card or a hint, one after the other, and points the arrow at what the step names.</summary>
public sealed class TutorialHUDSceneAssistant : HUDSceneAssistant
{
    private const float PANEL_ROOT_TOP_ANCHOR_Y = 0.98f;
    private const float PANEL_ROOT_ANIM_SPEED = 0.2f;
    private const float BESIDE_EDIT_MENU = -370;
    private const float BESIDE_BUNDLES = -380;
    private const double PAUSE_BEFORE_CARD = 1;
    private const double PAUSE_BEFORE_HINT = 0.1;

    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly TutorialHUDSceneController _controller = null!;
    [Inject] private readonly TutorialPanel.Factory _cards = null!;
    [Inject] private readonly HintPanel.HintPanelFactory _hints = null!;
    [Inject] private readonly TutorialHelperArrow.Factory _arrows = null!;
    [Inject] private readonly ViewContextListController _anchors = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly SceneControllerDirector _screens = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly WorkshopRecipeBookSceneController _recipeBook = null!;
    [Inject] private readonly ExpeditionPanelSceneController _expeditionPanel = null!;
    [Inject] private readonly ItemBundleUISceneController _bundles = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _placementMenu = null!;
    [Inject] private readonly EntityStatusPanelSceneController _statusPanel = null!;
    [Inject] private readonly IGameInitialisationCompleteAwaiter _gameInitialisation = null!;
    [Inject] private readonly MellixUserData _userData = null!;
    [Inject] private readonly BuildConfiguration _build = null!;
    private TutorialPanel? _currentPanel;
    private TutorialHelperArrow? _activeArrow;
    private (TutorialStep? Step, ContextID? Target) _aim;
    private double _secondsUntilArrow;
    private float _panelRootStartingAnchorY;
    private bool _isFollowing;

    internal UiRect PanelRoot { get; private set; } = null!;

    internal SceneObject ArrowRoot { get; private set; } = null!;

    private bool IsSwitchedOff => _build.EnableDeveloperFeatures && !_userData.TutorialEnabled;

    /// <summary>Nothing has the player's attention, and nothing waits for it.</summary>
    private bool CanContinue => _dialogs is { CanDisplayDialog: true, DialogQueueLength: 0 }
        && !_cutscenes.IsLoadingOrLoaded && !_recipeBook.IsLoadingOrLoaded && !_expeditionPanel.IsLoadingOrLoaded;

    /// <summary>Neither a sequence hides a hint, nor do the edit menu or a panel lie over it. The map's lists stand beside it.</summary>
    private bool IsHintInView =>
        CanContinue && PanelRoot.Object.IsActiveInTree && _screens.Panels.All(panel => panel is OWStatusSceneController);

    /// <summary>Also one that still waits unseen for its turn.</summary>
    public TutorialPanel? GetCurrentActivePanel() => _currentPanel;

    public void AnchorPanelToScreenTop() => MovePanelRootTo(PANEL_ROOT_TOP_ANCHOR_Y);

    public void ResetPanelYAnchor() => MovePanelRootTo(_panelRootStartingAnchorY);

    protected override void Build(SceneObject holder)
    {
        ArrowRoot = holder.AddPanel("Arrows", Layout.Fill());
        PanelRoot = (UiRect)holder.AddPanel("Panels", Layout.At(1, PANEL_ROOT_TOP_ANCHOR_Y, width: 0, height: 0)).Transform;
        _panelRootStartingAnchorY = PanelRoot.AnchorMax.Y;
    }

    protected override void OnStart() => FollowTutorialsAsync().Forget();

    protected override void OnAfterFrame()
    {
        var step = _isFollowing && _userData.TutorialEnabled ? _tutorials.GetActiveTutorial()?.CurrentStep : null;
        var isCovered = !_dialogs.CanDisplayDialog || _statusPanel.IsLoadingOrLoaded || _expeditionPanel.IsLoadingOrLoaded;
        var target = isCovered ? null : step?.GetHelpArrowTarget?.Invoke();
        if (!ReferenceEquals(step, _aim.Step) || target != _aim.Target)
        {
            _activeArrow?.SignalDestroy();
            (_activeArrow, _aim, _secondsUntilArrow) = (null, (step, target), step?.ShowHelpArrowDelay ?? 0);
        }
        else if (target is not null && _activeArrow is null && (_secondsUntilArrow -= Object.Runtime.Clock.Delta) <= 0)
        {
            ShowHelpArrow(target, step!.HelpArrowRotationOverride);
        }
    }

    private void ShowHelpArrow(ContextID target, float? rotation)
    {
        if (_anchors.ContainsContext(target))
            _activeArrow = _arrows.Create(target, rotation);
        else
            Log.Warning($"Failed to find tutorial helper arrow context \"{target}\"");
    }

    private async Task FollowTutorialsAsync()
    {
        await Await(_tutorials.InitialiseAsync());
        await Await(_gameInitialisation.WaitForInitialisationCompleted());
        await NextFrame();
        ArmHidingRules();
        _isFollowing = true;
        while (_tutorials.GetActiveTutorial() is { } tutorial)
        {
            if (IsSwitchedOff)
                await Until(() => !IsSwitchedOff);
            else
                await ShowStepAsync(tutorial);
        }
    }

    /// <summary>One panel's life. Steps that complete while it is leaving get none of their own.</summary>
    private async Task ShowStepAsync(Tutorial tutorial)
    {
        var isMain = tutorial == _tutorials.MainTutorial;
        var panel = _currentPanel = isMain ? _cards.Create(tutorial) : _hints.Create(tutorial);
        panel.Object.Active = false;
        await WaitForTurnAsync(panel, isMain);
        if (panel.IsCurrent)
        {
            Show(panel);
            await Until(() => IsSwitchedOff || (!panel.IsCurrent && _userData.TutorialEnabled));

            // Most hints end behind something: a panel, a dialog, the edit menu or a sequence on the map. She is to see the tick.
            if (!isMain)
                await Until(() => IsSwitchedOff || IsHintInView);
            if (!IsSwitchedOff)
                await panel.LeaveAsync();
        }

        _currentPanel = null;
        panel.Object.Destroy();
    }

    private async Task WaitForTurnAsync(TutorialPanel panel, bool isMain)
    {
        do
        {
            await Until(HasTurn);
            await Seconds(isMain ? PAUSE_BEFORE_CARD : PAUSE_BEFORE_HINT);
        }
        while (!HasTurn());

        // A new hint folds away after a moment, which she is to see.
        bool HasTurn() => isMain || WasShown(panel) ? CanContinue : IsHintInView;
    }

    private bool WasShown(TutorialPanel panel) => ReferenceEquals(_controller.LastShownStep, panel.Step);

    /// <summary>A step slides in once; after a change of worlds it is simply there.</summary>
    private void Show(TutorialPanel panel)
    {
        panel.Object.Active = true;
        if (WasShown(panel))
            MakeWay();
        else
            panel.AnimateInPanelAsync(onFinish: MakeWay).Forget();
        _controller.LastShownStep = panel.Step;

        void MakeWay()
        {
            if (_placementMenu.IsLoaded)
                panel.MovePanelAway(BESIDE_EDIT_MENU);
            else if (_bundles.IsLoaded)
                panel.MovePanelAway(BESIDE_BUNDLES);
        }
    }

    private void MovePanelRootTo(float anchorY)
    {
        if (PanelRoot.AnchorMax.Y == anchorY)
            return;

        var anchor = new Vector2(PanelRoot.AnchorMax.X, anchorY);
        Tweens.Kill(PanelRoot);
        PanelRoot.AnchorsTo(anchor, anchor, Pace.PerSecond(PANEL_ROOT_ANIM_SPEED), Ease.InOutQuart);
    }
}
