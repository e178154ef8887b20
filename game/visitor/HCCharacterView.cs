using System.Numerics;
using Amberlea.Cutscenes;
using Amberlea.Friends;
using Amberlea.Hive;
using Quillon.Extensions;

namespace Amberlea.Visitor;

/// <summary>Odile in the hive. While her rent waits, a tap collects it, and then she has a word or a little scene for the player.</summary>
public sealed class HCCharacterView : SortedView, IViewContextProvider
{
    private const float SIZE = 1.3f;
    private const float PAUSE_AFTER_REWARD = 1;
    private const float OFFSET_DURATION = 0.6f;

    private static readonly Vector3 MARKER_OFFSET = new(0.45f, 1.45f, 0);

    [Inject] private readonly HCCharacterInSceneLocations _locations = null!;
    [Inject] private readonly HCCharacterController _controller = null!;
    [Inject] private readonly ViewContextListController _viewContexts = null!;
    [Inject] private readonly QuipSceneController _quips = null!;
    [Inject] private readonly HCCharacterMarker.Factory _markerFactory = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly FullScreenInputBlocker.Factory _inputBlockerFactory = null!;
    [Inject] private readonly OffScreenIndicatorPanel _arrows = null!;
    private Transform _characterMovementHolder = null!;
    private CircleShape _touch = null!;
    private HCCharacterMarker? _hcCharacterMarker;

    public Skeleton Skeleton { get; private set; } = null!;

    public bool NeedsAttention => _controller.IsDailyRewardReady;

    public static HCCharacterView Build(SceneObject parent)
    {
        var view = parent.AddAt("Odile").Add<HCCharacterView>();
        view.Object.Add<PassesDragsToCamera>();
        var holder = view.Object.AddAt("Figure", scale: SIZE);
        var figure = holder.Add(new SkeletonRenderer { SortingLayer = HiveLayers.FIGURES });
        figure.Show(parent.Runtime.Skeletons.Find(HCCharacterController.HC_CHARACTER_ID));
        view._touch = holder.Add(new CircleShape { Offset = new(0, 0.48f), Radius = 0.62f });
        (view._characterMovementHolder, view.Skeleton) = (holder.Transform, figure.Skeleton!);
        view.Object.Add(new HCCharacterAI { View = view });
        return view;
    }

    public ViewContext GetViewContext() => new(Transform.Position, isWorldSpace: true);

    public SceneObject GetLifecycleObject() => Object;

    public void HandleTap()
    {
        if (_controller.TryCollectReward())
            ThankAsync().Forget();
    }

    public void SetCharacterAnimation(string animationName, bool shouldAnimationLoop)
    {
        if (Skeleton.Data.Find(animationName) is null)
            throw new InvalidOperationException($"Animation {animationName} is not a valid skeleton animation");
        Skeleton.Play(animationName, shouldAnimationLoop);
    }

    /// <summary>Lets her sink to where a pastime wants her, measured from her place.</summary>
    public void SetCharacterOffsetPosition(Vector3 position)
    {
        Skeleton.FlipX = false;
        Tweens.Kill(_characterMovementHolder);
        _characterMovementHolder.MoveLocalTo(position, OFFSET_DURATION, Ease.InOutSine);
    }

    /// <summary>Sets off and returns at once.</summary>
    public void MoveToTargetAsync(Vector2 targetPosition, float duration)
    {
        StopCharMoveToTarget();
        Skeleton.FlipX = targetPosition.X <= Transform.Position.X;
        this.MoveTo(targetPosition, duration, Ease.InOutSine).OnStep(UpdateZPosition);
    }

    public void StopCharMoveToTarget() => Tweens.Kill(Transform);

    protected override void OnTapped() => HandleTap();

    protected override void OnCreated() => Transform.Position = _locations.HomeLocation.Position;

    protected override void OnStart()
    {
        base.OnStart();
        _viewContexts.Register(HCCharacterController.HC_CHARACTER_ID!, this);
        Observe(
            h => _controller.OnDailyRewardCooldownTimerCompleted += h, h => _controller.OnDailyRewardCooldownTimerCompleted -= h,
            TryCreateActionMarker);
        if (NeedsAttention)
            TryCreateActionMarker();
    }

    protected override void OnAfterFrame()
    {
        // She strolls across the merge table, whose pieces can be taken through her.
        _touch.Enabled = NeedsAttention;
        _hcCharacterMarker?.Transform.Position = _characterMovementHolder.Position + MARKER_OFFSET;
    }

    private void TryCreateActionMarker()
    {
        if (_hcCharacterMarker is not null)
            return;

        _hcCharacterMarker = _markerFactory.Create(Transform.Position, MARKER_OFFSET);
        _hcCharacterMarker.OnMarkerTapped += HandleTap;
        _arrows.RegisterIndicatorTarget(_hcCharacterMarker.Object);
    }

    private async Task ThankAsync()
    {
        if (_hcCharacterMarker is { } marker)
        {
            _hcCharacterMarker = null;
            _arrows.DeregisterIndicatorTarget(marker.Object);
            marker.SignalDestruction();
        }

        var blocker = _inputBlockerFactory.Create(0, CanvasOrder.PANEL, null);
        await Seconds(PAUSE_AFTER_REWARD);
        blocker.Close().Forget();

        var due = _controller.TakeDueCutscenes();
        if (due is not [var first, ..])
        {
            await _quips.OpenSceneAsync(_controller.Data.Quips.RandomItem());
            return;
        }

        // Only the first is played. The player finds the others in her book.
        foreach (var cutscene in due)
            _cutscenes.Announce(cutscene);
        await _cutscenes.StartCutsceneAsync(first.CutsceneID, displayAsOverlay: true);
    }

    public sealed class Factory : Factory<HCCharacterView>;
}
