using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Amberlea.Events;

/// <summary>
/// Runs the calendar: starts events when their time comes, goes on with saved ones, and clears up after those that have ended.
/// </summary>
public sealed class EventDirector(
    EventDirectorModel model,
    ShipmentEventController.Factory shipments,
    SnailEventController.Factory snails,
    EventEndOfferController endOffer,
    EventCropExchange cropExchange,
    DataStore dataStore,
    Inventory inventory,
    SaveRestorer restorer,
    DiscoveryController discovery,
    TimeController time,
    EventDirector.Settings settings,
    IGameInitialisationCompleteAwaiter gameInitialisation,
    IRestartCancellationTokenProvider restart,
    IWaits waits) : IGameInitialisationCompleteListener
{
    private const double SECONDS_AFTER_UNLOCK = 60;
    private const double SECONDS_BETWEEN_CHECKS = 20;
    private static readonly DayOfWeek[] SNAIL_DAYS = [DayOfWeek.Tuesday, DayOfWeek.Friday];

    private readonly Dictionary<ID, ShipmentEventController> _shipmentEventControllers = [];

    public event Action? OnEventsInitialised;

    /// <summary>An event has started, or a saved one goes on.</summary>
    public event Action<EventController>? OnEventStarted;

    public event Action<ID>? OnEventFinished;

    public EventDirectorModel Model => model;

    /// <summary>The running shipments by their IDs.</summary>
    public IReadOnlyDictionary<ID, ShipmentEventController> ShipmentEventControllers => _shipmentEventControllers;

    public SnailEventController? SnailEventController { get; private set; }

    /// <summary>The first shipment of the groups that have not begun.</summary>
    public DateTime? NextEventStartTime { get; private set; }

    private DataProvider<EventGroupData> Calendar => dataStore.Get<EventGroupData>();

    /// <summary>Ends when the director may be read; its events may still be to come.</summary>
    public async Task InitialiseAsync()
    {
        await gameInitialisation.WaitForInitialisationCompleted();
        await waits.All(discovery.InitialiseAsync(), cropExchange.InitialiseAsync(), endOffer.InitialisationAwaiter);
    }

    public void OnGameInitialisationCompleted()
    {
        if (inventory.HasAny(settings.UnlockTokenID))
            RunAsync(restart.CancellationToken).Forget();
        else
            inventory.OnItemChanged += WatchForUnlock;
    }

    /// <summary>Whether something has begun and will last long enough to be worth starting.</summary>
    public bool IsInWindowForFirstStart(DateTime start, DateTime end) =>
        start < time.Now && end.AddMinutes(-settings.MinimumEventTimeInMinutes) > time.Now;

    /// <summary>The snail doesn't count.</summary>
    public bool IsAnyEventStartedOrInWindowForStart() => Calendar.Items
        .Where(group => IsInWindowForFirstStart(group.StartTime, group.EndTime))
        .SelectMany(group => group.ShipmentEvents)
        .Any(data => _shipmentEventControllers.ContainsKey(data.EventID) || IsInWindowForFirstStart(data.StartTime, data.EndTime));

    /// <summary>Lists the running shipment that ends last, and then the snail.</summary>
    public bool CanGetLatestEndingEventControllers([NotNullWhen(true)] out List<EventController>? controllers)
    {
        var shipment = _shipmentEventControllers.Values
            .Where(running => running.Model.SerialisedEndTime > time.Now && !running.Model.WasCleanedUp)
            .MaxBy(running => running.Model.SerialisedEndTime);
        List<EventController> found = [.. new EventController?[] { shipment, SnailEventController }.OfType<EventController>()];
        controllers = found.Count > 0 ? found : null;
        return controllers is not null;
    }

    private void WatchForUnlock(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (itemID != settings.UnlockTokenID)
            return;

        inventory.OnItemChanged -= WatchForUnlock;
        RunLaterAsync(restart.CancellationToken).Forget();
    }

    /// <summary>The unlock comes with a story of its own, which no event should interrupt.</summary>
    private async Task RunLaterAsync(CancellationToken token)
    {
        await waits.Seconds(SECONDS_AFTER_UNLOCK, token);
        await RunAsync(token);
    }

    private async Task RunAsync(CancellationToken token)
    {
        await InitialiseAsync();
        token.ThrowIfCancellationRequested();
        foreach (var group in Calendar.Items)
            group.Validate();

        restorer.RestoreEach(model.EventGroups, Restore);

        // An ended event's offer must know how long it may last.
        FindNextEventStart();
        TakeEndsFromCalendar();
        FinishEndedEvents(announce: false);
        ResumeSavedEvents();
        StartShipments();
        OnEventsInitialised?.Invoke();

        while (true)
        {
            // Real time: a device that wakes after an event's end must not sell anything for it.
            await waits.UnscaledSeconds(SECONDS_BETWEEN_CHECKS, token);
            FindNextEventStart();
            FinishEndedEvents(announce: true);
            StartShipments();
            TryStartSnailEvent();
        }
    }

    private void Restore(ID groupID, EventGroupModel group)
    {
        SaveRestorer.CheckKey(groupID, group.ID);
        HashSet<ID> restored = [];
        restorer.RestoreEach(group.ShipmentEvents, shipment =>
        {
            shipment.Validate(inventory, dataStore);
            if (!restored.Add(shipment.EventInstanceID))
                throw new ArgumentException($"{shipment.EventInstanceID} is there twice.", nameof(group));
        });
        restorer.Restore(() => group.SnailEvent, snail => group.SnailEvent = snail, snail => snail.Validate(inventory));
    }

    private void FindNextEventStart()
    {
        var now = time.Now;
        NextEventStartTime = Calendar.Items.Where(group => group.StartTime > now).SelectMany(group => group.ShipmentEvents)
            .Where(data => data.StartTime > now).Min(data => (DateTime?)data.StartTime);
    }

    /// <summary>The design data may have moved an end since the game was saved.</summary>
    private void TakeEndsFromCalendar()
    {
        foreach (var group in model.EventGroups.Values)
        {
            if (!Calendar.TryGet(group.ID, out var record))
                continue;

            group.SerialisedEndTime = record.EndTime;
            foreach (var shipment in group.ShipmentEvents)
            {
                shipment.EventGroupID = group.ID;
                shipment.SerialisedEndTime = record.GetShipmentEventData(shipment.EventInstanceID)?.EndTime ?? shipment.SerialisedEndTime;
            }
        }
    }

    private void FinishEndedEvents(bool announce)
    {
        HashSet<ID> cropsToKeep = [], cropsToRemove = [];
        foreach (var group in model.EventGroups.Values)
        {
            // A visit of the snail that hasn't begun comes from a clock that was ahead.
            var isGroupOver = group.SerialisedEndTime < time.Now || group.SnailEvent?.StartTime > time.Now;
            foreach (var shipment in group.ShipmentEvents)
            {
                if (shipment.SerialisedEndTime >= time.Now && Calendar.TryGet(group.ID, out var record) && !isGroupOver)
                {
                    // One that is still to come was begun by a clock that was ahead.
                    if (record.StartTime <= time.Now)
                        cropsToKeep.UnionWith(shipment.TransientCropIDs ?? []);
                    continue;
                }

                if (!shipment.WasCleanedUp)
                    FinishShipment(shipment, announce);
                if (isGroupOver)
                {
                    cropsToRemove.UnionWith(shipment.TransientCropIDs ?? []);
                    shipment.TransientCropIDs = null;
                }
            }

            if (isGroupOver && group.SnailEvent is { WasCleanedUp: false } snail)
                FinishSnail(snail, announce);
        }

        ForgetOldGroups();
        cropsToRemove.ExceptWith(cropsToKeep);
        if (cropsToRemove.Count > 0)
            cropExchange.TurnIntoNectar(cropsToRemove);
    }

    /// <summary>
    /// The last market or fair and the last visit of the snail stay. If it was a clock ahead of the time that ended them, they go on where
    /// they were: begun anew, they would pay all rewards again.
    /// </summary>
    private void ForgetOldGroups()
    {
        var ended = model.EventGroups.Values.Where(group => group.SerialisedEndTime < time.Now).ToLookup(group => group.SnailEvent is null);
        foreach (var old in ended.SelectMany(kind => kind.OrderByDescending(group => group.SerialisedEndTime).Skip(1)))
            model.EventGroups.Remove(old.ID);
    }

    private void FinishShipment(ShipmentEventModel shipment, bool announce)
    {
        model.History.CountShipmentEvent(shipment.EventVariation, 1);
        (_shipmentEventControllers.GetValueOrDefault(shipment.EventInstanceID) ?? shipments.Create(shipment)).Cleanup();
        _shipmentEventControllers.Remove(shipment.EventInstanceID);
        if (announce)
            OnEventFinished?.Invoke(shipment.EventInstanceID);
    }

    private void FinishSnail(SnailEventModel snail, bool announce)
    {
        model.History.HasMetSnail |= snail.HasVisited;
        var running = SnailEventController?.Model == snail ? SnailEventController : null;
        (running ?? snails.Create(snail)).Cleanup();
        if (running is not null)
            SnailEventController = null;
        if (announce)
            OnEventFinished?.Invoke(snail.EventInstanceID);
    }

    private void ResumeSavedEvents()
    {
        foreach (var group in model.EventGroups.Values)
        {
            if (!Calendar.TryGet(group.ID, out var record))
            {
                if (group.SnailEvent is { } snail && IsUnderWay(snail.StartTime, group.SerialisedEndTime))
                {
                    RunSnail(snail);
                    Log.Warning($"EventDirector starting event: {group.ID}");
                }
            }
            else if (record.StartTime <= time.Now)
            {
                foreach (var shipment in group.ShipmentEvents)
                    TryResumeShipment(shipment, record.GetShipmentEventData(shipment.EventInstanceID));
            }
        }
    }

    private void TryResumeShipment(ShipmentEventModel shipment, ShipmentEventData? data)
    {
        if (data is null || !IsUnderWay(data.StartTime, data.EndTime))
            return;

        var controller = _shipmentEventControllers[shipment.EventInstanceID] = shipments.Create(shipment);
        if (shipment.WasCleanedUp)
        {
            model.History.CountShipmentEvent(shipment.EventVariation, -1);
            endOffer.Withdraw(shipment.EventInstanceID);
            controller.Reopen(data);
        }

        controller.Setup(data);
        OnEventStarted?.Invoke(controller);
        Log.Warning($"EventDirector starting event: {shipment.EventInstanceID}");
    }

    private void StartShipments()
    {
        foreach (var record in Calendar.Items.Where(group => IsInWindowForFirstStart(group.StartTime, group.EndTime)))
        {
            model.EventGroups.TryAdd(record.ID, new(record.ID, record.EndTime));
            foreach (var data in record.ShipmentEvents)
                TryStartNewShipmentEvent(model.EventGroups[record.ID], data);
        }
    }

    private void TryStartNewShipmentEvent(EventGroupModel group, ShipmentEventData data)
    {
        if (!IsInWindowForFirstStart(data.StartTime, data.EndTime) || _shipmentEventControllers.ContainsKey(data.EventID))
            return;

        if (group.ShipmentEvents.Find(saved => saved.EventInstanceID == data.EventID) is { } known)
        {
            TryResumeShipment(known, data);
            return;
        }

        Log.Warning($"EventDirector.TryStartNewShipmentEvent: {group.ID}, {data.EventID}");
        var shipment =
            new ShipmentEventModel(group.ID, data.EventID, data.EndTime) { WasEventSeenBefore = model.History.ShipmentEventCount > 0 };
        group.ShipmentEvents.Add(shipment);
        var controller = _shipmentEventControllers[data.EventID] = shipments.Create(shipment);
        controller.FirstTimeSetup(data, model.History.WasVariationSeenBefore);
        OnEventStarted?.Invoke(controller);
    }

    private void TryStartSnailEvent()
    {
        // Her day goes on after midnight, which is when the evening begins in the far west.
        var start = time.Now.AddHours(-SnailEventController.SNAIL_EVENT_START_TIME).Date
            .AddHours(SnailEventController.SNAIL_EVENT_START_TIME);
        var end = start.AddDays(SnailEventController.SNAIL_EVENT_DURATION_DAYS);
        if (SnailEventController is not null || !SNAIL_DAYS.Contains(start.DayOfWeek) || !IsInWindowForFirstStart(start, end))
            return;

        var id = new ID(string.Create(CultureInfo.InvariantCulture, $"SNAIL_{start:dd-MM-yyyy}"));
        model.EventGroups.TryAdd(id, new(id, end));
        RunSnail(model.EventGroups[id].SnailEvent ??= new(id, end, start, freeItemGiven: false));
    }

    private void RunSnail(SnailEventModel snail)
    {
        snail.WasCleanedUp = false;
        SnailEventController = snails.Create(snail);
        SnailEventController.Setup(data: null);
        OnEventStarted?.Invoke(SnailEventController);
    }

    private bool IsUnderWay(DateTime start, DateTime end) => start < time.Now && end > time.Now;

    /// <param name="UnlockTokenID">There are no events until the player holds it.</param>
    /// <param name="MinimumEventTimeInMinutes">An event doesn't start with less than this left of it.</param>
    public sealed record Settings(ID UnlockTokenID, int MinimumEventTimeInMinutes);
}
