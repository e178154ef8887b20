using System.Numerics;
using Amberlea.Garden;

namespace Amberlea.Bees;

/// <summary>A gardener in the garden. She leaves a trail while nectar flows fast, and waves when she is tapped in her free time.</summary>
public sealed class GardenBeeView : BeeView
{
    private ParticleSystem _trailParticles = null!;
    private HitShape _shape = null!;

    /// <summary>What she does at the plant of her task, which answers in kind.</summary>
    public string? CurrentPerformAction { get; private set; }

    public static GardenBeeView Build(SceneObject parent)
    {
        var view = Build<GardenBeeView>(parent, GardenLayers.SHADOWS, GardenLayers.MARKERS);
        view.Object.Add<GardenBeeAI>();
        view.Object.Add<PassesDragsToCamera>();

        // On the shadow, which lies behind all things: a tap that could also be meant for a plant goes to the plant.
        view._shape = view.Shadow.Object.Add(new CircleShape { Radius = 1 });
        view._trailParticles = view.SkeletonTransform.Object.AddChild("Trail").Add(new ParticleSystem
        {
            PlaysAtStart = false,
            SortingLayer = GardenLayers.MARKERS,
            OrderInLayer = -2,
            Settings = new()
            {
                Pictures = [parent.Runtime.Pictures.Find("particle-sparkle")],
                Loops = true,
                Rate = 26,
                Lifetime = new(0.5f, 0.9f),
                Area = new(0.25f),
                Speed = new(0.05f, 0.3f),
                Pull = new(0, -0.5f),
                Size = new(0.25f, 0.5f),
                SizeOverLife = [1, 0.8f, 0.2f],
                ColorOverLife = [Palette.ROSE.Light, Palette.ROSE.Base, Palette.ROSE.Base.WithAlpha(0)],
            },
        });
        return view;
    }

    [Inject]
    public void Init(BeeController bee) => Bee = bee;

    public void SetCurrentPerformAction(string? performAction) => CurrentPerformAction = performAction;

    public void SetTrailParticlesActive(bool active)
    {
        if (active)
            _trailParticles.Play();
        else
            _trailParticles.Stop();
    }

    public override void SetVisibility(bool visible)
    {
        _trailParticles.IsVisible = _shape.Enabled = visible;
        base.SetVisibility(visible);
    }

    protected override void OnAfterFrame()
    {
        base.OnAfterFrame();
        _shape.Offset = _shape.Transform.ToLocal(SkeletonTransform.Position.AsVector2());
    }

    protected override void OnTapped()
    {
        if (!Bee.BeeModel.HasTask && BeeAnimationName is { } doing and not "Wave")
            SetBeeAnimation("Wave", loop: false).OnCompleted += () => SetBeeAnimation(doing, loop: true);
    }

    public sealed class Factory : Factory<BeeController, GardenBeeView>;
}
