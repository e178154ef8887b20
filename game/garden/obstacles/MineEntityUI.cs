namespace Amberlea.Garden;

/// <summary>An obstacle's marker: its reward when that waits, and a call to work while the player has its tool in hand.</summary>
public sealed class MineEntityUI : ProgressableEntityUI
{
    [Inject] private readonly Inventory _inventory = null!;

    protected override float MarkerHeight => (View.PictureHeight * 0.9f) + 0.25f;

    protected override void OnStart()
    {
        base.OnStart();
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, itemID, _, _) =>
        {
            if (itemID == View.Entity.SequenceModel.FirstCostItemID)
                MarkDirty();
        });
    }

    protected override bool ShouldHideMarker() => base.ShouldHideMarker() || View.Entity.InteractionTimer is not null || !View.IsOpen();

    protected override void RefreshEntityActionMarker()
    {
        var stages = View.Entity.SequenceModel;
        var reward = View.Entity.Model.IsAwaitingInteractionRewardCollection ? stages.InteractionRewardItemID : null;
        if (reward is not null && SelectedPowerItem is null)
            EntityActionMarker.SetupMarker(ActionMarkerType.Collect, ActionMarkerIcons.Collect, reward);
        else if (reward is null && CanSendBee && stages.FirstCostItemID is { } tool && tool == SelectedPowerItem)
            EntityActionMarker.SetupMarker(ActionMarkerType.DoAction, ActionMarkerIcons.Clear, tool);
        else
            EntityActionMarker.HideMarker();
    }
}
