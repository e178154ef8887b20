using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Cutscenes;
using Amberlea.Friends;
using Amberlea.Overworld;

namespace Amberlea.Tests.Dialogs;

/// <summary>The player closes the game while dialogs wait for her.</summary>
public sealed class ClosedGameTests
{
    [Fact]
    public void Every_scene_that_hangs_on_a_dialog_is_in_the_book_after_a_restart()
    {
        using var game = HeadlessGame.AtLevel(1);
        var data = game.Get<DataStore>();
        var levels = data.Get<LevelUpRewardData>().Items;
        var bees = data.Get<BeeData>().Items;
        var friends = data.Get<ForestFriendData>().Items;
        var houses = data.Get<OverworldBuildingData>().Items;
        List<CutsceneData?> scenes =
        [
            .. levels.Select(level => level.CutsceneData),
            .. bees.SelectMany(bee => bee.Levels).Select(rank => rank.IntroCutsceneData),
            .. friends.SelectMany(friend => friend.Levels).Select(level => level.IntroCutscene),
            .. houses.SelectMany(house => new[] { house.DiscoverCutscene, house.RebuildCutscene }),
        ];
        var expected = scenes.OfType<CutsceneData>().Select(scene => scene.CutsceneID).ToHashSet();
        Assert.True(expected.Count >= 26);

        foreach (var friend in friends)
        {
            game.Get<ForestFriend.Factory>().Create(friend.ID).FriendshipPoints = 99999;
            foreach (var _ in friend.Levels)
                game.Get<ForestFriendManager>().CheckForLevelUp(friend.ID);
        }

        foreach (var bee in bees)
            game.Give(bee.ID.Value);
        foreach (var house in houses.Where(house => house.DiscoverCutscene is not null))
            game.Give(house.RequiredDiscoverTokenID!.Value);
        foreach (var house in houses.Where(house => house.RebuildCutscene is not null))
        {
            game.Get<Inventory>().AddItems(house.RebuildCost!);
            game.Get<OverworldManager>().RebuildBuildingViaRebuildUI(house.ID);
        }

        game.Give("ITEM_XP", levels.SkipLast(1).Sum(level => level.XPToLevelUp)).Await("ModalDialog").Restart();
        Assert.Empty(expected.Where(scene => !game.Get<CollectionUIInformation>().HasCutsceneBeenUnlocked(scene)));
    }
}
