using Amberlea.Expeditions;
using Amberlea.Garden;
using static Amberlea.Bees.ChoreLocalizationKey;

namespace Amberlea.Bees;

/// <summary>Tells which chores a task counts for: the plain one, and those narrowed to its rarity, kind or ID.</summary>
internal static class ChoreMatcher
{
    public static IReadOnlyList<ID> GetChoreIDsForEntityTask(ProgressableEntityController entity) => entity switch
    {
        FlowerController flower => ForPlant(flower, FlowerStageHelper.GetFlowerStage(flower.Model.CurrentStageIndex) switch
        {
            FlowerStage.Nurturing => IDNurtureFlower,
            FlowerStage.Harvesting => IDRefreshFlower,
        }),
        ShrubController shrub => ForPlant(shrub, shrub.Model.CurrentStageIndex == 0 ? IDNurtureShrub : IDHarvestShrub),
        CropController crop => ForPlant(crop, crop.Model.CurrentStageIndex == 0 ? IDNurtureCrop : IDHavestCrop),
        TreeController tree => ForPlant(tree, tree.Model.CurrentStageIndex < 2 ? IDNurtureTree : IDHarvestTree),
        MineController mine => [IDClearMine, ForMine(mine.MineType)],
        WeedController => [IDClearWeed],
        _ => [],
    };

    public static IReadOnlyList<ID> GetChoreIDsForExpedition(Expedition expedition) =>
        WithDetails(IDCompleteExpedition, expedition.ExpeditionType.ToString(), expedition.ExpeditionID);

    private static ID[] ForPlant(PlantController plant, ID choreID) =>
        WithDetails(choreID, plant.Model.Rarity.ToString().ToUpperInvariant(), plant.ItemID);

    private static ID ForMine(MineType mineType) => mineType switch
    {
        MineType.Rock => IDClearRock,
        MineType.Overgrowth => IDClearOvergrowth,
        MineType.Log => IDClearLog,
        MineType.UNKNOWN => throw new NotImplementedException($"Can generate Mine Chore IDs for MineType: {mineType}"),
    };

    private static ID[] WithDetails(ID choreID, string kind, string id) =>
        [choreID, BeeData.GenerateIDForChore(choreID, kind), BeeData.GenerateIDForChore(choreID, id)];
}
