using System.Numerics;
using Amberlea.Bees;
using Amberlea.Garden;
using Amberlea.Overworld;
using Quillon.Keystrand.Localisation;
using static Amberlea.HUD.PowerItemsHUDSceneAssistant;

namespace Amberlea.HUD;

/// <summary>What a power item would do to a target, now.</summary>
/// <param name="SetFeedback">Switches the target's glow, and tells where in the world the item snaps to.</param>
/// <param name="Apply">Spends the item.</param>
public sealed record PowerItemUse(
    Component Target, Func<bool, Vector2> SetFeedback, Action Apply, PowerItemProgress Progress, float SnapSeconds = 0.2f);

/// <summary>What the bar over a target shows.</summary>
/// <param name="Read">The present fill and text.</param>
public sealed record PowerItemProgress(string Icon, Color Colour, Func<(float Amount, string Text)> Read);

/// <summary>Which power item helps what. The highlight and the drop ask the same question, so what glows accepts the item.</summary>
public sealed class PowerItemRules(
    HitShapes hitShapes,
    Inventory inventory,
    NectarCollectionController collector,
    BeeListController bees,
    BeeChoreListController chores,
    DataStore dataStore,
    SpriteAddressProvider spriteAddressProvider,
    TimeHelper timeHelper,
    ILocalisationProvider texts,
    EntityStatusPanelColours colours)
{
    /// <summary>Tries the item on the thing at a point, or on the first one straight below it.</summary>
    public PowerItemUse? FindUse(ID itemID, Vector2 worldPosition)
    {
        var target = FindCoveredBowl(itemID, worldPosition) ?? hitShapes.FindBelow(worldPosition);
        if (!inventory.HasAny(itemID) || target?.Object is not { } hit)
            return null;

        if (hit.FindAbove<NectarCollectorView>() is { } bowl)
            return OnNectarCollector(itemID, bowl);
        if (hit.FindAbove<ExpeditionViewMarker>() is { } marker)
            return OnExpedition(itemID, marker);

        return hit.FindAbove<ProgressableEntityView>() switch
        {
            { Entity: var entity } when entity.Model.IsAwaitingRewardCollection || entity.HasLeft => null,
            PlantView { Entity.InteractionCooldownTimer: { } rest } plant => OnRestingPlant(itemID, plant, rest),
            FlowerView flower => OnFlower(itemID, flower),
            MineView mine => OnMine(itemID, mine),
            _ => null,
        };
    }

    private static float ProgressOf(Timer timer) => timer.SecondsElapsed <= 0 ? 1 : (float)(timer.SecondsElapsed / timer.Duration);

    private static (float Amount, string Text) CountOf(IProgressableEntitySequenceModel stages) => stages.IsFinished
        ? (1, "")
        : (stages.InteractionCount / (float)stages.CurrentElement.InteractionTarget,
            $"{stages.InteractionCount}/{stages.CurrentElement.InteractionTarget}");

    /// <summary>A tree may hide the whole bowl. Nothing else takes speedy nectar, so that it can only be meant for the bowl.</summary>
    private HitShape? FindCoveredBowl(ID itemID, Vector2 worldPosition) => itemID != FAST_NECTAR_ITEM_ID
        ? null
        : hitShapes.AllAt(worldPosition).FirstOrDefault(shape => shape.Object.FindAbove<NectarCollectorView>() is not null);

    private PowerItemUse? OnNectarCollector(ID itemID, NectarCollectorView bowl) => itemID != FAST_NECTAR_ITEM_ID || collector.IsFull
        ? null
        : new(
            bowl,
            bowl.SetPowerItemDragFeedback,
            Spending(itemID, collector.ApplyFastNectar),
            new("ITEM_NECTAR", colours.Harvest, () => (bowl.PercentFull, $"+{collector.MaxNectarCollectionLimit}")));

    private PowerItemUse? OnExpedition(ID itemID, ExpeditionViewMarker marker) =>
        itemID != HURRY_EXPEDITIONS_ITEM_ID || marker.Expedition is not { Timer: { } trip } expedition
            ? null
            : new(
                marker,
                marker.SetPowerItemDragFeedback,
                Spending(itemID, () => trip.HurryTimeByAmount(MonetizationManager.QUICKEN_EXPEDITION_TIMESKIP)),
                new("CLOCK_ITEM", colours.Harvest, () => (expedition.IsInProgress ? ProgressOf(trip) : 1, "-30min")),
                SnapSeconds: 0.15f);

    private PowerItemUse? OnRestingPlant(ID itemID, PlantView plant, Timer rest) => itemID != HURRY_PLANTS_ITEM_ID
        ? null
        : new(
            plant,
            plant.SetPowerItemDragFeedback,
            Spending(itemID, () =>
            {
                plant.ForceCoolDownTimerTextToDisplay();
                rest.HurryTimeByAmount(MonetizationManager.QUICKEN_PLANT_TIMESKIP);
            }),
            ProgressOf(plant.Entity));

    private PowerItemUse? OnFlower(ID itemID, FlowerView view) =>
        itemID == WATER_ITEM_ID && view.Entity is FlowerController { Model.IsTired: true, ClippingReady: false } flower
            ? SendingBee(view, new("StatusIcon_Refresh", colours.Refresh, () => Countdown(flower.EmptyNectarCooldownTimer) ?? Ready()))
            : null;

    private PowerItemUse? OnMine(ID itemID, MineView view)
    {
        var icon = view.Entity.MineType switch
        {
            MineType.UNKNOWN or MineType.Rock => "StatusIcon_Rock",
            MineType.Overgrowth => "StatusIcon_Overgrowth",
            MineType.Log => "StatusIcon_Log",
        };
        var stages = view.Entity.SequenceModel;
        return itemID == stages.FirstCostItemID ? SendingBee(view, new(icon, colours.Harvest, () => CountOf(stages))) : null;
    }

    /// <summary>The visit takes the item as its cost.</summary>
    private PowerItemUse? SendingBee(ProgressableEntityView view, PowerItemProgress progress)
    {
        var entity = view.Entity;
        if (entity is not { CanInteract: true, InteractionTimer: null } || !view.IsOpen())
            return null;

        return chores.SuggestGardenBeeForTask(entity) is { } bee
            ? new(view, view.SetPowerItemDragFeedback, () => Send(bee), progress)
            : null;

        void Send(BeeController gardener)
        {
            entity.Interact();
            bees.AssignTask(gardener, entity.EntityID);
        }
    }

    private Action Spending(ID itemID, Action effect) => () =>
    {
        inventory.RemoveAmount(itemID, 1);
        effect();
    };

    private PowerItemProgress ProgressOf(PlantController plant)
    {
        var stage = plant is TreeController tree ? TreeStageHelper.GetTreeStage(tree.GetVisualTreeStageIndex()) : plant.Stage;
        var harvest = plant is TreeController
            ? dataStore.Get<TreeData>().Get(plant.ItemID).FruitReward
            : plant.SequenceModel.InteractionRewardItemID;
        if (stage != FlowerStage.Harvesting || harvest is null)
            return new("StatusIcon_Nurture", colours.Nurture, () => Rest() ?? CountOf(plant.SequenceModel));

        return new(spriteAddressProvider.GetItemAddress(harvest, useDiscoveredState: true), colours.Harvest, () => Rest() ?? Ready());

        (float, string)? Rest() => Countdown(plant.InteractionCooldownTimer);
    }

    private (float Amount, string Text)? Countdown(Timer? timer) =>
        timer is null ? null : (ProgressOf(timer), timeHelper.GetCountdownString(timer.TimeRemaining));

    private (float Amount, string Text) Ready() => (1, texts.GetString("READY"));
}
