using System.Globalization;
using Quillon.Keystrand.Localisation;
using States = Amberlea.Garden.EntityStatusPanel.StatusPanelStates;

namespace Amberlea.Garden;

/// <summary>The status panel's one button. A cost that the player holds stands at its left, one that she lacks at its right.</summary>
public sealed class EntityStatusPanelButton : Component
{
    private const float COST_SIZE = 84;

    private static readonly TextStyle BROWN = TextStyle.Button.OneLine();
    private static readonly TextStyle WHITEISH = BROWN.In(Palette.PAPER) with { Edge = 6, EdgeColor = Palette.STONE.Rim };
    private static readonly TextStyle CANNOT_AFFORD = BROWN.In(Palette.UNAFFORDABLE) with { Edge = 6, EdgeColor = Palette.PAPER };

    [Inject] private readonly Inventory _inventory = null!;
    private ConfirmationButton _actionButton = null!;
    private Image _background = null!;
    private Image _arrowIcon = null!;
    private LocalisedText _text = null!;
    private CostSection _sectionLeft = null!;
    private CostSection _sectionRight = null!;
    private int _shownAmount;

    public static EntityStatusPanelButton Build(IPlaced card, Layout layout, Layout arrow)
    {
        var face = card.AddImage("Action", "StatusButton_Nurture", layout);
        var button = face.Object.Add<EntityStatusPanelButton>();
        button._background = face;
        button._actionButton = face.Object.Add(new ConfirmationButton { FloatingHelpTextOffset = new(0, -178) });
        button._text = face.AddText("Text", "", BROWN, Layout.Fill(COST_SIZE + 4, 6, COST_SIZE + 4, 14));
        button._sectionLeft = new(face, "Held", Layout.Left(COST_SIZE, COST_SIZE).Moved(8, 4));
        button._sectionRight = new(face, "Lacking", Layout.Right(COST_SIZE, COST_SIZE).Moved(-8, 4));
        button._sectionRight.Root.AddImage("Cross", "icon-cross", Layout.TopRight(44, 44).Moved(12, 12));
        button._arrowIcon = card.AddImage("Arrow", "StatusArrow_Nurture", arrow);
        return button;
    }

    public void RebuildActionButton(States state, ItemAmount? cost)
    {
        var isHeld = cost is not { } price || _inventory.HasAmount(price);
        var (key, background, arrow, style, showsCost) = state switch
        {
            States.Harvest => ("HARVEST", "StatusButton_HarvestClear", "StatusArrow_HarvestClear", BROWN, false),
            States.SkipTime => ("SKIP", "StatusButton_Skip", "StatusArrow_Nurture", isHeld ? WHITEISH : CANNOT_AFFORD, true),
            States.Refresh => ("REFRESH", "StatusButton_Refresh", "StatusArrow_Refresh", isHeld ? BROWN : CANNOT_AFFORD, true),
            States.NoFreeBee => ("NO_BEE", "StatusButton_NotActive", "StatusArrow_HarvestClear", WHITEISH, false),
            States.Nurture => ("NURTURE", "StatusButton_Nurture", "StatusArrow_Nurture", BROWN, false),
            States.Clear => ("CLEAR", "StatusButton_HarvestClear", "StatusArrow_HarvestClear", BROWN, true),
            States.MissingItem => ("MISSING", "StatusButton_NotActive", "StatusArrow_HarvestClear", WHITEISH, true),
            States.Free => ("FREE", "StatusButton_Skip", "StatusArrow_Nurture", WHITEISH, false),
            States.None => throw new ArgumentOutOfRangeException(nameof(state), state, "The button has no look for this state."),
        };

        var shownCost = showsCost ? cost : null;
        _actionButton.EnableConfirmation(shownCost is null ? state == States.SkipTime : isHeld, moveSpeed: 1);
        _actionButton.ConfirmableColor = style == WHITEISH ? Palette.SUN.Light : Palette.UNAFFORDABLE;
        _sectionLeft.Show(isHeld ? shownCost : null);
        _sectionRight.Show(isHeld ? null : shownCost);
        _shownAmount = cost?.Amount ?? 0;

        _background.Picture = Object.Runtime.Pictures.Find(background);
        _arrowIcon.Picture = Object.Runtime.Pictures.Find(arrow);
        _text.Label!.Style = style;
        _text.SetKeyAndUpdate(key);
        SetButtonInteractable(state is not (States.NoFreeBee or States.MissingItem));
    }

    public void UpdateCostAmount(int amount)
    {
        if (amount == _shownAmount)
            return;

        _shownAmount = amount;
        _sectionLeft.SetAmount(amount);
        _sectionRight.SetAmount(amount);
    }

    /// <summary>A button that refuses would pale its label; here the state alone decides the look.</summary>
    public void SetButtonInteractable(bool interactable)
    {
        _actionButton.Label = interactable ? _text.Label : null;
        _actionButton.Interactable = interactable;
    }

    public void SetButtonOnClickEvent(Action action) => _actionButton.OnClicked += action;

    /// <summary>A cost's icon; only amber has an amount beside it.</summary>
    private sealed class CostSection
    {
        private readonly AddressableImage _icon;
        private readonly Label _amount;

        public CostSection(IPlaced button, string name, Layout layout)
        {
            Root = button.AddPanel(name, layout);
            _icon = Root.AddAddressableImage("Icon", Layout.Fill(6));
            _amount = Root.AddLabel("Amount", "", TextStyle.Outlined.At(1, 0).OneLine(), Layout.Fill(0, 0, -8, -4));
            Root.Active = false;
        }

        public SceneObject Root { get; }

        public void Show(ItemAmount? cost)
        {
            Root.Active = cost is not null;
            if (cost is not { } price)
                return;

            _amount.Enabled = price.ItemID == CurrencyType.HC;
            _icon.LoadSpriteAsyncVoid(_amount.Enabled ? "HC-Hurry" : price.ItemID.Value);
            SetAmount(price.Amount);
        }

        public void SetAmount(int amount) => _amount.Text = amount.ToString(CultureInfo.InvariantCulture);
    }
}
