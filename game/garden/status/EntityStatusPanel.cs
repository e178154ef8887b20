/*
 * Runs the card over a tapped garden entity. StartAsync waits for the bee and level data, settles
 * the first state, subscribes to events and brings the card into view. From then on events and
 * OnFrame lead to UpdateStatusPanelState, which asks the derived class for the state and rebuilds
 * bar and button only on a change. A click sends a bee, pays for a skip or skips for free,
 * depending on that state, and then the card closes through its scene controller. The flag _isDone
 * ends all this: once it is set, updates and clicks do nothing, though the card still follows its
 * entity.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Levels;
using Amberlea.Shop;
using Amberlea.Tutorials;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Garden;

/// <summary>
/// The card over a tapped entity: its name, how far it has come, and the one thing that the player can do about it. Each kind
/// of entity derives its own, with the rule for the state and what the bar shows.
/// </summary>
public abstract class EntityStatusPanel : Component
{
    /// <summary>
    /// Inclusive: from level 4 on, a click without enough water brings up the offer to buy some.
    /// </summary>
    private const int LEVEL_TO_OFFER_WATER = 4;
    private const float OFF_SCREEN_PAN_SPEED = 3;
    /// <summary>
    /// The share of the safe area, counted from its left and lower edge, in which PanIntoView wants
    /// the whole card.
    /// </summary>
    private const float ON_SCREEN_SHARE = 0.85f;
    /// <summary>
    /// In canvas units, like CLEARANCE; PlaceOverEntity multiplies both by the canvas scale to get
    /// pixels.
    /// </summary>
    private const float RAISE = 250;
    private const float CLEARANCE = 70;
    private const float NAME_DELAY = 2;
    private const float NAME_FADE_DURATION = 0.3f;

    /// <summary>What an open hint leaves free: so much of the screen's width to its left, or of its height below it.</summary>
    private static readonly Vector2 CLEAR_OF_HINT = new(0.55f, 0.72f);

    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly BeeListController _beeListController = null!;
    [Inject] private readonly BeeChoreListController _beeChoreListController = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly SpriteAddressProvider _spriteAddressProvider = null!;
    [Inject] private readonly EntityStatusPanelColours _colours = null!;
    [Inject] private readonly EntityStatusPanelSceneController _sceneController = null!;
    [Inject] private readonly ShopPrompt _shopPrompt = null!;
    [Inject] private readonly ModalDialogController _modalDialogController = null!;
    [Inject] private readonly CutsceneSceneController _cutsceneSceneController = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly CameraController _cameraController = null!;
    [Inject] private readonly AudioController _audioController = null!;
    [Inject] private readonly HapticFeedbackController _hapticFeedbackController = null!;
    private ProgressableEntityView _entityView = null!;
    private Canvas _parentCanvas = null!;
    private UIAnimator _uiAnimator = null!;
    private LocalisedText _entityNameText = null!;
    private ProgressionBar _progressBar = null!;
    private EntityStatusPanelButton _actionButton = null!;
    /// <summary>
    /// What the bar's text was last written for, so that it is set anew only when one of the three
    /// changes.
    /// </summary>
    private (StatusPanelStates State, int Seconds, int Count) _shownProgress;
    /// <summary>
    /// Whether the cost was held at the last rebuild. The button can need a rebuild for this alone,
    /// with the state unchanged.
    /// </summary>
    private bool _canAffordCost;

    /// <summary>Its button has done its work, or the card is leaving already.</summary>
    private bool _isDone;

    public enum StatusPanelStates
    {
        /// <summary>
        /// No state is settled yet, as during the wait in StartAsync. OnFrame leaves bar and button
        /// alone.
        /// </summary>
        None = 0,
        Harvest = 1,
        SkipTime = 2,
        Refresh = 3,
        /// <summary>
        /// Like MissingItem, this has no case in OnButtonClick, so a click that gets through only
        /// closes the card.
        /// </summary>
        NoFreeBee = 4,
        Nurture = 5,
        Clear = 6,
        MissingItem = 7,
        Free = 8,
    }

    public StatusPanelStates State { get; private set; }

    protected ProgressableEntityController Entity { get; private set; } = null!;

    protected Inventory Inventory => _inventory;

    protected EntityStatusPanelColours Colours => _colours;

    /// <summary>The rest that the panel counts down and can skip.</summary>
    protected virtual Timer? EntityCooldownTimer => null;

    /// <summary>What the button shows as the action's cost.</summary>
    protected abstract ItemAmount? CostIconItemAmount { get; }

    protected abstract string ProgressBarIconSpriteAddress { get; }

    protected virtual Color ProgressBarFillColour => _colours.Harvest;

    protected virtual string ProgressBarText => $"{Entity.SequenceModel.InteractionCount}/{InteractionTarget}";

    /// <summary>
    /// The cast keeps the fraction: 1 of 3 gives 0.33, where whole numbers would give 0.
    /// </summary>
    protected virtual float ProgressBarAmount => Entity.SequenceModel.InteractionCount / (float)InteractionTarget;

    protected virtual string ClickSound => "event:/SFX/GardenScene/Entity_Do_Task";

    /// <summary>The amber that would end the rest now.</summary>
    protected int HurryPrice => MonetizationManager.GetHurryHCCostForTrivialCooldown(SecondsLeft);

    /// <summary>
    /// SecondsLeft is 0 without a timer too, so the check for at least one second keeps a plant
    /// with no rest from counting as a free skip.
    /// </summary>
    protected bool IsSkipFree => _milestoneManager.CanShowPlantHurry && SecondsLeft >= 1 && HurryPrice == 0;

    /// <summary>The first item that a visit takes.</summary>
    protected ItemAmount? StageCost => Entity.SequenceModel.CurrentElement.Cost is [var first, ..] ? first : null;

    /// <summary>
    /// An action without a cost counts as paid for.
    /// </summary>
    protected bool IsCostHeld => CostIconItemAmount is not { } cost || _inventory.HasAmount(cost);

    protected bool LacksWater => CostIconItemAmount?.ItemID == FlowerProgressionSequenceModel.WATER && !IsCostHeld;

    /// <summary>Nothing more can be done here.</summary>
    private bool IsOver => _isDone || Entity.HasLeft || Entity.Model.IsComplete;

    private int InteractionTarget => Entity.SequenceModel.CurrentElement.InteractionTarget;

    /// <summary>
    /// Cut down to whole seconds: 0.9 seconds left count as 0, and so does a missing timer.
    /// </summary>
    private int SecondsLeft => (int)(EntityCooldownTimer?.SecondsRemaining ?? 0);

    private UiRect Rect => (UiRect)Transform;

    public static TPanel Build<TPanel>(Canvas canvas)
        where TPanel : EntityStatusPanel, new()
    {
        // The pivot lies low, so that all of the card stands above the plant.
        var panel = canvas.AddPanel("Status", Layout.Centre(460, 300) with { Pivot = new(0.5f, 0.25f) }).Add<TPanel>();
        // The outer panel is moved over the entity on each frame, while the animator works on this
        // holder. Kept apart, the two don't overwrite each other. The pivot at the bottom centre
        // makes the card grow up from the plant.
        var holder = panel.AddPanel("Holder", Layout.Fill() with { Pivot = new(0.5f, 0) });
        var card = holder.AddImage("Card", "ui-panel", Layout.Fill(0, 48, 0, 24));
        card.BorderScale = 0.8f;
        panel._entityNameText = holder.AddText("Name", "", TextStyle.AmountLarge.OneLine(), Layout.TopStrip(52));
        panel._progressBar = ProgressionBar.Build(card, Layout.Top(404, 92).Moved(-2, -18));
        panel._actionButton = EntityStatusPanelButton.Build(card, Layout.Bottom(404, 96).Moved(0, 22), Layout.Bottom(0, 0).Moved(0, -34));
        panel._parentCanvas = canvas;
        panel._uiAnimator = panel.Object.Add(new UIAnimator
        {
            ParentCanvas = canvas,
            MovementHolder = (UiRect)holder.Transform,
            AnimationInType = AnimationIn.ScaleIn,
            AnimateInDuration = 0.18f,
            AnimateInEase = Ease.OutBack,
            AnimationOutType = AnimationOut.ScaleOut,
            AnimateOutDuration = 0.14f,
        });
        return panel;
    }

    [Inject]
    public void Init(ProgressableEntityController progressableEntityController, ProgressableEntityView entityView) =>
        (Entity, _entityView) = (progressableEntityController, entityView);

    /// <summary>
    /// Cheap to call often, since nothing is rebuilt while state and affordability stay the same.
    /// After the end it does nothing, so a closing card keeps its last look.
    /// </summary>
    public void UpdateStatusPanelState()
    {
        if (IsOver)
            return;

        var (state, canAffordCost) = (RefreshStatusPanelState(), IsCostHeld);
        if (state == State && canAffordCost == _canAffordCost)
            return;

        (State, _canAffordCost) = (state, canAffordCost);
        Log.Info($"Updated {GetType().Name}'s state. Now {state}");
        _progressBar.RebuildProgressBar(ProgressBarIconSpriteAddress, ProgressBarFillColour);
        _actionButton.RebuildActionButton(state, CostIconItemAmount);
    }

    public Task AnimateOutAsync()
    {
        // Set first, so that no event, frame or click changes the card while it shrinks.
        _isDone = true;
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        _actionButton.SetButtonInteractable(false);
        // The fade-in may still be waiting out its delay and would bring the name back while the
        // card leaves.
        Tweens.Kill(_entityNameText.Label!);
        _entityNameText.Label!.FadeTo(0, _uiAnimator.AnimateOutDuration, Ease.InOutCubic);
        return _uiAnimator.AnimateOutAsync();
    }

    protected abstract StatusPanelStates RefreshStatusPanelState();

    /// <summary>
    /// Gives false when the item has no details; ShowName then leaves the name empty.
    /// </summary>
    protected virtual bool TryGetEntityNameKey([NotNullWhen(true)] out string? key)
    {
        var itemID = Entity.ItemID;
        key = _basicDetailsProvider.TryGet(itemID, out _)
            ? _basicDetailsProvider.GetUndiscoveredName(itemID, !_spriteAddressProvider.HasStandIn(itemID))
            : null;
        return key is not null;
    }

    /// <summary>The state of a piece of work, unless no gardener is free for it.</summary>
    protected StatusPanelStates WithBee(StatusPanelStates work) =>
        _beeListController.IsGardenerBeeAvailable ? work : StatusPanelStates.NoFreeBee;

    protected string IconOf(ID itemID) => _spriteAddressProvider.GetItemAddress(itemID, useDiscoveredState: true);

    protected override void OnStart() => StartAsync().Forget();

    protected override void OnFrame(float delta)
    {
        // An event takes its crops away when it ends.
        if (!_isDone && Entity.HasLeft)
            ClosePanel();
        // The check for an entity that has left must stand above this one, because IsOver is true
        // for it as well and would return before the card is closed.
        if (State == StatusPanelStates.None || IsOver)
            return;

        UpdateActionButton();
        UpdateProgressBar();
    }

    protected override void OnAfterFrame() => MovePanelToEntity();

    private void ClosePanel() => _sceneController.CloseMenuAsync().Forget();

    /// <summary>The player may be about to skip the last of the rest, and behind the button may be the hive's door.</summary>
    private void CloseWithRest()
    {
        // When the player has used the button, _isDone is already set and no stray tap has to be
        // feared. Only a rest that ran out by itself needs the guard.
        if (!_isDone)
            Object.Runtime.Input.IgnoreTapsOn(_actionButton.Object.Get<Button>()!);
        ClosePanel();
    }

    private async Task StartAsync()
    {
        // Hides the card while the data loads, since its state can't be worked out before.
        Rect.LocalScale = Vector3.Zero;
        await Await(Object.Runtime.Waits.All(_beeChoreListController.InitialiseAsync(), _milestoneManager.InitialiseAsync()));
        Rect.LocalScale = Vector3.One;

        ShowName();
        UpdateStatusPanelState();
        UpdateProgressBar();
        Listen();
        // With a locked camera the card just stands there at full size: no pan, no sound and no
        // animation.
        if (_cameraController.LockCamera)
            return;

        PanIntoView();
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        _uiAnimator.AnimateIn();
    }

    private void Listen()
    {
        // Comes after the first state is settled, so a click always meets a card that has been
        // filled.
        _actionButton.SetButtonOnClickEvent(OnButtonClick);
        if (EntityCooldownTimer is { } timer)
            Observe(h => timer.OnTimeElapsed += h, h => timer.OnTimeElapsed -= h, CloseWithRest);
        Observe(h => Entity.OnStageCompleted += h, h => Entity.OnStageCompleted -= h, UpdateStatusPanelState);
        Observe(h => Entity.OnInteractionCompleted += h, h => Entity.OnInteractionCompleted -= h, UpdateStatusPanelState);
        // Any change in the bees' work can free a gardener or take the last one, which moves the
        // state to or from NoFreeBee. Which bee it was doesn't matter.
        Observe<BeeListController.BeeAssignedToTaskHandler>(
            h => _beeListController.OnBeeTaskUpdated += h,
            h => _beeListController.OnBeeTaskUpdated -= h,
            (_, _) => UpdateStatusPanelState());
        Observe(h => _modalDialogController.OnAnyDialogOpened += h, h => _modalDialogController.OnAnyDialogOpened -= h, ClosePanel);
        Observe(h => _cutsceneSceneController.OnSceneLoaded += h, h => _cutsceneSceneController.OnSceneLoaded -= h, ClosePanel);
    }

    /// <summary>The name comes late: it's for the player who lingers.</summary>
    private void ShowName()
    {
        if (!TryGetEntityNameKey(out var key))
            return;

        _entityNameText.SetKeyAndUpdate(key);
        // Must be transparent before the fade is set up, or the name would be visible during the
        // two seconds of delay.
        _entityNameText.Label!.Alpha = 0;
        _entityNameText.Label.FadeTo(1, NAME_FADE_DURATION, Ease.InOutCubic).After(NAME_DELAY);
    }

    private void UpdateProgressBar()
    {
        // The bar itself moves on each call, but the text changes at most once per second, state
        // or visit. A derived text that depends on anything else wouldn't be refreshed.
        _progressBar.UpdateProgressBarAmount(ProgressBarAmount);
        var progress = (State, SecondsLeft, Entity.SequenceModel.InteractionCount);
        if (progress == _shownProgress)
            return;

        _shownProgress = progress;
        _progressBar.UpdateProgressBarText(ProgressBarText);
    }

    /// <summary>The price falls while the rest runs out, until the skip is free.</summary>
    private void UpdateActionButton()
    {
        // Only a new state can turn the button into a free one. The call repeats on each frame
        // while the skip is free, but has no effect after the first change.
        if (IsSkipFree)
        {
            UpdateStatusPanelState();
        }
        else if (CostIconItemAmount is { } cost && cost.ItemID == CurrencyType.HC)
        {
            // A falling price can become affordable without any change in the inventory: with 4
            // amber held, a price going from 5 to 4 needs a rebuild, not just a new number.
            if (!_canAffordCost && _inventory.HasAmount(cost))
                UpdateStatusPanelState();
            _actionButton.UpdateCostAmount(cost.Amount);
        }
    }

    private void OnButtonClick()
    {
        // Stops a second click while the card is closing, which could otherwise send another bee
        // or pay twice.
        if (IsOver)
            return;

        _audioController.FireAndForget(ClickSound);
        Log.Info($"{GetType().Name} button clicked. Current state is {State}");
        switch (State)
        {
            case StatusPanelStates.Harvest or StatusPanelStates.Refresh or StatusPanelStates.Nurture or StatusPanelStates.Clear:
                // If no bee goes out, the card stays open and the player feels no haptic pulse.
                if (!TrySendBee())
                    return;
                break;
            case StatusPanelStates.SkipTime when CostIconItemAmount is { } cost:
                SkipTimerForCost(cost);
                break;
            case StatusPanelStates.Free:
                SkipTimer();
                break;
        }

        _hapticFeedbackController.PlayHapticPatternPreset(HapticPreset.SoftImpact);
        ClosePanel();
    }

    private bool TrySendBee()
    {
        // The offer doesn't end the attempt by itself; CanInteract decides on the next step
        // whether the visit can go ahead.
        if (LacksWater && _milestoneManager.PlayerLevel >= LEVEL_TO_OFFER_WATER)
            _shopPrompt.Ask(FlowerProgressionSequenceModel.WATER, ShopOfferController.SKU_WATER_PACK, "BuyWaterPrompt");
        if (!Entity.CanInteract)
            return false;

        // The bee is chosen before anything changes, so the exception leaves the entity and the
        // card as they were.
        var bee = _beeChoreListController.SuggestGardenBeeForTask(Entity) ?? throw new InvalidOperationException(
            $"Failed to auto-select Bee for {State} action on {Entity.ItemID} (UID: {Entity.EntityID}). No Bees are available.");
        // Interact and AssignTask can raise the events that this card listens to. With the flag
        // set first, those no longer rebuild it.
        _isDone = true;
        Entity.Interact();
        _beeListController.AssignTask(bee, Entity.EntityID);
        return true;
    }

    private void SkipTimerForCost(ItemAmount cost)
    {
        // The timer is touched only after the payment has gone through. If it doesn't, the rest
        // goes on, and OnButtonClick closes the card all the same.
        if (_shopPrompt.TryPayAmber(cost.Amount, "HurryPlant"))
            SkipTimer();
    }

    private void SkipTimer()
    {
        // Set before the timer is hurried, as its end may call CloseWithRest at once, which must
        // be able to tell a skip from a rest that ran out.
        _isDone = true;
        EntityCooldownTimer?.HurryTimerFully();
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Hurry");
    }

    /// <summary>Higher than usual over a thing that the card would hide: a tree, or any plant seen from close by.</summary>
    private Vector2 PlaceOverEntity()
    {
        var foot = _cameraController.WorldToScreenPoint(_entityView.Transform.Position);
        var top = _cameraController.WorldToScreenPoint(_entityView.Transform.Position + new Vector3(0, _entityView.PictureHeight, 0));
        // With a canvas scale of 1 and the foot at 300, a plant whose top is at 400 puts the card
        // at max(550, 470) = 550, a tree with its top at 700 at max(550, 770) = 770.
        return foot with { Y = Math.Max(foot.Y + (RAISE * _parentCanvas.Scale), top.Y + (CLEARANCE * _parentCanvas.Scale)) };
    }

    /// <summary>How far the card would stand out of an area of the screen, in pixels.</summary>
    private Vector2 GetOverhang(Vector2 position, Vector2 areaMin, Vector2 areaMax)
    {
        // Example: a card of 460 by 300 at (100, 200) with pivot (0.5, 0.25) has its lower left
        // corner at (-130, 125). In an area from (0, 0) to (1000, 800) the corner is clamped to
        // (0, 125), so the overhang is (-130, 0). In an area too small for the card, the left and
        // lower edges win.
        var size = Rect.Size * _parentCanvas.Scale;
        var corner = position - (size * Rect.Pivot);
        return corner - Vector2.Max(areaMin, Vector2.Min(corner, areaMax - size));
    }

    /// <summary>Where the camera is locked or has reached its bounds, the card stays at the screen's edge.</summary>
    private void MovePanelToEntity()
    {
        var (position, screen) = (PlaceOverEntity(), Object.Runtime.Screen.SafeArea);
        // Taking away the overhang moves the card back by just as much as it stands out; inside
        // the safe area that is zero.
        Rect.Position = new(position - GetOverhang(position, screen.Min, screen.Max), 0);
    }

    private void PanIntoView()
    {
        var screen = Object.Runtime.Screen.SafeArea;
        var place = PlaceOverEntity();
        var reachesHint = !_tutorials.HintPanelCollapsed && _tutorials.GetActiveTutorial() is not null
            && place.X + (Rect.Size.X * _parentCanvas.Scale / 2) > screen.X + (screen.Width * CLEAR_OF_HINT.X);
        // The height is limited to 0.72 only if the card's right edge passes 0.55 of the width
        // while a hint is open. On a safe area 1000 wide, a card 460 wide at x = 400 ends at 630
        // and is limited; at x = 300 it ends at 530 and isn't.
        var share = new Vector2(ON_SCREEN_SHARE, reachesHint ? CLEAR_OF_HINT.Y : ON_SCREEN_SHARE);
        var overhang = GetOverhang(place, screen.Min, screen.Min + (screen.Size * share));
        // Stands before the return below, so a pan that is already running stops even when this
        // card needs none.
        _cameraController.InterruptAutoSequence(nameof(PanIntoView));
        if (overhang.LengthSquared() < 1)
            return;

        // The overhang is a distance, not a place. Subtracting the world point of the screen's
        // origin removes the camera's own position and leaves the distance in world units.
        var delta = _cameraController.ScreenToWorldPoint(overhang) - _cameraController.ScreenToWorldPoint(Vector2.Zero);
        _cameraController.AutoPanDeltaSpeedSequence(delta, OFF_SCREEN_PAN_SPEED, Ease.InOutQuad, nameof(PanIntoView));
    }

    public sealed class Factory<TPanel> : Factory<ProgressableEntityController, ProgressableEntityView, TPanel>
        where TPanel : EntityStatusPanel;
}
