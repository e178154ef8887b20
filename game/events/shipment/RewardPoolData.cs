namespace Amberlea.Events;

/// <summary>Something that an event may give as a reward of its tier.</summary>
public sealed record RewardPoolData(ID ID, ItemAmount ItemAmount, RewardTier Tier, float HCValue) : BaseData(ID);

public enum RewardTier
{
    Unspecified = 0,
    Tier1 = 1,
    Tier2 = 2,
    Tier3 = 3,
    Tier4 = 4,
    Tier5 = 5,
}
