using System.Numerics;
using Amberlea.Hive;

namespace Amberlea.Visitor;

/// <summary>The amber that bounces beside Odile while her rent waits.</summary>
public sealed class HCCharacterMarker : SortedView
{
    private const float HC_ICON_SCALE = 0.6f;
    private const float ANIMATE_DURATION = 0.2f;
    private const float BOUNCE_HEIGHT = 0.09f;

    [Inject] private readonly AudioController _audioController = null!;
    private Transform _markerHolder = null!;
    private Transform _bubble = null!;

    public event Action? OnMarkerTapped;

    public static HCCharacterMarker Build(SceneObject parent)
    {
        var marker = parent.AddAt("Rent").Add<HCCharacterMarker>();
        marker.Object.Add<PassesDragsToCamera>();
        marker._markerHolder = marker.Object.AddAt("Holder").Transform;
        var bubble = marker._markerHolder.Object.AddAt("Bubble", scale: 0);
        bubble.Show("hive-bubble", HiveLayers.MARKERS).CatchTaps();
        bubble.AddAt("Icon", new(0, 0.46f), HC_ICON_SCALE).Show(CurrencyType.HC, HiveLayers.MARKERS, order: 1);
        marker._bubble = bubble.Transform;
        return marker;
    }

    [Inject]
    public void Init(Vector3 hcCharacterPosition, Vector3 offset) => Transform.Position = hcCharacterPosition + offset;

    public void HandleTap()
    {
        _audioController.FireAndForget("event:/SFX/GardenScene/Entity_Marker_Interact");
        OnMarkerTapped?.Invoke();
    }

    /// <summary>Shrinks away, however far it has come.</summary>
    public void SignalDestruction()
    {
        OnMarkerTapped = null;
        Tweens.Kill(_bubble);
        _bubble.ScaleTo(0, ANIMATE_DURATION, Ease.InQuart).OnCompleted(Object.Destroy);
    }

    protected override void OnTapped() => HandleTap();

    protected override void OnCreated()
    {
        _bubble.ScaleTo(1.15f, ANIMATE_DURATION, Ease.OutExpo);
        _markerHolder.MoveLocalYTo(BOUNCE_HEIGHT, 1, Ease.InOutSine).After(ANIMATE_DURATION).RepeatForever(backAndForth: true);
    }

    /// <summary>Makes one by Odile's position and its offset from there.</summary>
    public sealed class Factory : Factory<Vector3, Vector3, HCCharacterMarker>;
}
