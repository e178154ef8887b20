using System.Globalization;
using System.Numerics;
using Amberlea.Cutscenes;
using Amberlea.Levels;
using Quillon.Keystrand.Log;

namespace Amberlea.UI;

/// <summary>
/// How long something in the world still takes, written over it, and what the player can do about it. Left alone it fades,
/// unless the rest of the wait can be skipped for nothing.
/// </summary>
public sealed class PlantTimerText : Component
{
    private const int LEVEL_TO_SHOW_HURRY_BUTTON = 4;

    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly ModalDialogController? _modalDialogController = null; // Its dialogs hide the time, and so do cutscenes.
    [Inject] private readonly CutsceneSceneController? _cutsceneSceneController = null;

    private Label _timerText = null!;
    private Button _hurryButton = null!;
    private Image _hurryIcon = null!;
    private Button _quickenButton = null!;
    private SecondsRemainingFunc? _secondsRemainingFunc;
    private AdditionalTextFunc? _additionalTextFunc;
    private Action? _hurryButtonAction;
    private Action? _quickenButtonAction;
    private Vector3 _targetPosition;
    private bool _showTimer = true;
    private bool _showHurryIcons = true;
    private IdleFade _fade = null!;

    public delegate double SecondsRemainingFunc();

    public delegate string? AdditionalTextFunc();

    public bool IsTimerDisplayed => _hurryIcon.Alpha > 0;

    public static PlantTimerText Build(SceneObject root, int sortingLayer)
    {
        var timer = root.Add<PlantTimerText>();
        var canvas = root.AddWorldCanvas("Canvas", Vector2.Zero, new(420, 230), sortingLayer: sortingLayer);
        timer._timerText = canvas.AddLabel("Time", "", TextStyle.InWorld with { Wraps = false }, Layout.Top(420, 100));
        timer._hurryButton = AddHurry("Hurry", "icon-skip", 0);
        timer._hurryIcon = canvas.AddImage("Hurry for amber", "HC-Hurry", Layout.Bottom(104, 104).Moved(-64, 8));
        timer._hurryIcon.TakesTaps = false;
        timer._quickenButton = AddHurry("Quicken", "ITEM_HURRY_PLANTS", 64);
        timer._fade = new(timer._timerText, timer._hurryIcon);
        return timer;

        Button AddHurry(string name, string icon, float x)
        {
            var button = canvas.AddButton(name, "", ButtonStyle.Of("ui-round"), Layout.Bottom(122, 122).Moved(x, 0));
            button.AddImage("Icon", icon, Layout.Centre(78, 78).Moved(0, 4)).KeepsShape = true;
            return button;
        }
    }

    /// <summary>Puts the text over a thing, where it stays even if the thing moves.</summary>
    /// <param name="additionalTextFunc">Says what stands below the time.</param>
    /// <param name="hurryButtonAction">Without it the wait can't be skipped.</param>
    public void Setup(
        SceneObject view,
        Vector3 positionOffset,
        SecondsRemainingFunc timerSecondsRemainingFunc,
        AdditionalTextFunc? additionalTextFunc,
        Action? hurryButtonAction,
        Action? quickenButtonAction)
    {
        Object.SetParent(view);
        _targetPosition = view.Transform.Position + positionOffset;
        (_secondsRemainingFunc, _additionalTextFunc) = (timerSecondsRemainingFunc, additionalTextFunc);
        (_hurryButtonAction, _quickenButtonAction) = (hurryButtonAction, quickenButtonAction);
        _fade.ResetInteractionTimeStamp();
        UpdateTimerText();
    }

    public void ShowTimer(bool show) => _showTimer = show;

    public void ShowHurryIcons(bool show) => _showHurryIcons = show;

    /// <summary>The player has dealt with this wait: it's to be seen for some time.</summary>
    public void ResetInteractionTimeStamp()
    {
        _fade.ResetInteractionTimeStamp();
        UpdateTextFade();
    }

    protected override void OnCreated()
    {
        _hurryButton.OnClicked += () => Hurry(_hurryButtonAction, "HandleHurryButtonTapped");
        _quickenButton.OnClicked += () => Hurry(_quickenButtonAction, "HandleQuickenButtonTapped");
    }

    protected override void OnFrame(float delta)
    {
        Transform.Position = _targetPosition;
        UpdateTimerText();
        UpdateTextFade();
    }

    private void Hurry(Action? action, string entry)
    {
        CLog.Log(entry);
        if (action is null)
            return;

        action();
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Hurry");
    }

    private void UpdateTimerText()
    {
        _timerText.Enabled = _showTimer && _cutsceneSceneController is not { IsLoadingOrLoaded: true }
            && _modalDialogController is not { IsShowingDialog: true };
        if (!_timerText.Enabled || _secondsRemainingFunc is null)
            return;

        var remaining = _secondsRemainingFunc();
        _timerText.Text = remaining > 0 ? Describe(remaining) : "";

        var price = MonetizationManager.GetHurryHCCostForTrivialCooldown(remaining);
        var canChange = remaining > 0 && _showHurryIcons;
        var canHurry = canChange && _hurryButtonAction is not null && _milestoneManager.PlayerLevel >= LEVEL_TO_SHOW_HURRY_BUTTON;
        _hurryButton.Object.Active = canHurry && price == 0;
        _hurryIcon.Object.Active = canHurry && price > 0;
        _quickenButton.Object.Active = canChange && price > 0 && _inventory.HasAmount(MonetizationManager.QUICKEN_PLANT_COST);
    }

    private string Describe(double remaining)
    {
        var time = _timeHelper.GetCountdownString(TimeSpan.FromSeconds(remaining));
        return _additionalTextFunc?.Invoke() is { Length: > 0 } more
            ? string.Create(CultureInfo.InvariantCulture, $"{time}\n{more}")
            : time;
    }

    private void UpdateTextFade() => _fade.Update(_secondsRemainingFunc?.Invoke() ?? 0, staysShown: _hurryButton.Object.Active);

    public sealed class Factory : Factory<PlantTimerText>;
}
