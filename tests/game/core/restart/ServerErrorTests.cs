using Amberlea.Services;
using Gatewise.Managers;
using Hubline.ServerCommands;
using Quillon.Gatewise.UI;

namespace Amberlea.Tests.Core;

public sealed class ServerErrorTests
{
    private const string PROMPT = nameof(LoginServerErrorView);

    [Fact]
    public void A_failing_server_is_asked_again_when_the_player_says_so_and_play_goes_on()
    {
        using var game = HeadlessGame.New();
        game.Get<SettingsPanelSceneController>().OpenMenuAsync().Forget();
        var settings = game.Play().Screens;
        game.Platform.Server.Faults.Status = 500;
        var commands = Enumerable.Range(0, 2).Select(_ => game.Get<IServerCommandFactory>().GetSession(_ => { }, _ => { })).ToArray();
        Array.ForEach(commands, c => c.Execute());
        game.Await(PROMPT).Play();

        game.Platform.Server.Faults.Status = null;
        game.PressBack().Play();
        Assert.All(commands, c => Assert.Equal((6, ServerCommandStatus.Success), (c.Attempts, c.Status)));
        Assert.Equal(settings, game.Screens);
    }

    [Fact]
    public void A_server_that_asks_for_a_restart_gets_it_after_the_player_has_seen_why_and_saving_goes_on()
    {
        using var game = HeadlessGame.New();
        var garden = game.Screens;
        game.Platform.Server.Faults.Answer = """{ "errors": [25] }""";
        game.Get<IServerCommandFactory>().GetSession(_ => { }, _ => { }).Execute();
        game.Await(PROMPT).Play();
        var saving = game.Get<IPersistenceManager>();
        Assert.True(saving.IsSavingBlocked);

        game.Platform.Server.Faults.Answer = null;
        game.Tap("Confirm").GoIn();
        Assert.Equal((garden, false), (game.Screens, saving.IsSavingBlocked));
    }
}
