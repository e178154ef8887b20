/*
 * Plays whole sessions of the game against a test server to pin down when a save is sent and whose
 * progress goes on afterwards. The server and the device folders belong to one TestPlatform and
 * outlast a LoginGame, so disposing a session and starting another under the same device name
 * stands for a restart. Play, PlayAtHome and PlayElsewhere build up the saves, and the tests then
 * look at Honey, the open screens or the server's log. Faults set on the server stay set across
 * sessions until a test lifts them, so the order of setting, playing and lifting matters.
 */
using Amberlea.Tests.Platform;
using Gatewise.Managers;
using Gatewise.ServerData;
using Hubline;
using Hubline.ServerCommands;
using Newtonsoft.Json.Linq;
using Quillon.Gatewise.Core;
using Quillon.Gatewise.UI;
using Quillon.Keystrand.Core.Events;

namespace Amberlea.Tests.Login;

public sealed class SavingTests : IDisposable
{
    /// <summary>
    /// Passed to the platform as its clock and moved only by hand, with Pass. Field initialisers
    /// run before the constructor's body, so it exists when the platform is made.
    /// </summary>
    private readonly TestCalendar _serverTime = new();
    private readonly TestPlatform _platform;

    /// <summary>
    /// xUnit makes a new instance for each test case, so no server, folder or clock is shared
    /// between cases.
    /// </summary>
    public SavingTests() => _platform = new(clock: _serverTime);

    /// <summary>
    /// Counts the save requests in the server's log without regard to how they were answered.
    /// Clearing the log sets it back to zero.
    /// </summary>
    private int Saves => _platform.Server.Log.Requests.Count(r => r.Method == "POST" && r.Path.EndsWith("/user", StringComparison.Ordinal));

    public void Dispose() => _platform.Dispose();

    /// <summary>
    /// Walks through the triggers of a save in one session. Each AssertSaves uses up game time that
    /// counts towards the next interval, so the steps can't be reordered or retimed on their own.
    /// </summary>
    [Fact]
    public void The_game_is_saved_at_its_interval_on_request_and_when_the_player_leaves_but_never_while_blocked()
    {
        using var game = new LoginGame(_platform.Start());
        var saving = game.Client.Get<IPersistenceManager>();
        var runtime = game.Client.Frames.Runtime;
        saving.StartSaveLoop();
        game.Start();
        // Losing focus and waiting 30 seconds would both cause a save later on. Here no game has
        // been chosen yet, so neither may send one.
        runtime.ChangeFocus(false);
        game.Settle(30);
        Assert.Equal(0, Saves);

        game.Tap("LoginSelectAccountTypeView", "Choices/NewGame").Tap("LoginGDPRView", "Choices/Accept");
        _platform.Server.Log.Clear();
        // With the 0.1 seconds that AssertSaves adds, nothing is sent in the first 18.1 seconds
        // and one save in the next 3.1. That puts the interval near 20 seconds, and the following
        // step expects one more save in the next 20.
        AssertSaves(0, () => game.Settle(18));
        AssertSaves(1, () => game.Settle(3));
        AssertSaves(1, () => game.Settle(20));
        AssertSaves(1, () => runtime.ChangeFocus(false));
        AssertSaves(1, runtime.Device.WarnOfLowMemory);

        // A block belongs to the object that set it. Unblocking with another object leaves it in
        // force, so neither a queued save nor 25 seconds of waiting, longer than the interval, may
        // send anything.
        saving.BlockSaving(this);
        saving.UnblockSaving(game);
        AssertSaves(0, () => saving.QueueSave());
        AssertSaves(0, () => game.Settle(25));
        saving.UnblockSaving(this);
        AssertSaves(1, () => game.Settle(20));
        saving.StopSaveLoop();
        AssertSaves(0, () => game.Settle(25));
        Assert.Empty(game.Faults);

        void AssertSaves(int count, Action act)
        {
            // Compares counts before and after, so earlier saves don't matter. The extra 0.1
            // seconds lets a request that the action has only started reach the server.
            var before = Saves;
            act();
            game.Settle(0.1);
            Assert.Equal(count, Saves - before);
        }
    }

    /// <summary>
    /// Follows one number through four sessions: 3 is saved online, 7 is played offline, the third
    /// start shows 7 from the device, and the fourth must get 7 from the server.
    /// </summary>
    [Fact]
    public void What_is_played_without_the_network_is_there_at_the_next_start_and_reaches_the_server_with_it()
    {
        using (var game = new LoginGame(_platform.Start()).PlayAnew())
            Play(game, honey: 3);

        using (var game = new LoginGame(_platform.Start()))
        {
            // Switched off before Start, so the login itself has to work from what the device
            // kept.
            game.Client.Device.HasNetwork = false;
            game.Start();
            Assert.Equal(("", 3), (game.Screens, game.Client.Save.Honey));
            Play(game, honey: 7);
        }

        // This session only starts, yet the last one can find 7 on the server only if the offline
        // save was sent here.
        using (var game = new LoginGame(_platform.Start()).Start())
            Assert.Equal(("", 7), (game.Screens, game.Client.Save.Honey));

        // Without its own copy the device can only know it from the server.
        foreach (var cache in Directory.GetFiles(_platform.FolderOf("device"), "*.save"))
            File.Delete(cache);
        using var last = new LoginGame(_platform.Start()).Start();
        Assert.Equal(7, last.Client.Save.Honey);
    }

    /// <summary>
    /// The device at home has 5 online and then 8 offline, while the same guest reaches 6 on
    /// another device. Choice 0 keeps the 8 of the device at hand, choice 1 takes the 6 from the
    /// server.
    /// </summary>
    [Theory]
    [InlineData(0, 8)]
    [InlineData(1, 6)]
    public void Who_has_played_here_offline_and_elsewhere_online_says_which_game_goes_on(int choice, int honey)
    {
        string? guest;
        using (var home = new LoginGame(_platform.Start("home")).PlayAnew())
        {
            Play(home, honey: 5);
            guest = home.Client.Accounts.GetLocalSaveAccountID();
            home.Client.Device.HasNetwork = false;
            Play(home, honey: 8);
        }

        // The guest's ID is stored by a client of its own, disposed before the game starts on that
        // folder, so that the start finds the account and logs in to it.
        using (var away = _platform.Start("away"))
            away.Accounts.SetLocalSaveAccountID(guest, (int)Hubline.Constants.AccountTypes.GUEST);
        using (var away = new LoginGame(_platform.Start("away")).Start())
        {
            Play(away, honey: 5);
            Play(away, honey: 6);
        }

        using (var home = new LoginGame(_platform.Start("home")).Start())
        {
            // The two saves have parted, so the start must stop and ask instead of picking one.
            Assert.Equal(nameof(LoginChooseGameView), home.Screens);
            var button = home.Client.Frames.Runtime.Scenes.Find<LoginChooseGameView>()!.Object.Scene
                .FindAll<LoginGuestAccountPanel>().ElementAt(choice).RecoverButton;
            // A double press must count as one choice: the game goes on with the chosen honey and
            // no fault is recorded.
            button.Press();
            button.Press();
            Assert.Equal(("", honey), (home.Settle().Screens, home.Client.Save.Honey));
            Assert.Empty(home.Faults);
        }

        // The choice has to hold on both devices without a second question. With choice 0, for
        // example, the other device last saved 6 and must now go on with 8.
        foreach (var device in new[] { "away", "home" })
        {
            using var next = new LoginGame(_platform.Start(device)).Start();
            Assert.Equal(("", honey), (next.Screens, next.Client.Save.Honey));
        }
    }

    /// <param name="status">How the server answers once it has let her log in; null if it's gone.</param>
    [Theory]
    [InlineData(null)]
    [InlineData(500)]
    public void A_server_that_fails_before_it_has_told_of_another_device_s_save_keeps_it(int? status)
    {
        // Leaves home with its own 5 while the server holds the other device's 50, which home has
        // not heard of.
        var guest = PlayAtHome();
        PlayElsewhere(guest);
        (_platform.Server.Faults.CallsLeft, _platform.Server.Faults.Status) = (3, status);
        using (var home = new LoginGame(_platform.Start("home")).Start())
        {
            // Home could not learn of the 50 before the server failed, so it goes on offline with
            // its 5 and without asking.
            Assert.Equal(("", 5, false), (home.Screens, home.Client.Save.Honey, home.Client.Client.IsOnline()));

            // Each save that fails has a higher number than the one before.
            Play(home, honey: 6);
            // A minute of failing saves, then a minute with the server well again, in which the
            // client can return and send what it has. That must not overwrite the 50.
            home.Settle(60);
            (_platform.Server.Faults.CallsLeft, _platform.Server.Faults.Status) = (null, null);
            home.Settle(60);
        }

        // Being asked here shows that both saves are still there. Had home's 6 replaced the 50,
        // there would be nothing to choose.
        using var next = new LoginGame(_platform.Start("home")).Start();
        Assert.Equal(nameof(LoginChooseGameView), next.Screens);
    }

    /// <summary>
    /// Home makes six saves that fail, 6 to 11, before the other device makes its own. The number
    /// of saves made on a device therefore must not decide which one is newer.
    /// </summary>
    [Fact]
    public void Saves_that_never_reached_the_server_don_t_replace_those_that_another_device_has_made_since()
    {
        var guest = PlayAtHome();
        using (var home = new LoginGame(_platform.Start("home")).Start())
        {
            _platform.Server.Faults.Status = 500;
            for (var honey = 6; honey < 12; honey++)
                Play(home, honey);
        }

        // Has to come before PlayElsewhere, which needs a working server to log in and save.
        _platform.Server.Faults.Status = null;
        PlayElsewhere(guest);
        using var next = new LoginGame(_platform.Start("home")).Start();
        Assert.Equal(nameof(LoginChooseGameView), next.Screens);
    }

    /// <summary>
    /// The backup holds honey 50. Home then saves 51 and 52, and the server is put back to 50. If
    /// nobody else has played since, home goes on with 52 unasked; if another device has saved, the
    /// player must choose.
    /// </summary>
    [Theory]
    [InlineData(true, nameof(LoginChooseGameView))]
    [InlineData(false, "")]
    public void After_a_return_to_a_backup_no_device_s_progress_is_lost_unasked(bool isPlayedElsewhere, string screens)
    {
        var backup = Path.Combine(_platform.FolderOf("backups"), "platform.db");
        var guest = PlayAtHome();
        PlayElsewhere(guest);
        // SQLite's VACUUM INTO writes a copy of the database to a new file but doesn't create the
        // folder for it.
        Directory.CreateDirectory(Path.GetDirectoryName(backup)!);
        _platform.RestartServer(data => TestPlatform.Execute(data, $"VACUUM INTO '{backup}'"));
        // Moves the server's clock on, so that saves made from here are a minute apart from those
        // in the backup.
        _serverTime.Pass(TimeSpan.FromMinutes(1));
        using (var home = new LoginGame(_platform.Start("home")).Start())
        {
            Play(home, honey: 51);
            Play(home, honey: 52);
        }

        _platform.RestartServer(data => File.Copy(backup, data, overwrite: true));
        _serverTime.Pass(TimeSpan.FromMinutes(1));
        if (isPlayedElsewhere)
            PlayElsewhere(guest);
        using var next = new LoginGame(_platform.Start("home")).Start();
        // While the choice is open no save has been loaded, so Honey is still 0.
        Assert.Equal((screens, isPlayedElsewhere ? 0 : 52), (next.Screens, next.Client.Save.Honey));
    }

    /// <summary>
    /// Home and the copy begin with the same files. Home then plays 6 offline and the copy 50
    /// online. If the copy passed for the same device, the two saves could be taken for one line of
    /// progress and one of them lost without a question.
    /// </summary>
    [Fact]
    public void A_copied_folder_is_a_device_of_its_own()
    {
        PlayAtHome();
        Directory.CreateDirectory(_platform.FolderOf("copy"));
        foreach (var file in Directory.GetFiles(_platform.FolderOf("home")))
            File.Copy(file, Path.Combine(_platform.FolderOf("copy"), Path.GetFileName(file)));
        using (var home = new LoginGame(_platform.Start("home")))
        {
            home.Client.Device.HasNetwork = false;
            Play(home.Start(), honey: 6);
        }

        using (var copy = new LoginGame(_platform.Start("copy")).Start())
            Play(copy, honey: 50);
        using var next = new LoginGame(_platform.Start("home")).Start();
        Assert.Equal(nameof(LoginChooseGameView), next.Screens);
    }

    /// <summary>
    /// The save is queued with the old level and answered after the level has changed. If the
    /// answer's user game simply replaced the local one, level 5 would be gone.
    /// </summary>
    [Fact]
    public void A_level_reached_while_a_save_is_under_way_stays()
    {
        using var game = new LoginGame(_platform.Start()).PlayAnew();
        var saving = game.Client.Get<IPersistenceManager>();
        saving.StartSaveLoop();
        game.Settle();
        saving.QueueSave();
        // Must stand between QueueSave and Settle: only then does the change fall into the time of
        // the running save.
        game.Client.Accounts.GetLocalUserData().userGame!.@public = new() { Level = 5 };
        game.Settle();
        Assert.Equal(5u, game.Client.Accounts.GetLocalUserData().userGame!.Level);
    }

    /// <summary>
    /// The save with honey 1 meets a failing server and is still to be repeated when the one with
    /// honey 2 is made. Were the repeat to arrive last, the next start would show 1.
    /// </summary>
    [Fact]
    public void An_older_save_that_still_fails_never_comes_after_a_newer_one()
    {
        using (var game = new LoginGame(_platform.Start()).PlayAnew())
        {
            var saving = game.Client.Get<IPersistenceManager>();
            saving.StartSaveLoop();
            game.Settle();
            _platform.Server.Faults.Status = 500;
            game.Client.Save.Honey = 1;
            saving.QueueSave();
            // Short on purpose: long enough for the first attempt to meet the 500, but not for its
            // repeats to be over.
            game.Settle(0.05);
            _platform.Server.Faults.Status = null;
            game.Client.Save.Honey = 2;
            // Losing focus saves at once, without waiting for the interval.
            game.Client.Frames.Runtime.ChangeFocus(false);
            game.Settle();
        }

        using var next = new LoginGame(_platform.Start()).Start();
        Assert.Equal(2, next.Client.Save.Honey);
    }

    /// <summary>
    /// Three questions come in the first 280 seconds of failure and three more only in the 60 after
    /// them. Once saves have succeeded for 30 seconds, the next failure is asked about within 60
    /// seconds again, so success ends the long pause.
    /// </summary>
    [Fact]
    public void While_no_save_succeeds_the_player_is_asked_only_now_and_then()
    {
        using var game = new LoginGame(_platform.Start()).PlayAnew();
        var asked = 0;
        // Stands for a player who agrees each time: executing the command again is what sends the
        // next attempt.
        game.Client.Get<ServerCommandListener>().OnRequiresNoisyRetry += command =>
        {
            asked++;
            command.Execute();
        };
        game.Client.Get<IPersistenceManager>().StartSaveLoop();
        AssertAsked(3, status: 500, seconds: 280);
        AssertAsked(3, status: 500, seconds: 60);
        AssertAsked(0, status: null, seconds: 30);
        AssertAsked(3, status: 500, seconds: 60);

        void AssertAsked(int times, int? status, double seconds)
        {
            asked = 0;
            _platform.Server.Faults.Status = status;
            game.Settle(seconds);
            Assert.Equal(times, asked);
        }
    }

    /// <summary>
    /// The first save is refused and the backup restored, with one restart asked for. Later saves
    /// go through although the data still looks wiped, and the state before them is kept in
    /// BEFORE_WIPE.
    /// </summary>
    [Fact]
    public void A_save_that_looks_wiped_has_its_backup_restored_once_and_is_saved_beside_what_was_before()
    {
        using var game = new LoginGame(_platform.Start(constants: new()
        {
            APINAME = "amberlea",
            OAUTH_CLIENT_ID = "amberlea",
            OAUTH_CLIENT_SECRET = TestPlatform.SECRET,
            CREATE_BACKUP_SAVES = true,
        })).PlayAnew();
        var client = game.Client;
        // The restart is only to be counted here, since the test goes on with the same session.
        client.Get<LoginCore>().DisableResetHandling();
        var restarts = 0;
        client.Get<EventBus>().AddListener(GlobalEventType.RestartWithoutLogout, () => restarts++);
        var player = client.Accounts.GetLocalUserData();
        // The backup has to exist before the first save that looks wiped, or there would be
        // nothing to restore.
        client.Client.SaveUserBackup(player.user, player.userGame!, client.Save.ToJson());
        // Made from the same project as the client's own accounts, so the assertions below can
        // look at its effects through the client's save and caches.
        var accounts = client.Frames.Runtime.Project.Make<WipedAccounts>();
        accounts.LoadLocalSave();
        using var saving = client.Frames.Runtime.Project.Make<PersistenceManager<TestSave, TestProfile>>(accounts);
        _platform.Server.Log.Clear();
        Assert.False(IsSaved());
        // One restart, nothing sent, and the next load told to take the local save, which is where
        // the restored backup is.
        Assert.Equal((1, 0, true), (restarts, Saves, client.Constants.FORCE_LOAD_LOCAL));

        // Read after the restore and before the next save. The second of the two saves below must
        // not replace this copy with its own data.
        var before = client.Caches.Read(CacheFile.USER_DATA);
        client.Save.Honey++;
        Assert.True(IsSaved() && IsSaved());
        Assert.Equal((1, 2), (restarts, Saves));
        Assert.Equal(before, client.Caches.Read(CacheFile.BEFORE_WIPE));

        // Settle runs the frames the save needs, so the result is taken only after it.
        bool IsSaved()
        {
            saving.StartSaveLoop();
            var save = saving.SaveGameAsync();
            game.Settle();
            return save.GetAwaiter().GetResult();
        }
    }

    /// <summary>
    /// Covers what a report contains, then which messages reach the listener and which reach the
    /// server.
    /// </summary>
    [Fact]
    public void An_error_is_reported_with_the_hundred_lines_before_it()
    {
        using var game = new LoginGame(_platform.Start()).PlayAnew();
        var errors = game.Client.Get<ErrorLoggingManager>();
        // Nobody has subscribed yet, so this must send nothing. Assert.Single below would
        // otherwise find two reports.
        Report("Nobody listens");
        var raised = new List<string>();
        errors.OnErrorRaised += (condition, _) => raised.Add(condition);
        // Of 150 lines the last hundred are kept: 51 to 150, which is what Range(51, 100) yields.
        for (var i = 1; i <= 150; i++)
            Log.Info($"line {i}");
        errors.LogError("Broken", "", LogLevel.Error);
        game.Settle();
        var report = JObject.Parse(Assert.Single(_platform.Server.Log.To("log")).Body);
        Assert.Equal(string.Concat(Enumerable.Range(51, 100).Select(i => $"line {i}\n")), (string?)report["console"]);
        Assert.Contains("Honey", (string?)report["userdata"], StringComparison.Ordinal);

        Report("First");
        errors.PauseLogging(true);
        Report("Second");
        errors.PauseLogging(false);
        Log.Error("An OperationCanceledException");
        Log.Error("Third");
        game.Settle();
        // Exceptions reach the listener even while logging is paused, as "Second" shows. Plain
        // error lines don't, and the cancelled operation appears in neither list.
        Assert.Equal(["InvalidOperationException: First", "InvalidOperationException: Second"], raised);
        Assert.Equal(
            ["Broken", "InvalidOperationException: First @ ", "Third @ "],
            _platform.Server.Log.To("log").Select(r => (string?)JObject.Parse(r.Body)["msg"]));

        void Report(string message)
        {
            // The exception is never thrown and so has no stack trace, which is why the message
            // sent ends right after the "@ ".
            Log.Exception(new InvalidOperationException(message));
            game.Settle();
        }
    }

    /// <summary>The account of a player whose save always looks wiped.</summary>
    private sealed class WipedAccounts(TestSave gameData, AccountServices services)
        : AccountProvider<TestSave, TestProfile>(gameData, services)
    {
        /// <summary>
        /// Stays true after the restore as well, which is how the test can tell that the restore
        /// happens only once.
        /// </summary>
        public override bool GetIsSaveDataUnusualAndProbablyBroken() => true;
    }

    /// <returns>The guest's ID.</returns>
    private string? PlayAtHome()
    {
        // PlayAnew makes a new guest. Afterwards both the home folder and the server hold honey 5.
        using var home = new LoginGame(_platform.Start("home")).PlayAnew();
        Play(home, honey: 5);
        return home.Client.Accounts.GetLocalSaveAccountID();
    }

    /// <summary>
    /// Logs the given guest in on the other device and saves honey 50. The ID is stored in a
    /// session of its own first, because the login reads it at the start. The server must be
    /// answering.
    /// </summary>
    private void PlayElsewhere(string? guest)
    {
        using (var away = _platform.Start("away"))
            away.Accounts.SetLocalSaveAccountID(guest, (int)Hubline.Constants.AccountTypes.GUEST);
        using (var away = new LoginGame(_platform.Start("away")).Start())
            Play(away, honey: 50);
    }

    /// <summary>
    /// Saves the given honey in a game that has already started. The first Settle lets the loop get
    /// going with the old value, the second gives the save time to be sent. If the server fails or
    /// the network is off, the device's copy is what remains.
    /// </summary>
    private static void Play(LoginGame game, int honey)
    {
        var saving = game.Client.Get<IPersistenceManager>();
        saving.StartSaveLoop();
        game.Settle();
        game.Client.Save.Honey = honey;
        saving.QueueSave();
        game.Settle();
    }
}
