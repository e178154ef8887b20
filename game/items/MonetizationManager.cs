namespace Amberlea.Items;

/// <summary>What it costs to finish a running timer at once.</summary>
public sealed class MonetizationManager
{
    /// <summary>Seconds; so short a rest is given away.</summary>
    public const int FREE_HURRY_THRESHOLD = 30;

    public const float POWER_FUNCTION_EXPONENT = 0.79f;
    public const float SECONDS_PER_HC_FOR_TRIVIAL_COOLDOWN = 1200;

    public static readonly ID ITEM_QUICKEN_EXPEDITION = new("ITEM_HURRY_EXPEDITIONS");
    public static readonly ItemAmount QUICKEN_EXPEDITION_COST = new(ITEM_QUICKEN_EXPEDITION, 1);
    public static readonly TimeSpan QUICKEN_EXPEDITION_TIMESKIP = TimeSpan.FromMinutes(30);
    public static readonly TimeSpan AD_QUICKEN_EXPEDITION_TIMESKIP = TimeSpan.FromMinutes(15);

    public static readonly ID ITEM_QUICKEN_PLANT = new("ITEM_HURRY_PLANTS");
    public static readonly ItemAmount QUICKEN_PLANT_COST = new(ITEM_QUICKEN_PLANT, 1);
    public static readonly TimeSpan QUICKEN_PLANT_TIMESKIP = TimeSpan.FromHours(4);

    /// <returns>The price in amber for an expedition: each further hour costs a little less.</returns>
    public static int GetHurryHCCostForNormalCooldown(double seconds) => seconds <= FREE_HURRY_THRESHOLD
        ? 0
        : (int)MathF.Round(MathF.Pow((float)seconds / 60, POWER_FUNCTION_EXPONENT), MidpointRounding.ToEven);

    /// <returns>The price in amber for a plant: one for each 20 minutes that have begun.</returns>
    public static int GetHurryHCCostForTrivialCooldown(double seconds) => seconds <= FREE_HURRY_THRESHOLD
        ? 0
        : (int)MathF.Ceiling((float)seconds / SECONDS_PER_HC_FOR_TRIVIAL_COOLDOWN);
}
