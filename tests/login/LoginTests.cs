/*
 * Plays the login as a player would: the tests start games on a TestPlatform, tap through the
 * screens with LoginGame and compare the open screens, the account and the server's log. A second
 * Start on the same platform stands for opening the game again, since the device's folder and the
 * server outlast the game that was disposed. Faults set on the server stay until a test takes them
 * back. Start and Tap each let a simulated second go by, so an assertion right after them sees
 * where the login has come to rest.
 */
using System.Text.RegularExpressions;
using Amberlea.Tests.Platform;
using Gatewise.Managers;
using Hubline;
using Quillon.Gatewise.Core;
using Quillon.Gatewise.UI;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.DLC;
using Quillon.Keystrand.Localisation;
using static Hubline.Constants;

namespace Amberlea.Tests.Login;

public sealed class LoginTests : IDisposable
{
    /// <summary>
    /// Each scene bears the name of its view type, and LoginGame finds screens by that name, so
    /// these serve both for tapping and for comparing Screens.
    /// </summary>
    private const string CHOICE = nameof(LoginSelectAccountTypeView);
    private const string CONSENT = nameof(LoginGDPRView);
    private const string ERROR = nameof(LoginServerErrorView);
    private const string MAKER = nameof(LoginQuillonView);

    /// <summary>
    /// Shared by the games of one test. Those games are disposed when the test method ends or
    /// earlier, and the platform only after that.
    /// </summary>
    private readonly TestPlatform _platform = new();

    public void Dispose() => _platform.Dispose();

    [Fact]
    public void A_new_player_chooses_agrees_and_plays_and_is_asked_nothing_the_next_time()
    {
        using (var game = Start())
        {
            Assert.Equal(CHOICE, game.Screens);
            game.Tap(CHOICE, "Choices/NewGame");
            Assert.Equal(CONSENT, game.Screens);
            // The choice alone does not finish the start; the task completes only after the
            // consent that follows.
            Assert.False(game.Started.IsCompleted);
            game.Tap(CONSENT, "Choices/Accept");
            AssertPlaying(game);
            Assert.Equal(((int)AccountTypes.GUEST, true), (game.Client.Accounts.GetAccountType(), game.Client.Accounts.GetGDPRConsent()));
        }

        // Nothing is tapped here, so the account and the consent must both have been kept on the
        // device.
        using var next = Start();
        AssertPlaying(next);
    }

    [Fact]
    public void A_player_who_lost_the_device_s_memory_finds_her_garden_in_the_list()
    {
        var garden = PlayAndForget();
        using var next = Start();
        next.Tap(CHOICE, "Choices/Recover").Tap(nameof(LoginRecoverAccountListView), "Accounts/Viewport/Content/Account/Recover");
        AssertPlaying(next);
        Assert.Equal(garden, next.Client.Accounts.GetLocalSaveUserGameID());
    }

    [Fact]
    public void The_list_of_gardens_asks_the_server_each_time_it_opens_and_says_when_it_can_t()
    {
        const string LIST = nameof(LoginRecoverAccountListView);
        PlayAndForget();

        // Made without the Start helper, because the network has to be gone before the login takes
        // its first step.
        using var next = new LoginGame(_platform.Start());
        next.Client.Device.HasNetwork = false;
        next.Start().Tap(CHOICE, "Choices/Recover");
        Assert.Contains("internet", next.TextOf(LIST, "Searching"), StringComparison.Ordinal);

        next.Client.Device.HasNetwork = true;
        _platform.Server.Faults.Status = 500;
        // The list asks the server when it opens, so a changed fault shows only after leaving it
        // and coming back.
        next.Tap(LIST, "Cancel").Tap(CHOICE, "Choices/Recover");
        Assert.Contains("server", next.TextOf(LIST, "Searching"), StringComparison.Ordinal);

        _platform.Server.Faults.Status = null;
        next.Tap(LIST, "Cancel").Tap(CHOICE, "Choices/Recover").Tap(LIST, "Accounts/Viewport/Content/Account/Recover");
        AssertPlaying(next);
    }

    [Theory]
    [InlineData(500, "server")]
    [InlineData(507, "disk")]
    public void A_server_that_fails_is_asked_again_when_the_player_says_so(int status, string reason)
    {
        _platform.Server.Faults.Status = status;
        using var game = Start();
        Assert.Equal(ERROR, game.Screens);
        Assert.Contains(reason, game.TextOf(ERROR, "Message"), StringComparison.Ordinal);
        // The fault still holds, so the first confirmation ends on the same screen. Only the
        // second, after the fault is gone, leads on to the choice.
        game.Tap(ERROR, "Confirm");
        Assert.Equal(ERROR, game.Screens);
        _platform.Server.Faults.Status = null;
        game.Tap(ERROR, "Confirm");
        Assert.Equal(CHOICE, game.Screens);
        Assert.Empty(game.Faults);
    }

    /// <summary>
    /// The numbers let the server drop out at different points of the login, 0 being before its
    /// first answer. The last row leaves the count open and has a web page come back in place of
    /// the data.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    [InlineData(null, "<html>Sign in to the hotel's network</html>")]
    public void Who_has_played_before_goes_on_wherever_in_the_login_the_server_goes(int? calls, string? answer = null)
    {
        // The faults begin only after Play has brought a guest into the game, so it is the next
        // start that meets them.
        using (Play())
            (_platform.Server.Faults.CallsLeft, _platform.Server.Faults.Answer) = (calls, answer);
        using var next = Start();
        Assert.Equal(ERROR, next.Screens);
        // One confirmation is enough to play on without the server, and the game then counts as
        // offline.
        AssertPlaying(next.Tap(ERROR, "Confirm"));
        Assert.False(next.Client.Client.IsOnline());

        (_platform.Server.Faults.CallsLeft, _platform.Server.Faults.Answer) = (null, null);
        // The connection check needs further frames for its answer, which is why IsOnline is read
        // only after another Settle.
        next.Settle(17).Client.Client.CheckConnectionStatus();
        Assert.True(next.Settle().Client.Client.IsOnline());
    }

    /// <summary>
    /// The first two answers hold no account, the third only an error code, and the last two an
    /// account with a foreign id, under two different types. TryLogIn has to report errors for all
    /// five.
    /// </summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("\n")]
    [InlineData("""{ "errors": [41] }""")]
    [InlineData("""{ "userAccount": { "user_id": "1", "account_type": 6, "account_id": "somebody else" }, "access_token": "x" }""")]
    [InlineData("""{ "userAccount": { "user_id": "1", "account_type": 0, "account_id": "somebody else" }, "access_token": "x" }""")]
    public void A_login_answer_that_names_nobody_or_somebody_else_costs_no_account(string answer)
    {
        using var game = Start().Tap(CHOICE, "Choices/NewGame");
        var guest = game.Client.Accounts.GetLocalSaveAccountID();
        _platform.Server.Faults.Answer = answer;
        Assert.True(game.Client.TryLogIn(AccountTypes.GUEST, guest).HasErrors());

        // Without the network the login still yields the guest, which shows that the refused
        // answer has not taken the place of what the game knew about her.
        game.Client.Device.HasNetwork = false;
        Assert.Equal(guest, game.Client.TryLogIn(AccountTypes.GUEST, guest).userAccount.account_id);
    }

    [Fact]
    public void A_server_may_give_a_new_guest_an_id_of_its_own()
    {
        // Started without LoginGame, so no login has run on this device before. Here an id other
        // than the one asked for is accepted, whereas the test above has a foreign id refused
        // after a guest has logged in.
        using var game = _platform.Start();
        _platform.Server.Faults.Answer =
            """{ "userAccount": { "user_id": "1", "account_type": 6, "account_id": "guest-1" }, "access_token": "x", "time": null }""";
        Assert.False(game.TryLogIn(AccountTypes.GUEST, TestGame.GUEST).HasErrors());
    }

    /// <summary>
    /// Each row replaces what the pattern matches in the saved file: the first 200 characters, the
    /// whole text, the digit of the type, the first character of the id, or the whole id, whose 38
    /// characters include the two quotation marks. A null damage leaves the file deleted.
    /// </summary>
    [Theory]
    [InlineData("^.{200}", "")]
    [InlineData("^.*$", "")]
    [InlineData("(?<=account_type\":).", "7")]
    [InlineData("(?<=account_type\":).", "9")]
    [InlineData("(?<=account_id\":\").", "*")]
    [InlineData("(?<=account_id\":).{38}", "null")]
    [InlineData("", null)]
    public void A_damaged_or_missing_account_file_costs_no_garden(string part, string? damage)
    {
        uint garden;
        using (var game = Play())
            garden = game.Client.Accounts.GetLocalSaveUserGameID();
        var file = Path.Combine(_platform.FolderOf("device"), "localSaveData.json");
        var text = File.ReadAllText(file);
        File.Delete(file);
        if (damage is not null)
        {
            File.WriteAllText(file, Regex.Replace(text, part, damage));
            // Guards the test itself: if the file's format changed and a pattern matched nothing,
            // the row would pass without any damage done.
            Assert.NotEqual(text, File.ReadAllText(file));
        }

        using var next = Start();
        AssertPlaying(next);
        Assert.Equal(garden, next.Client.Accounts.GetLocalSaveUserGameID());
    }

    /// <summary>
    /// Both rows are written into the account by hand: a guest without an id, and a type this game
    /// offers no login for. The next start shows the choice and no error.
    /// </summary>
    [Theory]
    [InlineData(null, AccountTypes.GUEST)]
    [InlineData("somebody", AccountTypes.AMAZON)]
    public void An_account_that_can_t_log_in_here_counts_as_missing(string? id, AccountTypes type)
    {
        using (var game = Start())
            game.Client.Accounts.SetLocalSaveAccountID(id, (int)type);
        using var next = Start();
        Assert.Equal(CHOICE, next.Screens);
    }

    [Fact]
    public void A_guest_whose_id_the_server_refuses_can_say_who_she_is()
    {
        using (var game = Start())
            game.Client.Accounts.SetLocalSaveAccountID("cut off", (int)AccountTypes.GUEST);
        using var next = Start();
        // Tap fails if its screen is not open, so the loop also proves that the error came up
        // three times before the choice was offered.
        for (var asked = 0; asked < 3; asked++)
            next.Tap(ERROR, "Confirm");
        Assert.Equal(CHOICE, next.Screens);
    }

    [Fact]
    public void One_confirmation_repeats_every_command_that_waits_once()
    {
        using var game = Start();
        _platform.Server.Faults.Status = 500;
        // ToArray matters, as Select is lazy: without it each pass over the commands would create
        // new ones, and the assertions would look at commands that were never executed.
        var commands = Enumerable.Range(0, 2).Select(_ => game.Client.Factory.GetSettings(_ => { }, _ => { })).ToArray();
        Array.ForEach(commands, c => c.Execute());
        game.Settle();
        // Each command tries five times by itself before the player is asked. Her one tap then
        // gives both of them a sixth try, which succeeds.
        Assert.All(commands, c => Assert.Equal(5, c.Attempts));
        _platform.Server.Faults.Status = null;
        game.Tap(ERROR, "Confirm");
        Assert.All(commands, c => Assert.Equal(6, c.Attempts));
        Assert.Equal(CHOICE, game.Screens);
    }

    [Fact]
    public void A_restart_leaves_no_screen_behind_and_logging_out_asks_for_an_account_again()
    {
        using var game = Start();
        var core = game.Client.Get<LoginCore>();
        // Subscribed before the restart and called up right after it, with no frame in between, so
        // the restart has to drop its listeners at once.
        core.OnGamePause += () => Assert.Fail("Somebody of the game before is still told.");
        core.RestartWithoutLogout();
        core.OnPause();
        game.Settle();
        Assert.Equal(CHOICE, game.Screens);
        game.Tap(CHOICE, "Choices/NewGame").Tap(CONSENT, "Choices/Accept");
        AssertPlaying(game);

        game.Client.Get<EventBus>().FireEvent(GlobalEventType.RestartWithLogout);
        game.Settle();
        // After logging out the game waits at the choice again, and the core no longer counts as
        // loaded, although it was a moment before.
        Assert.Equal((CHOICE, false), (game.Screens, core.IsCoreLoaded));
        Assert.Empty(game.Faults);
    }

    /// <summary>
    /// Both rows publish version 1.5, which is newer than the running build. Under the recommended
    /// version the notice can be skipped, while under the minimum version the test only checks that
    /// it stays open.
    /// </summary>
    [Theory]
    [InlineData("recommended_version_ios", nameof(LoginUpdateRecommendedNotificationView), true)]
    [InlineData("min_version_ios", nameof(LoginUpdateRequiredNotificationView), false)]
    public void A_newer_build_may_be_skipped_only_if_this_one_still_serves(string member, string notice, bool canSkip)
    {
        // With two dollar signs only doubled braces insert a value; the single ones belong to the
        // JSON.
        _platform.Publish($$"""{ "settings": { "{{member}}": 1.5 } }""");
        using var game = Start();
        Assert.Equal(notice, game.Screens);
        game.Tap(notice, "Update");
        Assert.Equal(notice, game.Screens);
        if (canSkip)
            Assert.Equal(CHOICE, game.Tap(notice, "Skip").Screens);
    }

    [Fact]
    public void Every_code_of_the_server_has_its_words()
    {
        using var game = Start();
        var texts = game.Client.Get<ILocalisationProvider>();
        // Collects the codes that have no text, so a failure names the ones to be added to the
        // localisation.
        Assert.Empty(Enum.GetValues<errors>().Where(code => !texts.DoesKeyExist($"SERVER_ERROR_TEXT_{(int)code}")));
    }

    /// <summary>
    /// The token ran out long ago, so the next start must renew it. With the right secret the
    /// server refuses the token itself, and the account is forgotten. With a wrong secret the game
    /// is turned away whatever the token is worth, so the account stays and an error is shown.
    /// </summary>
    [Theory]
    [InlineData(TestPlatform.SECRET, CHOICE, 0)]
    [InlineData("a secret that is out of date", ERROR, (int)AccountTypes.QUILLON_LOGIN)]
    public void An_account_is_forgotten_when_its_token_is_refused_but_not_when_the_server_fails(string secret, string screen, int account)
    {
        using (var game = Start())
            game.Client.Accounts.LoginQuillonPlatform("ann@example.org", "Bearer", "old", "unknown", tokenExpireTime: 1);

        using var next =
            new LoginGame(
                _platform.Start(
                    constants: new() { APINAME = "amberlea", OAUTH_CLIENT_ID = "amberlea", OAUTH_CLIENT_SECRET = secret })).Start();
        Assert.Equal((screen, account), (next.Screens, next.Client.Accounts.GetAccountType()));
    }

    [Fact]
    public void Who_has_linked_her_garden_finds_it_at_home_even_if_the_server_has_no_sign_in_any_more()
    {
        uint garden;
        using (var game = Play())
        {
            garden = game.Client.Accounts.GetLocalSaveUserGameID();
            game.Client.Accounts.BindQuillonPlatfrom("ann", "ann@example.org", "Bearer", "old", "old", tokenExpireTime: 1);
        }

        // Links ann to player 1, the garden just played, directly in the database, and brings the
        // server back without its sign-in.
        _platform.RestartServer(
            path => TestPlatform.Execute(path, $"INSERT INTO accounts (type, id, player) VALUES ({(int)AccountTypes.QUILLON_LOGIN}, 'ann', 1)"),
            signsIn: false);
        using var next = Start();
        next.Tap(CHOICE, "Choices/Login").Type(MAKER, "Login/Email", "ann@example.org").Tap(MAKER, "Login/Link");
        Assert.Contains("can't sign in", next.TextOf(MAKER, "Login/Description"), StringComparison.Ordinal);
        // The link has failed, but the same garden is still in the device's list, so she gets in
        // by way of Recover.
        next.PressBack().PressBack().Settle().Tap(CHOICE, "Choices/Recover");
        next.Tap(nameof(LoginRecoverAccountListView), "Accounts/Viewport/Content/Account/Recover");
        AssertPlaying(next);
        Assert.Equal(garden, next.Client.Accounts.GetLocalSaveUserGameID());
    }

    /// <summary>
    /// The counterpart of the test above: with has_guest_id at 0 the garden can't be reached as a
    /// guest. Sending her to the choice would cut her off from it, so the game stays at the error
    /// and keeps the account.
    /// </summary>
    [Fact]
    public void Who_would_not_find_her_garden_without_her_account_keeps_it_while_the_server_has_no_sign_in()
    {
        using (var game = Play())
            game.Client.Accounts.BindQuillonPlatfrom("ann", "ann@example.org", "Bearer", "old", "old", tokenExpireTime: 1);

        // As if she had signed in on this device and never played there as a guest.
        _platform.RestartServer(
            path =>
            {
                TestPlatform.Execute(path, $"INSERT INTO accounts (type, id, player) VALUES ({(int)AccountTypes.QUILLON_LOGIN}, 'ann', 1)");
                TestPlatform.Execute(path, $"UPDATE devices SET has_guest_id = 0");
            },
            signsIn: false);
        using var next = Start();
        Assert.Equal((ERROR, (int)AccountTypes.QUILLON_LOGIN), (next.Screens, next.Client.Accounts.GetAccountType()));
    }

    [Fact]
    public void A_new_player_is_told_if_the_server_has_no_sign_in()
    {
        _platform.RestartServer(signsIn: false);
        using var game = Start();
        // The refusal has to appear in the form where she typed her address, which is the text
        // read below.
        game.Tap(CHOICE, "Choices/Login").Type(MAKER, "Login/Email", "ann@example.org").Tap(MAKER, "Login/Link");
        Assert.Contains("can't sign in", game.TextOf(MAKER, "Login/Description"), StringComparison.Ordinal);
    }

    /// <summary>
    /// An expiry of 1 is long past, and uint.MaxValue lies far ahead, so the wrong server is met
    /// both with a token that needs renewing and with one that still seems valid.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(uint.MaxValue)]
    public void Who_starts_once_without_her_server_s_address_is_told_so_and_keeps_her_account(long tokenExpireTime)
    {
        using (var game = Play())
            game.Client.Accounts.BindQuillonPlatfrom("ann", "ann@example.org", "Bearer", "old", "old", tokenExpireTime);

        using var own = new TestPlatform();
        own.RestartServer(signsIn: false);
        // Joins the device's folder of one platform to the server of another, which has never
        // heard of this account.
        using var next = new LoginGame(new(own.Server, _platform.FolderOf("device"), null, allowOfflinePlay: true, save: null)).Start();
        Assert.Equal((ERROR, (int)AccountTypes.QUILLON_LOGIN), (next.Screens, next.Client.Accounts.GetAccountType()));
        Assert.Contains("another server", next.TextOf(ERROR, "Message"), StringComparison.Ordinal);
        // The token must survive, or she could not go on once the game has the right address
        // again.
        Assert.Equal("old", next.Client.Accounts.RefreshToken);
    }

    [Fact]
    public void The_enter_key_does_once_what_the_button_does_and_nothing_while_that_refuses()
    {
        using var game = Start();
        // "ann" is no complete address, so the enter key must send nothing.
        game.Tap(CHOICE, "Choices/Login").Type(MAKER, "Login/Email", "ann").Press(Key.Enter);
        Assert.Empty(_platform.Server.Log.To("oauth/login"));

        game.Type(MAKER, "Login/Email", "@example.org").Tap(MAKER, "Login/Next").Type(MAKER, "Login/Password", "wrong");
        // The key stays down and repeats 20 times, yet only one request may go out. The same holds
        // below for the letter of the registration.
        game.Press(Key.Enter, repeats: 20).Settle();
        Assert.Single(_platform.Server.Log.To("oauth/token"));
        Assert.Contains("try again", game.TextOf(MAKER, "Login/Description"), StringComparison.Ordinal);

        game.Tap(MAKER, "Login/Register").Type(MAKER, "Register/Email", "ann@example.org").Press(Key.Enter, repeats: 20);
        Assert.Single(_platform.Mails);
    }

    [Fact]
    public void Whoever_gets_no_link_is_told_so()
    {
        // The other device asks for a link to the same address first, so the request from this one
        // comes too soon after it.
        using var other = _platform.Start("another device");
        Assert.True(other.Ask<QuillonLoginData>(a => other.Client.LoginQuillon("ann@example.org", r => a(r))).email_sent);
        using var game = Start();
        game.Tap(CHOICE, "Choices/Login").Type(MAKER, "Login/Email", "ann@example.org").Tap(MAKER, "Login/Link");
        Assert.Contains("in a minute", game.TextOf(MAKER, "Login/Description"), StringComparison.Ordinal);
    }

    [Fact]
    public void Whoever_waits_for_the_link_can_leave_after_a_while()
    {
        using var game = Start();
        game.Tap(CHOICE, "Choices/Login").Type(MAKER, "Login/Email", "ann@example.org").Tap(MAKER, "Login/Link").Settle(13);
        // About 14 seconds after the tap, going back is still refused, and the server has been
        // asked for the code five times. PressBack runs before the count is read, as a tuple is
        // evaluated from left to right.
        Assert.Equal((MAKER, 5), (game.PressBack().Screens, _platform.Server.Log.To("get-code").Count));
        Assert.Equal(CHOICE, game.Settle(2).PressBack().Screens);
        game.Settle(10);
        // Two seconds later going back works. One more request fell into that time, and ten
        // further seconds add none, so leaving the screen ends the asking.
        Assert.Equal(6, _platform.Server.Log.To("get-code").Count);
    }

    [Fact]
    public void Whoever_has_left_before_the_link_was_sent_is_not_waited_for()
    {
        using var game = Start();
        game.Tap(CHOICE, "Choices/Login").Type(MAKER, "Login/Email", "ann@example.org");
        _platform.Server.Faults.Status = 500;
        game.Tap(MAKER, "Login/Link").Settle(15);
        var complaint = game.Client.Frames.Runtime.Scenes.Loaded.Single(s => s.Name == ERROR).Roots[0];
        complaint.Active = false; // From a slower server it would come after she has left.
        game.PressBack();
        complaint.Active = true;
        _platform.Server.Faults.Status = null;
        // This repeats the request for the link, which now succeeds although its screen is gone.
        // The late success must neither note the address as unconfirmed nor begin asking for the
        // code.
        game.Tap(ERROR, "Confirm");
        Assert.Equal((CHOICE, null), (game.Screens, game.Client.Accounts.GetUnconfirmedQuillonEmail()));
        Assert.Empty(_platform.Server.Log.To("get-code"));
        Assert.Empty(game.Faults);
    }

    /// <summary>
    /// Follows one player through four starts: she asks for a link and closes the game, confirms
    /// it, plays on while the server has no sign-in, and finally signs in with her password after
    /// her token was refused.
    /// </summary>
    [Fact]
    public void A_maker_account_signs_in_by_the_link_also_after_the_game_was_closed()
    {
        using (var game = Start())
        {
            // The spaces around the address are there on purpose and must not keep the letter from
            // being sent.
            game.Tap(CHOICE, "Choices/Login").Type(MAKER, "Login/Email", " ann@example.org ").Press(Key.Enter).Settle();
            Assert.Contains("letter", game.TextOf(MAKER, "Spinner/Text"), StringComparison.Ordinal);
        }

        using (var next = Start())
        {
            // The address still waiting for its confirmation was kept, so the game opens at the
            // waiting screen and not at the choice.
            Assert.Equal(MAKER, next.Screens);
            next.Settle(4);
            Confirm();
            next.Settle(4).Tap(CONSENT, "Choices/Accept");
            AssertPlaying(next);
            Assert.Equal((int)AccountTypes.QUILLON_LOGIN, next.Client.Accounts.GetAccountType());
            // Makes the token count as expired, so that the next start has to renew it.
            next.Client.Accounts.TokenExpireTimestamp = 1;
            next.Client.Accounts.SetGDPRConsent(true);
        }

        // Her token is renewed even while the server has lost its secret.
        _platform.RestartServer(signsIn: false);
        using (var later = Start())
        {
            AssertPlaying(later);
            Assert.True(later.Client.Accounts.TokenExpireTimestamp > 1);

            // What she plays without the network outlasts a token that is refused afterwards.
            later.Client.Device.HasNetwork = false;
            // Changed without the network, so the server can't know of it. The 25 seconds give the
            // save loop time to store it before the token is spoiled.
            later.Client.Save.Honey = 7;
            later.Client.Get<IPersistenceManager>().StartSaveLoop();
            later.Settle(25).Client.Accounts.RefreshToken = "unknown";
            later.Client.Accounts.TokenExpireTimestamp = 1;
            later.Client.Accounts.SetGDPRConsent(true);
        }

        _platform.RestartServer();
        using var last = Start();
        Assert.Contains("Please log in with\nann@example.org", last.TextOf(CHOICE, "Choices/Description"), StringComparison.Ordinal);
        last.Tap(CHOICE, "Choices/Login").Type(MAKER, "Login/Email", "ann@example.org").Tap(MAKER, "Login/Next");
        last.Type(MAKER, "Login/Password", "a good password").Press(Key.Enter).Settle();
        AssertPlaying(last);
        // Signing in again must bring back what was played offline and not an older state from the
        // server.
        Assert.Equal(7, last.Client.Save.Honey);

        void Confirm()
        {
            // Takes the token from the only letter sent and posts it with a new password, as the
            // page behind the link would. Splitting at the equals sign relies on the token being
            // the only value in the query. The last sign-in above uses this password.
            var link = new Uri(Regex.Match(Assert.Single(_platform.Mails).Text, "http\\S+").Value);
            using var form = new FormUrlEncodedContent([new("token", link.Query.Split('=')[1]), new("password", "a good password")]);
            _platform.Browse(browser => browser.PostAsync(link, form));
        }
    }

    /// <summary>
    /// The primary button comes first and follows from what the device holds: New Game while there
    /// is no garden, Login when there is a garden and the cached login names a maker account.
    /// </summary>
    [Fact]
    public void Whose_account_has_a_garden_on_the_device_is_led_back_to_it_before_she_plants_another()
    {
        var folder = _platform.FolderOf("device");
        AssertChoice("NewGame", "garden gate");
        using (var game = Play())
            game.Client.Caches.Write(CacheFile.LOGIN_DATA, """{ "userAccount": { "account_type": 10, "email": "ann@example.org" } }""");
        File.Delete(Path.Combine(folder, "localSaveData.json"));
        AssertChoice("Login", "ann@example.org");

        // Of each file there is a copy.
        foreach (var file in Directory.GetFiles(folder, "*.save").Where(f => !f.EndsWith("_copy.save", StringComparison.Ordinal)))
            File.Delete(file);
        // Only the copies are left by now, so the advice must have been drawn from them.
        AssertChoice("Login", "ann@example.org");
        using (var game = _platform.Start())
            game.Caches.DeleteCacheFile(CacheFile.USER_DATA);
        // The cached login still names ann, but without the user data there is no garden to lead
        // her back to.
        AssertChoice("NewGame", "garden gate");

        void AssertChoice(string first, string text)
        {
            using var game = Start();
            var button = game.Client.Frames.Runtime.Scenes.Loaded.Single(s => s.Name == CHOICE).FindAll<Button>().First();
            Assert.Equal((first, ButtonStyle.Primary), (button.Object.Name, button.Style));
            Assert.Contains(text, game.TextOf(CHOICE, "Choices/Description"), StringComparison.Ordinal);
        }
    }

    [Fact]
    public void Content_that_differs_is_fetched_what_fails_is_fetched_again_and_what_is_withdrawn_goes()
    {
        // The sum for the bees fits "{}" and not the damaged text offered at first. The plants
        // have no sum to compare.
        var manifest = """{ "Items": [{ "id": "a", "file": "plants", "type": "json", "md5": null }, { "id": "b", "file": "bees", "type": "json", "md5": "99914b932bd37a50b983c5e7c90ae93b" }] }""";
        _platform.Publish("""{ "settings": { "settings": { "dlcVersionsiOS": [{ "maxBuild": 1, "dlcVersion": "v1" }] } } }""");
        _platform.Offer("v1/_manifest.json", manifest);
        _platform.Offer("v1/plants.json", "{}");
        _platform.Offer("v1/bees.json", "{ damaged");
        using (var game = Play())
        {
            const string NOTICE = nameof(LoginRequireGameRestartView);
            Assert.Equal((NOTICE, false), (game.Screens, game.Started.IsCompleted));
            var files = game.Client.Get<DLCDataManager>();
            // The plants arrived undamaged, yet neither they nor the manifest count as present:
            // one failed file holds back the whole set.
            Assert.False(files.LoadDLCManifest() || files.IsOnDevice("plants.json"));
            _platform.Offer("v1/bees.json", "{}");
            _platform.Server.Log.Clear();
            game.Tap(NOTICE, "Restart");
            AssertPlaying(game);
            Assert.True(files.LoadDLCManifest() && files.DLCManifestItems.Items.TrueForAll(item => files.IsOnDevice(item.FullPath)));
        }

        // Nobody can tell whether the plants, which have no sum, are still the same.
        Assert.Equal(["_manifest.json", "bees.json", "plants.json"], Fetched());
        _platform.Server.Log.Clear();
        using (var next = Start())
            AssertPlaying(next);
        // The bees match their sum and are left alone. The manifest and the plants are fetched at
        // each start.
        Assert.Equal(["_manifest.json", "plants.json"], Fetched());

        _platform.Publish("""{ "settings": { "settings": { "dlcVersionsiOS": [] } } }""");
        using var last = Start();
        AssertPlaying(last);
        Assert.False(last.Client.Get<DLCDataManager>().LoadDLCManifest());

        // Sorted, because the order of the downloads doesn't matter. Repeated names are kept, so
        // the comparisons also show that no file was fetched twice.
        string[] Fetched() =>
        [
            .. _platform.Server.Log.Requests.Where(
                r => r.Path.StartsWith("/content", StringComparison.Ordinal)).Select(r => Path.GetFileName(r.Path)).Order(),
        ];
    }

    /// <summary>
    /// The rows hold no list of versions, an address without a scheme, and an address with a space
    /// in its host.
    /// </summary>
    [Theory]
    [InlineData("""{ "settings": { "dlcVersionsiOS": null } }""")]
    [InlineData("""{ "dlc_url": "content.example.org/", "settings": { "dlcVersionsiOS": [{ "maxBuild": 1, "dlcVersion": "v1" }] } }""")]
    [InlineData("""{ "dlc_url": "http://content .example.org/", "settings": { "dlcVersionsiOS": [{ "maxBuild": 1, "dlcVersion": "v1" }] } }""")]
    public void Settings_that_lead_to_no_content_keep_nobody_out(string settings)
    {
        // As an older server took them.
        _platform.RestartServer(path => Assert.Equal(
            1, TestPlatform.Execute(path, $"INSERT OR REPLACE INTO settings (name, value) VALUES ('document', '{settings}')")));
        using var game = Play();
        // Whether the notice appears may differ from row to row; what counts is that one restart
        // at most lies between the player and her garden.
        if (game.Screens.Length > 0)
            game.Tap(nameof(LoginRequireGameRestartView), "Restart");
        AssertPlaying(game);
    }

    [Fact]
    public void Who_has_had_missing_content_fetched_again_in_vain_goes_on_without_it()
    {
        // Names a version for which nothing is offered, so the fetching fails both times. The
        // first failure asks for a restart, the second lets her play.
        _platform.Publish("""{ "settings": { "settings": { "dlcVersionsiOS": [{ "maxBuild": 1, "dlcVersion": "v1" }] } } }""");
        using var game = Play();
        AssertPlaying(game.Tap(nameof(LoginRequireGameRestartView), "Restart"));
    }

    [Fact]
    public void A_step_that_throws_is_tried_again_but_not_in_the_same_frame()
    {
        using var game = new LoginGame(_platform.Start());
        var steps = 0;
        // Must listen before the login starts. The first step passes and every later call throws,
        // so the count goes up with each new try.
        game.Client.Get<EventBus>().AddListener(GlobalEventType.IncrementLoadingProgress, () =>
        {
            if (++steps > 1)
                throw new InvalidOperationException("This step fails.");
        });
        game.Start();
        // Start runs about 20 frames of 0.05 seconds. At least 3 calls prove that the step was
        // tried again, and at most 25 that this happened about once a frame and not in a loop
        // within one.
        Assert.InRange(steps, 3, 25);
    }

    /// <summary>
    /// Faults are compared first, so that a failed test shows the exception itself and not merely
    /// the screen it left behind.
    /// </summary>
    private static void AssertPlaying(LoginGame game)
    {
        Assert.Empty(game.Faults);
        Assert.Equal("", game.Screens);
        Assert.True(game.Started.IsCompletedSuccessfully && game.Client.Get<LoginCore>().IsCoreLoaded);
    }

    /// <returns>The number of the garden, which the device no longer knows.</returns>
    private uint PlayAndForget()
    {
        // The number is read after the file is gone, so it comes from the running game's memory.
        // What remains of the garden is the server's record.
        using var game = Play();
        game.Client.Caches.ForgetPlayer();
        File.Delete(Path.Combine(_platform.FolderOf("device"), "localSaveData.json"));
        return game.Client.Accounts.GetLocalSaveUserGameID();
    }

    private LoginGame Start() => new LoginGame(_platform.Start()).Start();

    /// <summary>
    /// Needs a device without a usable account, because PlayAnew taps on the choice, which has to
    /// be open.
    /// </summary>
    private LoginGame Play() => new LoginGame(_platform.Start()).PlayAnew();
}
