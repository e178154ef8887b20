using Amberlea.App;
using Amberlea.Save;

namespace Amberlea.Tests.Save;

public sealed class SaveMessageTests
{
    [Fact]
    public void The_player_is_told_what_has_changed_in_her_save_one_thing_after_the_other()
    {
        using var game = HeadlessGame.New();
        var director = new MellixSavePatcherDirector(
            new(() => [new Change(2, "The first change."), new Change(3, null), new Change(4, "The second change.")]));
        director.ApplyPatches(game.Get<MellixGameData>(), 1, 4, _ => { });
        new MellixSavePatcherMessageController(
            director, game.Get<ModalDialogController>(), game.Get<GenericModalDialogSceneController>()).OnGameInitialisationCompleted();

        foreach (var message in new[] { "The first change.", "The second change." })
        {
            game.Until(
                () => game.Screens.Contains("GenericModalDialog", StringComparison.Ordinal) && game.TextOf("Body") == message,
                message).Play();
            Assert.Equal("Your garden has been tidied up", game.TextOf("Title"));
            game.Tap("Accept");
        }

        game.Play(2);
        Assert.DoesNotContain("GenericModalDialog", game.Screens, StringComparison.Ordinal);
    }

    private sealed class Change(int version, string? message) : ISavePatcher<MellixGameData>
    {
        public int Version => version;

        public string? MessageKey => message;

        public void ApplyPatch(MellixGameData gameData)
        {
        }
    }
}
