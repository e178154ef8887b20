namespace Amberlea.Recipes;

/// <summary>How something is made. The player knows a recipe while holding it like an item.</summary>
/// <param name="IsOneOff">Making it uses the recipe up.</param>
/// <param name="IsAlwaysHighAttention">Its badge stays loud after the first use.</param>
/// <param name="CanPayToTopUp">Missing parts can be bought for amber.</param>
public sealed record RecipeData(
    ID ID,
    string Name,
    string Description,
    ID ResultID,
    ReadOnlyItemCollection RequiredItems,
    bool IsOneOff,
    bool IsAlwaysHighAttention,
    int DisplayOrder,
    bool CanPayToTopUp,
    string? SpecialIconAddressable = null) : BaseData(ID);
