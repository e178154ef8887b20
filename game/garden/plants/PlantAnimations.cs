using System.Numerics;
using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>How a plant moves while a bee sings to it, massages it or harvests it, when it is tapped, and when it is discovered.</summary>
public class PlantAnimations : GridEntityAnimations
{
    /// <summary>Seconds in which a bee that has arrived settles down to her work.</summary>
    private const float BEE_SETTLING = 0.7f;

    [Inject] private readonly BeeListController _beeListController = null!;
    [Inject] private readonly BeeViewListControllerBase _beeViews = null!;
    [Inject] private readonly BeeActionSettings _beeActionSettings = null!;
    [Inject] private readonly EntityStatusPanelSceneController _statusPanel = null!;
    [Inject] private readonly PlantDiscoverySequence _discoverySequence = null!;

    /// <summary>The plant's kind is being discovered by it, and its new picture is still kept back.</summary>
    public bool PlantDiscoveredAnimationPlaying { get; internal set; }

    /// <summary>How far above the foot the camera aims at a discovery.</summary>
    public virtual float OffsetYPosition => 0.3f;

    protected PlantView View => field ??= Object.Get<PlantView>()!;

    protected BeeActionSettings BeeActionSettings => _beeActionSettings;

    protected float HarvestAnimationsDelay => _beeActionSettings.HarvestTravelToTargetDuration + BEE_SETTLING;

    public override void ChangeAnimation()
    {
        KillAnimation();
        if (View.Entity.InteractionTimer is null)
            CheckIfPlantShouldIdleSway();
        else if (View.Entity.Stage == FlowerStage.Nurturing)
            CallAfter(_beeActionSettings.NurtureTravelToTargetDuration + BEE_SETTLING, PlayNurtureAnimation);
        else
            PlayHarvestAnimation();
    }

    public void PlayPlantTappedReaction() => Play(Bounce(0.1, 0.25).OnCompleted(ChangeAnimation));

    /// <summary>Goes back to the idle animation a frame from now, if nothing else moves the plant by then.</summary>
    public void CheckIfRestartIdleAnimation() => RestartIdleAnimationAsync().Forget();

    public void OnEntityDiscovered(ID plantID, string? entityID)
    {
        if (plantID != View.Entity.ItemID)
            return;

        View.CleanupUndiscoveredEffects();
        if (entityID == View.Entity.EntityID)
            _discoverySequence.PlayAsync(View).Forget();
    }

    /// <summary>The plant trembles faster and faster, as if it were about to burst.</summary>
    public Tween PlantDiscoveredPreAnimation()
    {
        var wobble = Tweens.Sequence(this);
        for (var passesLeft = 8; passesLeft > 0; passesLeft--)
            Tilt(wobble, degrees: 4, quarter: passesLeft * 0.0125);
        return Play(wobble);
    }

    protected override void OnStart()
    {
        Observe<BeeListController.BeeAssignedToTaskHandler>(
            h => _beeListController.OnBeeTaskUpdated += h, h => _beeListController.OnBeeTaskUpdated -= h, OnBeeTaskUpdated);
        Observe(h => _statusPanel.OnSceneUnloaded += h, h => _statusPanel.OnSceneUnloaded -= h, CheckIfRestartIdleAnimation);
        Observe(h => View.OnEntityStatusPanelOpened += h, h => View.OnEntityStatusPanelOpened -= h, KillAnimation);

        // A visit may have begun before the garden was shown.
        View.CurrentBeeInteracting = _beeListController.GardenerBees.Values
            .FirstOrDefault(bee => bee.BeeModel.CurrentTask == View.Entity.EntityID)?.BeeModel.EntityID;
    }

    /// <summary>Starts the kind's own idle animation, if it has one and is free to.</summary>
    protected virtual void CheckIfPlantShouldIdleSway()
    {
    }

    /// <summary>A bee has set out to harvest or water the plant.</summary>
    protected virtual void PlayHarvestAnimation()
    {
        if (CanShowEffects)
            Loop(Bounce(0.25, 0.5), HarvestAnimationsDelay);
    }

    private void PlayNurtureAnimation()
    {
        var action = View.CurrentBeeInteracting is { } beeID ? _beeViews.AllBeeView.GetValueOrDefault(beeID)?.BeeAnimationName : null;
        if (Has("Sing"))
        {
            PlayReactionAnimation("Sing", "Nurturing_Sing", isLooping: true);
            Loop(Tilt(Tweens.Sequence(this), degrees: 6, quarter: 0.5));
        }
        else if (Has("Massage") || Has("Coo"))
        {
            PlayReactionAnimation("Massage", "Nurturing_Massage", isLooping: true);
            Loop(Tweens.Sequence(this)
                .Append(Pivot.ScaleTo(1.09f, 0.9, Ease.OutSine))
                .Append(Pivot.ShakeScale(new(0.1f), 0.8, vibrato: 2, randomness: 10))
                .Append(Pivot.ScaleTo(1, 0.9, Ease.InSine))
                .With(Ease.InOutSine));
        }

        bool Has(string word) => action?.Contains(word, StringComparison.Ordinal) == true;
    }

    private void OnBeeTaskUpdated(ID beeID, string? taskID)
    {
        if (taskID == View.Entity.EntityID)
        {
            View.CurrentBeeInteracting = beeID;
            ChangeAnimation();
        }
        else if (beeID == View.CurrentBeeInteracting && string.IsNullOrEmpty(taskID))
        {
            View.CurrentBeeInteracting = null;
            KillAnimation();
            CheckIfPlantShouldIdleSway();
        }
    }

    private async Task RestartIdleAnimationAsync()
    {
        await NextFrame();
        CheckIfPlantShouldIdleSway();
    }

    /// <summary>Squash, stretch and back.</summary>
    private Sequence Bounce(double outer, double middle) => Tweens.Sequence(this)
        .Append(Pivot.ScaleTo(new Vector2(1.04f, 0.96f), outer, Ease.OutSine))
        .Append(Pivot.ScaleTo(new Vector2(0.96f, 1.04f), middle, Ease.InOutSine))
        .Append(Pivot.ScaleTo(1, outer, Ease.InSine));

    /// <summary>To one side, to the other and back.</summary>
    private Sequence Tilt(Sequence sequence, float degrees, double quarter) => sequence
        .Append(Pivot.TurnTo(degrees, quarter, Ease.OutSine))
        .Append(Pivot.TurnTo(-degrees, 2 * quarter, Ease.InOutSine))
        .Append(Pivot.TurnTo(0, quarter, Ease.InSine));
}
