using System.Numerics;

namespace Amberlea.Garden;

/// <summary>A seed that bobs and sways on its slow way to the right, until it is tapped or has left the garden.</summary>
public sealed class FloatingSeedView : EntityView
{
    private const float SPEED = 0.125f;

    private static readonly (float To, float Seconds)[] BOBBING = [(-0.4f, 10), (0, 10), (0.4f, 10), (0, 10)];
    private static readonly (float To, float Seconds)[] SWAYING = [(-30, 1.5f), (0, 3), (-20, 1.2f), (0, 2.3f), (-10, 1.4f), (0, 4)];

    [Inject] private readonly WorldBounds _worldBounds = null!;
    [Inject] private readonly ViewContextListController _viewContexts = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _editMenu = null!;
    [Inject] private readonly AudioController _audio = null!;
    private FloatingSeedMicroEventModel _model = null!;
    private SceneObject _rendererPivot = null!;
    private Tween _drift = null!;
    private bool _wasSeedCollected;

    public static FloatingSeedView Build(SceneObject root)
    {
        var view = root.Add<FloatingSeedView>();
        var pivot = view._rendererPivot = root.AddChild("Seed");
        pivot.Add(new CircleShape { Radius = 0.5f });
        AddSprite("Glow", "glow", scale: 1.1f).OrderInLayer = -1;
        AddSprite("Picture", "floating-seed", scale: 1.4f);
        return view;

        SpriteRenderer AddSprite(string name, string picture, float scale) => pivot
            .AddChild(name, new Transform { LocalScale = new(scale, scale, 1) })
            .Add(new SpriteRenderer { Picture = root.Runtime.Pictures.Find(picture), SortingLayer = GardenLayers.MARKERS });
    }

    [Inject]
    public void Init(FloatingSeedMicroEventModel model) => _model = model;

    public override ViewContext GetViewContext() => new(_rendererPivot.Transform.Position, isWorldSpace: true);

    public override void HandleTap()
    {
        if (_wasSeedCollected)
            return;

        _audio.FireAndForget("event:/SFX/GardenScene/Floating_Thistle_Interact");
        _wasSeedCollected = true;
        _model.TriggerSeedCollected();
        _rendererPivot.Active = false;
        _drift.Kill();
        _model.OnFloatingSeedEventEnded();
    }

    public override void SignalDestruction()
    {
        if (!_wasSeedCollected)
        {
            base.SignalDestruction();
            return;
        }

        // The next seed may come before this one's reaction has ended.
        _viewContexts.Deregister(_model.ContextID);
        var reaction = Object.AddChild("Reaction", _rendererPivot.Transform.LocalPosition - new Vector3(0, 0.5f, 0))
            .Add(new SkeletonRenderer { SortingLayer = GardenLayers.EFFECTS });
        reaction.Show(Object.Runtime.Skeletons.Find("plant-reaction"), "HarvestNectar");
        reaction.Skeleton!.Play("Harvesting_Nectar").OnCompleted += base.SignalDestruction;
    }

    protected override void OnStart()
    {
        _viewContexts.Register(_model.ContextID, this);
        Transform.Position = new(_model.CurrentPosition, 0);
        _drift = this.MoveXTo(_worldBounds.Size.X - _worldBounds.Position.X, Pace.PerSecond(SPEED), Ease.Linear);
        Repeat(BOBBING, step => _rendererPivot.MoveLocalYTo(step.To, step.Seconds, Ease.InOutSine));
        Repeat(SWAYING, step => _rendererPivot.TurnTo(step.To, step.Seconds, Ease.InOutSine));
        Observe(h => _editMenu.OnSceneLoaded += h, h => _editMenu.OnSceneLoaded -= h, HideFloatingSeed);
        Observe(h => _editMenu.OnSceneUnloaded += h, h => _editMenu.OnSceneUnloaded -= h, ShowFloatingSeed);
        if (_editMenu.IsLoaded)
            HideFloatingSeed();
    }

    protected override void OnFrame(float delta)
    {
        _model.CurrentPosition = Transform.Position.AsVector2();
        if (_drift.IsCompleted)
            _model.OnFloatingSeedEventEnded();
    }

    private void ShowFloatingSeed() => Object.Active = true;

    /// <summary>It drifts on unseen.</summary>
    private void HideFloatingSeed()
    {
        if (_wasSeedCollected)
            Object.Destroy();
        else
            Object.Active = false;
    }

    private void Repeat((float To, float Seconds)[] steps, Func<(float To, float Seconds), Tween> move) =>
        steps.Aggregate(Tweens.Sequence(_rendererPivot), (sequence, step) => sequence.Append(move(step))).RepeatForever();

    public sealed class Factory : Factory<FloatingSeedMicroEventModel, FloatingSeedView>;
}
