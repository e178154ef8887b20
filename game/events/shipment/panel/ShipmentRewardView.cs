/*
 * Draws a row's reward in one of three states, chosen by the given flag on the reward and the
 * unclaimed flag from the row. Build lays out every part once, and Setup switches them on or off
 * and may be called as often as the row is redrawn. Only the bobbing motion outlives a single
 * Setup, so it is kept in a field and replaced when the state that drives it changes. The claim
 * button is only shown and hidden here; ShipmentRowView handles its tap.
 */
using System.Numerics;
using Amberlea.Garden;
using Quillon.Keystrand.Localisation;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

/// <summary>What a row earns: in a cell until it is given, then on a badge that waits for a tap, and at last ticked off.</summary>
public sealed class ShipmentRewardView : Component
{
    private const float SIZE = 180;

    [Inject] private readonly DataStore _dataStore = null!;
    private UiRect _bobbing = null!;
    private Image _rays = null!;
    private Group _cell = null!;
    private ShipmentSelectedItemIcon _icon = null!;
    private AmountTag _amount = null!;
    private SceneObject _movesLabel = null!;
    private Image _tick = null!;
    private Tween? _motion;
    /// <summary>
    /// Starts as (false, false), so a first Setup with neither flag returns early, which is right
    /// because no motion has been started.
    /// </summary>
    private (bool IsActive, bool IsUnclaimed) _shown;

    /// <summary>Covers the reward while it waits to be claimed.</summary>
    public Button ClaimButton { get; private set; } = null!;

    public static ShipmentRewardView Build(IPlaced parent, Layout layout)
    {
        var view = parent.AddPanel("Reward", layout with { SizeDelta = new(SIZE) }).Add<ShipmentRewardView>();
        view._rays = view.AddImage("Rays", "sunburst", Layout.Centre(264, 264));
        (view._rays.Color, view._rays.TakesTaps) = (Palette.HONEY.Light, false);
        // Only this holder bobs. Rays, tick and claim button are its siblings and do not move with
        // it.
        view._bobbing = (UiRect)view.AddPanel("Holder", Layout.Fill()).Transform;
        view._cell = view._bobbing.AddImage("Cell", "ui-slot", Layout.Fill()).Object.Add<Group>();
        view._icon = ShipmentSelectedItemIcon.Build(view._cell, Layout.Centre(126, 126).Moved(0, 4));
        view._amount = AmountTag.Build(view._cell, inset: 4);
        view._movesLabel = view._cell.AddText("Moves", "ITEM_CARD_MOVES", TextStyle.Amount.OneLine(), Layout.BottomStrip(40)).Object;
        view._tick = view.AddImage("Tick", "icon-check", Layout.TopRight(72, 72));
        view.ClaimButton = view.AddImage("Claim", Layout.Fill(), Color.Clear).Object.Add<Button>();
        view.ClaimButton.AddImage("Tag", "crate-tag-ready", Layout.Top(170, 54).Moved(0, 16))
            .AddText("Text", "SHIPMENT_CLAIM", TextStyle.Amount.Rimmed(Palette.LEAF.Rim).OneLine(), Layout.Fill(10, 0, 12, 6));
        return view;
    }

    public void Setup(Reward reward, bool isActiveRow, bool isUnclaimed)
    {
        var item = reward.ItemAmount;
        _icon.Show(item);
        _amount.Show(item.Amount, least: 2);
        // An item that is not in the decoration data fails TryGet and gets no label.
        _movesLabel.Active = !reward.WasGiven && _dataStore.Get<DecorationData>().TryGet(item.ItemID, out var ornament)
            && ornament.IsAnimated;
        _rays.Object.Active = ClaimButton.Object.Active = isUnclaimed;
        // Being unclaimed outranks being given: a given reward that still waits for its tap shows
        // rays and button at full strength, and the tick and the faded cell come only after that.
        _tick.Object.Active = reward.WasGiven && !isUnclaimed;
        _cell.Alpha = _tick.Object.Active ? 0.55f : 1;

        // Rows are redrawn at every change of the inventory, which must not make the motion jump.
        if (_shown == (isActiveRow, isUnclaimed))
            return;

        _shown = (isActiveRow, isUnclaimed);
        // A stopped tween leaves the holder wherever it was, so position and scale are put back
        // before the next motion starts from them.
        _motion?.Kill();
        (_bobbing.AnchoredPosition, _bobbing.LocalScale) = (Vector2.Zero, Vector3.One);
        // Unclaimed wins over active: it pulses in size, while the active row's reward slides.
        // With neither flag the holder rests.
        _motion = isUnclaimed ? _bobbing.ScaleTo(1.1f, 1) : isActiveRow ? _bobbing.SlideYTo(5, 1.5, Ease.InOutQuad) : null;
        _motion?.RepeatForever(backAndForth: true);
    }

    protected override void OnStart()
    {
        _rays.ScaleTo(1.1f, 1.35, Ease.InOutCubic).RepeatForever(backAndForth: true);
        // A full turn at even speed ends where it began, so the repeat shows no seam.
        _rays.TurnBy(360, 12, Ease.Linear).RepeatForever();
    }
}
