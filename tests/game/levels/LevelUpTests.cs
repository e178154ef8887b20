/*
 * Plays the dialogs that follow from progress: the celebration of a new level, the request for a
 * review at level five and the compensation for lost progress. Each test drives a headless game
 * through simulated time and reads the screen, the analytics or the log. The spans given to Play
 * are part of what is checked, since dialogs slide in and events are logged at set moments.
 */
using Amberlea.Cutscenes;
using Amberlea.Levels;

namespace Amberlea.Tests.Levels;

public sealed class LevelUpTests
{
    [Fact]
    public void A_new_level_is_celebrated_with_its_rewards()
    {
        using var game = HeadlessGame.AtLevel(1).Resize(960, 1040);
        var levels = game.Get<MilestoneManager>();
        var dust = levels.GetXPTargetForLevel(1);
        // In a $$ raw string two closing braces in a row belong to an interpolation, so the JSON
        // needs the spaces between its own.
        game.Platform.Publish($$"""{"campaigns":[{"name":"dust","data":{"mail_type":1,"attachments":[{"item_name":"ITEM_XP","item_quantity":{{dust}} } ] } } ]}""");
        // The dust counts before the mail is closed, but the level dialog has to wait its turn
        // behind it.
        game.Until(() => levels.PlayerLevel == 2, "the second level").Play().Tap("Buttons/Accept");
        game.Await("LevelUpModalDialog").Play(4.1);
        var panel = game.Runtime.Scenes.Find<LevelUpModalDialogView>()!.Object.At("Stage/Dialog")!;
        var hidden = panel.Transform.Position.X;
        // After 4.1 seconds the panel still lies beyond the right edge. By 4.35 it is moving left,
        // and only by 4.55 is the dialog logged as shown.
        Assert.True(((UiRect)panel.Transform).WorldRect.X > game.Runtime.Screen.Size.X);
        game.Play(0.25);
        Assert.True(panel.Transform.Position.X < hidden);
        Assert.DoesNotContain("LevelUpDialogShown", game.Analytics.Logged);
        game.Play(0.2);
        Assert.Contains("LevelUpDialogShown", game.Analytics.Logged);
        Assert.Equal("2", game.TextOf("Dialog/Star/Level"));
        var shelf = game.Find("Shelf/Items");
        Assert.Equal((3, 3), (shelf.Children.Count, shelf.Get<GridLayout>()!.Columns));
        game.Tap("Buttons/Accept").Play();
        Assert.Equal("LevelUpDialogClosed", game.Analytics.Logged[^1]);
    }

    [Fact]
    public void At_level_five_the_player_is_asked_for_a_review_when_all_is_calm()
    {
        const string PAGE = "https://store.example/amberlea";
        using var game = HeadlessGame.AtLevel(1);
        game.Platform.Publish($$"""{"settings":{"store_url_android":"{{PAGE}}"} }""");
        // The restart lets the game start with the store address just published.
        game.Restart();
        // Cutscenes would come between the level dialogs that the loop expects one after another.
        game.Get<CutsceneSceneController>().CutscenesEnabled = false;
        // The targets of levels 1 to 4 are given in one go, which leads to level 5 and leaves four
        // dialogs queued.
        game.Give("ITEM_XP", Enumerable.Range(1, 4).Sum(game.Get<MilestoneManager>().GetXPTargetForLevel));
        for (var level = 2; level <= 5; level++)
        {
            game.Await("LevelUpModalDialog", WelcomeBee).Play(5);
            Assert.Equal($"{level}", game.TextOf("Dialog/Star/Level"));
            game.Tap("Buttons/Accept").Play(0.2);
        }

        game.AcceptDialogs().Play(4);
        // The request keeps a pause after the last dialog: it is absent after 4 seconds and there
        // after 6.
        Assert.DoesNotContain("GenericModalDialog", game.Screens);
        game.Play(2).Tap("Buttons/Accept");
        Assert.Contains(game.Lines, l => l.Text.Contains(PAGE, StringComparison.Ordinal));

        // Runs while the loop waits, because a new bee's dialog may stand before the next level's
        // and would block it.
        void WelcomeBee()
        {
            if (game.Screens.Contains("NewBeeModalDialog", StringComparison.Ordinal))
                game.AcceptDialog();
        }
    }

    [Fact]
    public void Who_lost_her_progress_through_our_fault_gets_amber_for_it()
    {
        using var game = HeadlessGame.New();
        var amber = game.Amount("ITEM_HC");
        game.Get<DataResetCompensation>().DoResetDataCompensation();
        // The amber is there at once, while the dialog that tells of it needs the game to play on.
        Assert.Equal(amber + 500, game.Amount("ITEM_HC"));
        Assert.EndsWith("Here are 500 amber drops.", game.Play().TextOf("Dialog/Body"));
    }
}
