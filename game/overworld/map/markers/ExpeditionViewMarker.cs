/*
 * Builds and runs the map pin of one expedition. Build puts the parts together, Init hands over
 * the expedition, and OnLoadComplete, which the base class calls once the marker stands on its
 * cell, places the parts and subscribes to the events that lead to Refresh. Refresh chooses what
 * is visible from the expedition's state, while OnFrame keeps the countdown, the pin's movement
 * and the bob going. Init has to come before the start, because the base class reads GridPosition
 * then.
 */
using System.Numerics;
using Amberlea.Bees;
using Amberlea.Expeditions;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Overworld;

/// <summary>
/// An expedition's pin. It tells whether the trip can be started, counts down while the bees are away, and drops from the sky when
/// its place first comes into view.
/// </summary>
public sealed class ExpeditionViewMarker : ObjectGridView
{
    private const float OFF_SCREEN_MARKER_SCALE = 0.6f;
    private const float ICON_SIZE = 0.88f;
    private const float ICON_HEIGHT = 0.66f;
    private const float SIGN_HEIGHT = 0.8f;
    private const float BOB = 0.05f;
    private const double BOB_SECONDS = 1.4;
    private const double SETTLING_SECONDS = 0.25;

    private static readonly Vector2 SIZE = new(0.8f, 1.1f);

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly SpriteAddressProvider _pictures = null!;
    [Inject] private readonly OffScreenIndicatorPanel _arrows = null!;
    [Inject] private readonly OverworldManager _overworld = null!;
    [Inject] private readonly BeeListController _bees = null!;
    [Inject] private readonly TimeHelper _timeHelper = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly CameraController _camera = null!;
    [Inject] private readonly ExpeditionPanelSceneController _panel = null!;

    private SceneObject _offsetHolder = null!;
    private SceneObject _pin = null!;
    private SpriteRenderer _arrow = null!;
    private SpriteRenderer _canStartIcon = null!;
    private SpriteRenderer _canNotStartIcon = null!;
    private Canvas _sign = null!;
    private LocalisedText _expeditionText = null!;
    private Label _timerText = null!;
    private Button _freeHurryButton = null!;
    private LineRenderer _dottedLine = null!;
    private PowerItemGlow _glow = null!;
    private BoxShape _shape = null!;
    private Vector2Int _gridPosition;
    private bool _canPlayAnimations;
    private bool _isOnScreen;
    /// <summary>
    /// No countdown of zero or more equals -1, so the first one is written even if it stands at 0.
    /// </summary>
    private long _shownSeconds = -1;

    public Expedition Expedition { get; private set; } = null!;

    /// <summary>From its place to its tip.</summary>
    public Vector2 DisplayOffset { get; private set; }

    public ID LocationID => Expedition.LocationID;

    public override Vector2Int GridPosition => _gridPosition;

    public override string UniqueID => Expedition.ExpeditionID.Value;

    private bool IsStory => Expedition.ExpeditionType is ExpeditionType.STORY or ExpeditionType.DISCOVERY;

    /// <summary>
    /// False without a timer, so a caller that gets true may use Expedition.Timer without a null
    /// check.
    /// </summary>
    private bool IsHurryFree =>
        Expedition.Timer is { } timer && MonetizationManager.GetHurryHCCostForNormalCooldown(timer.SecondsRemaining) == 0;

    public static ExpeditionViewMarker Build(SceneObject parent)
    {
        var root = parent.AddChild("ExpeditionMarker");
        var marker = root.Add<ExpeditionViewMarker>();
        root.Add<PassesDragsToCamera>();
        marker._shape = root.Add(new BoxShape { Size = SIZE });
        marker._dottedLine = root.AddChild("Route").Add(new LineRenderer
        {
            SortingLayer = MapLayers.ROUTES,
            Color = Palette.HONEY.Shade,
            Thickness = 0.12f,
            DotSpacing = 0.3f,
        });

        // The holder carries DisplayOffset, and the pin below it only its own movement.
        // UpdateAnimation can therefore set the pin's position to zero, and Shrink can scale it
        // about its tip, without losing the offset.
        marker._offsetHolder = root.AddChild("Offset");
        marker._glow = marker._offsetHolder.Add(new PowerItemGlow { SortingLayer = MapLayers.MARKERS });
        var pin = marker._pin = marker._offsetHolder.AddChild("Pin");
        marker._arrow = pin.AddSprite("Arrow", picture: null, new(0, 0.19f, 0), MapLayers.MARKERS);
        marker._canStartIcon = AddIcon("CanStart");
        marker._canNotStartIcon = AddIcon("CanNotStart");

        var sign = marker._sign = pin.AddWorldCanvas("Sign", Vector2.Zero, new(620, 170), sortOrder: 1, sortingLayer: MapLayers.MARKERS);
        marker._expeditionText = sign.AddText("Name", "", TextStyle.AmountLarge.OneLine(), Layout.TopStrip(76));
        var pill = sign.AddImage("Pill", "ui-counter", Layout.Bottom(250, 84));
        pill.TakesTaps = false;
        marker._timerText = pill.AddLabel("Time", "", TextStyle.Name.OneLine(), Layout.Fill(20, 0, 20, 8));
        marker._freeHurryButton = pill.AddTextButton("Free", "FREE", ButtonStyle.Yes, Layout.Right(190, 96).Moved(198, 0));
        marker._freeHurryButton.OnClicked += marker.FreeHurryButtonTapped;
        return marker;

        SpriteRenderer AddIcon(string name)
        {
            var icon = pin.AddSprite(name, picture: null, new(0, ICON_HEIGHT, MapLayers.ATTACHED), MapLayers.MARKERS);
            icon.Transform.LocalScale = new(ICON_SIZE, ICON_SIZE, 1);
            return icon;
        }
    }

    [Inject]
    public void Init(Expedition expedition, Vector2Int gridPosition, Vector2 displayOffset)
    {
        (Expedition, _gridPosition, DisplayOffset) = (expedition, gridPosition, displayOffset);
        Object.Name = $"ExpeditionMarker({UniqueID})";
    }

    public void PerformTap()
    {
        _audio.FireAndForget("event:/SFX/OverworldScene/Map_Pin_Tap");
        _panel.OpenMenuAsync(Expedition).Forget();
    }

    public void FreeHurryButtonTapped()
    {
        // The button is only switched when the shown second changes, so the price is asked again
        // at the tap.
        if (IsHurryFree)
            Expedition.Timer!.HurryTimerFully();
    }

    /// <summary>Glows and hums while a power item that would help is held over it.</summary>
    /// <returns>Where the item snaps to.</returns>
    public Vector2 SetPowerItemDragFeedback(bool shouldShow)
    {
        _glow.SetShown(shouldShow, new(0, ICON_HEIGHT));
        // Measured from the holder, not from the pin: a resting pin shrunk to 0.6 has its icon at
        // 0.66 * 0.6 = 0.396, and the snapping point would shift with it.
        return _offsetHolder.Transform.ToWorld(new(0, ICON_HEIGHT));
    }

    protected override void OnLoadComplete()
    {
        _offsetHolder.Transform.LocalPosition = new(DisplayOffset, 0);
        _shape.Offset = DisplayOffset + new Vector2(0, SIZE.Y / 2);
        // A running story trip hides its icon, so its sign can hang at 0.8. The others keep
        // theirs, and their sign goes above it, at 0.8 + 0.66 = 1.46.
        _sign.Transform.LocalPosition = new(0, SIGN_HEIGHT + (IsStory ? 0 : ICON_HEIGHT), 0);
        // The ends are local to the marker, so the hive's place can only be converted now that the
        // base class has moved the marker to its cell.
        _dottedLine.SetEnds(Vector2.Zero, Transform.ToLocal(Valley.HIVE));
        // A place not yet seen keeps its pin hidden for DropIn. A known one starts small, in
        // keeping with _isOnScreen being false, and grows once it is found fully in view. The pin
        // of a running trip keeps its full size.
        if (!_overworld.HasLocationBeenSeen(LocationID))
            _pin.Active = false;
        else if (!Expedition.IsInProgress)
            Shrink();

        var ink = IsStory ? Palette.CORAL.Rim : Palette.SKY.Rim;
        _expeditionText.SetKeyAndUpdate(Expedition.Name);
        _expeditionText.Label!.Style = _expeditionText.Label.Style.Rimmed(ink);
        _timerText.Style = _timerText.Style.In(ink);
        ShowPictures();
        Refresh();

        Observe<Expedition.ExpeditionChangedHandler>(
            h => Expedition.OnExpeditionStarted += h, h => Expedition.OnExpeditionStarted -= h, _ => Refresh());
        Observe<Expedition.ExpeditionChangedHandler>(
            h => Expedition.OnExpeditionComplete += h, h => Expedition.OnExpeditionComplete -= h, _ => Refresh());
        Observe<BeeListController.BeeAssignedToTaskHandler>(
            h => _bees.OnBeeTaskUpdated += h, h => _bees.OnBeeTaskUpdated -= h, (_, _) => Refresh());
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => Refresh());
        // Until then UpdateAnimation leaves _isOnScreen alone, so pins in view at the start grow
        // or drop only after a quarter of a second.
        Tweens.Call(this, SETTLING_SECONDS, () => _canPlayAnimations = true);
    }

    protected override void OnFrame(float delta)
    {
        UpdateTimerText();
        UpdateAnimation();
        // One swing takes 1.4 seconds: at 0.35 the share is 0.25, the sine 1 and the icon at 0.66
        // + 0.05 = 0.71. The remainder is taken as a double, before the cast, so that a large
        // clock value doesn't make the float too coarse.
        var bob = Expedition.IsInProgress ? 0 : MathF.Sin((float)(Object.Runtime.Clock.GameSeconds / BOB_SECONDS % 1) * MathF.Tau);
        _canStartIcon.Transform.LocalPosition = new(0, ICON_HEIGHT + (BOB * bob), MapLayers.ATTACHED);
    }

    protected override void OnTapped() => PerformTap();

    private void ShowPictures()
    {
        // A generated trip shows its first reward in both states, so it needs at least one entry
        // in RewardItems.
        var (canStart, canNotStart, arrow) = Expedition.ExpeditionType switch
        {
            ExpeditionType.STORY => ("story-expedition-icon", "story-expedition-icon-unavailable", "location-arrow-story"),
            ExpeditionType.DISCOVERY => ("overworld-discovery-icon", "overworld-discovery-icon-unavailable", "location-arrow-discovery"),
            ExpeditionType.SITE => ($"{UniqueID}_active", $"{UniqueID}_inactive", "location-arrow-site"),
            ExpeditionType.GENERATED => (RewardPicture(), RewardPicture(), "location-arrow-site"),
            ExpeditionType.Unknown =>
                throw new NotSupportedException($"{nameof(ExpeditionType)}: {Expedition.ExpeditionType} is not supported"),
        };
        var pictures = Object.Runtime.Pictures;
        (_canStartIcon.Picture, _canNotStartIcon.Picture, _arrow.Picture) =
            (pictures.Find(canStart), pictures.Find(canNotStart), pictures.Find(arrow));

        string RewardPicture() => _pictures.GetItemAddress(Expedition.RewardItems[0].ItemID, useDiscoveredState: true);
    }

    private void Refresh()
    {
        if (Expedition.IsComplete)
            Object.Runtime.Input.IgnoreTapsOn(_freeHurryButton);

        var isRunning = Expedition.IsInProgress;
        var canStart = Expedition.CanStartAndCanAfford();
        _sign.Object.Active = _dottedLine.Enabled = isRunning;
        // While the trip runs, only a non-story icon stays, below the sign. Otherwise exactly one
        // of the two icons shows: this one if the trip can be started and paid for, the other if
        // not.
        _canStartIcon.Object.Active = isRunning ? !IsStory : canStart;
        _canNotStartIcon.Object.Active = !isRunning && !canStart;
        _arrows.SetIndicated(Object, Expedition.GetAttentionLevel() == AttentionLevel.High);
        UpdateTimerText();
        if (Expedition.IsComplete)
            Object.Active = false;
    }

    private void UpdateTimerText()
    {
        // Called each frame, but the text is only rebuilt when the whole second changes: 12.9 and
        // 12.1 both count as 12. Without a timer the last text stays.
        if (Expedition.Timer is not { } timer || (long)timer.SecondsRemaining == _shownSeconds)
            return;

        _shownSeconds = (long)timer.SecondsRemaining;
        _timerText.Text = _timeHelper.GetPreviewTimeString(timer.TimeRemaining, includeSeconds: true);
        _freeHurryButton.Object.Active = IsHurryFree;
    }

    /// <summary>A pin across the screen's edge stays as it is, so that it doesn't flicker there.</summary>
    private void UpdateAnimation()
    {
        // The box belongs to the marker's root, so hiding, shrinking or dropping the pin doesn't
        // alter the outcome.
        var hasCrossed = _isOnScreen ? _arrows.IsCompletelyOffScreen(_shape.Bounds) : _arrows.IsCompletelyOnScreen(_shape.Bounds);
        if (!_canPlayAnimations || !hasCrossed)
            return;

        _isOnScreen = !_isOnScreen;
        Tweens.Kill(_pin);
        // A fall cut short would otherwise leave the pin hanging above its place.
        _pin.Transform.LocalPosition = Vector3.Zero;
        // The second test catches a pin that is still hidden although its place has been seen
        // meanwhile, for instance through another marker at the same location.
        if (!_overworld.HasLocationBeenSeen(LocationID) || !_pin.Active)
            DropIn();
        else if (_isOnScreen)
            _pin.ScaleTo(1, 0.25, Ease.OutBack);
        else if (!Expedition.IsInProgress)
            Shrink();
    }

    private void DropIn()
    {
        // A pin that leaves the screen before its place is recorded as seen is hidden, so that it
        // can fall anew the next time.
        _pin.Active = _isOnScreen;
        if (!_isOnScreen)
            return;

        // With a camera size of 5 and an arrow 1 high, the fall starts 0.5 + 10 = 10.5 above the
        // tip. The place counts as seen only once the pin has landed.
        _pin.Transform.LocalPosition = new(0, _arrow.LocalBounds.Height / 2 + (2 * _camera.MainCamera.Size), 0);
        _pin.MoveLocalYTo(0, 0.5, Ease.OutExpo).OnCompleted(() => _overworld.AddSeenLocation(LocationID));
    }

    private void Shrink() => _pin.Transform.LocalScale = new(OFF_SCREEN_MARKER_SCALE, OFF_SCREEN_MARKER_SCALE, 1);

    /// <summary>Makes the pin of an expedition on a cell, moved aside by an offset.</summary>
    public sealed class Factory : Factory<Expedition, Vector2Int, Vector2, ExpeditionViewMarker>;
}
