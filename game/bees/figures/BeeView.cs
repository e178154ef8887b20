using System.Numerics;

namespace Amberlea.Bees;

/// <summary>A bee in a world. Her object stands on the ground; her figure hovers above it and casts its shadow straight down.</summary>
public abstract class BeeView : Component
{
    private const float FIGURE_SIZE = 0.82f;
    private const float SHADOW_SIZE = 0.42f;

    private SkeletonRenderer _figure = null!;
    private SpriteRenderer _glow = null!;

    public BeeController Bee { get; protected set; } = null!;

    public SortedView SortedView { get; private set; } = null!;

    public Transform SkeletonTransform => _figure.Transform;

    public string? BeeAnimationName => Skeleton.Playing()?.Animation.Name;

    protected SpriteRenderer Shadow { get; private set; } = null!;

    private Skeleton Skeleton
    {
        get
        {
            if (_figure.Skeleton is null)
                _figure.Show(Object.Runtime.Skeletons.Find("bee"), Bee.SkeletonSkin);
            return _figure.Skeleton!;
        }
    }

    public SkeletonAnimation FindAnimation(string animationName) => Skeleton.Data.Find(animationName)
        ?? throw new InvalidOperationException($"Animation {animationName} is not a valid skeleton animation for {Bee.Name}");

    public SkeletonEntry SetBeeAnimation(string animationName, bool loop) => Skeleton.Play(FindAnimation(animationName).Name, loop);

    /// <summary>Moves the figure, measured from the bee's place on the ground.</summary>
    public void SetBeeSkeletonAnimationPosition(Vector3 position) => SkeletonTransform.LocalPosition = position;

    /// <summary>Turns her to the left or the right, while her figure stays where it is seen.</summary>
    public void Face(bool right)
    {
        var scale = Transform.LocalScale;
        if (right == (scale.X > 0))
            return;

        Transform.LocalScale = scale with { X = -scale.X };
        SkeletonTransform.LocalPosition *= new Vector3(-1, 1, 1);
    }

    public virtual void SetVisibility(bool visible) => _figure.Enabled = _glow.Enabled = Shadow.Enabled = visible;

    /// <summary>Adds a bee's shadow and figure; the subclass adds her <see cref="BeeAIBase"/> to the same object.</summary>
    protected static TView Build<TView>(SceneObject parent, int shadowLayer, int figureLayer)
        where TView : BeeView, new()
    {
        var pictures = parent.Runtime.Pictures;
        var bee = parent.AddChild("Bee");
        var view = bee.Add<TView>();
        view.SortedView = bee.Add<SortedView>();

        var shadow = bee.AddChild("Shadow", new Transform { LocalScale = new(SHADOW_SIZE) });
        view.Shadow = shadow.Add(new SpriteRenderer { Picture = pictures.Find("shadow"), SortingLayer = shadowLayer });

        var figure = bee.AddChild("Figure", new Transform { LocalScale = new(FIGURE_SIZE) });
        view._glow = figure.Add(new SpriteRenderer { Picture = pictures.Find("glow"), SortingLayer = figureLayer, OrderInLayer = -1 });
        view._figure = figure.Add(new SkeletonRenderer { SortingLayer = figureLayer });
        return view;
    }

    protected override void OnStart()
    {
        Object.Name = Bee.BeeModel.EntityID.Value;
        if (BeeAnimationName is null)
            SetBeeAnimation("Idle", loop: true);
    }

    protected override void OnAfterFrame() => Shadow.Transform.LocalPosition = new(SkeletonTransform.LocalPosition.X, 0, 0);
}
