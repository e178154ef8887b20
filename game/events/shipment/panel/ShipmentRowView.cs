/*
 * Lays out one row of crates with its reward and passes taps on as events. Build makes the parts,
 * Setup binds the row to a shipment and a row index and can be repeated for every redraw, and
 * OnStart connects the buttons once. Nothing about the row's progress is stored here: it is read
 * from the shipment's model each time, so Setup has to come before any tap.
 */
using Quillon.Keystrand.Localisation;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

/// <summary>A shelf of the stall: four crates and their reward. Until its turn has come, a cloth lies over the crates.</summary>
public sealed class ShipmentRowView : Component
{
    public const float HEIGHT = 222;

    private const float WIDTH = 1330;
    /// <summary>
    /// A card is 210 wide, so 30 stays free between two. With the first at 34, the third (column 2)
    /// starts at 34 + 2 * 240 = 514.
    /// </summary>
    private const float CRATE_STEP = 240;
    private const float BONUS_LABEL_Y = -26;

    [Inject] private readonly ItemFeedbackHUDSceneController _gains = null!;
    [Inject] private readonly ViewContextListController _anchors = null!;
    [Inject] private readonly AudioController _audio = null!;
    private ShipmentItemRequirementCard[] _cards = null!;
    private Image _lockedCover = null!;
    private Image _rewardArrow = null!;
    private ShipmentRewardView _reward = null!;
    private SceneObject _bonusLabel = null!;
    private ShipmentEventController _shipment = null!;
    /// <summary>
    /// Counts from zero, as it indexes Model.Rows.
    /// </summary>
    private int _rowNumber;

    /// <summary>With the crate and the place of its card.</summary>
    public event Action<ItemRequirement, Transform>? OnCrateTapped;

    /// <summary>The reward is the player's already; claiming only lets her see it fly.</summary>
    public event Action<Row>? OnClaimed;

    /// <summary>
    /// Looked up at every use, so that a tap acts on the model's present row. It fails before Setup
    /// has set the shipment.
    /// </summary>
    private Row Row => _shipment.Model.Rows[_rowNumber];

    public static ShipmentRowView Build(IPlaced parent, string name, Layout layout)
    {
        var row = parent.AddPanel(name, layout with { SizeDelta = new(WIDTH, HEIGHT) }).Add<ShipmentRowView>();
        row.AddImage("Plank", "stall-plank", Layout.BottomStrip(36));
        row._cards =
        [
            .. Enumerable.Range(0, ShipmentEventController.REQUIREMENTS_PER_ROW).Select(column =>
                ShipmentItemRequirementCard.Build(
                    row, $"Crate {column + 1}", Layout.BottomLeft(0, 0).Moved(34 + (column * CRATE_STEP), 24))),
        ];
        row._lockedCover = row.AddImage("Cloth", "stall-tarp", Layout.BottomLeft(0, 0).Moved(18, 16));
        row._rewardArrow = row.AddImage("Arrow", "stall-arrow", Layout.Right(78, 78).Moved(-240, 4));
        row._reward = ShipmentRewardView.Build(row, Layout.BottomRight(0, 0).Moved(-36, 26));
        var aboveArrow = Layout.TopRight(150, 44).Moved(-204, BONUS_LABEL_Y);
        row._bonusLabel = row.AddText("Bonus", "SHIPMENT_BONUS_ROW", TextStyle.Amount.OneLine(), aboveArrow).Object;
        return row;
    }

    public void Setup(ShipmentEventController shipment, int rowNumber, bool showTapToClaim)
    {
        (_shipment, _rowNumber) = (shipment, rowNumber);
        var (isActive, isComplete) = (Row == shipment.ActiveRow, Row.IsComplete);
        // Locked means neither active nor complete, so finished rows stay uncovered.
        var isLocked = _lockedCover.Object.Active = !isActive && !isComplete;
        foreach (var (card, crate) in _cards.Zip(Row.Requirements))
        {
            // Cards under the cloth are hidden and not refreshed; they are filled in by the Setup
            // that unlocks the row.
            card.Object.Active = !isLocked;
            if (!isLocked)
                card.SetupFromRequirement(crate);
        }

        _rewardArrow.Enabled = !isComplete;
        // The row at index BASE_NUMBER_ROWS is the first to count as a bonus, and its label goes
        // once the row is complete.
        _bonusLabel.Active = !isComplete && rowNumber >= ShipmentEventController.BASE_NUMBER_ROWS;
        _reward.Setup(Row.Reward, isActive, showTapToClaim);
    }

    protected override void OnStart()
    {
        // Connected here and not in Setup, which would add another handler at each redraw. The
        // handler keeps only the column and finds the requirement when tapped.
        foreach (var (column, card) in _cards.Index())
            card.Button.OnClicked += () => OnCrateTapped?.Invoke(Row.Requirements[column], card.Button.Transform);
        _reward.ClaimButton.OnClicked += HandleTapToClaimTapped;
        // Slides between -26 and -18. Build places the label with the same constant, so the two
        // stay in step.
        _bonusLabel.SlideYTo(BONUS_LABEL_Y + 8, 3.5, Ease.InOutQuad).RepeatForever(backAndForth: true);
    }

    /// <summary>
    /// Adds nothing to the inventory itself: it only plays the gain, then tells the listeners.
    /// </summary>
    private void HandleTapToClaimTapped()
    {
        _audio.FireAndForget("event:/SFX/Other/Event_Collect_Reward");
        var anchor = ShipmentEventController.GetRowRewardContextID(_shipment.ID, _rowNumber);
        var start = new ViewContext(_reward.ClaimButton.Transform.Position, isWorldSpace: false);
        // The start point is registered under the anchor only for this call, so that the gain can
        // find where to fly from. Without a view manager nothing flies, but OnClaimed is still
        // raised.
        using (_anchors.CreateViewContextProviderScope(anchor, Object, () => start))
            _gains.GetViewManager()?.FakeItemChanged(Row.Reward.ItemAmount, anchor);
        OnClaimed?.Invoke(Row);
    }
}
