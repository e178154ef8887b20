using System.Numerics;
using Amberlea.Garden;
using Amberlea.Tutorials;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.HUD;

/// <summary>A power item in the player's hand. It snaps onto what it can help and shows its progress; a wrong drop hops home.</summary>
public sealed class PowerItemsHUDDraggableItem : Draggable
{
    private const float UNUSABLE_ALPHA = 0.65f;

    [Inject] private readonly PowerItemRules _rules = null!;
    [Inject] private readonly HapticFeedbackController _haptics = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly AnalyticsManager _analytics = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;

    private AddressableImage _entitySprite = null!;
    private ProgressionBar _progressionBar = null!;
    private ID _itemID = null!;
    private UiRect _strip = null!;
    private Vector2 _startingScreenPosition;
    private PowerItemUse? _currentUse;
    private SceneObject? _backKey;

    public event Action? OnPowerItemsHUDDraggableItemDestroyed;

    public static PowerItemsHUDDraggableItem Build(SceneObject parent)
    {
        var item = parent.AddPanel("DraggedPowerItem", Layout.Centre(0, 0)).Add<PowerItemsHUDDraggableItem>();
        item._entitySprite = item.AddAddressableImage("Icon", Layout.Centre(140, 140));
        item._progressionBar = ProgressionBar.Build(item, Layout.Centre(310, 80).Moved(0, 132));
        item._progressionBar.Object.Active = false;
        return item;
    }

    [Inject]
    public void Init(ID itemID, UiRect strip) => (_itemID, _strip) = (itemID, strip);

    protected override void OnStart() => _entitySprite.LoadSpriteAsyncVoid(_itemID);

    protected override void OnPickedUp(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer)
    {
        Transform.Position = new(screenPosition, 0);
        _startingScreenPosition = pointer.PressPosition;
        _backKey = this.AddPanel("BackKey", Layout.Centre(0, 0));
        _backKey.Add(new BackNavigationComponent { BackEvent = () => Object.Runtime.Input.Cancel(pointer) });
        Object.Runtime.Screen.TargetFrameRate = FrameRates.DRAGGING;
        if (_tutorials.IsPlantSeedlingsStep)
            _analytics.LogEvent("ShearsPickedUp");
    }

    protected override void OnDragged(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer)
    {
        var use = FindUse(screenPosition, worldPosition);
        _entitySprite.Alpha = use is null ? UNUSABLE_ALPHA : 1;
        if (use is not null && use.Target == _currentUse?.Target)
        {
            ShowProgressionBar(use.Progress);
            return;
        }

        NullifyTargetViews();
        Tweens.Kill(Transform);
        _currentUse = use;
        if (use is null)
        {
            Transform.Position = new(screenPosition, 0);
            return;
        }

        _haptics.PlayHapticPatternPreset(HapticPreset.Selection);
        this.MoveTo(CameraController.WorldToScreenPoint(new(use.SetFeedback(true), 0)), use.SnapSeconds, Ease.OutSine);
    }

    protected override void OnFrame(float delta)
    {
        if (_progressionBar.Object.Active)
            RefreshProgressionBar();
    }

    protected override void OnDropped(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer)
    {
        if (_tutorials.IsPlantSeedlingsStep)
        {
            Log.Info("shears dropped");
            _analytics.LogEvent("ShearsDropped");
        }

        var use = pointer.IsCancelled ? null : FindUse(screenPosition, worldPosition);
        LetGo();
        Tweens.Kill(Transform);
        if (use is null)
        {
            _audio.FireAndForget("event:/SFX/BasicUI/Button_Error");
            this.MoveTo(_startingScreenPosition, 0.15, Ease.InOutSine).OnCompleted(Object.Destroy);
            return;
        }

        use.Apply();
        _haptics.PlayHapticPatternPreset(HapticPreset.SoftImpact);
        _audio.FireAndForget("event:/SFX/GardenScene/Entity_Do_Task");
        this.ScaleTo(0, 0.25, Ease.InBack).OnCompleted(Object.Destroy);
    }

    protected override void OnDestroyed()
    {
        if (_backKey is not null)
            LetGo();
        OnPowerItemsHUDDraggableItemDestroyed?.Invoke();
    }

    private PowerItemUse? FindUse(Vector2 screenPosition, Vector2 worldPosition) =>
        _strip.Contains(screenPosition) || !_strip.Object.IsActiveInTree ? null : _rules.FindUse(_itemID, worldPosition);

    private void LetGo()
    {
        _backKey?.Destroy();
        _backKey = null;
        Object.Runtime.Screen.TargetFrameRate = FrameRates.DEFAULT;
        NullifyTargetViews();
    }

    private void NullifyTargetViews()
    {
        if (_currentUse is { Target.Object.IsEnding: false })
            _currentUse.SetFeedback(false);
        _currentUse = null;
        _progressionBar.Object.Active = false;
    }

    private void ShowProgressionBar(PowerItemProgress progress)
    {
        if (_progressionBar.Object.Active)
            return;

        _progressionBar.Object.Active = true;
        _progressionBar.RebuildProgressBar(progress.Icon, progress.Colour);
        RefreshProgressionBar();
    }

    private void RefreshProgressionBar()
    {
        var (amount, text) = _currentUse!.Progress.Read();
        _progressionBar.UpdateProgressBarAmount(amount);
        _progressionBar.UpdateProgressBarText(text);
    }

    public sealed class Factory : Factory<ID, UiRect, PowerItemsHUDDraggableItem>;
}
