using Amberlea.Items;
using Amberlea.Items.ItemTypes;
using Amberlea.Levels;
using Engine;

namespace Amberlea.Tests.Levels;

public sealed class LevelUpTests
{
    [Fact]
    public void A_new_level_is_celebrated_with_its_rewards()
    {
        using var game = HeadlessGame.New();
        var levels = game.Get<MilestoneManager>();
        game.Get<Inventory>().AddAmount(new ID("ITEM_XP"), levels.GetXPTargetForLevel(0) + levels.GetXPTargetForLevel(1));
        Assert.Equal(2, levels.PlayerLevel);
        game.Until(() => game.Screens.Contains("LevelUpModalDialog", StringComparison.Ordinal), "the celebration").Play(4.2);
        Assert.DoesNotContain("LevelUpDialogShown", game.Analytics.Logged);
        game.Play(0.5);
        Assert.Contains("LevelUpDialogShown", game.Analytics.Logged);
        Assert.Equal("2", game.TextOf("Dialog/Star/Level"));
        var shelf = game.Find("Shelf/Items");
        Assert.Equal((3, 3), (shelf.Children.Count, shelf.Get<GridLayout>()!.Columns));
        game.Tap("Buttons/Accept").Play();
        Assert.Equal("LevelUpDialogClosed", game.Analytics.Logged[^1]);
    }
}
