using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Overworld;

namespace Amberlea.Tutorials;

/// <summary>What the hints wait for. The player may do things in any order, so nearly every goal may be met when its hint begins.</summary>
public sealed class HintGoals(
    Inventory inventory,
    GardenGridEntityListController garden,
    BeeListController bees,
    ExpeditionManager expeditions,
    ExpeditionPanelSceneController expeditionPanel,
    OverworldManager overworld,
    ForestFriendManager friends,
    Lazy<TutorialManager> tutorials)
{
    private static readonly ID[] FIRST_EXPEDITIONS = [new("C001_E001"), new("DISCOVER_SITE_WALNUT")];
    private static readonly ID WALNUT_SITE_DISCOVERY_TOKEN = new("DISCOVERY_SITE_WALNUT");
    private static readonly ID EXPEDITION_TO_INTRODUCE_BEEPOWER = new("C006A_E001");

    public InitialiseStep HoldsAny(params string[] items) => step =>
    {
        step.CompleteIf(items.Any(Holds));
        step.ObserveItems(inventory, (_, changed, _, _) => step.CompleteIf(items.Any(item => changed == new ID(item))));
    };

    public InitialiseStep HoldsAll(params string[] items) => step => FollowItems(step, () => items.All(Holds));

    /// <summary>As many as the hint's target.</summary>
    public InitialiseStep Gather(string item) => step => step.CountHeld(inventory, new(item));

    /// <summary>One more, whatever she holds.</summary>
    public InitialiseStep Gain(ID item) => step =>
        step.ObserveItems(inventory, (_, changed, before, now) => step.CompleteIf(changed == item && now > before));

    /// <summary>The explorers are away, or back with what they have found. What they carry has left the bag.</summary>
    public InitialiseStep SendOut(string trip) =>
        step => step.CompleteIf(expeditions.AllExpeditions.GetValueOrDefault(trip) is { CanStart: false });

    /// <summary>As a seedling or in the ground.</summary>
    public InitialiseStep OwnPlant(string plant) => step => FollowItems(step, () => Holds(plant) || garden.GetIsPlantPlanted(new(plant)));

    public InitialiseStep PlantShrub(string shrub) => step =>
    {
        step.CompleteIf(garden.GetIsPlantPlanted(new(shrub)));
        step.Observe<Action<ShrubController>>(
            h => garden.OnShrubCreated += h, h => garden.OnShrubCreated -= h, planted => step.CompleteIf(planted.ItemID == new ID(shrub)));
    };

    public InitialiseStep Discover(string plant) => step =>
    {
        Check();
        step.Observe<Action<ID, string?>>(h => garden.OnEntityDiscovered += h, h => garden.OnEntityDiscovered -= h, (_, _) => Check());

        void Check() => step.CompleteIf(garden.IsEntityDiscovered(new(plant)));
    };

    public InitialiseStep MeetBee(string bee) => step =>
    {
        step.CompleteIf(bees.IsBeeUnlocked(bee));
        step.Observe<BeeListController.BeeCreatedHandler>(
            h => bees.OnBeeCreated += h, h => bees.OnBeeCreated -= h, created => step.CompleteIf(created == new ID(bee)));
    };

    public InitialiseStep Rebuild(params string[] buildings) => step =>
    {
        Check();
        step.Observe<Action>(h => overworld.OnBuildingUnlock += h, h => overworld.OnBuildingUnlock -= h, Check);

        void Check() => step.CompleteIf(buildings.All(building => overworld.IsBuildingRebuilt(new(building))));
    };

    public InitialiseStep VisitSite(string site) => step =>
    {
        // A trip that ended while the game was closed only waits to be collected.
        step.CompleteIf(expeditions.ExpeditionSites.GetValueOrDefault(site) is { Progression.CompletionCount: > 0 }
            || expeditions.CompleteExpeditions.Contains(new(site)));
        FollowExpeditions(step, completed => completed == new ID(site));
    };

    /// <summary>Any gift to anybody will do, and none is needed if she is close to this friend already.</summary>
    public InitialiseStep GiveGift(string friendID, int unlessPointsAbove = int.MaxValue) => step =>
    {
        step.CompleteIf(friends.ForestFriendCollection.GetValueOrDefault(new ID(friendID)) is { } friend
            && (friend.FriendshipLevel > 1 || friend.FriendshipPoints > unlessPointsAbove));
        step.Observe<ForestFriendManager.OnItemGiftedHandler>(
            h => friends.OnItemGifted += h, h => friends.OnItemGifted -= h, _ => step.Complete());
    };

    public void ExploreLanternLane(RunningStep step)
    {
        step.CompleteIf(FIRST_EXPEDITIONS.Any(expeditions.CompleteExpeditions.Contains) || inventory.HasAny(WALNUT_SITE_DISCOVERY_TOKEN));
        FollowExpeditions(step, completed => FIRST_EXPEDITIONS.Contains(completed) || inventory.HasAny(WALNUT_SITE_DISCOVERY_TOKEN));
    }

    /// <summary>No goal, but a companion to one: explains once why a single explorer can't open the heavy door.</summary>
    public void IntroduceBeePower(RunningStep step)
    {
        var isIntroduced = false;
        step.Observe<Action>(h => expeditionPanel.OnSceneLoaded += h, h => expeditionPanel.OnSceneLoaded -= h, () =>
        {
            if (isIntroduced || expeditionPanel.LastExpeditionLoaded is not { CanStart: true } trip
                || trip.ExpeditionID != EXPEDITION_TO_INTRODUCE_BEEPOWER)
                return;

            isIntroduced = true;
            tutorials.Value.DisplayBeePowerInfoDialog();
        });
    }

    private bool Holds(string item) => inventory.HasAny(new(item));

    private void FollowItems(RunningStep step, Func<bool> isGoalMet)
    {
        step.CompleteIf(isGoalMet());
        step.ObserveItems(inventory, (_, _, _, _) => step.CompleteIf(isGoalMet()));
    }

    private void FollowExpeditions(RunningStep step, Func<ID, bool> isGoal) => step.Observe<ExpeditionManager.ExpeditionChangedHandler>(
        h => expeditions.OnExpeditionCompleted += h,
        h => expeditions.OnExpeditionCompleted -= h,
        completed => step.CompleteIf(isGoal(completed)));
}
