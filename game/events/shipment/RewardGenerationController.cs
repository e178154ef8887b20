using Amberlea.Garden;
using Quillon.Extensions;

namespace Amberlea.Events;

/// <summary>Draws rewards for rows that have none of their own.</summary>
public sealed class RewardGenerationController(DataStore dataStore, ObstacleTools tools)
{
    /// <returns>Null if the tier has no rewards.</returns>
    public RewardPoolData? GetRandomRewardForTier(RewardTier tier) =>
        dataStore.Get<RewardPoolData>().Items.Where(reward => reward.Tier == tier && tools.IsOfUse(reward.ItemAmount.ItemID)).RandomItem();
}
