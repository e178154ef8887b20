/*
 * Shows a gained item in a slot with a tag for its number. Build lays the parts over an outline,
 * and OnStart switches that outline off and fills the rest if there is an item.
 */
namespace Amberlea.UI;

/// <summary>An item that the player gets, and how many of it.</summary>
public sealed class ItemInformationReward : ItemInformationBase
{
    private AmountTag _amount = null!;
    private Image _selectOutlineBackground = null!;
    private bool _hideAmountDisplayIfOnlyOne;

    public static ItemInformationReward Build(SceneObject parent)
    {
        var reward = parent.AddPanel("Item", Layout.Centre(SLOT_SIZE, SLOT_SIZE)).Add<ItemInformationReward>();
        // Added before the slot's parts so that it lies behind them; the negative inset lets it
        // stick out by 12 on each side.
        reward._selectOutlineBackground = reward.AddImage("Outline", "ui-select", Layout.Fill(-12));
        reward.BuildSlot(reward.Object);
        reward._amount = AmountTag.Build(reward, inset: 2);
        return reward;
    }

    protected override void OnStart()
    {
        _selectOutlineBackground.Enabled = false;
        if (ItemAmount is not { Amount: var amount })
            return;

        ShowItem();
        // With the flag set an amount of 1 is below the least, so only 2 and more are told.
        if (!HideSpecialItemQuantity)
            _amount.Show(amount, least: _hideAmountDisplayIfOnlyOne ? 2 : 1);
    }

    public sealed class Factory : Factory<ItemAmount, ItemInformationReward>
    {
        /// <summary>Creates one that says nothing about a single item.</summary>
        public ItemInformationReward CreateWithOptionalAmountDisplay(ItemAmount itemAmount)
        {
            // The flag is set after Create has returned, so this relies on OnStart running later.
            var reward = Create(itemAmount);
            reward._hideAmountDisplayIfOnlyOne = true;
            return reward;
        }
    }
}
