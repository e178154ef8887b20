using System.Numerics;
using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>A flower sways when it has nothing to do, breathes slowly while it is tired, and gives drops to a bee at the bloom.</summary>
public sealed class FlowerAnimations : PlantAnimations
{
    [Inject] private readonly NectarCollectionController _nectarCollectionController = null!;

    private bool _hasGatherers;

    private FlowerView Flower => (FlowerView)View;

    /// <summary>Free bees are gathering, or on their way, and no gardener waters the flower.</summary>
    private bool IsGivingNectar => _hasGatherers && Flower.Entity.InteractionTimer is null;

    /// <summary>Whatever else happens to the flower, its drops last as long as a bee gathers them.</summary>
    public override void ChangeAnimation()
    {
        if (IsGivingNectar)
            base.PlayHarvestAnimation();
        else
            base.ChangeAnimation();
    }

    /// <summary>Chooses the idle animation anew, unless a bee is on her way to water the flower.</summary>
    public void CheckRestartAnimations()
    {
        if (Flower.Entity.InteractionTimer is null)
            ChangeAnimation();
    }

    protected override void OnStart()
    {
        base.OnStart();
        var flower = Flower.Entity;
        Observe(h => flower.OnFakeHarvestStarted += h, h => flower.OnFakeHarvestStarted -= h, IdleHarvestPlantAnimation);
        Observe(h => flower.OnFakeHarvestEnd += h, h => flower.OnFakeHarvestEnd -= h, EndIdleHarvest);
        Observe(
            h => flower.OnInteractionCooldownCompleted += h, h => flower.OnInteractionCooldownCompleted -= h, CheckIfRestartIdleAnimation);
    }

    protected override void CheckIfPlantShouldIdleSway()
    {
        if (!CanShowEffects || ActiveEntityAnimation is not null || !Flower.Entity.IsIdle)
            return;

        if (Flower.IsAsleep)
            TiredFlowerPulseAnimation();
        else
            PlantIdleSwayAnimation();
    }

    protected override void PlayHarvestAnimation()
    {
        PlayReactionAnimationAfterDelay("HarvestPollen", "Harvesting_Pollen", isLooping: true, HarvestAnimationsDelay);
        base.PlayHarvestAnimation();
    }

    private void PlantIdleSwayAnimation() => Loop(
        Tweens.Sequence(this)
            .Interval(1)
            .Append(Pivot.TurnTo(3, 2, Ease.OutSine))
            .Append(Pivot.TurnTo(-3, 4, Ease.InOutSine))
            .Append(Pivot.TurnTo(0, 2, Ease.InSine)),
        delay: Object.Runtime.Looks.Range(0f, 3f));

    private void TiredFlowerPulseAnimation() => Loop(
        Tweens.Sequence(this).Append(Pivot.ScaleTo(new Vector2(0.965f, 1.035f), 2, Ease.InSine)).Append(Pivot.ScaleTo(1, 2, Ease.InSine)),
        delay: Object.Runtime.Looks.Below(5));

    private void IdleHarvestPlantAnimation(string entityID)
    {
        if (!_hasGatherers)
        {
            KillAnimation();
            base.PlayHarvestAnimation();
        }

        _hasGatherers = true;
        var isFast = _nectarCollectionController.FastNectarToCollect > 0;
        var delay = isFast ? BeeActionSettings.FastNectarHarvestTravelToTargetDuration : HarvestAnimationsDelay;
        Tweens.Call(this, delay, GiveNectar).Unscaled();
    }

    /// <summary>Each bee that arrives finds drops. The first one began them.</summary>
    private void GiveNectar()
    {
        if (IsGivingNectar && !IsReacting)
            PlayReactionAnimation("HarvestNectar", "Harvesting_Nectar", isLooping: true);
    }

    private void EndIdleHarvest(string entityID)
    {
        _hasGatherers = false;
        CheckRestartAnimations();
    }
}
