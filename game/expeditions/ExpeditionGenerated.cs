using Amberlea.Bees;
using Amberlea.Garden;
using Amberlea.Overworld;
using Quillon.Extensions;

namespace Amberlea.Expeditions;

/// <summary>An errand that the game makes up for idle explorers. Its ID is that of its place, so a place has one at a time.</summary>
public sealed class ExpeditionGenerated(ExpeditionGeneratedModel model) : Expedition(model)
{
    public ExpeditionGeneratedModel Model { get; } = model;

    private void Setup()
    {
        SetFromData(
            Model.Title,
            Model.Description,
            Model.LocationID,
            Model.Duration,
            Model.RequiredBeePower,
            beePowerBonus: 0,
            Model.Cost.AsReadOnly(),
            Model.Reward.AsReadOnly(),
            bonusItems: null,
            ExpeditionType.GENERATED,
            locationIcon: null);
        Resume();
    }

    /// <summary>Makes errands up and registers them with the manager.</summary>
    public sealed class Factory(
        Lazy<ExpeditionManager> expeditionManager,
        Lazy<OverworldManager> overworldManager,
        BeeListController beeManager,
        GardenGridEntityListController garden,
        DataStore dataStore) : Factory<ExpeditionGeneratedModel, ExpeditionGenerated>
    {
        private const int POWER_STEP = 25;
        private const int NECTAR_COST = 5;

        private static readonly IReadOnlyList<int> DURATIONS = [1800, 2700, 3600];

        private static readonly IReadOnlyList<ItemAmount> USUAL_REWARDS =
            [new(CurrencyType.HC, 2), new(new("ITEM_030"), 1), new(new("ITEM_031"), 1), new(new("ITEM_032"), 1), new(new("ITEM_033"), 1)];

        /// <returns>Nothing when every place has its errand.</returns>
        public ExpeditionGenerated? Create()
        {
            var places = overworldManager.Value.UnlockedGeneratedExpeditionLocations;
            if (places.Except(expeditionManager.Value.GeneratedExpeditions.Keys).RandomItem() is not { } locationID)
                return null;

            overworldManager.Value.RemoveSeenLocation(locationID);
            return Create(new()
            {
                ExpeditionID = locationID,
                LocationID = locationID,
                Title = "Retrieve Item",
                Description = "The team noticed an interesting object during a scouting mission. We should go pick it up!",
                Duration = DURATIONS.RandomItem(),
                RequiredBeePower = GenerateRequiredPower(),
                Cost = [new(CurrencyType.NECTAR, NECTAR_COST)],
                Reward = [GenerateRewardPool().RandomItem()],
            });
        }

        public override ExpeditionGenerated Create(ExpeditionGeneratedModel argument1)
        {
            var expedition = base.Create(argument1);
            expedition.Setup();
            expeditionManager.Value.Register(expedition);
            return expedition;
        }

        /// <summary>About what one of the idle explorers has.</summary>
        private int GenerateRequiredPower()
        {
            var idle = beeManager.GetAvailableBeeCount(BeeJob.Explorer);
            if (idle == 0)
                throw new InvalidOperationException("No bees available! Cannot determine required bee power!");

            var average = (float)beeManager.GetCurrentAvailableExplorerBeePower() / idle;
            return (int)MathF.Round(average / POWER_STEP, MidpointRounding.ToEven) * POWER_STEP;
        }

        private IEnumerable<ItemAmount> GenerateRewardPool() => USUAL_REWARDS.Concat(
            dataStore.Get<FlowerData>().AllItemIDs.Where(garden.IsEntityDiscovered).Select(flower => new ItemAmount(flower, 1)));
    }
}
