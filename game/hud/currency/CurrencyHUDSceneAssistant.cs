using System.Globalization;
using System.Numerics;
using Amberlea.Levels;

namespace Amberlea.HUD;

/// <summary>
/// Shows the player's level, how near the next one is, and what money she has. Gains fly to these counters. What a new
/// player has no use for yet comes in with its level.
/// </summary>
public sealed class CurrencyHUDSceneAssistant : HUDSceneAssistant
{
    private const int LEVEL_TO_SHOW_NECTAR = 2;
    private const int LEVEL_TO_SHOW_HC = 4;
    private const float XP_POPOUT_HIDDEN_Y = 110;
    private const float XP_POPOUT_SPEED = 260;
    private const float XP_SHOW_ANIMATION_DURATION = 3.5f;
    private const float CURRENCY_ANIMATION_DURATION = 0.35f;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly ViewContextListController _viewContextListController = null!;

    [Inject] private readonly FriendGiftingHUDSceneController _friendGiftingHUD = null!;
    private Label _levelText = null!;
    private Image _nextLevelProgressDisplay = null!;
    private Button _levelDisplayButton = null!;
    private UiRect _xpPanel = null!;
    private Label _currentXPText = null!;
    private Label _requiredXPText = null!;
    private Label _nectarAmountText = null!;
    private Label _hcAmountText = null!;
    private SceneObject _nectarIcon = null!;
    private SceneObject _hcIcon = null!;
    private int _showingNectarAmount;
    private Tween? _nectarAnimation;
    private Routine? _xpPopout;

    protected override void Build(SceneObject holder)
    {
        BuildLevel(holder);
        (_hcIcon, _hcAmountText) = AddCounter("Amber", "ui-counter-premium", "ITEM_HC", HUDPlaces.Amber);
        (_nectarIcon, _nectarAmountText) = AddCounter("Nectar", "ui-counter", "icon-nectar", HUDPlaces.Nectar);

        (SceneObject Counter, Label Amount) AddCounter(string name, string picture, string icon, Layout place)
        {
            // Half of the icon stands out to the left.
            var pill = place with { SizeDelta = place.SizeDelta - new Vector2(42, 0) };
            var counter = holder.AddImage(name, picture, pill.About(0.5f, 0.5f));
            counter.AddImage("Icon", icon, Layout.Left(84, 84).About(0.5f, 0.5f).Moved(-42, 2));
            var amount = counter.AddLabel("Amount", "", TextStyle.Counter.At(1, 0.5f).OneLine(), Layout.Fill(48, 0, 28, 6));
            return (counter.Object, amount);
        }
    }

    protected override void OnCreated()
    {
        _nectarIcon.Active = _hcIcon.Active = false;
        _nectarIcon.Transform.LocalScale = _hcIcon.Transform.LocalScale = new(0, 0, 1);
        _levelDisplayButton.OnClicked += OnLevelDisplayButtonTapped;
    }

    protected override void OnStart() => ShowAsync().Forget();

    protected override SceneController[] GetMutuallyExclusiveSceneControllers() => [_friendGiftingHUD];

    protected override void OnMutuallyExclusiveUIOpened() => SetCurrenciesVisible(false);

    protected override void OnMutuallyExclusiveUIClosed() => SetCurrenciesVisible(true);

    private static string Text(int amount) => amount.ToString(CultureInfo.InvariantCulture);

    private void BuildLevel(SceneObject area)
    {
        var display = area.AddPanel("Level", HUDPlaces.Level);
        var window = display.AddPanel("Window", Layout.TopLeft(260, 96).Moved(60, -76));
        window.Add<ClipArea>();
        var panel = window.AddImage("Experience", "ui-counter", Layout.Top(210, 54).Moved(0, -8));
        _xpPanel = panel.Rect;
        var numbers = panel.AddPanel("Numbers", Layout.Fill(8, 0, 8, 4));
        numbers.Add(new LineLayout { Align = new(0.5f) });
        _currentXPText = AddNumber("Current", "");
        _requiredXPText = AddNumber("Required", "");

        var bar = display.AddImage("Progress", "ui-progress", Layout.Left(250, 48).Moved(70, 8));

        // The fill begins where the star ends, or a level's first star dust would not be seen.
        _nextLevelProgressDisplay = bar.AddImage("Fill", "ui-progress-fill", Layout.Fill(24, 4, 4, 6));
        var star = display.AddImage("Star", "icon-level-star", Layout.Left(112, 112).Moved(0, 4));
        _levelText = star.AddLabel("Number", "", TextStyle.AmountLarge.Rimmed(Palette.HONEY.Rim), Layout.Fill(0, 6, 0, 2));
        _levelDisplayButton = display.Add(new Button());

        Label AddNumber(string name, string text)
        {
            var style = TextStyle.Note.At(0.5f, 0.5f).In(Palette.INK_SOFT) with { Wraps = false };
            var number = numbers.AddLabel(name, text, style, Layout.Centre(0, 0));
            number.Object.Add<SizeFitter>();
            return number;
        }
    }

    private async Task ShowAsync()
    {
        await Await(_inventory.InitialisationAwaiter);
        await Await(_milestoneManager.InitialiseAsync());
        RegisterSpot(CurrencyType.XP, _levelText.Transform, _levelText.Transform.Parent!);
        SetLevelDisplay(shouldShowXPProgress: false);
        _hcAmountText.Text = Text(_inventory.GetAmount(CurrencyType.HC));
        ShowNectar(_inventory.GetAmount(CurrencyType.NECTAR));
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, OnItemChanged);
        Observe<MilestoneManager.OnPlayerLevelChangedHandler>(
            h => _milestoneManager.OnPlayerLevelChanged += h,
            h => _milestoneManager.OnPlayerLevelChanged -= h,
            (_, _) => SetLevelDisplay(true));
        _xpPanel.LocalPosition = _xpPanel.LocalPosition with { Y = XP_POPOUT_HIDDEN_Y };
        RegisterSpot(CurrencyType.HC, _hcIcon.At("Icon")!.Transform, _hcIcon.Transform);
        RegisterSpot(CurrencyType.NECTAR, _nectarIcon.At("Icon")!.Transform, _nectarIcon.Transform);
        ArmHidingRules();

        void RegisterSpot(ID currency, Transform spot, Transform counter) =>
            _viewContextListController.Register(new ContextID(currency), Object, () => new(spot.Position, false) { Receiver = counter });
    }

    private void SetLevelDisplay(bool shouldShowXPProgress)
    {
        var level = _milestoneManager.PlayerLevel;
        _levelText.Text = Text(level);
        _currentXPText.Text = Text(_milestoneManager.GetCurrentXP());

        // After the last level there is nothing left to fill.
        var isLast = level >= _milestoneManager.GetCurrentMaxLevel() - 1;
        _requiredXPText.Text = isLast ? "" : $"/{Text(_milestoneManager.GetXPTargetForLevel(level))}";
        _nextLevelProgressDisplay.Fill = isLast ? 1 : _milestoneManager.GetXPProgressToNextLevel();
        if (shouldShowXPProgress)
            DisplayXPProgress();
        SetCurrenciesVisible(!IsAnyMutuallyExclusiveSceneLoaded());
    }

    private void SetCurrenciesVisible(bool visible)
    {
        AnimateCurrency(visible && _milestoneManager.PlayerLevel >= LEVEL_TO_SHOW_NECTAR, _nectarIcon);
        AnimateCurrency(visible && _milestoneManager.PlayerLevel >= LEVEL_TO_SHOW_HC, _hcIcon);
    }

    private void DisplayXPProgress()
    {
        Tweens.Kill(_xpPanel);
        _xpPopout?.Stop();
        _xpPopout = StartRoutine(PopOutXPPanel());
    }

    private IEnumerator<Wait> PopOutXPPanel()
    {
        yield return _xpPanel.MoveLocalYTo(0, Pace.PerSecond(XP_POPOUT_SPEED), Ease.OutExpo);
        yield return Wait.Seconds(XP_SHOW_ANIMATION_DURATION);
        yield return _xpPanel.MoveLocalYTo(XP_POPOUT_HIDDEN_Y, Pace.PerSecond(XP_POPOUT_SPEED), Ease.InExpo);
    }

    private static void AnimateCurrency(bool animatingIn, SceneObject currencyDisplay)
    {
        if (animatingIn == currencyDisplay.Active)
            return;

        Tweens.Kill(currencyDisplay.Transform);
        if (animatingIn)
        {
            currencyDisplay.Active = true;
            currencyDisplay.ScaleTo(1, CURRENCY_ANIMATION_DURATION, Ease.InOutQuart);
        }
        else
        {
            currencyDisplay.ScaleTo(0, CURRENCY_ANIMATION_DURATION, Ease.InOutQuart).OnCompleted(() => currencyDisplay.Active = false);
        }
    }

    private void OnItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (itemID == CurrencyType.HC)
            _hcAmountText.Text = Text(newAmount);
        else if (itemID == CurrencyType.NECTAR)
            SetNectarAmountText(oldAmount, newAmount);
        else if (itemID == CurrencyType.XP)
            SetLevelDisplay(shouldShowXPProgress: true);
    }

    private void SetNectarAmountText(int oldAmount, int newAmount)
    {
        var duration = Math.Abs(oldAmount - newAmount) switch
        {
            < 3 => 0.5,
            < 10 => 1,
            _ => 2,
        };
        _nectarAnimation?.Kill();
        _nectarAnimation = Tweens
            .Number(this, () => _showingNectarAmount, shown => ShowNectar((int)shown), newAmount, duration, Ease.InOutQuad)
            .OnCompleted(() => ShowNectar(newAmount));
    }

    private void ShowNectar(int amount)
    {
        if (amount != _showingNectarAmount || _nectarAmountText.Text.Length == 0)
            _nectarAmountText.Text = Text(amount);
        _showingNectarAmount = amount;
    }

    private void OnLevelDisplayButtonTapped()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Special");
        DisplayXPProgress();
    }
}
