/*
 * Checks the life of a server command: silent repeats, questions to the player, success, failure,
 * a request to restart, and interruption. The callbacks and the listener from ListenTo write to
 * one list, each entry with the number of attempts so far, so a whole course reads like "ask 6,
 * ask 7, fail 8". TakeOutcomes returns that text and empties the list, so each reading covers only
 * what happened since the last. The tests bend the server's answers through Faults and let time
 * pass through Frames.
 */
using System.Globalization;
using System.Net;
using Hubline;
using Hubline.ServerCommands;
using static Hubline.Constants.errors;

namespace Amberlea.Tests.Platform;

public sealed class CommandTests : IDisposable
{
    /// <summary>
    /// The coupon is long expired, since expires_on is 1. Only the coupon test uses it.
    /// </summary>
    private readonly TestPlatform _platform = new(
        """{"settings":{"maintenance":false},"coupons":[{"code":"OLD","gift":"ITEM_HC:1","expires_on":1}]}""");
    /// <summary>
    /// Filled in the order of events, which the expected strings rely on.
    /// </summary>
    private readonly List<string> _outcomes = [];

    public void Dispose() => _platform.Dispose();

    /// <summary>
    /// Five attempts run on their own before the player is asked. Each agreement then buys one more
    /// attempt: the 6th and 7th end in a question again, the 8th in failure.
    /// </summary>
    [Fact]
    public void A_failing_call_is_repeated_silently_then_on_the_players_word_and_then_fails_once()
    {
        using var game = _platform.Start();
        game.LogIn();
        _platform.Server.Faults.Status = 500;
        var command = new GetSession(Succeeded, Failed, game.Commands);
        var listener = ListenTo(command);

        command.Execute();
        game.Frames.Frame(60);
        Assert.Equal((5, "ask 5"), (command.Attempts, TakeOutcomes()));
        // While the player is being asked, the command still counts as pending for the listener.
        // It is let go only after the final failure.
        Assert.True(listener.HasAny<GetSession>());

        for (var asked = 0; asked < 3; asked++)
        {
            command.Execute();
            game.Frames.Frame(20);
        }

        Assert.Equal((8, "ask 6, ask 7, fail 8"), (command.Attempts, TakeOutcomes()));
        Assert.False(listener.HasAny<GetSession>());
    }

    /// <summary>
    /// Both retry limits are 0, yet the player is asked again after each attempt: the limits don't
    /// count when there is no network. No frame runs in between, so the question comes before
    /// Execute returns.
    /// </summary>
    [Fact]
    public void Without_the_server_the_player_is_asked_for_as_long_as_it_takes()
    {
        using var game = _platform.Start();
        game.Device.HasNetwork = false;
        var command = new GetAccounts(Succeeded, Failed, game.Commands) { NSilentRetries = 0, NNoisyRetries = 0 };
        ListenTo(command);
        for (var asked = 0; asked < 3; asked++)
            command.Execute();
        Assert.Equal("ask 1, ask 2, ask 3", TakeOutcomes());
    }

    /// <summary>
    /// Works in two steps. A request that outlasts its time limit is first shown to end as status
    /// 408, then the server gives that status at once, so the command meets a timeout without the
    /// wait. It must ask after one attempt instead of repeating silently.
    /// </summary>
    [Fact]
    public void A_server_that_never_answers_is_asked_once_before_the_player_is()
    {
        using var game = _platform.Start();
        using var http = _platform.Server.CreateClient();
        // Far longer than the 50 milliseconds the request is given below.
        _platform.Server.Faults.Delay = TimeSpan.FromMinutes(1);
        RequestHandler request = new(http, game.Frames.Runtime.Context, "http://localhost/") { TimeOut = TimeSpan.FromMilliseconds(50) };
        var reply = request.PerformGet();
        game.Frames.Await(reply);
        Assert.Equal(HttpStatusCode.RequestTimeout, reply.Result.StatusCode);

        (_platform.Server.Faults.Delay, _platform.Server.Faults.Status) = (TimeSpan.Zero, (int)reply.Result.StatusCode);
        var command = new GetSettings(Succeeded, Failed, game.Commands);
        ListenTo(command);
        command.Execute();
        game.Frames.Frame(30);
        Assert.Equal("ask 1", TakeOutcomes());
    }

    /// <summary>
    /// The answer arrives with a good status, so it is the content that makes the command ask for a
    /// restart, on the first attempt and without repeats.
    /// </summary>
    [Fact]
    public void Announced_maintenance_asks_for_a_restart_at_once()
    {
        using var game = _platform.Start();
        _platform.Server.Faults.Answer = """{"maintenance":true,"min_version_ios":null}""";
        var command = new GetSettings(Succeeded, Failed, game.Commands);
        ListenTo(command);
        command.Execute();
        game.Frames.Frame(30);
        Assert.Equal(("restart 1", true), (TakeOutcomes(), command.HasError(ERROR_GAME_IN_MAINTENANCE)));

        // Without a network the settings command succeeds, although the last answer announced
        // maintenance.
        game.Device.HasNetwork = false;
        new GetSettings(Succeeded, Failed, game.Commands).Execute();
        Assert.Equal("success 1", TakeOutcomes());
    }

    /// <summary>
    /// Each answer is well formed but carries a reason to stop: a reset, maintenance of the game or
    /// the user, another server version, or a listed error. All lead to one restart request, and
    /// only the error code tells them apart.
    /// </summary>
    [Theory]
    [InlineData("{\"userGame\":{\"id\":1,\"reset\":true}}", ERROR_RELOAD)]
    [InlineData("{\"userGame\":{\"id\":1,\"maintenance\":true}}", ERROR_USERGAME_MAINTENANCE)]
    [InlineData("{\"userGame\":{\"id\":1},\"user\":{\"maintenance\":true}}", ERROR_USER_MAINTENANCE)]
    [InlineData("{\"userGame\":{\"id\":1},\"serverVersion\":7}", ERROR_RELOAD)]
    [InlineData("{\"errors\":[29]}", ERROR_RELOAD)]
    public void A_save_after_which_the_game_can_t_go_on_asks_for_a_restart_and_says_why(string answer, Hubline.Constants.errors code)
    {
        using var game = _platform.Start();
        // Logs in and loads first, because the save below needs the user and the game from the
        // document. The prepared answer must come later, or the login would get it too.
        game.Play(honey: 1);
        _platform.Server.Faults.Answer = answer;
        var command = new SaveUser<TestSave, TestProfile>(
            game.Document.user, game.Document.userGame!, game.Save.ToJson(), 6, Succeeded, Failed, game.Client, game.Commands);
        ListenTo(command);
        command.Execute();
        game.Frames.Frame(10);
        Assert.Equal(("restart 1", true), (TakeOutcomes(), command.HasError(code)));
    }

    /// <summary>
    /// Each answer is given to all eight calls. Broken JSON shapes, and lists with null or
    /// misshapen entries, must come back as errors. Lists that are null as a whole count as empty.
    /// </summary>
    [Theory]
    [InlineData(" ", true)]
    [InlineData("null", true)]
    [InlineData("[]", true)]
    [InlineData("""{"errors":"x"}""", true)]
    [InlineData("""{"errors":[{}]}""", true)]
    [InlineData("""{"friends":[null],"users":[null]}""", true)]
    [InlineData("""{"errors":null,"users":null,"friends":null,"mailItems":null,"newsItems":null,"userGame":{"id":1},"time":1}""", false)]
    public void An_answer_of_the_wrong_shape_fails_its_call_and_a_null_list_is_empty(string answer, bool fails)
    {
        using var game = _platform.Start();
        var client = game.LogIn().Client;
        _platform.Server.Faults.Answer = answer;
        // The calls expect callbacks of different reply types. Passing end.Invoke fits them all,
        // since a method that takes the base type ReturnedData can stand in for each.
        Action<Action<ReturnedData>>[] calls =
        [
            end => client.GetUser(end.Invoke), end => client.EraseAccountData(end.Invoke), end => client.GetFriends(end.Invoke),
            end => client.RecoverUser("device", end.Invoke), end => client.CheckMailbox(end.Invoke), end => client.CheckNews(end.Invoke),
            end => client.PublicCounterCheck("bees", end.Invoke), end => client.GetSettings(end.Invoke),
        ];
        Assert.All(calls, call => Assert.Equal(fails, game.Ask(call).HasErrors()));
        // Only a good answer may be kept as the device's copy of the settings.
        Assert.Equal(!fails, game.Caches.IsFilePresent(CacheFile.SETTINGS));
    }

    [Fact]
    public void A_counter_falls_in_a_country_that_writes_minus_differently()
    {
        using var game = _platform.Start();
        game.LogIn();
        // An invariant culture whose minus is U+2212. Formatting -2 with the current culture would
        // put that sign into the body, which is no valid JSON number.
        CultureInfo.CurrentCulture = new("") { NumberFormat = { NegativeSign = "\u2212" } };
        game.Ask<PublicCounterData>(end => game.Client.PublicCounterIncrement("bees", -2, end.Invoke));
        Assert.Contains(": -2}", _platform.Server.Log.To("counter/increment")[^1].Body, StringComparison.Ordinal);
    }

    /// <summary>
    /// The server's refusal is a proper answer, so the command succeeds and carries the reason as
    /// an error. "old" finds the coupon "OLD", so case doesn't matter.
    /// </summary>
    [Fact]
    public void A_refused_coupon_is_a_success_that_tells_why()
    {
        using var game = _platform.Start();
        game.LogIn();
        var command = new CouponRedeem("old", Succeeded, Failed, game.Commands);
        ListenTo(command);
        command.Execute();
        game.Frames.Frame();
        Assert.Equal("success 1", TakeOutcomes());
        Assert.True(command.HasError(ERROR_COUPON_EXPIRED));
    }

    /// <summary>
    /// Interrupts either right after the start or one frame later, when the first attempt has
    /// failed. In both cases the count stays at 1, nothing is reported, and the awaited task still
    /// ends normally.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_interrupted_command_stays_silent_and_is_never_revived(bool whileItWaitsToRetry)
    {
        using var game = _platform.Start();
        game.LogIn();
        _platform.Server.Faults.Status = 500;
        var command = new GetSession(Succeeded, Failed, game.Commands);
        var listener = ListenTo(command);
        var task = command.ExecuteAsync();
        if (whileItWaitsToRetry)
            game.Frames.Frame();

        listener.InterruptAll();
        // Executing an interrupted command again must do nothing.
        command.Execute();
        game.Frames.Frame(30);
        Assert.Equal((1, "", true), (command.Attempts, TakeOutcomes(), task.IsCompletedSuccessfully));
    }

    /// <summary>
    /// Cancelling the token both cancels the task and interrupts the command, so no repeats go on
    /// behind the caller's back.
    /// </summary>
    [Fact]
    public void A_cancelled_wait_interrupts_its_command()
    {
        using var game = _platform.Start();
        game.LogIn();
        _platform.Server.Faults.Status = 500;
        using var source = new CancellationTokenSource();
        var command = new GetSession(Succeeded, Failed, game.Commands);
        var task = command.ExecuteAsync(source.Token);
        source.Cancel();
        game.Frames.Frame(3);
        Assert.True(task.IsCanceled);
        Assert.Equal(ServerCommandStatus.Interrupted, command.Status);
    }

    /// <summary>
    /// An empty outcome means that neither callback has run. No listener is attached here, so a
    /// question to the player would not show.
    /// </summary>
    [Theory]
    [InlineData(true, "success 1")]
    [InlineData(false, "")]
    public void Settings_from_the_device_do_only_where_offline_play_is_allowed(bool isAllowed, string outcome)
    {
        using var game = _platform.Start(allowOfflinePlay: isAllowed);
        // Fetched once online, so the device has a copy to fall back on.
        game.Ask<JsonData>(answer => game.Client.GetSettings(reply => answer(reply)));
        game.Device.HasNetwork = false;
        new GetSettings(Succeeded, Failed, game.Commands).Execute();
        Assert.Equal(outcome, TakeOutcomes());
    }

    /// <summary>
    /// Has to be called before the command is executed, so no question or restart is missed. The
    /// listener is returned for tests that query or interrupt it.
    /// </summary>
    private ServerCommandListener ListenTo(ServerCommand command)
    {
        var listener = new ServerCommandListener();
        listener.OnRequiresNoisyRetry += c => _outcomes.Add($"ask {c.Attempts}");
        listener.OnRequiresGameRestart += c => _outcomes.Add($"restart {c.Attempts}");
        listener.ListenTo(command);
        return listener;
    }

    private void Succeeded(ServerCommand command) => _outcomes.Add($"success {command.Attempts}");

    private void Failed(ServerCommand command) => _outcomes.Add($"fail {command.Attempts}");

    /// <summary>
    /// Empties the list as it reads, so a second call without new events gives an empty string.
    /// </summary>
    private string TakeOutcomes()
    {
        var outcomes = string.Join(", ", _outcomes);
        _outcomes.Clear();
        return outcomes;
    }
}
