/*
 * Puts a character on the map for a running shipment or snail event and takes it away when that
 * event finishes. After the director is ready, it subscribes to starts and finishes, then goes
 * through the events already running. Both paths meet in Spawn, and _views remembers what stands
 * on the map.
 */
using System.Numerics;
using Amberlea.Overworld;

namespace Amberlea.Events;

/// <summary>Keeps Zuduvev's cart and the snail on the map while their events run: the cart here, the snail to its upper left.</summary>
public sealed class EventCharacterOverworldSpawner : Component
{
    private static readonly ID CART = new("ShipmentEventCharacterVehicleInWorld");
    private static readonly ID SNAIL = new("OVERWORLD_LANDMARK_GREGSNAIL_02");
    private static readonly Vector3 SNAIL_POSITION = MapLayers.Standing(new(-3.5f, 1.4f));

    [Inject] private readonly EventDirector _director = null!;
    [Inject] private readonly EventCharacterView.Factory _factory = null!;
    private readonly Dictionary<ID, EventCharacterView> _views = [];

    protected override void OnStart() => FollowEventsAsync().Forget();

    private async Task FollowEventsAsync()
    {
        await Await(_director.InitialiseAsync());
        Observe<Action<EventController>>(h => _director.OnEventStarted += h, h => _director.OnEventStarted -= h, Spawn);
        Observe<Action<ID>>(h => _director.OnEventFinished += h, h => _director.OnEventFinished -= h, Remove);
        foreach (var shipment in _director.ShipmentEventControllers.Values)
            Spawn(shipment);
        if (_director.SnailEventController is { } snail)
            Spawn(snail);
    }

    private void Spawn(EventController running)
    {
        // An event of another type throws, so a new kind of event needs its own case here.
        var (character, position) = running switch
        {
            ShipmentEventController => (CART, Vector3.Zero),
            SnailEventController => (SNAIL, SNAIL_POSITION),
            _ => throw new ArgumentException($"There is no character for a {running.GetType().Name}.", nameof(running)),
        };
        // The key is the character, not the event: while the cart stands, a second shipment adds
        // no other.
        if (!_views.ContainsKey(character))
            _views.Add(character, _factory.Create(character, position, running));
    }

    private void Remove(ID eventID)
    {
        // Looks up by event, since the keys are characters. The copy keeps the search apart from
        // the removals in the loop.
        foreach (var (character, view) in _views.Where(entry => entry.Value.Event.ID == eventID).ToArray())
        {
            _views.Remove(character);
            view.Object.Destroy();
        }
    }
}
