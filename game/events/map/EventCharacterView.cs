/*
 * Shows an event's character with a badge that appears while the event has something for the
 * player to do. Build makes the parts with the badge hidden, Init hands over the event, and
 * ShowAsync loads the picture and fits the rest to it. From then on the event's readiness switches
 * the badge and the off-screen arrow together.
 */
using System.Numerics;
using Amberlea.Overworld;

namespace Amberlea.Events;

/// <summary>Stands for a running event on the map. A tap opens the event's panel; a drag that begins on it moves the map.</summary>
public sealed class EventCharacterView : Component
{
    [Inject] private readonly OffScreenIndicatorPanel _arrows = null!;
    [Inject] private readonly AudioController _audio = null!;
    private AddressableSpriteRenderer _figure = null!;
    private BoxShape _shape = null!;
    private SpriteRenderer _marker = null!;
    private CircleShape _markerShape = null!;
    private ID _characterID = null!;

    public EventController Event { get; private set; } = null!;

    public static EventCharacterView Build(SceneObject parent)
    {
        var view = parent.AddChild("Character").Add<EventCharacterView>();
        view.Object.Add(new SpriteRenderer { SortingLayer = MapLayers.THINGS });
        view._figure = view.Object.Add<AddressableSpriteRenderer>();
        view._shape = view.Object.Add<BoxShape>();
        view.Object.Add<PassesDragsToCamera>();
        view._marker = view.AddSprite("Attention", "AttentionBadge", layer: MapLayers.MARKERS);
        view._markerShape = view._marker.Object.Add(new CircleShape { Radius = view._marker.LocalBounds.Width / 2 });
        view._marker.Enabled = view._markerShape.Enabled = false;
        return view;
    }

    /// <summary>
    /// The ID serves as the object's name here and as the picture's key in ShowAsync, which needs
    /// Init to have run.
    /// </summary>
    [Inject]
    public void Init(ID eventCharacterID, Vector3 position, EventController eventController) =>
        (_characterID, Object.Name, Transform.LocalPosition, Event) = (eventCharacterID, eventCharacterID, position, eventController);

    protected override void OnStart() => ShowAsync().Forget();

    protected override void OnTapped()
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Special");
        Event.OpenEventPanel();
    }

    protected override void OnDestroyed() => _arrows.DeregisterIndicatorTarget(Object);

    private async Task ShowAsync()
    {
        await _figure.LoadSpriteAsync(_characterID, token: Destroyed);
        // The size is known once the picture has loaded, so the tap shape and the badge's place
        // wait for it.
        var bounds = _figure.SpriteRenderer.LocalBounds;
        _shape.Fit(bounds);
        // The badge starts 0.3 above the picture and bobs up to 0.45: with a top at 2, between 2.3
        // and 2.45.
        _marker.Transform.LocalPosition = new(bounds.Centre.X, bounds.Top + 0.3f, 0);
        _marker.Transform.LocalScale = new(1.2f);
        _marker.MoveLocalYTo(bounds.Top + 0.45f, 0.8, Ease.InOutSine).RepeatForever(backAndForth: true);
        this.ScaleYTo(1.02f, 2, Ease.InOutSine).RepeatForever(backAndForth: true);

        Observe<Action<bool>>(h => Event.OnActionReadinessChanged += h, h => Event.OnActionReadinessChanged -= h, ShowReadiness);
        // The event reports changes, so the state it is already in has to be read once.
        ShowReadiness(Event.IsActionReady);
    }

    private void ShowReadiness(bool isReady)
    {
        // The shape goes with the badge, so a hidden badge leaves no invisible spot to tap.
        _marker.Enabled = _markerShape.Enabled = isReady;
        _arrows.SetIndicated(Object, isReady);
    }

    /// <summary>Makes one by its picture, its place under the holder and its event.</summary>
    public sealed class Factory : Factory<ID, Vector3, EventController, EventCharacterView>;
}
