using System.Globalization;

namespace Amberlea.UI;

/// <summary>An item that the player gets, and how many of it.</summary>
public sealed class ItemInformationReward : ItemInformationBase
{
    private SceneObject _amountContainer = null!;
    private Label _amountText = null!;
    private Image _selectOutlineBackground = null!;
    private bool _hideAmountDisplayIfOnlyOne;

    public static ItemInformationReward Build(SceneObject parent)
    {
        var reward = parent.AddPanel("Item", Layout.Centre(SLOT_SIZE, SLOT_SIZE)).Add<ItemInformationReward>();
        reward._selectOutlineBackground = reward.AddImage("Outline", "ui-select", Layout.Fill(-12));
        reward.BuildSlot(reward.Object);
        reward._amountContainer = reward.AddPanel("Amount", Layout.Fill(0, 0, 12, 6));
        reward._amountText = reward._amountContainer.AddLabel("Text", "", TextStyle.AmountLarge.At(1, 0) with { Wraps = false });
        return reward;
    }

    protected override void OnStart() => ShowAsync().Forget();

    private async Task ShowAsync()
    {
        _selectOutlineBackground.Enabled = false;
        _amountContainer.Active = false;
        if (ItemAmount is not { Amount: var amount })
            return;

        await ShowItemAsync();
        _amountText.Text = amount.ToString(CultureInfo.InvariantCulture);
        _amountContainer.Active = !HideSpecialItemQuantity && !(_hideAmountDisplayIfOnlyOne && amount <= 1);
    }

    public sealed class Factory : Factory<ItemAmount, ItemInformationReward>
    {
        /// <summary>Creates one that says nothing about a single item.</summary>
        public ItemInformationReward CreateWithOptionalAmountDisplay(ItemAmount itemAmount)
        {
            var reward = Create(itemAmount);
            reward._hideAmountDisplayIfOnlyOne = true;
            return reward;
        }
    }
}
