using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Shop;

/// <summary>Lets the player pay, and shows her the way to the shop if she can't.</summary>
public sealed class ShopPrompt(
    ModalDialogController dialogs,
    GenericModalDialogSceneController genericDialog,
    ShopPanelSceneController shop,
    Inventory inventory,
    BasicDetailsProvider details,
    ILocalisationProvider texts,
    AnalyticsManager analytics)
{
    /// <summary>Takes amber and logs what it was spent on, or offers the shop if the player has too little.</summary>
    /// <param name="describeAnswer">As in <see cref="Ask"/>.</param>
    public bool TryPayAmber(
        int price, string purpose, EventParameter[]? parameters = null, Func<ModalDialogResultType, string>? describeAnswer = null)
    {
        if (price <= 0)
            return true;

        if (!inventory.HasAmount(CurrencyType.HC, price))
        {
            Ask(CurrencyType.HC, ShopOfferController.SKU_MID_HC_PACK, "BuyHCPrompt", describeAnswer);
            return false;
        }

        inventory.RemoveAmount(CurrencyType.HC, price);
        analytics.LogEventHCSink(price, purpose, parameters ?? []);
        return true;
    }

    /// <summary>Tells the player what she is short of, and offers the shop.</summary>
    /// <param name="describeAnswer">What the analytics event says of her answer, if not its name.</param>
    public void Ask(ID missingItem, ID? sku, string analyticsEvent, Func<ModalDialogResultType, string>? describeAnswer = null)
    {
        var body = texts.GetString("CANT_AFFORD_DESC", texts.GetString(details.Get(missingItem).Plural));
        dialogs.Enqueue(new("CANT_AFFORD_TITLE", body, [new("YES"), new("NO")], genericDialog, Answer, BodyImagePath: missingItem));

        void Answer(ModalDialogResultType result)
        {
            analytics.LogEvent(analyticsEvent, [new("Response", describeAnswer?.Invoke(result) ?? result.ToString())]);
            if (result == ModalDialogResultType.ACCEPTED)
                shop.OpenMenuAsync(sku).Forget();
        }
    }
}
