using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Shows a flower. Without nectar it droops and sleeps, and its clipping takes those of its neighbours along in a wave.</summary>
public sealed class FlowerView : PlantView
{
    private const double SECONDS_TO_NEXT_CLIPPING = 0.1;
    private const float DROOP_DURATION = 0.8f;

    private static readonly Vector2Int IN_FRONT = new(-1, -1);
    private static readonly string[] VISIT_EVENTS = ["FlowerNurtured", "FlowerHarvested", "FlowerCleared"];

    private SceneObject? _zParticleEffect;

    public new FlowerController Entity => (FlowerController)base.Entity;

    /// <summary>It blooms and has no nectar.</summary>
    public bool IsAsleep => Entity is { Stage: FlowerStage.Harvesting, Model.IsTired: true };

    protected override string PlantSpriteAddress => GrowthAddress(hasActiveStateVariations: true);

    protected override Color Tint => Entity.Stage == FlowerStage.Nurturing ? SeedlingTint : Color.White;

    public static FlowerView Build(SceneObject parent) => Build<FlowerView, FlowerEntityUI, FlowerAnimations>(parent);

    public override void HandleTap()
    {
        if (Entity.HasLeft)
            return;

        if (Entity.ClippingReady)
            CollectClippingsAsync().Forget();
        else if (Entity.Stage == FlowerStage.Nurturing || Entity.Model.IsTired || Entity.Model.IsAwaitingInteractionRewardCollection)
            base.HandleTap();
        else
            Animations.PlayPlantTappedReaction();
    }

    protected override void OnFrame(float delta)
    {
        if (Entity.Stage == FlowerStage.Nurturing && ViewList.HasEntity(Entity.GridPosition + IN_FRONT, out var neighbour))
            neighbour.Sheer?.UncoverInThisFrame(this);
    }

    protected override SheerPicture AddSheer() => Object.Add(new SheerPicture { View = this });

    protected override void OnGardenReady()
    {
        base.OnGardenReady();
        var flower = Entity;
        Observe(h => flower.OnClippingStateUpdated += h, h => flower.OnClippingStateUpdated -= h, UI.MarkDirty);
        Observe(h => flower.Model.OnCurrentNectarUpdated += h, h => flower.Model.OnCurrentNectarUpdated -= h, Redraw);
    }

    protected override void OnInteractionStarted()
    {
        base.OnInteractionStarted();
        Analytics.LogEvent(VISIT_EVENTS[Entity.Model.CurrentStageIndex], [new("ItemID", Entity.ItemID.Value)]);
    }

    protected override void UpdatePlantSprite()
    {
        // A bloom has two pictures, and keeps the one that chance gave it.
        if (DrawnStage != Entity.Stage)
            base.UpdatePlantSprite();
        if (Entity.Stage == FlowerStage.Harvesting)
            DrawnStage = FlowerStage.Harvesting;
        SizeMoundByStage();
        if (IsAsleep != _zParticleEffect is not null)
            FallAsleepOrWake();
    }

    private void FallAsleepOrWake()
    {
        var stem = RendererPivot.Parent!;
        _zParticleEffect?.Destroy();
        _zParticleEffect = IsAsleep ? GardenEffects.AddSleep(Object, new(0.1f, 0.47f)) : null;

        // Laid over the picture: a cool tint that is multiplied into it would turn yellow and orange blooms brown.
        Picture.SpriteRenderer.Cover = IsAsleep ? Palette.SLEEP : Color.Clear;
        Tweens.Kill(stem.Transform);
        stem.ScaleTo(IsAsleep ? new(1.02f, 0.86f) : Vector2.One, DROOP_DURATION, IsAsleep ? Ease.InOutSine : Ease.OutBack);
        stem.TurnTo(IsAsleep ? -7 : 0, DROOP_DURATION, Ease.InOutSine);
        ((FlowerAnimations)Animations).CheckRestartAnimations();
    }

    private async Task CollectClippingsAsync()
    {
        Entity.ClippingCollected();
        Animations.PlayPlantTappedReaction();
        await Seconds(SECONDS_TO_NEXT_CLIPPING);
        foreach (var cell in Entity.GetAdjacentGridPositions().ToArray())
        {
            if (ViewList.TryGetView<FlowerView>(cell, out var neighbour) && neighbour.Entity.ClippingReady)
                neighbour.CollectClippingsAsync().Forget();
        }
    }

    /// <summary>Takes the flower, and whether it has just been planted.</summary>
    public sealed class Factory : Factory<FlowerController, bool, FlowerView>;
}
