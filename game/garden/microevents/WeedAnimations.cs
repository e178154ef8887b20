using System.Numerics;
using Amberlea.Bees;

namespace Amberlea.Garden;

/// <summary>Shakes a weed while a bee digs at it.</summary>
public sealed class WeedAnimations : GridEntityAnimations
{
    [Inject] private readonly BeeListController _bees = null!;
    [Inject] private readonly BeeActionSettings _beeActionSettings = null!;

    protected override void OnStart() => Observe<BeeListController.BeeAssignedToTaskHandler>(
        h => _bees.OnBeeTaskUpdated += h, h => _bees.OnBeeTaskUpdated -= h, WeedClearAnimation);

    private void WeedClearAnimation(ID beeID, string? taskID)
    {
        var view = Object.Get<WeedView>()!;
        if (taskID == view.Entity.EntityID)
        {
            view.CurrentBeeInteracting = beeID;
            CallAfter(_beeActionSettings.MineTravelToTargetDuration, Shake);
        }
        else if (string.IsNullOrEmpty(taskID) && beeID == view.CurrentBeeInteracting)
        {
            view.CurrentBeeInteracting = null;
            KillAnimation();
        }
    }

    private void Shake() => Loop(Tweens.Sequence(this)
        .Append(Pivot.TurnTo(2, 0.8, Ease.OutSine))
        .Append(Pivot.TurnTo(-2, 0.8, Ease.InOutSine))
        .Append(Pivot.TurnTo(3, 0.8, Ease.OutSine))
        .Append(Pivot.ScaleTo(new Vector2(0.99f, 1.01f), 1, Ease.InSine))
        .Join(Pivot.TurnTo(0, 0.5, Ease.OutSine)));
}
