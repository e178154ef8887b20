namespace Amberlea.Items;

/// <summary>The currencies, which are items like all others.</summary>
public static class CurrencyType
{
    /// <summary>Amber, the premium currency.</summary>
    public static readonly ID HC = new("ITEM_HC");

    public static readonly ID NECTAR = new("ITEM_NECTAR");

    /// <summary>Star dust: experience, spent on the next level.</summary>
    public static readonly ID XP = new("ITEM_XP");

    public static readonly ID PETAL = new("ITEM_PETAL");

    public static readonly IReadOnlyList<ID> ALL = [HC, NECTAR, XP, PETAL];
}
