/*
 * Turns each committed merge into chore progress for the bee with the ID FIRST_CRAFTER_ID; while
 * that bee is missing, merges go uncounted.
 */
using Amberlea.Bees;

namespace Amberlea.Hive;

/// <summary>Counts every merge towards Professor Quill's chores.</summary>
public sealed class MergeTableChoreController(MergeGridController table, BeeListController beeListController)
    : IGameInitialisationCompleteListener
{
    public void OnGameInitialisationCompleted() => table.OnMergeCommitted += MergeCommitted;

    private void MergeCommitted(MergeResultData merge)
    {
        if (!beeListController.AllBees.TryGetValue(HiveManager.FIRST_CRAFTER_ID, out var bee))
            return;

        // Perfect merges count here and again as plain ones.
        if (merge.ItemsFromMerge.IsPerfect)
            Count(ChoreLocalizationKey.IDPerfectMergeItems);
        Count(ChoreLocalizationKey.IDMergeItems);

        // One call advances both the general chore and the merged item's own.
        void Count(ID chore) => bee.AddBeeProgressToChores([chore, BeeData.GenerateIDForChore(chore, merge.MergeItemID)], amount: 1);
    }
}
