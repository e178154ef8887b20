using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Levels;
using Quillon.Keystrand.Core;

namespace Amberlea.Shop;

/// <summary>Starts offers: a starter pack after certain stories, and now and then a pack that answers what the player lacks.</summary>
public sealed class ShopOfferTriggers(
    ShopOfferController offers,
    GeneratedOfferRules rules,
    MilestoneManager milestones,
    ExpeditionManager expeditions,
    NectarCollectionController nectarCollector,
    GardenSceneController gardenScene,
    FoundationCore foundation,
    TimeController time) : IGameInitialisationCompleteListener, IDisposable
{
    private const int PLAYERLEVEL_FOR_GENERATED_OFFERS = 6;
    private static readonly TimeSpan SESSION_TIME_BEFORE_GENERATED_OFFER = TimeSpan.FromMinutes(3);
    private static readonly TimeSpan MIN_TIME_BETWEEN_GENERATED_OFFERS = TimeSpan.FromHours(30);

    private DateTime _sessionStartTime;

    public void OnGameInitialisationCompleted()
    {
        _sessionStartTime = time.Now;
        foundation.OnAppFocusChange += HandleOnAppFocusChanged;
        gardenScene.OnSceneLoaded += CheckIfCanActivateAGeneratedOffer;
        expeditions.OnExpeditionDestroyed += (expeditionID, _) => offers.ActivateStarterOffer(expeditionID);
        nectarCollector.OnNectarCollectorUpdated += (_, newAmount) =>
        {
            if (newAmount == 0)
                CheckIfCanActivateAGeneratedOffer();
        };
    }

    public void Dispose() => foundation.OnAppFocusChange -= HandleOnAppFocusChanged;

    private void HandleOnAppFocusChanged(bool isFocused)
    {
        if (isFocused && time.IsInitialised)
            _sessionStartTime = time.Now;
    }

    private void CheckIfCanActivateAGeneratedOffer()
    {
        var isTime = time.Now - _sessionStartTime >= SESSION_TIME_BEFORE_GENERATED_OFFER
            && !offers.IsAnyOfferRunning
            && milestones.PlayerLevel >= PLAYERLEVEL_FOR_GENERATED_OFFERS
            && offers.TimeSinceLastOffer >= MIN_TIME_BETWEEN_GENERATED_OFFERS;
        if (isTime && rules.ChoosePack() is { } sku)
            offers.ActivateGeneratedOffer(sku);
    }
}
