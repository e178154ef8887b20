/*
 * Reuses the reward view under a scene of its own, and changes only its grid and the kind of card.
 */
namespace Amberlea.Dialogs;

/// <summary>Shows a <see cref="RewardModalDialog"/> with large cards.</summary>
public sealed class LargeItemFeedbackModalDialogSceneController() : ModalDialogSceneController("LargeItemFeedbackModalDialog");

[Scene("LargeItemFeedbackModalDialog")]
public sealed class LargeItemFeedbackModalDialogScene() : DialogScene<RewardModalDialogView>(1040)
{
    private const float CARD_SIZE = 280;

    /// <summary>
    /// Sets the grid before the factory is bound to it, so cards created later find the larger
    /// cells.
    /// </summary>
    public override void Bind(Bindings bindings)
    {
        (View.Rewards.CellSize, View.Rewards.Columns) = (new(CARD_SIZE), 3);
        bindings.Factory<ItemInformationLarge.Factory>().From(View.Rewards.Object, ItemInformationLarge.Build);
    }
}
