using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Shop;

/// <summary>Tells the player that she is short of something, and opens the shop at its pack if she wants to look.</summary>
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
    public bool TryPayAmber(int price, string purpose, params EventParameter[] parameters) =>
        TryPayAmber(price, purpose, describeAnswer: null, parameters);

    /// <inheritdoc cref="TryPayAmber(int, string, EventParameter[])"/>
    /// <param name="describeAnswer">What the analytics event says of the answer to the offer, if not its name.</param>
    public bool TryPayAmber(
        int price, string purpose, Func<ModalDialogResultType, string>? describeAnswer, params EventParameter[] parameters)
    {
        if (price <= 0)
            return true;

        if (!inventory.HasAmount(CurrencyType.HC, price))
        {
            Ask(CurrencyType.HC, ShopOfferController.SKU_MID_HC_PACK, "BuyHCPrompt", describeAnswer);
            return false;
        }

        inventory.RemoveAmount(CurrencyType.HC, price);
        analytics.LogEventHCSink(price, purpose, parameters);
        return true;
    }

    /// <inheritdoc cref="TryPayAmber(int, string, Func{ModalDialogResultType, string}, EventParameter[])"/>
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
