/*
 * Shows an item with the number owned beside the number needed, and colours and a mark that tell
 * whether the two fit. Starting with an item set leads to Refresh, which counts the inventory and
 * either starts an update loop or leaves the result to the one already running. The loop compares
 * what was counted last (_canAfford) with what the cell shows (_showingCanAfford) and swaps the
 * mark until they agree. Each swap ends in one of three ways: at once for the first showing,
 * lighting up, or darkening.
 */
using System.Numerics;

namespace Amberlea.UI;

/// <summary>
/// An item that something costs: how many the player has and how many it takes. Whoever shows it calls
/// <see cref="Refresh"/> when that may have changed.
/// </summary>
public sealed class ItemInformationCost : ItemInformationBase
{
    private const string CAN_AFFORD = "ICON_CAN_AFFORD";
    private const string CANT_AFFORD = "ICON_CANT_AFFORD";

    [Inject] private readonly Inventory _inventory = null!;

    private readonly Color _iconBackingCantAffordColour = Color.Hex("#F3CFCB");
    private readonly Color _iconBackingCanAffordColour = Color.White;
    private readonly Color _textBackingCantAffordColour = Color.Hex("#FFDDD6");
    private readonly Color _textBackingCanAffordColour = Color.Hex("#D9F0B4");
    private readonly Color _textCantAffordColour = Palette.UNAFFORDABLE;
    private readonly Color _textCanAffordColour = Palette.AFFORDABLE;

    private Label _amountText = null!;
    private Image _amountBacking = null!;
    private AddressableImage _tickCrossImage = null!;
    private int _owned;
    private bool _canAfford;
    /// <summary>
    /// Null until a state has been shown. Null equals neither true nor false, so the first update
    /// enters the loop whatever the count is.
    /// </summary>
    private bool? _showingCanAfford;
    /// <summary>
    /// Keeps a second loop from starting while one awaits, since both would fade and load the same
    /// mark.
    /// </summary>
    private bool _isUpdating;

    public static ItemInformationCost Build(SceneObject parent)
    {
        const float HEIGHT = 208;
        var cost = parent.AddPanel("Item", Layout.Centre(SLOT_SIZE, HEIGHT)).Add<ItemInformationCost>();
        var slot = cost.AddPanel("Slot", Layout.Top(SLOT_SIZE, SLOT_SIZE));
        cost.BuildSlot(slot);
        cost._tickCrossImage = slot.AddAddressableImage("Mark", Layout.TopRight(50, 50).Moved(-4, -8));
        cost._amountBacking = cost.AddImage("Backing", "ui-soft", Layout.Bottom(126, 44));
        cost._amountText = cost.AddLabel("Amount", "", TextStyle.Detail.OneLine(), Layout.Bottom(116, 44));
        return cost;
    }

    /// <summary>Counts again and shows it.</summary>
    /// <param name="refreshDelay">
    /// Seconds before something that has become affordable lights up, so that several do it one after the other.
    /// </param>
    public void Refresh(float refreshDelay)
    {
        // An item must be set before this is called from outside; OnStart checks for one itself
        // and hides the parts if there is none.
        var item = ItemAmount ?? throw new InvalidOperationException("ItemAmount is null");
        _owned = _inventory.GetAmount(item.ItemID);
        // Having just enough counts: 5 of 5 can be afforded, 4 of 5 can't.
        _canAfford = _owned >= item.Amount;
        SetPartsActive(true);
        // A running loop reads _canAfford again after each pass, so setting the field is enough to
        // steer it. Only the number is written here, and this call's delay is not used.
        if (_isUpdating)
            ShowAmount();
        else
            UpdateAffordabilityAsync(refreshDelay).Forget();
    }

    protected override void OnStart()
    {
        if (ItemAmount is null)
        {
            SetPartsActive(false);
            return;
        }

        ShowItem();
        Refresh(0);
    }

    private void SetPartsActive(bool active) =>
        _amountText.Object.Active = IconBackground.Object.Active = _amountBacking.Object.Active = active;

    private void ShowAmount() => _amountText.Text = $"{_owned}/{ItemAmount!.Value.Amount}";

    /// <summary>Goes on until the cell shows what the latest count has found.</summary>
    private async Task UpdateAffordabilityAsync(float refreshDelay)
    {
        _isUpdating = true;
        try
        {
            // With the state unchanged only the number can differ, as from 7/5 to 6/5, so nothing
            // is animated.
            if (_showingCanAfford == _canAfford)
                ShowAmount();
            // The argument is a copy. If the count turns from false to true while the cross loads,
            // that pass still records false, the two differ, and another pass shows the tick.
            while (_showingCanAfford != _canAfford)
                await ShowAffordabilityAsync(_canAfford, refreshDelay);
        }
        finally
        {
            _isUpdating = false;
        }
    }

    private async Task ShowAffordabilityAsync(bool canAfford, float refreshDelay)
    {
        // The closing animations are not awaited, so one from an earlier update may still run and
        // would pull at the same colours.
        Tweens.Kill(this);
        IconImage.Transform.LocalScale = Vector3.One; // It may have been swelling.
        // The mark is faded out before its sprite changes; each of the three endings fades it in
        // again.
        await Await(Tweens.Sequence(this).Append(_tickCrossImage.FadeTo(0, 0.05, Ease.InExpo)));
        await _tickCrossImage.LoadSpriteAsync(canAfford ? CAN_AFFORD : CANT_AFFORD, token: Destroyed);
        if (IsGone)
            return;

        var before = _showingCanAfford;
        // Set as the closing animation begins, so the loop can end without waiting for it. The old
        // value is kept, as it decides which ending is played.
        _showingCanAfford = canAfford;
        if (before is null)
            ShowAtOnce(canAfford);
        else if (canAfford)
            LightUp(refreshDelay);
        else
            Darken();
    }

    private void ShowAtOnce(bool canAfford)
    {
        ShowAmount();
        IconBackground.Color = canAfford ? _iconBackingCanAffordColour : _iconBackingCantAffordColour;
        _amountBacking.Color = canAfford ? _textBackingCanAffordColour : _textBackingCantAffordColour;
        _amountText.Color = canAfford ? _textCanAffordColour : _textCantAffordColour;
        Tweens.Sequence(this).Append(_tickCrossImage.FadeTo(1, 0.15, Ease.OutExpo));
    }

    /// <summary>
    /// With a delay of 0.5, the backing and text turn pale from 0.5, the number changes and the
    /// icon swells at 0.8, and the final colours come in from 1.1. The old number stays readable
    /// until the text pales.
    /// </summary>
    private void LightUp(float delay) => Tweens.Sequence(this)
        .Insert(delay, IconBackground.TintTo(_textBackingCanAffordColour, 0.3, Ease.InExpo))
        .Insert(delay, _amountText.TintTo(_textBackingCanAffordColour, 0.1, Ease.InExpo))
        .Insert(delay, _tickCrossImage.FadeTo(1, 0.2, Ease.InExpo))
        .CallAt(delay + 0.3, ShowAmount)
        .Insert(delay + 0.3, IconImage.PunchScale(new Vector2(0.1f), 0.2, vibrato: 0, elasticity: 0).With(Ease.InOutCubic))
        .Insert(delay + 0.6, IconBackground.TintTo(_iconBackingCanAffordColour, 0.3, Ease.OutExpo))
        .Insert(delay + 0.6, _amountBacking.TintTo(_textBackingCanAffordColour, 0.2, Ease.OutExpo))
        .Insert(delay + 0.6, _amountText.TintTo(_textCanAffordColour, 0.2, Ease.OutExpo));

    /// <summary>
    /// Takes no delay: the number changes first, then the colours and the mark move together for
    /// 0.2 seconds.
    /// </summary>
    private void Darken()
    {
        ShowAmount();
        Tweens.Sequence(this)
            .Append(IconBackground.TintTo(_iconBackingCantAffordColour, 0.2, Ease.InOutQuad))
            .Join(_amountBacking.TintTo(_textBackingCantAffordColour, 0.2, Ease.InOutQuad))
            .Join(_amountText.TintTo(_textCantAffordColour, 0.2, Ease.InOutQuad))
            .Join(_tickCrossImage.FadeTo(1, 0.2, Ease.InOutQuad));
    }

    public sealed class Factory : Factory<ItemAmount, ItemInformationCost>;
}
