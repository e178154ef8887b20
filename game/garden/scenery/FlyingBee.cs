using System.Numerics;
using Engine;

namespace Amberlea.Garden;

/// <summary>A bee that wanders from flower to flower, and waves when she is tapped.</summary>
public sealed class FlyingBee : Component
{
    private const float HEIGHT = 0.75f;
    private const double SPEED = 1.1;

    private SkeletonRenderer _figure = null!;

    public string Skin { get; init; } = "";

    /// <summary>Places on the ground above which it likes to stay.</summary>
    public IReadOnlyList<Vector2> Flowers { get; init; } = [];

    /// <summary>Adds a bee with its shadow on the ground.</summary>
    public static FlyingBee Build(Scene scene, string skin, Vector2 place, IReadOnlyList<Vector2> flowers)
    {
        var bee = scene.Add("Bee", new Vector3(place, GardenThings.Depth(place)));
        var shadow = bee.AddChild("Shadow");
        shadow.Transform.LocalScale = new(0.42f, 0.42f, 1);
        shadow.Add(new SpriteRenderer { Picture = scene.Runtime.Pictures.Find("shadow"), SortingLayer = GardenLayers.SHADOWS });
        var body = bee.AddChild("Picture", new Vector3(0, HEIGHT, 0));
        body.Transform.LocalScale = new(0.82f, 0.82f, 1);
        body.Add(new SpriteRenderer { Picture = scene.Runtime.Pictures.Find("glow"), SortingLayer = GardenLayers.MARKERS, OrderInLayer = -1 });
        body.Add(new SkeletonRenderer { SortingLayer = GardenLayers.MARKERS });
        bee.Add(new Wobble { Particle = "particle-heart" });
        return bee.Add(new FlyingBee { Skin = skin, Flowers = flowers });
    }

    protected override void OnStart()
    {
        _figure = Object.Find<SkeletonRenderer>()!;
        _figure.Show(Object.Runtime.Skeletons.Find("bee"), Skin);
        Object.Get<Wobble>()!.OnWobbled += () => _figure.Skeleton!.Play("Wave", loop: true);
        WanderAsync().Forget();
    }

    private async Task WanderAsync()
    {
        var looks = Object.Runtime.Looks;
        while (true)
        {
            _figure.Skeleton!.Play("Idle", loop: true);
            await Seconds(looks.Range(1.5f, 4f));

            var goal = Flowers[looks.Below(Flowers.Count)] + new Vector2(looks.Range(-0.2f, 0.2f), 0.05f);
            _figure.Skeleton.FlipX = goal.X < Transform.Position.X;
            _figure.Skeleton.Play("Fly", loop: true);
            await this.MoveTo(new Vector3(goal, GardenThings.Depth(goal)), Pace.PerSecond(SPEED), Ease.InOutSine).WaitAsync(Destroyed);
        }
    }
}
