using Amberlea.Tutorials;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Expeditions;

/// <summary>What an expedition costs, how long it takes, and the button that starts it or says why not.</summary>
public sealed class CostAndStartButtonComponent : Component
{
    private const float BUTTON_WIDTH = 420;

    [Inject] private readonly ItemInformationCost.Factory _costFactory = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly TutorialManager _tutorialManager = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly GenericModalDialogSceneController _genericDialog = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly HapticFeedbackController _haptics = null!;

    private readonly List<ItemInformationCost> _costs = [];
    private SceneObject _costHolder = null!;
    private Label _durationText = null!;
    private Button _startButton = null!;
    private Expedition _expedition = null!;
    private float _chanceOfSuccess;
    private bool _canStart;
    private bool _isAsking;

    public event Action? OnStartButtonPressed;

    public static CostAndStartButtonComponent Build(SceneObject footer)
    {
        var start = footer.Add<CostAndStartButtonComponent>();
        footer.AddText("CostCaption", "COST_COLON", TextStyle.Caption.OneLine(), Layout.Left(116, 40).Moved(0, 16));
        start._costHolder = footer.AddItemRow("Costs", Layout.LeftStrip(300).Moved(120, 0), scale: 0.84f, align: 0);

        var duration = footer.AddPanel("Duration", Layout.TopRight(BUTTON_WIDTH, 48).Moved(0, -4));
        duration.Add(new LineLayout { Spacing = 8, Align = new(0.5f) });
        duration.AddImage("Clock", "icon-clock", Layout.Centre(48, 48));
        start._durationText = duration.AddLabel("Text", "", TextStyle.Counter with { Wraps = false }, Layout.Centre(0, 48));
        start._durationText.Object.Add(new SizeFitter { FitsHeight = false });
        start._startButton = footer.AddTextButton(
            "Start", "SEND_OUT", ButtonStyle.Primary, Layout.BottomRight(BUTTON_WIDTH, 114).Moved(0, 14));
        start._startButton.OnClicked += start.StartActionButtonClicked;
        return start;
    }

    public void Setup(Expedition expedition)
    {
        _expedition = expedition;
        _durationText.Text = _timeHelper.GetPreviewTimeString(TimeSpan.FromSeconds(expedition.Duration), includeSeconds: true);
        _costs.AddRange(expedition.CostItems.Select(_costFactory.Create));
        foreach (var cost in _costs)
            cost.Object.SetParent(_costHolder, keepPlace: false);
    }

    public void UpdateStartButton(bool isBeeAssigned, bool isAnyBeeFree, float chanceOfSuccess)
    {
        var canAfford = _inventory.HasAmount(_expedition.CostItems);
        (_chanceOfSuccess, _canStart) = (chanceOfSuccess, isBeeAssigned && canAfford);
        _startButton.Interactable = _canStart && !_isAsking;
        _startButton.Label!.Object.Get<LocalisedText>()!.SetKeyAndUpdate(
            !canAfford ? "MISSING_ITEMS"
            : isBeeAssigned ? "SEND_OUT"
            : isAnyBeeFree ? "NO_BEES_ASSIGNED"
            : "NO_AVAILABLE_BEES");
    }

    public void RefreshCosts()
    {
        foreach (var cost in _costs)
            cost.Refresh(refreshDelay: 0);
    }

    private void StartActionButtonClicked()
    {
        _startButton.Interactable = false;
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _haptics.PlayHapticPatternPreset(HapticPreset.Selection);
        _isAsking = _chanceOfSuccess is > 0 and < 1 && !_tutorialManager.ShownBeePowerNagScreen;
        if (_isAsking)
            _dialogs.Enqueue(
                new("CONFIRM_LOW_BEEPOWER_TITLE", "CONFIRM_LOW_BEEPOWER_BODY", [new("YES"), new("NO")], _genericDialog, Answer));
        else
            SendOff();
    }

    /// <summary>The question may have waited behind others while the panel closed or the team changed.</summary>
    private void Answer(ModalDialogResultType result)
    {
        (_tutorialManager.ShownBeePowerNagScreen, _isAsking) = (true, false);
        if (IsGone)
            return;

        if (result == ModalDialogResultType.ACCEPTED && _canStart)
            SendOff();
        else
            _startButton.Interactable = _canStart;
    }

    private void SendOff()
    {
        _audioController.FireAndForget("event:/SFX/OverworldScene/Expedition_Start");
        OnStartButtonPressed?.Invoke();
    }
}
