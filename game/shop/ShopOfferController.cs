using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Shop;

/// <summary>
/// Hands out the shop's packs, and puts some of them on offer for a while. Nothing costs anything: packs end by number or time.
/// </summary>
public sealed class ShopOfferController(
    ShopOfferModel model,
    Timer.Factory timers,
    Timer.ExistingFactory savedTimers,
    DataStore dataStore,
    ItemManager itemManager,
    ShopPackDialogs packDialogs,
    TimeController time,
    AnalyticsManager analytics,
    SaveRestorer restorer,
    IGameInitialisationCompleteAwaiter gameInitialisation) : IGameInitialisationCompleteListener
{
    public static readonly ID SKU_STARTERPACK_01 = Sku("starter_01");
    public static readonly ID SKU_STARTERPACK_02 = Sku("starter_02");
    public static readonly ID SKU_STARTERPACK_03 = Sku("starter_03");
    public static readonly ID SKU_STARTERPACK_04 = Sku("starter_04");
    public static readonly ID SKU_STARTERPACK_05 = Sku("starter_05");
    public static readonly ID SKU_STARTERPACK_06 = Sku("starter_06");
    public static readonly ID SKU_STARTERPACK_07 = Sku("starter_07");
    public static readonly ID SKU_STARTERPACK_08 = Sku("starter_08");
    public static readonly ID SKU_LTO_FASTNECTAR_01 = Sku("lto_fastnectar_01");
    public static readonly ID SKU_LTO_FASTNECTAR_02 = Sku("lto_fastnectar_02");
    public static readonly ID SKU_LTO_WATERINGCANS_01 = Sku("lto_wateringcans_01");
    public static readonly ID SKU_LTO_HURRYEXPEDITIONS_01 = Sku("lto_hurryexpeditions_01");
    public static readonly ID SKU_LTO_SHEARS_01 = Sku("lto_shears_01");
    public static readonly ID SKU_LTO_MINECLEARING_01 = Sku("lto_mineclearing_01");
    public static readonly ID SKU_LTO_HC_01 = Sku("lto_hc_01");
    public static readonly ID SKU_MID_HC_PACK = Sku("hc_02");
    public static readonly ID SKU_WATER_PACK = Sku("wateringcans_01");
    public static readonly ID SKU_GARDEN_TOKENS = Sku("tokensgarden_01");
    public static readonly ID SKU_DECORATION_TOKENS = Sku("tokensdecoration_01");
    public static readonly ID SKU_CAFE_TOKENS = Sku("tokenscafe_01");
    public static readonly ID SKU_PREMIUM_ISLAND_01 = Sku("premiumisland_01");

    /// <summary>Once this is held, Rick's letter waits in the shop.</summary>
    public static readonly ID PREMIUM_ISLAND_IAP_AVAILABLE_ID = new("UPGRADE_CLEARFOG_004");

    /// <summary>Lies in Rick's letter and opens his island.</summary>
    public static readonly ID PREMIUM_ISLAND_UPGRADE_TOKEN_ID = new("UPGRADE_CLEARFOG_099");

    public static readonly ID PREMIUM_ISLAND_LOCATION_ID = new("S99_Marker_FOG");

    private const int NUMBER_GENERATED_OFFERS_BEFORE_REPEAT = 3;

    private static readonly Dictionary<ID, ID> EXPEDITIONS_TO_FIRE_OFFERS = new()
    {
        [new("C002_E002")] = SKU_STARTERPACK_01,
        [new("C004_E001")] = SKU_STARTERPACK_02,
        [new("C005A_E004")] = SKU_STARTERPACK_03,
        [new("C007_E003")] = SKU_STARTERPACK_04,
        [new("C009_E001")] = SKU_STARTERPACK_05,
        [new("C015_E002")] = SKU_STARTERPACK_06,
        [new("C012_E001")] = SKU_STARTERPACK_07,
        [new("C013_E008")] = SKU_STARTERPACK_08,
    };

    private readonly Dictionary<ID, Timer> _shopOfferTimers = [];

    public event Action<ID, Timer>? OnShopOfferActivated;

    /// <summary>Also raised for a pack that was not on offer.</summary>
    public event Action<ID>? OnShopOfferDeactivated;

    public bool IsAnyOfferRunning => _shopOfferTimers.Count > 0;

    public bool HasTakenAnyPack => model.TakenCounts.Count > 0;

    /// <summary>Since the last offer that a story or the game's own choice started.</summary>
    public TimeSpan TimeSinceLastOffer => time.Now - model.LastGeneratedOfferStartTime;

    public static bool DoesExpeditionFireOffer(ID expeditionID) => EXPEDITIONS_TO_FIRE_OFFERS.ContainsKey(expeditionID);

    /// <summary>The anchor from which an entry of a taken pack flies.</summary>
    public static ContextID GetPackItemContextID(int index) => new($"ShopPackItem_{index}");

    /// <summary>Ends when the saved offers run again.</summary>
    public Task InitialiseAsync() => gameInitialisation.WaitForInitialisationCompleted();

    public void OnGameInitialisationCompleted()
    {
        model.LastGeneratedOfferStartTime = time.NotAhead(model.LastGeneratedOfferStartTime);
        restorer.RestoreEach(model.ShopOfferModels, (sku, saved) =>
        {
            dataStore.Get<ShopPackData>().Get(sku);
            var timer = savedTimers.Create(saved, onTimeElapsedListener: null);
            if (timer.IsComplete)
            {
                model.RemoveSerialisedShopOffer(sku);
                return;
            }

            timer.OnTimeElapsed += () => DeactivateShopOffer(sku);
            _shopOfferTimers.Add(sku, timer);
        });
    }

    /// <summary>Puts a pack on offer and shows it to the player.</summary>
    /// <returns>Null if the pack is on offer already, is used up, is unknown or has no duration.</returns>
    public ListenOnlyTimer? ActivateNewShopOffer(ID sku)
    {
        if (_shopOfferTimers.ContainsKey(sku) || !dataStore.Get<ShopPackData>().TryGet(sku, out var pack)
            || pack.OfferDuration is not { } duration || IsUsedUp(pack))
            return null;

        var timer = _shopOfferTimers[sku] = timers.Create(duration, () => DeactivateShopOffer(sku));
        model.SerialiseShopOffer(sku, timer.Model);
        OnShopOfferActivated?.Invoke(sku, timer);
        packDialogs.Show(
            pack.ID,
            result =>
            {
                if (result == ModalDialogResultType.ACCEPTED)
                    DeactivateShopOffer(sku);
            },
            isOver: () => !_shopOfferTimers.ContainsKey(sku));
        analytics.LogEvent("ActivatedNewShopOffer", [new("ItemID", pack.ID)]);
        return timer.AsListenOnly();
    }

    /// <summary>Offers the starter pack that belongs to a story, if it has one.</summary>
    public void ActivateStarterOffer(ID expeditionID)
    {
        if (!EXPEDITIONS_TO_FIRE_OFFERS.TryGetValue(expeditionID, out var sku))
            return;

        model.LastGeneratedOfferStartTime = time.Now;
        ActivateNewShopOffer(sku);
    }

    /// <summary>Offers a pack that the game has chosen, and remembers not to choose it again soon.</summary>
    public void ActivateGeneratedOffer(ID sku)
    {
        var recent = model.LastFewGeneratedOffers;
        recent.Add(sku.Value);
        recent.RemoveRange(0, Math.Max(0, recent.Count - NUMBER_GENERATED_OFFERS_BEFORE_REPEAT));
        model.LastGeneratedOfferStartTime = time.Now;
        ActivateNewShopOffer(sku);
    }

    public void DeactivateShopOffer(ID sku)
    {
        // Left running, the timer would end a later offer of the same pack.
        if (_shopOfferTimers.Remove(sku, out var timer))
            timer.Stop();
        model.RemoveSerialisedShopOffer(sku);
        OnShopOfferDeactivated?.Invoke(sku);
    }

    public Timer? GetShopOfferTimer(ID sku) => _shopOfferTimers.GetValueOrDefault(sku);

    public ID? GetOfferIDClosestToExpiring() => IsAnyOfferRunning ? _shopOfferTimers.MinBy(offer => offer.Value.EndTime).Key : null;

    public bool WasGeneratedRecently(ID sku) => model.LastFewGeneratedOffers.Contains(sku.Value);

    public int GetTakenCount(ID sku) => model.TakenCounts.GetValueOrDefault(sku);

    /// <summary>Whether the pack has been taken as often as it can be.</summary>
    public bool IsUsedUp(ShopPackData pack) => pack.Count != ShopPackData.UNLIMITED && GetTakenCount(pack.ID) >= pack.Count;

    /// <summary>Counts the pack as taken and adds all that is in it.</summary>
    public void GiveItemsToPlayer(ShopPackData pack)
    {
        model.TakenCounts[pack.ID] = GetTakenCount(pack.ID) + 1;
        for (var i = 0; i < pack.Items.Count; i++)
            itemManager.AddAmount(pack.Items[i], GetPackItemContextID(i));
    }

    private static ID Sku(string ending) => new("amberlea_" + ending);
}
