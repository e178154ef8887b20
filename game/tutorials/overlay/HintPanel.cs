using Amberlea.Hive;
using Amberlea.Overworld;

namespace Amberlea.Tutorials;

/// <summary>
/// A hint: a slip of paper that folds away to a tab at the edge. It shows itself for a moment when it's new and when it's
/// done.
/// </summary>
public sealed class HintPanel : TutorialPanel
{
    private const float WIDTH = 775;
    private const float TAB = 80;
    private const double GLIMPSE_SECONDS = 1.5;

    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly HiveManager _hive = null!;
    [Inject] private readonly HiveSceneController _hiveScene = null!;
    [Inject] private readonly BuildingSceneLookup _buildings = null!;
    private SceneObject _internalElementsHolder = null!;
    private SceneObject _paper = null!;
    private Button _toggleCollapseButton = null!;
    private Image _hintIcon = null!;
    private Image _foldIcon = null!;
    private Sequence? _fold;
    private bool _isFolded;
    private bool _takesToggle = true;

    protected override float HopOvershoot => 1;

    /// <summary>
    /// Garden and map can be dragged from under it. In a room it would cover what the player needs there, unless she asks for it.
    /// </summary>
    private bool RestsFolded =>
        _tutorials.HintPanelCollapsed || _hiveScene.IsLoadingOrLoaded || _buildings.GetLocationIDForOpenBuildingScene() is not null;

    public static new HintPanel Build(SceneObject root)
    {
        var hint = AddPanelTo<HintPanel>(root, "HintPanel");
        var holder = hint._internalElementsHolder = hint.AddPanel("Holder", Layout.TopRight(width: 0, height: 0));
        var tab = holder.AddButton("Tab", "", ButtonStyle.Of("ui-hint-tab"), Layout.TopRight(TAB, TAB).Moved(2, -14));
        tab.JoinsDoubleClick = true;
        hint._toggleCollapseButton = tab;
        hint._hintIcon = tab.AddImage("Hint", "icon-hint", Layout.Centre(56, 56).Moved(2, 3));
        hint._foldIcon = tab.AddImage("Fold", "icon-fold", Layout.Centre(56, 56).Moved(2, 3));

        var paper = holder.AddImage("Paper", "ui-hint", Layout.TopLeft(WIDTH, height: 100));
        paper.TakesTaps = false;
        hint._paper = paper.Object;
        hint.AddBodyText(paper, new Padding(32, 20, 92, 26));
        paper.Object.Get<SizeFitter>()!.MinSize = new(0, TAB + 28);
        paper.Object.Get<LineLayout>()!.Align = new(0.5f);
        hint.AddMoreInfoButton(paper, Layout.Right(64, 64).Moved(-16, 3));
        hint.AddProgress(paper, Layout.BottomRight(0, 48).Moved(-96, -22));
        hint.AddCheck(paper, Layout.Centre(80, 80));
        return hint;
    }

    /// <summary>The screens at the right edge begin below the hint, or hide it.</summary>
    public override void MovePanelAway(float endValue)
    {
    }

    public override async Task AnimateInPanelAsync(Action onFinish)
    {
        _takesToggle = false;
        Fold(collapsed: false).Complete();
        await Await(SlideIn(from: WIDTH + TAB).With(Ease.OutQuart));
        await Seconds(GLIMPSE_SECONDS);
        if (!IsCurrent)
            return;

        await Await(Fold(RestsFolded));
        _takesToggle = IsCurrent;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Fold(RestsFolded).Complete();
        _toggleCollapseButton.OnClicked += HandleToggleCollapseButtonTapped;
        Observe<HiveManager.MergeModeStateChangedDelegate>(
            h => _hive.OnMergeModeStateChanged += h, h => _hive.OnMergeModeStateChanged -= h, _ =>
            {
                if (_takesToggle)
                    Fold(RestsFolded);
            });
        Observe<Action>(h => PlacementMenu.OnSceneLoaded += h, h => PlacementMenu.OnSceneLoaded -= h, UpdateHUDVisibility);
        Observe<Action>(h => PlacementMenu.OnSceneUnloaded += h, h => PlacementMenu.OnSceneUnloaded -= h, UpdateHUDVisibility);
        UpdateHUDVisibility();
    }

    protected override async Task DoCompleteEffectAsync()
    {
        _takesToggle = false;
        if (_isFolded)
        {
            await Await(Fold(collapsed: false));
            await Seconds(0.5);
        }

        await Await(Tick());
    }

    private void UpdateHUDVisibility() => _internalElementsHolder.Active = !PlacementMenu.IsLoaded;

    private void HandleToggleCollapseButtonTapped()
    {
        if (!_takesToggle)
            return;

        Audio.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
        Fold(_tutorials.HintPanelCollapsed = !_isFolded);
    }

    private Tween Fold(bool collapsed)
    {
        _fold?.Kill();
        _isFolded = collapsed;
        _paper.Active = true;
        _fold = Tweens.Sequence(this)
            .Append(_internalElementsHolder.MoveLocalXTo(collapsed ? 0 : -WIDTH, SLIDE_DURATION, Ease.InOutQuart))
            .Join(_hintIcon.FadeTo(collapsed ? 1 : 0, SLIDE_DURATION / 2))
            .Join(_foldIcon.FadeTo(collapsed ? 0 : 1, SLIDE_DURATION / 2));
        return _fold.OnCompleted(() => _paper.Active = !collapsed);
    }

    public sealed class HintPanelFactory : Factory<Tutorial, HintPanel>;
}
