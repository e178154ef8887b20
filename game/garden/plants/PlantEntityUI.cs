using Amberlea.HUD;

namespace Amberlea.Garden;

/// <summary>Chooses a plant's marker, and shows the time while it rests. The rule of a seedling also serves shrubs and trees.</summary>
public class PlantEntityUI : ProgressableEntityUI
{
    protected PlantController Plant => (PlantController)View.Entity;

    protected override void OnStart()
    {
        base.OnStart();
        var plant = Plant;
        Observe(h => plant.OnInteractionCooldownStarted += h, h => plant.OnInteractionCooldownStarted -= h, CreateCooldownTimerDisplay);
        Observe(h => plant.OnInteractionCooldownCompleted += h, h => plant.OnInteractionCooldownCompleted -= h, DestroyDisplay);
    }

    protected override void RefreshEntityActionMarker()
    {
        if ((Plant.Stage == FlowerStage.Nurturing ? NurturingMarker() : HarvestingMarker()) is { } marker)
            EntityActionMarker.SetupMarker(marker.Type, marker.Icon, marker.ItemID);
        else
            EntityActionMarker.HideMarker();
    }

    /// <returns>Nothing for no marker.</returns>
    protected virtual Marker? NurturingMarker()
    {
        if (!View.EntityIsOpen)
            return null;

        if (SelectedPowerItem is { } item)
        {
            var hurries = item == PowerItemsHUDSceneAssistant.HURRY_PLANTS_ITEM_ID && Plant.InteractionCooldownTimer is not null;
            return hurries ? new(ActionMarkerType.DoAction, ActionMarkerIcons.Hurry) : null;
        }

        return InteractionRewardMarker() ?? CooldownRewardMarker() ?? VisitMarker();
    }

    /// <inheritdoc cref="NurturingMarker"/>
    protected virtual Marker? HarvestingMarker() => NurturingMarker();

    protected Marker? InteractionRewardMarker() =>
        Plant.Model.IsAwaitingInteractionRewardCollection ? Marker.Collect(Plant.SequenceModel.InteractionRewardItemID) : null;

    /// <summary>Collecting it lets the plant grow.</summary>
    protected virtual Marker? CooldownRewardMarker() =>
        Plant.Model.IsAwaitingInteractionCooldownRewardCollection ? new(ActionMarkerType.Collect, ActionMarkerIcons.Nurture) : null;

    protected Marker? VisitMarker(ActionMarkerIcons icon = ActionMarkerIcons.Clear) =>
        CanSendBee ? new(ActionMarkerType.DoAction, icon, Plant.SequenceModel.FirstCostItemID) : null;

    protected readonly record struct Marker(ActionMarkerType Type, ActionMarkerIcons Icon, ID? ItemID = null)
    {
        public static Marker Collect(ID? itemID) => new(ActionMarkerType.Collect, ActionMarkerIcons.Collect, itemID);
    }
}
