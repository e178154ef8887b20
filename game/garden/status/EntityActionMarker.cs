/*
 * Shows a tappable bubble over a garden entity, either the one for work or the one for collecting
 * with an icon inside. Build puts the parts together hidden, Init hangs them below the entity's
 * view, and SetupMarker picks bubble and icon and shows them. SetMarkerShowing is the one place
 * that changes IsShowing, the scale and the tap area together. A tap on a shown marker goes on to
 * the entity view, which decides what happens. The bounce, the scaling and the late switching off
 * of the tap area each keep their tween, so that a newer call can stop them.
 */
using System.Numerics;
using Amberlea.Levels;

namespace Amberlea.Garden;

public enum ActionMarkerType
{
    /// <summary>A bee can work here.</summary>
    DoAction = 0,

    /// <summary>Something waits to be collected.</summary>
    Collect = 1,
}

public enum ActionMarkerIcons
{
    Nurture = 0,
    Harvest = 1,
    /// <summary>
    /// Has no picture of its own, like Collect and Hurry: KeyOf gives null for them, and without an
    /// item ID SetupMarker leaves the icon as it is.
    /// </summary>
    Clear = 2,
    DeepMassage = 3,
    Sing = 4,
    Water = 5,
    Collect = 6,
    Hurry = 7,
}

/// <summary>The bubble over a plant, an obstacle or a weed that wants a tap. Its tip is at the object's place.</summary>
public sealed class EntityActionMarker : Component
{
    public const string ACTION_MARKER_ICON_ID_NURTURE = "ActionIcon_NutureResult";
    public const string ACTION_MARKER_ICON_ID_HARVEST = "ActionIcon_Harvest";
    public const string ACTION_MARKER_ICON_ID_DEEP_MASSAGE = "ActionIcon_DeepMassage";
    public const string ACTION_MARKER_ICON_ID_SING = "ActionIcon_Sing";
    public const string ACTION_MARKER_ICON_ID_WATER = "ActionIcon_Water";

    /// <summary>
    /// Inclusive, and for both kinds of bubble: at level 3 a marker still bounces, at level 4 it
    /// doesn't.
    /// </summary>
    private const int LEVEL_TO_STOP_DO_ACTION_BOUNCE = 3;
    /// <summary>
    /// The height of the collect bubble after Build has scaled the root. The tap area, the icon's
    /// size and the bounce are given in units inside that root, so they shrink or grow with it.
    /// </summary>
    private const float MARKER_BASE_HEIGHT = 0.5f;
    private const float MARKER_ICON_SIZE = 0.4f;
    private const float BOUNCE_HEIGHT = 0.09f;
    private const float ANIMATE_IN_DURATION = 0.1f;
    private const float ANIMATE_OUT_DURATION = 0.2f;
    private const float ICON_FADE_DURATION = 0.2f;

    /// <summary>A click may be so long on its way to a marker that has gone meanwhile. It must not hit what lies behind.</summary>
    private const double SECONDS_TO_AIM = 0.7;

    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly AudioController _audioController = null!;
    private ProgressableEntityView _entityView = null!;
    private SceneObject _markerHolder = null!;
    private SpriteRenderer _doActionRenderer = null!;
    private SpriteRenderer _collectRenderer = null!;
    private AddressableSpriteRenderer _icon = null!;
    private BoxShape _shape = null!;
    private Tween? _bounce;
    private Tween? _scaling;
    /// <summary>
    /// The pending call that switches the tap area off after a hide.
    /// </summary>
    private Tween? _lingering;
    /// <summary>
    /// The key that was asked for last, set before its picture has arrived. It saves loading the
    /// same icon again and tells an outdated load that it has been overtaken.
    /// </summary>
    private string? _currentSpriteAddress;

    public bool IsShowing { get; private set; }

    public ActionMarkerType MarkerType { get; private set; }

    /// <summary>What the bubble covers in the world.</summary>
    public Rect Bounds => _collectRenderer.LocalBounds.Around(Transform.World);

    public static EntityActionMarker Build(SceneObject root)
    {
        var marker = root.Add<EntityActionMarker>();
        root.Add<PassesDragsToCamera>();
        // Scale zero and the disabled shape below match IsShowing, which starts as false. Scaling
        // and bouncing act on this holder, so the root and its tap area keep still.
        var holder = marker._markerHolder = root.AddChild("Holder", new Transform { LocalScale = Vector3.Zero });
        marker._doActionRenderer = AddBubble("Do", "marker-do");
        marker._collectRenderer = AddBubble("Collect", "marker-collect");
        marker._shape = root.Add(new BoxShape { Offset = new(0, 0.33f), Size = new(0.66f), Enabled = false });

        // In front of its own bubble only, or it would show through that of a neighbour.
        var icon = marker._collectRenderer.Object.AddChild("Icon", new Vector3(0, 0.32f, GardenLayers.OVERLAY_DEPTH));
        icon.Add(new SpriteRenderer { SortingLayer = GardenLayers.MARKERS, OrderInLayer = 1 });
        marker._icon = icon.Add(new AddressableSpriteRenderer { EnableImageOnCreation = false });
        // Brings the bubble to its height whatever the picture measures: one that is 0.8 high gets
        // a scale of 0.5 / 0.8 = 0.625.
        root.Transform.LocalScale = new(MARKER_BASE_HEIGHT / marker._collectRenderer.LocalBounds.Height);
        return marker;

        SpriteRenderer AddBubble(string name, string picture) => holder.AddChild(name).Add(
            new SpriteRenderer { Picture = root.Runtime.Pictures.Find(picture), SortingLayer = GardenLayers.MARKERS, OrderInLayer = 1 });
    }

    [Inject]
    public void Init(ProgressableEntityView progressableEntityView)
    {
        _entityView = progressableEntityView;
        Object.SetParent(progressableEntityView.Object, keepPlace: false);
    }

    /// <summary>Shows the marker.</summary>
    /// <param name="itemID">The picture in a collect bubble; it goes before the icon.</param>
    public void SetupMarker(ActionMarkerType actionMarkerType, ActionMarkerIcons actionMarkerIcons, string? itemID = null)
    {
        MarkerType = actionMarkerType;
        _collectRenderer.Object.Active = actionMarkerType == ActionMarkerType.Collect;
        _doActionRenderer.Object.Active = actionMarkerType == ActionMarkerType.DoAction;
        // An icon that is already there or on its way is kept, so repeated calls don't make it
        // fade in again.
        if ((string.IsNullOrEmpty(itemID) ? KeyOf(actionMarkerIcons) : itemID) is { } key && key != _currentSpriteAddress)
            LoadIconAsync(key).Forget();

        SetMarkerShowing(true);
        if (_milestoneManager.PlayerLevel <= LEVEL_TO_STOP_DO_ACTION_BOUNCE)
            DoBounceAnimation();
        else
            KillBounceAnimation();
    }

    public void SetMarkerShowing(bool shouldShowMarker)
    {
        // A repeated call must not restart the scaling, nor put off the moment when a hidden
        // marker gives up its tap area.
        if (shouldShowMarker == IsShowing)
            return;

        IsShowing = shouldShowMarker;
        // Without this, a marker hidden and shown again within 0.7 seconds would lose its tap area
        // while it is visible.
        _lingering?.Kill();
        if (shouldShowMarker)
            _shape.Enabled = true;
        else if (Object.Runtime.Input.Pointers.Count == 0)
            _lingering = Tweens.Call(this, SECONDS_TO_AIM, () => _shape.Enabled = false);
        else
            _shape.Enabled = false; // A tool that is dragged looks for the plant behind.
        _scaling?.Kill();
        _scaling = shouldShowMarker
            ? _markerHolder.ScaleTo(1, ANIMATE_IN_DURATION, Ease.OutExpo)
            : _markerHolder.ScaleTo(0, ANIMATE_OUT_DURATION, Ease.InQuart);
    }

    public void HideMarker()
    {
        KillBounceAnimation();
        SetMarkerShowing(false);
    }

    /// <summary>A marker bounces once in its life: until it's hidden for the first time.</summary>
    public void DoBounceAnimation()
    {
        // The tween is kept after it has been killed, so ??= doesn't make a second one. A call on
        // an inactive object makes none and leaves the bounce for later.
        if (Object.Active)
            _bounce ??= _markerHolder.MoveLocalYTo(BOUNCE_HEIGHT, 1, Ease.InOutSine).RepeatForever(backAndForth: true);
    }

    public void KillBounceAnimation()
    {
        // Covers both a marker that never bounced and one whose bounce has ended; neither needs to
        // be brought back to height 0.
        if (_bounce is not { IsOver: false })
            return;

        _bounce.Kill();
        _markerHolder.MoveLocalYTo(0, ANIMATE_OUT_DURATION);
    }

    /// <summary>
    /// Doesn't look at IsShowing itself; that check is in OnTapped, so a direct call reaches the
    /// entity even when the marker is hidden.
    /// </summary>
    public void MarkerTapped()
    {
        if (MarkerType == ActionMarkerType.Collect)
            _audioController.FireAndForget("event:/SFX/GardenScene/Entity_Marker_Interact");
        _entityView.HandleTap();
    }

    protected override void OnTapped()
    {
        if (IsShowing)
            MarkerTapped();
    }

    private static string? KeyOf(ActionMarkerIcons icon) => icon switch
    {
        ActionMarkerIcons.Nurture => ACTION_MARKER_ICON_ID_NURTURE,
        ActionMarkerIcons.Harvest => ACTION_MARKER_ICON_ID_HARVEST,
        ActionMarkerIcons.DeepMassage => ACTION_MARKER_ICON_ID_DEEP_MASSAGE,
        ActionMarkerIcons.Sing => ACTION_MARKER_ICON_ID_SING,
        ActionMarkerIcons.Water => ACTION_MARKER_ICON_ID_WATER,
        ActionMarkerIcons.Clear or ActionMarkerIcons.Collect or ActionMarkerIcons.Hurry => null,
    };

    private async Task LoadIconAsync(string key)
    {
        var icon = _icon.SpriteRenderer;
        _currentSpriteAddress = key;
        // An earlier fade may still run and would make the icon visible before the new picture is
        // there and scaled.
        Tweens.Kill(icon);
        icon.Color = icon.Color.WithAlpha(0);
        await _icon.LoadSpriteAsync(key);
        // Another key may have been asked for during the load. If A is overtaken by B, A ends here
        // and the fade is left to B.
        if (IsGone || key != _currentSpriteAddress)
            return;

        var size = icon.LocalBounds.Size;
        // The longer side becomes 0.4 and the shape is kept: a picture of 0.8 by 0.5 is scaled by
        // 0.5 to 0.4 by 0.25. The size is known only now, after the load.
        icon.Transform.LocalScale = new(MARKER_ICON_SIZE / Math.Max(size.X, size.Y));
        icon.FadeTo(1, ICON_FADE_DURATION, Ease.OutQuart);
    }

    public sealed class Factory : Factory<ProgressableEntityView, EntityActionMarker>;
}
