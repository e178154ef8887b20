using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Lets rays of light drift from right to left across a band, in layers of their own pace, and come round again.</summary>
public sealed class LightRayController : Component
{
    /// <summary>The share of the way, at each end, over which a ray comes and goes.</summary>
    private const float FADING_SHARE = 0.3f;

    [Inject] private readonly LightRayView.Factory _lightRayFactory = null!;
    private readonly List<(LightRayView Ray, LightRayLayer Layer)> _rays = [];

    public required IReadOnlyList<LightRayLayer> Layers { get; init; }

    /// <summary>Half the width of the band.</summary>
    public required float HorizontalExtent { get; init; }

    protected override void OnStart()
    {
        // By the clock, so that the light is never the same twice.
        var now = (double)Object.Runtime.Clock.DeviceTime.ToUnixTimeSeconds();
        foreach (var (i, layer) in Layers.Index())
        {
            var root = Object.AddChild($"Layer{i}", new Vector3(0, layer.HeightOffset, 0));
            for (var k = 0; k < layer.NumRays; k++)
            {
                var ray = _lightRayFactory.Create();
                var phase = (layer.StartingXOffset / WayOf(ray)) + (k / layer.NumRays) + ((Math.Sin(now * layer.MoveSpeed) + 1) / 2);
                ray.Object.SetParent(root);
                Place(ray, layer, HorizontalExtent - (Math.Max(0, (float)(phase % 1)) * WayOf(ray)));
                _rays.Add((ray, layer));
            }
        }
    }

    protected override void OnFrame(float delta)
    {
        foreach (var (ray, layer) in _rays)
        {
            var x = ray.Transform.LocalPosition.X;
            Place(ray, layer, (x < HorizontalExtent - WayOf(ray) ? HorizontalExtent : x) - (layer.MoveSpeed * delta));
        }
    }

    private float WayOf(LightRayView ray) => (2 * HorizontalExtent) + ray.Width;

    private void Place(LightRayView ray, LightRayLayer layer, float x)
    {
        var share = (HorizontalExtent - x) / WayOf(ray);
        var strength = Math.Clamp(Math.Min(share, 1 - share) / FADING_SHARE, 0, 1);
        ray.Transform.LocalPosition = new(x, 0, 0);
        ray.SpriteRenderer.Color = Color.White.WithAlpha(layer.Opacity * strength);
    }

    /// <param name="MoveSpeed">In units a second.</param>
    /// <param name="NumRays">A fraction counts as one more ray, which stands closer to the first.</param>
    public sealed record LightRayLayer(
        float MoveSpeed = 1, float NumRays = 1, float HeightOffset = 0, float StartingXOffset = 0, float Opacity = 1);
}

/// <summary>One shaft of sun, with the left end of its foot at the object's place.</summary>
public sealed class LightRayView : Component
{
    public required SpriteRenderer SpriteRenderer { get; init; }

    /// <summary>Of its foot; the shaft leans far to the left.</summary>
    public float Width { get; } = 0.5f;

    public static LightRayView Build(SceneObject root) => root.Add(new LightRayView
    {
        SpriteRenderer = root.AddChild("Shaft", new Vector3(0.19f, 0, 0))
            .Add(new SpriteRenderer { Picture = root.Runtime.Pictures.Find("light-ray"), SortingLayer = GardenLayers.SHADOWS }),
    });

    public sealed class Factory : Factory<LightRayView>;
}
