/*
 * Builds a bee out of a shadow, a glow and a skeleton figure, then keeps it wandering in an
 * endless loop of resting and flying. Each bee publishes its destination in _goal, and the others
 * read it in PickFlower to keep their distance. A wobble interrupts the looping animation with a
 * wave, while the flight itself goes on.
 */
using System.Numerics;

namespace Amberlea.Garden;

/// <summary>A bee that wanders from flower to flower, and waves when she is tapped.</summary>
public sealed class FlyingBee : Component
{
    private const float HEIGHT = 0.75f;
    private const double SPEED = 1.1;

    /// <summary>So far from each other that neither hides the other's face.</summary>
    private const float ELBOW_ROOM = 1.3f;

    private SkeletonRenderer _figure = null!;
    private SkeletonEntry? _wave;
    /// <summary>
    /// The animation that should be looping now, kept even while a wave hides it, so that Wave can
    /// return to it.
    /// </summary>
    private string _manner = "";
    private Vector2 _goal;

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
        // Until the first flight the goal is the bee's own place, so others keep clear of it from
        // the start.
        _goal = new(Transform.Position.X, Transform.Position.Y);
        Object.Get<Wobble>()!.OnWobbled += Wave;
        WanderAsync().Forget();
    }

    private async Task WanderAsync()
    {
        var looks = Object.Runtime.Looks;
        while (true)
        {
            Go("Idle");
            await Seconds(looks.Range(1.5f, 4f));

            // Set before the flight begins, so that bees choosing meanwhile avoid the destination
            // and not the place being left.
            _goal = PickFlower() + new Vector2(looks.Range(-0.2f, 0.2f), 0.05f);
            _figure.Skeleton!.FlipX = _goal.X < Transform.Position.X;
            Go("Fly");
            await this.MoveTo(new Vector3(_goal, GardenThings.Depth(_goal)), Pace.PerSecond(SPEED), Ease.InOutSine).WaitAsync(Destroyed);
        }
    }

    private void Wave()
    {
        _wave = _figure.Skeleton!.Play("Wave");
        // Reads _manner on completion, not on the tap: a bee tapped at rest that has since taken
        // off goes on with "Fly".
        _wave.OnCompleted += () => _figure.Skeleton.Play(_manner, loop: true);
    }

    /// <summary>She finishes waving first.</summary>
    private void Go(string manner)
    {
        _manner = manner;
        if (_wave is null or { IsCompleted: true })
            _figure.Skeleton!.Play(manner, loop: true);
    }

    private Vector2 PickFlower()
    {
        var others = Object.Scene.FindAll<FlyingBee>().Where(b => b != this).Select(b => b._goal).ToList();
        // With no flower free, or none given, the list holds just the present goal, so Below gets
        // at least 1. A flower exactly 1.3 from another bee's goal counts as taken.
        var free = Flowers.Where(f => others.TrueForAll(o => Vector2.Distance(o, f) > ELBOW_ROOM)).DefaultIfEmpty(_goal).ToList();
        return free[Object.Runtime.Looks.Below(free.Count)];
    }
}
