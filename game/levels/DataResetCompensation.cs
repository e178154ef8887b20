using System.Globalization;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Levels;

/// <summary>Says sorry to a player whose progress was lost through our fault.</summary>
public sealed class DataResetCompensation(
    ItemManager itemManager,
    ModalDialogController modalDialogController,
    GenericModalDialogSceneController genericModalDialogSceneController,
    ILocalisationProvider localisationProvider)
{
    private static readonly ItemAmount AMBER = new(CurrencyType.HC, 500);

    public void DoResetDataCompensation()
    {
        var amount = AMBER.Amount.ToString(CultureInfo.InvariantCulture);
        modalDialogController.Enqueue(new(
            "DATA_RESET_TITLE", localisationProvider.GetString("DATA_RESET_DESC", [amount]), [new("CONTINUE")],
            genericModalDialogSceneController));
        itemManager.AddAmount(AMBER, MilestoneManager.GenerateLevelUpRewardContextID(0));
    }
}
