using Quillon.Keystrand.Data;

namespace Amberlea.Shop;

/// <summary>What the save keeps of the shop: the offers that run, the last ones that the game chose, and what was taken.</summary>
[SavedObject]
public sealed class ShopOfferModel : IDataBucket
{
    /// <summary>The countdown of each pack that is on offer.</summary>
    [Saved] public Dictionary<ID, TimerBaseModel> ShopOfferModels { get; private set; } = [];

    /// <summary>Starter packs count too, so that no generated offer follows on their heels.</summary>
    [Saved] public DateTime LastGeneratedOfferStartTime { get; set; }

    /// <summary>Oldest first.</summary>
    [Saved] public List<string> LastFewGeneratedOffers { get; private set; } = [];

    [Saved] public Dictionary<ID, int> TakenCounts { get; private set; } = [];

    /// <summary>A pack that has a countdown keeps it.</summary>
    public void SerialiseShopOffer(ID sku, TimerBaseModel timerBaseModel) => ShopOfferModels.TryAdd(sku, timerBaseModel);

    public void RemoveSerialisedShopOffer(ID sku) => ShopOfferModels.Remove(sku);

    public void Clear() => (ShopOfferModels, LastGeneratedOfferStartTime, LastFewGeneratedOffers, TakenCounts) = ([], default, [], []);
}
