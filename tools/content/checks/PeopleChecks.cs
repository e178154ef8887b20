/*
 * Checks friends, presents and the visitor against the content tables and adds a fault for each
 * broken rule. Run takes the friends one at a time, joins their levels and quips to them by
 * FriendID, and compares their tastes with the items that can be given. The visitor's tables come
 * last and don't depend on the friends. Row order matters: the first and last level of a friend
 * are found by position.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Checks;

/// <summary>There is no friend whom nobody can make happy, and nobody is at a loss for words.</summary>
internal static class PeopleChecks
{
    /// <summary>
    /// A friend needs one quip of each of these kinds at any level, while the kind Quips is tested
    /// level by level.
    /// </summary>
    private static readonly string[] ANSWERS = ["GiftResponses", "PerfectGiftResponses", "GiftForPlayerQuips"];

    public static void Run(ContentTables tables, Faults faults)
    {
        // Only items with positive FriendshipPoints count as presents, the same bound that
        // Playthrough.Befriend uses.
        var presents = tables["items"].Rows.Where(i => i.Number("FriendshipPoints") > 0).ToList();
        faults.AddIf(!presents.Any(p => p.Flag("SpecialForestFriendGift")), tables["items"], "No present fits everybody.");
        foreach (var friend in tables["friends"].Rows)
        {
            var id = friend["ID"];
            var levels = tables["friend_levels"].Rows.Where(l => l["FriendID"] == id).ToList();
            var lines = tables["friend_quips"].Rows.Where(q => q["FriendID"] == id).ToList();
            faults.AddIf(
                levels.Count == 0 || levels[0]["PostCutsceneStorylineRequest"].Length == 0,
                friend,
                $"The first level of {id} needs a wish, or no present is ever possible.");
            foreach (var level in levels)
            {
                // Both sides must agree: target points of 10, 20, 0 pass, while 10, 0, 0 faults
                // the middle level and 10, 20, 5 the last.
                faults.AddIf(
                    (level.Whole("TargetPoints") < 1) != (level == levels[^1]),
                    level,
                    "Each level needs the points that lead to the next one, and the last has none.");
                faults.AddIf(level["VisitRewards"].Length == 0, level, "A level needs something for visitors.");
                faults.AddIf(
                    !lines.Any(q => q["Kind"] == "Quips" && q["Level"] == level["Level"]),
                    level,
                    $"{id} has nothing to say at this level.");
            }

            foreach (var kind in ANSWERS)
                faults.AddIf(!lines.Any(q => q["Kind"] == kind), friend, $"{id} has no {kind}.");
            var loved = friend.List("PreferredItemTraits");
            foreach (var trait in loved)
                faults.AddIf(
                    !tables["items"].Rows.Any(i => i.List("ItemTraits").Contains(trait)),
                    friend,
                    $"{id} loves {trait}, which nothing has.");
            // An item that shares a trait with the friend must be a present, and must either suit
            // everybody or share a legal type.
            foreach (var item in tables["items"].Rows.Where(i => i.List("ItemTraits").Intersect(loved).Any()))
                faults.AddIf(
                    !presents.Contains(item)
                        || (!item.Flag("SpecialForestFriendGift") && !item.List("ItemTypes").Intersect(friend.List("LegalItemTypes")).Any()),
                    item,
                    $"{id} loves it and never takes it: its question mark in the book would stay.");
            // The reverse direction: each legal type needs a present that also has a trait the
            // friend loves.
            foreach (var kind in friend.List("LegalItemTypes"))
                faults.AddIf(
                    !presents.Any(p => p.List("ItemTypes").Contains(kind) && p.List("ItemTraits").Intersect(loved).Any()),
                    friend,
                    $"{id} loves nothing of the kind {kind}, and so never asks for it.");
        }

        var visitor = tables["visitor"].Rows[0];
        faults.AddIf(
            visitor.Whole("MaxRewardGracePeriodDays") < 1 || visitor["GiftPool"].Length == 0 || tables["visitor_quips"].Rows.Count == 0,
            visitor,
            "The guest needs presents, something to say and at least one day's pay.");
        // Sorting keeps equal days side by side, so 1, 3, 3 passes and 1, 5, 3 doesn't.
        var days = tables["visitor_cutscenes"].Rows.Select(c => c.Whole("DayToShowCutscene")).ToList();
        faults.AddIf(
            !days.SequenceEqual(days.Order()), tables["visitor_cutscenes"], "The guest's scenes must stand in the order of their days.");
    }
}
