using Amberlea.Garden;
using Amberlea.Shop;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Events;

/// <summary>Offers the rewards that an ended event still owes for amber, for some hours and never into the next event.</summary>
public sealed class EventEndOfferController(
    EventDirectorModel model,
    Lazy<EventDirector> director,
    TimeController time,
    ModalDialogController dialogs,
    EventEndOfferModalDialogSceneController offerDialog,
    Inventory inventory,
    GardenGridEntityListController garden,
    ShopPrompt shopPrompt,
    AnalyticsManager analytics,
    EventEndOfferController.Settings settings,
    SaveRestorer restorer,
    Timer.Factory timers,
    Timer.ExistingFactory savedTimers) : IGameInitialisationCompleteListener
{
    private readonly TaskCompletionSource _initialised = new();

    public event Action? OnOfferAdded;

    public event Action? OnOfferAccepted;

    public event Action? OnOfferExpired;

    /// <summary>Null while there is no offer.</summary>
    public Timer? EventEndOfferTimer { get; private set; }

    public Task InitialisationAwaiter => _initialised.Task;

    public void OnGameInitialisationCompleted()
    {
        restorer.Restore(() => model.EventEndOffer, offer => model.EventEndOffer = offer, Validate);
        EventEndOfferTimer = savedTimers.Resume(model.EventEndOffer?.OfferTimer, Expire);

        // One that lasts into an event was made by a clock that was ahead, and would stand in its place.
        if (EventEndOfferTimer is not null && director.Value.IsAnyEventStartedOrInWindowForStart())
            Expire();
        _initialised.TrySetResult();
    }

    /// <returns>True if the offer has taken over the rewards and the compensation; otherwise the caller pays the compensation.</returns>
    public bool TryAddOffer(
        ID eventInstanceID, List<ItemAmount> rewards, int hcCost, string titleKey, string bodyKey, ReadOnlyItemCollection? compensation)
    {
        if (model.EventEndOffer is not null || director.Value.IsAnyEventStartedOrInWindowForStart() || FindDuration() is not { } duration)
            return false;

        EventEndOfferTimer = timers.Create(duration.TotalSeconds, Expire);
        model.EventEndOffer = new(eventInstanceID, EventEndOfferTimer.Model, rewards, hcCost, titleKey, bodyKey, compensation);
        OnOfferAdded?.Invoke();
        ShowOfferModal();
        analytics.LogEvent("EventEndOfferPresented", [new("EventID", eventInstanceID)]);
        return true;
    }

    /// <summary>The event goes on after all, and pays its rewards itself.</summary>
    public void Withdraw(ID eventInstanceID)
    {
        if (model.EventEndOffer?.EventInstanceID == eventInstanceID)
            Expire();
    }

    public void ShowOfferModal()
    {
        if (model.EventEndOffer is not { } offer)
            return;

        dialogs.Enqueue(
            new EventEndOfferModalDialog(offer.TitleKey, offer.BodyKey, [], offerDialog, offer.Rewards, offer.HCCost, Answer)
            {
                IsOver = IsOver,
            });

        bool IsOver() => !ReferenceEquals(offer, model.EventEndOffer);

        void Answer(ModalDialogResultType result)
        {
            // It may run out while the player takes it.
            if (result == ModalDialogResultType.ACCEPTED && !IsOver())
                Accept(offer);
        }
    }

    private void Validate(EventDirectorModel.EventEndOfferModel offer)
    {
        if (offer.Rewards.Count == 0)
            throw new ArgumentException("It offers nothing.", nameof(offer));

        inventory.Validate([.. offer.Rewards, .. offer.CompensationItems ?? new([])]);
    }

    /// <returns>Null if the next event comes too soon.</returns>
    private TimeSpan? FindDuration()
    {
        var full = TimeSpan.FromMinutes(settings.OfferDurationInMinutes);
        if (director.Value.NextEventStartTime - time.Now is not { } untilNext || untilNext >= full)
            return full;

        return untilNext < TimeSpan.FromMinutes(settings.MinimumOfferTimeInMinutes)
            ? null
            : untilNext - TimeSpan.FromSeconds(settings.BufferTimeBeforeNextEventInSeconds);
    }

    private void Accept(EventDirectorModel.EventEndOfferModel offer)
    {
        // It's free when all that the open crates asked for is in stock.
        if (!shopPrompt.TryPayAmber(offer.HCCost, "EndOfEventOffer"))
            return;

        offer.Rewards.ForEach(reward => garden.MarkItemAsNamed(reward.ItemID));
        inventory.AddItems(new(offer.Rewards));
        model.FindShipment(offer.EventInstanceID)?.CompleteRows();
        analytics.LogEvent("EventEndOfferAccepted", [new("EventID", offer.EventInstanceID)]);
        EndOffer();
        OnOfferAccepted?.Invoke();
    }

    private void Expire()
    {
        if (model.EventEndOffer?.CompensationItems is { } compensation)
            inventory.AddItems(compensation);
        EndOffer();
        OnOfferExpired?.Invoke();
    }

    private void EndOffer()
    {
        EventEndOfferTimer?.Stop();
        (EventEndOfferTimer, model.EventEndOffer) = (null, null);
    }

    /// <param name="MinimumOfferTimeInMinutes">No offer is made if the next event starts sooner.</param>
    /// <param name="BufferTimeBeforeNextEventInSeconds">A shortened offer ends this long before the next event.</param>
    public sealed record Settings(int OfferDurationInMinutes, int MinimumOfferTimeInMinutes, int BufferTimeBeforeNextEventInSeconds);
}
