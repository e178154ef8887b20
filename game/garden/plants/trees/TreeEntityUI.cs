namespace Amberlea.Garden;

/// <summary>A tree that wants the player also gets an arrow at the edge of the screen.</summary>
public sealed class TreeEntityUI : PlantEntityUI
{
    [Inject] private readonly OffScreenIndicatorPanel _offscreenIndicatorPanel = null!;

    protected override void RefreshEntityActionMarker()
    {
        base.RefreshEntityActionMarker();

        // To the marker and not the foot, or the arrow would lie on a crown that is in plain sight.
        if (SelectedPowerItem is null)
            _offscreenIndicatorPanel.SetIndicated(EntityActionMarker.Object, EntityActionMarker.IsShowing);
    }

    /// <summary>Most rests only leave star dust; the last one of a stage lets the tree grow.</summary>
    protected override Marker? CooldownRewardMarker() =>
        Plant is { Model.IsAwaitingInteractionCooldownRewardCollection: true, SequenceModel.IsLastVisitOfStage: false }
            ? Marker.Collect(Plant.SequenceModel.InteractionCooldownRewardItemID)
            : base.CooldownRewardMarker();
}
