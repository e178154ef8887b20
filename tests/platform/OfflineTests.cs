/*
 * Checks what the client does without a network or server: what it answers from the device, what
 * it keeps for later and how it finds its way back. Two switches are used: HasNetwork cuts off the
 * device, IsUnreachable takes away the server. Return is a matter of time, so the tests let frames
 * pass for about 16 seconds, or call CheckConnectionStatus, before they expect the client online.
 * The error codes in a reply tell whether it came from the server.
 */
using Hubline;
using Hubline.ServerCommands;
using static Hubline.Constants.errors;

namespace Amberlea.Tests.Platform;

public sealed class OfflineTests : IDisposable
{
    private readonly TestPlatform _platform = new();

    public void Dispose() => _platform.Dispose();

    /// <summary>
    /// The three purchases and two mail calls are kept while offline and sent after the return.
    /// Order holds within a kind: both spends come first, then the earning, then the mails,
    /// although the gift was added between the spends.
    /// </summary>
    [Fact]
    public void What_was_done_offline_reaches_the_server_in_order_once_the_client_is_back()
    {
        using var game = _platform.Start(allowOfflinePlay: false);
        game.LogIn();
        game.Device.HasNetwork = false;
        var succeeded = 0;
        ServerCommand[] commands =
        [
            new Hubline.ServerCommands.SpendHC("seed", 10, 1, 4, _ => succeeded++, null, game.Commands),
            new Hubline.ServerCommands.AddHC("gift", 5, 0, _ => succeeded++, null, game.Commands),
            new Hubline.ServerCommands.SpendHC("pot", 20, 2, 0, _ => succeeded++, null, game.Commands),
        ];
        Array.ForEach(commands, c => c.Execute());
        game.Client.MarkAsRead(12, _ => { });
        game.Client.MarkListAsRead([13, 14], _ => { });
        // All three commands report success while still offline, before anything has reached the
        // server.
        Assert.Equal(3, succeeded);

        game.Device.HasNetwork = true;
        _platform.Server.Log.Clear();
        // At 15 seconds the client still answers as offline, and 1.01 seconds later it is back, so
        // the return falls between the two.
        game.Frames.Frame(seconds: 15);
        Assert.Equal([(int)OFFLINE_NOPE], Session(game).errors);
        game.Frames.Frame(seconds: 1.01);
        Assert.False(Session(game).HasErrors());
        game.Frames.Frame(10);

        // Amounts spent are sent as negative costs: 10 becomes -10. The slice cuts the common
        // start off each path.
        Assert.Equal(
            [
                """hc/spend {"item":"seed","cost":-10,"quantity":1,"last_transaction":0}""",
                """hc/spend {"item":"pot","cost":-20,"quantity":2,"last_transaction":0}""",
                """hc/earn {"source":"gift","amount":5,"last_transaction":0}""",
                """mailbox/read { "mail_item_id": 12 }""",
                """mailbox/read { "mail_item_id": [13,14] }""",
            ],
            _platform.Server.Log.Requests.Where(r => r.Method == "POST").Select(r => $"{r.Path["/amberlea/api/".Length..]} {r.Body}"));
        // Once all is sent, the kept calls must be gone from the device. Only the login's file
        // remains.
        Assert.DoesNotContain(Enum.GetValues<CacheFile>(), f => f != CacheFile.LOGIN_DATA && game.Caches.IsFilePresent(f));
    }

    /// <summary>
    /// Twenty reports of 500,000 characters come to 10 million. Between one and five may arrive, so
    /// the client has to drop most of them while it waits.
    /// </summary>
    [Fact]
    public void Error_reports_that_wait_for_the_server_never_fill_the_device()
    {
        using var game = _platform.Start();
        game.LogIn();
        game.Device.HasNetwork = false;
        for (var i = 0; i < 20; i++)
            game.Client.LogError(new() { msg = $"{i}", userdata = new string('x', 500_000) });
        game.Device.HasNetwork = true;
        game.Frames.Frame(seconds: 17);
        Assert.False(Session(game).HasErrors());
        game.Frames.Frame(10);
        Assert.InRange(_platform.Server.Log.To("log").Count, 1, 5);
    }

    /// <summary>
    /// The device still has its network here, so only the failed probe can take the client offline.
    /// The follower must hear each change once.
    /// </summary>
    [Fact]
    public void A_probe_that_nobody_answers_takes_the_client_offline_and_tells_those_who_follow()
    {
        using var game = _platform.Start();
        game.LogIn();
        var follower = new Follower();
        game.Client.Subscribe(follower);
        _platform.Server.Faults.IsUnreachable = true;
        game.Client.CheckConnectionStatus();
        game.Frames.Frame();
        Assert.False(game.Client.IsOnline());

        _platform.Server.Faults.IsUnreachable = false;
        game.Frames.Frame(seconds: 16);
        game.Client.CheckConnectionStatus();
        game.Frames.Frame();
        Assert.True(game.Client.IsOnline());
        Assert.Equal("off, on", string.Join(", ", follower.Heard));
    }

    /// <summary>
    /// A minute passes without the client believing itself online, as the server stays away. The
    /// store is answered from the device until a probe succeeds.
    /// </summary>
    [Fact]
    public void A_server_that_has_gone_is_asked_for_nothing_until_a_probe_finds_it_again()
    {
        using var game = _platform.Start();
        game.Play(honey: 1);
        _platform.Server.Faults.IsUnreachable = true;
        game.Client.CheckConnectionStatus();
        game.Frames.Frame();
        game.Frames.Frame(seconds: 60);
        Assert.Equal([(int)OFFLINE_OK], game.Store().errors);

        _platform.Server.Faults.IsUnreachable = false;
        game.Client.CheckConnectionStatus();
        game.Frames.Frame();
        Assert.Empty(game.Store().errors);
    }

    /// <summary>
    /// Honey 8 is stored only on the device. The next start must go on from there and be online
    /// without the wait that a running client needs.
    /// </summary>
    [Fact]
    public void After_a_run_that_ended_offline_the_devices_copy_goes_on_and_the_client_is_back_at_once()
    {
        using (var game = _platform.Start())
        {
            game.Play(honey: 1).Store();
            game.Device.HasNetwork = false;
            game.Save.Honey = 8;
            game.Store();
        }

        using var next = _platform.Start();
        next.Play(honey: 8);
        Assert.True(next.Client.IsOnline());
        Assert.False(next.Store().HasErrors());
    }

    /// <summary>
    /// Goes through the device's files one by one, deleting or damaging each in turn, and expects a
    /// start without a network to find settings, login and honey 8 each time. Nothing needed may
    /// therefore hang on a single file.
    /// </summary>
    [Fact]
    public void One_damaged_or_missing_file_costs_nothing_that_was_played_offline()
    {
        const string DEVICE = "my.saves";
        using (var game = _platform.Start(DEVICE))
        {
            game.Ask<JsonData>(a => game.Client.GetSettings(reply => a(reply)));
            game.Play(honey: 1).Store();
            game.Device.HasNetwork = false;
            game.Client.MarkListAsRead([13, 14], _ => { });
            game.Save.Honey = 8;
            game.Store();
        }

        var folder = _platform.FolderOf(DEVICE);
        // Holds the undamaged contents in memory, since each start may change the folder.
        var files = Directory.GetFiles(folder).ToDictionary(file => file, File.ReadAllBytes);
        foreach (var (file, content) in files)
        {
            Start(() => File.Delete(file));
            // Flips the lowest bit of the middle byte: in a file of 100 bytes, the one at index
            // 50.
            Start(() => File.WriteAllBytes(file, [.. content.Select((b, i) => i == content.Length / 2 ? (byte)(b ^ 1) : b)]));

            // Rarely, a damaged file can still be decrypted.
            if (file.EndsWith(".save", StringComparison.Ordinal))
                Start(() => ReturnedDataSerialiser.ForInstallation(folder).Serialise("{\u0001", file));
        }

        void Start(Action damage)
        {
            // Puts every file back first, so the damage under test is the only one.
            foreach (var (file, content) in files)
                File.WriteAllBytes(file, content);
            damage();

            using var game = _platform.Start(DEVICE);
            game.Device.HasNetwork = false;
            Assert.Equal([(int)OFFLINE_OK], game.Ask<JsonData>(a => game.Client.GetSettings(reply => a(reply))).errors);
            game.LogIn().Load();
            Assert.Equal(8, game.Save.Honey);
            // The damage must not keep the client from going online again either.
            game.Device.HasNetwork = true;
            game.Frames.Frame(seconds: 17);
            Assert.True(game.Client.UseOnlineMode());
        }
    }

    /// <summary>
    /// No frame runs, so each call has to answer before it returns. The codes stand in the order of
    /// the calls. The three blanks are the mailbox, the news and the counter, which answer without
    /// an error.
    /// </summary>
    [Fact]
    public void Without_a_network_every_call_answers_at_once_as_it_must()
    {
        using var game = _platform.Start();
        game.LogIn();
        game.Device.HasNetwork = false;
        _platform.Server.Log.Clear();
        List<string> answers = [];
        var client = game.Client;
        client.CouponRedeem("x", Note);
        client.GetAccounts(Note);
        client.GetFriends(Note);
        client.RecoverUser("x", Note);
        client.CheckMailbox(Note);
        client.CheckNews(Note);
        client.PublicCounterCheck("x", Note);
        client.GetSettings(Note);
        client.Login(game.Device.UniqueId, "x", null, 6, null, null, null, Note);
        Assert.Equal("42, 43, 43, 43, , , , 42, 41", string.Join(", ", answers));
        Assert.Empty(_platform.Server.Log.Requests);

        void Note(ReturnedData reply) => answers.Add(string.Join('|', reply.errors));
    }

    /// <summary>
    /// A network's sign-in page can arrive with a good status. The client must judge by the
    /// content, report failure, and leave the settings and login it had as they were.
    /// </summary>
    [Theory]
    [InlineData("<html>Sign in to the hotel's network</html>")]
    [InlineData("")]
    public void An_answer_that_is_none_counts_as_failed_and_spoils_no_cache(string answer)
    {
        using var game = _platform.Start();
        game.LogIn();
        game.Ask<JsonData>(a => game.Client.GetSettings(reply => a(reply)));
        // Read after a good login and good settings, to compare once both calls have met the false
        // answer.
        var kept = (game.Caches.Read(CacheFile.SETTINGS), game.Caches.Read(CacheFile.LOGIN_DATA));
        _platform.Server.Faults.Answer = answer;
        Assert.False(game.Ask<JsonData>(a => game.Client.GetSettings(reply => a(reply))).IsSuccessStatusCode);
        Assert.False(game.TryLogIn(Hubline.Constants.AccountTypes.GUEST, TestGame.GUEST).IsSuccessStatusCode);
        Assert.Equal(kept, (game.Caches.Read(CacheFile.SETTINGS), game.Caches.Read(CacheFile.LOGIN_DATA)));
    }

    /// <summary>
    /// Serves as a check of the connection: its errors show whether the client still answers as
    /// offline.
    /// </summary>
    private static SessionData Session(TestGame game) => game.Ask<SessionData>(answer => game.Client.GetSession(reply => answer(reply)));

    /// <summary>
    /// Notes the calls in order, so that a missing or repeated one shows.
    /// </summary>
    private sealed class Follower : IOfflineSubscribable
    {
        public List<string> Heard { get; } = [];

        public void GoOnline() => Heard.Add("on");

        public void GoOffline() => Heard.Add("off");
    }
}
