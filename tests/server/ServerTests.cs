/*
 * Tests the server through the game's own client: a test starts games on named devices, sends
 * calls with Ask and compares the answers and error codes. The fixture's publication and calendar
 * are shared by the helpers, so time passes only when a test moves it. RestartServer hands a test
 * the path of the database, to be copied, damaged or replaced before the next game starts. SignIn
 * and Link both go through TokenOf and Confirm, which read the last mail the platform has caught,
 * while Post sends raw bodies that the client wouldn't.
 */
using System.Net;
using System.Net.Http.Json;
using System.Text;
using System.Text.RegularExpressions;
using Amberlea.Server;
using Amberlea.Tests.Platform;
using Hubline;
using static Hubline.Constants;
using static Hubline.Constants.errors;

namespace Amberlea.Tests.Server;

public sealed class ServerTests : IDisposable
{
    /// <summary>
    /// SignIn and Link fall back on this address. The test of the maker account hides it with a
    /// constant of its own.
    /// </summary>
    private const string ADDRESS = "ann@example.org";

    /// <summary>
    /// Serves as the platform's clock, so tests can let months pass at once or set the time back.
    /// </summary>
    private readonly TestCalendar _calendar = new();
    private readonly TestPlatform _platform;

    /// <summary>
    /// Later tests count on these values: version 7 is what a refused publication must leave in
    /// place, "One" can be redeemed once, "Late" has long expired, and the welcome campaign gives a
    /// new player the mail "Hello".
    /// </summary>
    public ServerTests() => _platform = new(
        """
        {
          "settings": { "version": 7 },
          "news": [{ "id": 1, "titleText": "Spring", "created_on": 5, "bodyText": "It is here.", "isActive": true }],
          "coupons": [
            { "code": "Honey", "gift": "ITEM_HC:5", "from": "The colony", "message": "Eat well" },
            { "code": "One", "gift": "ITEM_HC:1", "uses": 1 },
            { "code": "Late", "gift": "ITEM_HC:1", "expires_on": 1 }],
          "campaigns": [{ "name": "welcome", "data": { "mail_type": 1, "message": "Hello", "attachments": [{ "item_name": "ITEM_NECTAR", "item_quantity": 2 }] } }]
        }
        """,
        clock: _calendar);

    public void Dispose() => _platform.Dispose();

    [Fact]
    public void A_player_reads_and_writes_only_what_is_theirs()
    {
        using var ann = _platform.Start("ann");
        ann.Play(honey: 5).Store();
        using var bob = _platform.Start("bob");
        bob.LogIn("bob-has-an-id-of-his-own").Load();
        Assert.Equal(0, bob.Save.Honey);

        bob.Document.userGame!.id = ann.Document.userGame!.id;
        // The high number keeps the save from being refused as an old one, so the error must come
        // from the foreign ID.
        bob.Document.userGame.save_seq = 10;
        Assert.Equal([(int)ERROR_UPDATING_USER], bob.Store().errors);

        var token = ann.Client.AccessToken;
        // A valid token isn't enough: sent from bob's device, ann's token is answered with
        // ERROR_RELOAD.
        bob.Client.AccessToken = token;
        Assert.Equal([(int)ERROR_RELOAD], bob.Ask<SessionData>(a => bob.Client.GetSession(r => a(r))).errors);
    }

    [Fact]
    public void A_game_that_was_open_while_the_machine_slept_for_weeks_goes_on()
    {
        using var game = _platform.Start();
        game.Play(honey: 1).Store();
        // The game doesn't log in again after these 60 days; its old session must still store.
        _calendar.Pass(TimeSpan.FromDays(60));
        Assert.False(game.Store().HasErrors());
    }

    [Fact]
    public void A_login_elsewhere_takes_the_session_over()
    {
        using var home = _platform.Start("home");
        home.Play(honey: 1).Store();
        using var away = _platform.Start("away");
        away.Play(honey: 2).Store();
        // Both devices play as the same guest. The first store after the other login is refused
        // and says why.
        Assert.Equal([(int)ERROR_SESSION_REGAINED], home.Store().errors);

        // Whatever this second store answers, it mustn't put home's 1 over the 2 from away, as the
        // load below shows.
        home.Store();
        home.LogIn().Load();
        Assert.Equal(2, home.Save.Honey);
    }

    /// <summary>
    /// The token is worthless in each case, but the code depends on the account type, so the game
    /// can tell a bad guest ID from a failed maker or outside login.
    /// </summary>
    [Theory]
    [InlineData(AccountTypes.GUEST, "0", ERROR_INVALID_LOGIN_PARAMS)]
    [InlineData(AccountTypes.QUILLON_LOGIN, "somebody", ERROR_QUILLON_LOGIN_FAILED)]
    [InlineData(AccountTypes.APPLE, "somebody", ERROR_EXTERNAL_LOGIN_FAILED)]
    public void A_login_that_proves_nothing_is_refused(AccountTypes type, string id, errors code)
    {
        using var game = _platform.Start();
        Assert.Equal([(int)code], game.TryLogIn(type, id, "a token of nobody").errors);
    }

    [Fact]
    public void A_save_that_is_old_or_empty_is_refused()
    {
        using var game = _platform.Start();
        game.Play(honey: 5).Store();
        // A save has already been stored, so the number 0 lies behind the server's and the save
        // counts as old.
        game.Document.userGame!.save_seq = 0;
        Assert.Equal([(int)ERROR_INCORRECT_SEQUENCE], game.Store().errors);
        // An empty JSON object in place of the save gets a code of its own and mustn't wipe the
        // garden.
        Assert.Equal([(int)ERROR_SAVE_DATA_EMPTY], game.Ask<ReturnedUserData<TestSave, TestProfile>>(answer =>
            game.Client.SaveUser(null, game.Document.userGame, "{ }", r => answer(r))).errors);
    }

    [Fact]
    public void Mail_comes_until_it_is_read_and_coupons_bring_theirs_once()
    {
        using var game = _platform.Start();
        game.LogIn();
        Assert.Equal("", Redeem("honey"));
        // Capitals don't matter, so "HONEY" is the coupon redeemed above and gives 51. An unknown
        // code gives 49 and an expired one 50.
        Assert.Equal("51, 49, 50", string.Join(", ", Redeem("HONEY"), Redeem("none"), Redeem("late")));

        // The list is kept, because its numbers are needed after the mails have been marked and no
        // longer come.
        var mails = Mails();
        Assert.Equal("ITEM_HC:5", mails.Find(m => m.mailBody!.mailType == 6)!.mailBody!.miscData!.amberleaCouponData!.giftID);
        Assert.Equal(
            ("ITEM_NECTAR", 2),
            mails.Find(m => m.mailBody!.message == "Hello")!.mailBody!.attachments!.Select(a => (a!.itemName!, a.itemQuantity)).Single());

        Assert.False(game.Ask<EmptyData>(a => game.Client.MarkListAsRead(mails.ConvertAll(m => m.id), r => a(r))).HasErrors());
        Assert.Empty(Mails());

        using var other = _platform.Start("other");
        other.LogIn("somebody-else-entirely");
        // Another player can't mark this mail; the answer is the same as if it didn't exist.
        Assert.Equal([(int)ERROR_MAILITEM_NOT_FOUND], other.Ask<EmptyData>(a => other.Client.MarkAsRead(mails[0].id, r => a(r))).errors);
        // Mail numbers run on across players: the other player's welcome mail takes the number
        // after the highest one the first player got. Single also shows that the coupon's mail
        // stayed with its owner.
        Assert.Equal(
            mails.Max(m => m.id) + 1, Assert.Single(other.Ask<MailboxData>(a => other.Client.CheckMailbox(r => a(r))).mailItems).id);

        // Nine more wrong guesses on top of the failed codes above bring on the block.
        for (var guess = 0; guess < 9; guess++)
            Redeem("guess");
        // While blocked, a good code is answered like an unknown one. The refusal mustn't use up
        // the coupon's single use, since the same code has to work after 15 minutes.
        Assert.Equal("49", Redeem("one"));
        _calendar.Pass(TimeSpan.FromMinutes(15));
        Assert.Equal("", Redeem("one"));

        // Joins the error codes, so an empty string means that the coupon was accepted.
        string Redeem(string code) => string.Join('|', game.Ask<EmptyData>(a => game.Client.CouponRedeem(code, r => a(r))).errors);
        List<InMailItem> Mails() => game.Ask<MailboxData>(a => game.Client.CheckMailbox(r => a(r))).mailItems;
    }

    [Fact]
    public void Friends_send_each_other_a_few_words_but_no_items()
    {
        using var game = _platform.Start();
        game.LogIn().Load();
        using var friend = _platform.Start("friend");
        friend.LogIn("a-friend-with-a-long-guest-id");
        // The two aren't friends yet, so even a plain message is refused.
        Assert.Equal($"{(int)ERROR_CREATING_MAILITEM}", Send(1));

        var code = game.Ask<FriendCodeData>(a => game.Client.GetFriendCode(r => a(r))).code!;
        friend.Ask<EmptyData>(a => friend.Client.AddFriend(code, r => a(r)));
        Assert.Equal("", Send(1));
        // Friendship allows kind 1 but not kind 5.
        Assert.Equal($"{(int)ERROR_CREATING_MAILITEM}", Send(5));
        var mail = game.Ask<MailboxData>(a => game.Client.CheckMailbox(r => a(r))).mailItems.Find(m => m.mailBody!.message == "Hi")!;
        // The sender did attach 999 honey, as Send does with each mail; the server must drop it
        // and still deliver the words.
        Assert.Null(mail.mailBody!.attachments);

        // One mail from this friend already waits unread. Two more make three, and the fourth is
        // refused.
        Assert.Equal(("", "", $"{(int)ERROR_CREATING_MAILITEM}"), (Send(1), Send(1), Send(1)));
        game.Ask<EmptyData>(a => game.Client.MarkAsRead(mail.id, r => a(r)));
        // Reading one leaves two unread, so there is room for another.
        Assert.Equal("", Send(1));

        // Three dollar signs make three braces the mark of a value, so the JSON's own single and
        // double braces stay as they are.
        string Send(int kind) => string.Join('|', friend.Ask<EmptyData>(a => friend.Client.CreateMail(
            $$$"""{"recipient_id":"{{{game.Document.userGame!.id}}}","data":{"mail_type":{{{kind}}},"message":"Hi","attachments":[{"item_name":"honey","item_quantity":999}]}}""",
            r => a(r))).errors);
    }

    [Fact]
    public void An_older_database_brings_back_her_garden_and_mails_with_numbers_that_the_game_can_read()
    {
        string device;
        // The device's ID is needed for the rows below, so a game is started for it and closed
        // again before the server goes down.
        using (var before = _platform.Start())
            device = before.Device.UniqueId;
        _platform.RestartServer(path =>
        {
            File.Delete(path);
            // With steps: 4 the database stops at an early layout, which the server has to bring
            // up to date when it starts.
            using var data = new Database(path, steps: 4);
            // Run takes the interpolated values apart from the SQL text: they stand without quotes
            // here, even the JSON of the mail.
            data.Run($"INSERT INTO players (created_on, updated_on) VALUES (1, 1)");
            data.Run($"INSERT INTO games (player, created_on, updated_on) VALUES (1, 1, 1)");
            data.Run($"INSERT INTO accounts (type, id, player) VALUES ({(int)AccountTypes.GUEST}, {TestGame.GUEST}, 1)");
            data.Run($"INSERT INTO devices (id, player) VALUES ({Secrets.Hash(device)}, 1)");
            // 3000000000 is more than an int can hold (2147483647), and the game reads mail
            // numbers as int.
            data.Run($"INSERT INTO mails (id, player, data, created_on) VALUES (3000000000, 1, {"""{ "mail_type": 1, "message": "Old" }"""}, 1)");
            // The counter has to come down as well; otherwise the next mail would get 4000000001.
            data.Run($"UPDATE sqlite_sequence SET seq = 4000000000 WHERE name = 'mails'");
        });
        using var game = _platform.Start();
        // Asked before any login, so the garden is found by the device's hashed ID alone.
        Assert.Equal(TestGame.GUEST, Assert.Single(Recoverable(game)).userAccount.account_id);
        // The old mail is numbered anew as 1, and the welcome mail that comes with the upgrade
        // follows as 2.
        Assert.Equal(
            [(1, "Old"), (2, "Hello")],
            game.LogIn().Ask<MailboxData>(a => game.Client.CheckMailbox(r => a(r))).mailItems.Select(m => (m.id, m.mailBody!.message)));
    }

    [Fact]
    public void Mails_to_single_players_in_a_file_for_the_start_come_once()
    {
        using var platform = new TestPlatform(
            """{ "mails": [{ "recipient_id": 1, "data": { "mail_type": 1, "message": "Hi" } }] }""");
        // This login makes player 1, whom the mail names.
        using (var game = platform.Start())
            game.LogIn();
        // Two restarts follow, so that a mail delivered again at a later start would show up as a
        // second one.
        platform.RestartServer();
        platform.RestartServer();
        using var next = platform.Start();
        Assert.Single(next.LogIn().Ask<MailboxData>(a => next.Client.CheckMailbox(r => a(r))).mailItems);
    }

    [Fact]
    public void A_maker_account_signs_in_by_link_by_password_and_by_refresh()
    {
        // The plus, ampersand and equals signs break the address if any step on the way puts it
        // into a link or form without escaping it.
        const string ADDRESS = "ann+bees&x=1@example.org";
        using var game = _platform.Start();
        game.LogIn().Play(honey: 5).Store();
        // The spaces around the address must be dropped: Confirm compares the mail's recipient
        // with the bare address.
        Assert.True(game.Ask<QuillonLoginData>(a => game.Client.LoginQuillon($" {ADDRESS} ", r => a(r))).email_sent);
        // There is no code until the link in the mail has been followed.
        Assert.Null(Code().code);

        Confirm(ADDRESS);
        var code = Code();
        var tokens = Exchange(code.code, code.redirect_uri, "authorization_code");
        Assert.Null(tokens.error);
        // A code works once; the second exchange of the same code fails.
        Assert.Contains("Invalid", Exchange(code.code, code.redirect_uri, "authorization_code").error_description);

        var account = new UserAccountStruct { account_type = (int)AccountTypes.QUILLON_LOGIN, access_token = tokens.access_token };
        Assert.False(game.Ask<EmptyData>(a => game.Client.AddAccount(account, r => a(r))).HasErrors());

        // The same refresh token is used twice in a row and both must work, so a game that lost
        // the first answer can ask again. Two days later the old token is refused.
        var refreshed = Exchange(tokens.refresh_token, null, "refresh_token");
        Assert.Null(Exchange(tokens.refresh_token, null, "refresh_token").error);
        _calendar.Pass(TimeSpan.FromDays(2));
        Assert.Equal("invalid_request", Exchange(tokens.refresh_token, null, "refresh_token").error);
        _calendar.Pass(TimeSpan.FromDays(300));
        // The token from the first refresh is 302 days old by now and must still work.
        refreshed = Exchange(refreshed.refresh_token, null, "refresh_token");
        account.access_token = refreshed.access_token;
        Assert.Equal("invalid_request", Exchange("wrong password", null, "password").error);
        Assert.Null(Exchange("a good password", null, "password").error);

        using var other = _platform.Start("other");
        // The ID is ignored for a maker login; the access token decides whose garden opens.
        var login = other.TryLogIn(AccountTypes.QUILLON_LOGIN, "whatever", refreshed.access_token);
        other.Client.AccessToken = login.access_token;
        other.Load();
        Assert.Equal((5, ADDRESS), (other.Save.Honey, login.userAccount.email));

        // Without a password her garden opens only where she has played as the guest that she was.
        Assert.Equal((0, 1), (Recoverable(other).Count, Recoverable(game).Count));
        other.LogIn();
        // Signing in to the account again mustn't hide the guest's garden that this device has
        // earned by the login above.
        other.TryLogIn(AccountTypes.QUILLON_LOGIN, "whatever", refreshed.access_token);
        Assert.Single(Recoverable(other));
        // The account already belongs to the first garden, so another guest can't take it over.
        Assert.Equal(
            [(int)ERROR_SOCIAL_ACCOUNT_EXISTS_UNMOVABLE],
            other.LogIn("a-guest-on-this-device").Ask<EmptyData>(a => other.Client.AddAccount(account, r => a(r))).errors);

        QuillonLoginGetCodeData Code() => game.Ask<QuillonLoginGetCodeData>(a => game.Client.LoginQuillonGetCode(ADDRESS, r => a(r)));

        // The secret is a code, a refresh token or a password, depending on the kind. A redirect
        // address goes only with a code.
        QuillonLoginGetOAuthTokenData Exchange(string? secret, string? redirect, string kind) =>
            game.Ask<QuillonLoginGetOAuthTokenData>(a => game.Client.LoginQuillonGetOAuthToken(ADDRESS, secret, redirect, kind, r => a(r)));
    }

    [Theory]
    [InlineData("nobody")]
    [InlineData("Ann <ann@example.org>")]
    [InlineData("\"ann\"@example.org")]
    [InlineData("ann@example.org (Ann)")]
    [InlineData("ann@example.org.")]
    [InlineData("ann@\uff45xample.org")]
    [InlineData("mar\u212a@example.org")]
    [InlineData("ann@example.org,bob@example.org")]
    public void Sign_in_mails_go_only_to_plain_addresses(string address)
    {
        using var game = _platform.Start();
        Assert.Equal("validation", game.Ask<QuillonLoginData>(a => game.Client.LoginQuillon(address, r => a(r))).error);
        Assert.Empty(_platform.Mails);
    }

    [Fact]
    public void One_mailbox_gets_one_sign_in_mail_a_minute_however_its_address_is_written()
    {
        using var game = _platform.Start();
        // The second spelling differs only in capitals: it is told true, yet no further mail goes
        // out. Without the dot, or with "+1", the address is another spelling of the same mailbox
        // and gets false. bob has a mailbox of his own, so three times true makes two mails.
        string[] addresses = ["ann.b@example.org", "Ann.B@Example.org", "annb@example.org", "ann.b+1@example.org", "bob@example.org"];
        Assert.Equal([true, true, false, false, true], addresses.Select(address =>
            game.Ask<QuillonLoginData>(a => game.Client.LoginQuillon(address, r => a(r))).email_sent));
        Assert.Equal(2, _platform.Mails.Count);
        _calendar.Pass(TimeSpan.FromMinutes(1));
        // After a minute the mailbox is free again, also for a spelling that was refused before.
        Assert.True(game.Ask<QuillonLoginData>(a => game.Client.LoginQuillon(addresses[2], r => a(r))).email_sent);
    }

    [Fact]
    public void What_a_wrong_clock_has_blocked_is_free_when_it_is_put_right()
    {
        using var game = _platform.Start();
        // The clock runs a year ahead while the limits below are reached.
        _calendar.Pass(TimeSpan.FromDays(365));
        game.LogIn();
        Assert.True(AskForLink());
        for (var guess = 0; guess < 10; guess++)
            Redeem("guess");
        // Ten wrong guesses have blocked the player, so a good coupon is refused.
        Assert.Equal([(int)ERROR_COUPON_INVALID], Redeem("honey"));

        // Measured by the right time, the blocks would now last a year. The server has to notice
        // that they began in the future and let go.
        _calendar.Pass(TimeSpan.FromDays(-365));
        Assert.Empty(Redeem("honey"));
        Assert.True(AskForLink());
        // The answer true alone doesn't prove that a mail went out, so the mails are counted too.
        Assert.Equal(2, _platform.Mails.Count);

        bool AskForLink() => game.Ask<QuillonLoginData>(a => game.Client.LoginQuillon("ann@example.org", r => a(r))).email_sent;
        List<int> Redeem(string code) => game.Ask<EmptyData>(a => game.Client.CouponRedeem(code, r => a(r))).errors;
    }

    [Fact]
    public void A_stranger_who_knows_her_address_gets_no_code_and_a_new_password_ends_all_tokens()
    {
        using var ann = _platform.Start("ann");
        using var stranger = _platform.Start("stranger");
        // The stranger asks first and gets the mailbox's one mail of this minute, so ann is told
        // false.
        Assert.Equal((true, false), (AskForLink(stranger), AskForLink(ann)));
        // The owner follows the link that the stranger has asked for; even then the stranger must
        // get no code.
        Confirm(ADDRESS);
        Assert.Null(Code(stranger).code);

        _calendar.Pass(TimeSpan.FromMinutes(1));
        Assert.True(AskForLink(ann));
        Confirm(ADDRESS);
        Assert.Null(Code(stranger).code);
        // The second link was ann's request, so her device gets the code and the stranger's still
        // doesn't.
        var code = Code(ann);
        var tokens = Exchange(code.code, code.redirect_uri, "authorization_code");
        Assert.Null(tokens.error);

        AskForLink(ann);
        // Confirm sets the same password as before. Even so, the refresh token from before must
        // stop working.
        Confirm(ADDRESS);
        Assert.Equal("invalid_request", Exchange(tokens.refresh_token, null, "refresh_token").error);

        bool AskForLink(TestGame game) => game.Ask<QuillonLoginData>(a => game.Client.LoginQuillon(ADDRESS, r => a(r))).email_sent;
        QuillonLoginGetCodeData Code(TestGame game) =>
            game.Ask<QuillonLoginGetCodeData>(a => game.Client.LoginQuillonGetCode(ADDRESS, r => a(r)));
        QuillonLoginGetOAuthTokenData Exchange(string? secret, string? redirect, string kind) =>
            ann.Ask<QuillonLoginGetOAuthTokenData>(a => ann.Client.LoginQuillonGetOAuthToken(ADDRESS, secret, redirect, kind, r => a(r)));
    }

    [Theory]
    [InlineData("gone")]
    [InlineData("empty")]
    [InlineData("overwritten")]
    [InlineData("torn")]
    [InlineData("misspelt")]
    [InlineData("a folder")]
    public void A_damaged_database_gives_way_to_its_copy_and_the_newer_save_on_the_device_stays(string damage)
    {
        // Another guest logs in first, so the player under test isn't the first in the database.
        using (var first = _platform.Start("other"))
            first.LogIn("the-first-guest-of-this-folder");
        using (var game = _platform.Start())
            game.Play(honey: 5).Store();
        // The restart parts the two saves, so a copy made here holds 5 and can't know the 4242
        // that is stored afterwards.
        _platform.RestartServer();
        using (var game = _platform.Start())
            game.Play(honey: 4242).Store();

        _platform.RestartServer(path =>
        {
            var bytes = File.ReadAllBytes(path);
            File.Delete(path);
            if (damage == "misspelt")
                bytes[bytes.AsSpan().IndexOf("save_seq"u8)]++;
            else
                Array.Fill(bytes, (byte)7, damage == "torn" ? 8192 : 0, 8192);
            // A folder takes the file's place, "gone" writes nothing back, and "empty" leaves a
            // file of zero bytes.
            if (damage == "a folder")
                Directory.CreateDirectory(path);
            else if (damage != "gone")
                File.WriteAllBytes(path, damage == "empty" ? [] : bytes);
        });
        using var next = _platform.Start();
        next.LogIn().Load();
        Assert.Equal(4242, next.Save.Honey);
        // The device's save number is ahead of the one in the copy, and the server must accept the
        // next store all the same.
        Assert.False(next.Store().HasErrors());
    }

    [Fact]
    public void A_player_whom_a_lost_database_has_forgotten_keeps_her_game_under_a_new_number()
    {
        // Nobody has logged in yet, so a copy made at this restart knows no player.
        _platform.RestartServer();
        using (var first = _platform.Start("other"))
            first.LogIn("the-first-guest-of-this-folder");
        using (var game = _platform.Start())
            game.Play(honey: 4242).Store();

        _platform.RestartServer(File.Delete);
        using var next = _platform.Start();
        next.LogIn().Load();
        Assert.Equal(4242, next.Save.Honey);
        Assert.False(next.Store().HasErrors());
        // Four characters at least rule out a low number such as 1 or 2, with which a new database
        // would begin; nine digits at most still fit an int.
        Assert.InRange(next.Document.user!.id!.Length, 4, 9);
    }

    /// <summary>
    /// The cases are an account made by signing in, one linked to a guest's garden, and a linked
    /// one whose rows are then changed to carry the guest's ID.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(true, true)]
    public void Who_has_made_or_linked_an_account_since_the_last_backup_keeps_her_game(bool isLinked, bool isOld = false)
    {
        var backup = _platform.FolderOf("backup.db");
        _platform.Start("other").LogIn($"{Guid.NewGuid()}").Dispose();
        // The backup is taken before her account exists, so the database restored later has never
        // heard of it.
        _platform.RestartServer(path => File.Copy(path, backup));
        // bob comes and is erased after the backup, so hers isn't the first account made since
        // then.
        using (var other = SignIn("other", "bob@example.org"))
            Erase(other);
        using (var game = isLinked ? _platform.Start().Play(honey: 1) : SignIn())
        {
            if (isLinked)
                Assert.False(Link(game).HasErrors());
            game.Save.Honey = 4242;
            game.Store();
        }

        if (isOld)
        {
            // Execute gets finished SQL text, so the values need quotes here, unlike those given
            // to Run.
            _platform.RestartServer(path => TestPlatform.Execute(
                path, $"DELETE FROM grants; UPDATE makers SET id = '{TestGame.GUEST}'; UPDATE accounts SET id = '{TestGame.GUEST}' WHERE type = 10"));
            // Signs in once on the changed database, so the device meets the account in this state
            // before the backup takes over.
            SignIn().Dispose();
        }

        // The address changes together with the database. Her game must come back all the same,
        // since neither the old address nor the old rows are there to find it by.
        _platform.RestartServer(path => File.Move(backup, path, overwrite: true), address: "http://moved.localhost");
        using var next = SignIn();
        Assert.Equal(4242, next.Save.Honey);
        Assert.False(next.Store().HasErrors());
    }

    /// <summary>
    /// The two cases differ only in the address under which the emptied server comes back. Under
    /// the first she finds her 4242, under the other a garden with 0.
    /// </summary>
    [Theory]
    [InlineData("http://platform.localhost", 4242)]
    [InlineData("http://other.localhost", 0)]
    public void A_server_that_has_lost_everything_leaves_her_the_game_of_her_account_and_another_server_has_its_own(string address, int honey)
    {
        using (var game = SignIn())
        {
            game.Save.Honey = 4242;
            game.Store();
        }

        _platform.RestartServer(File.Delete, address: address);
        // bob signs in first this time, so she can't find her game merely by getting the first
        // number again.
        SignIn("other", "bob@example.org").Dispose();
        using var next = SignIn();
        Assert.Equal(honey, next.Save.Honey);
    }

    [Fact]
    public void What_was_erased_doesn_t_come_back_from_another_device_when_she_signs_in_there_again()
    {
        // Leaves a garden with 5 honey on the other device, which isn't told of the erasure.
        using (var other = SignIn("other"))
        {
            other.Save.Honey = 5;
            other.Store();
        }

        using (var game = SignIn())
            Erase(game);
        // The address is written with capitals and must lead to the same account. The old save on
        // this device mustn't be taken for a newer one and sent back.
        using var next = SignIn("other", "Ann@Example.org");
        Assert.Equal(0, next.Save.Honey);
    }

    [Fact]
    public void The_database_holds_no_device_ID_and_only_so_many_bytes_of_reports()
    {
        using var game = _platform.Start();
        game.LogIn();
        // Thirty reports of a million characters come to about 30 MB.
        for (var i = 0; i < 30; i++)
            _platform.Browse(http => http.PostAsJsonAsync("amberlea/api/log", new { msg = new string('x', 1_000_000) }));
        _platform.RestartServer(path =>
        {
            // The lower bound shows that reports are kept at all, the upper one that they stop
            // taking up room long before 30 MB.
            Assert.InRange(new FileInfo(path).Length, 15_000_000, 20_000_000);
            // Looks for the plain ID in the raw bytes of the file, so it would be found in any
            // table or free page.
            Assert.Equal(-1, File.ReadAllBytes(path).AsSpan().IndexOf(Encoding.UTF8.GetBytes(game.Device.UniqueId)));
        });
    }

    [Fact]
    public void The_game_s_own_server_gives_her_garden_back_to_whoever_has_only_its_folder_left()
    {
        _platform.RestartServer();
        using (var game = _platform.Start())
            game.LogIn();
        // This device has never logged in, so nothing but the server's folder can have brought the
        // garden to it.
        using var next = _platform.Start("a new computer");
        Assert.Equal(TestGame.GUEST, Assert.Single(Recoverable(next)).userAccount.account_id);
    }

    [Fact]
    public void Erasure_leaves_nothing_of_the_player()
    {
        using (var first = _platform.Start())
        {
            first.Play(honey: 5);
            // A phrase that occurs nowhere else, so it can be searched for in the raw files.
            first.Save.Flowers.Add("a rare clover");
            first.Store();
        }

        // The restart and the store after it give copies in the server's folder a chance to hold
        // the phrase as well.
        _platform.RestartServer();
        using var game = _platform.Start();
        game.LogIn().Load();
        game.Store();
        var token = game.Client.AccessToken;
        // With a token of nobody the erasure must be refused and the garden still be there.
        game.Client.AccessToken = "a token of nobody";
        Assert.Equal([(int)ERROR_RELOAD], Erase().errors);
        Assert.Single(Recoverable(game));

        game.Client.AccessToken = token;
        Assert.False(Erase().HasErrors());
        Assert.Empty(Recoverable(game));
        // Looks through each file in the server's folder, not just the database, since rows that
        // were deleted can linger as bytes.
        Assert.All(
            Directory.GetFiles(_platform.FolderOf("server")),
            file => Assert.Equal(-1, File.ReadAllBytes(file).AsSpan().IndexOf("a rare clover"u8)));
        game.Client.Logout();
        game.LogIn().Load();
        // The same device logs in as the same guest; its own save with 5 honey mustn't come back
        // either.
        Assert.Equal(0, game.Save.Honey);

        // Hides the Erase of the class, because here the answer itself is tested, the refusal
        // included.
        JsonData Erase() => game.Ask<JsonData>(a => game.Client.EraseAccountData(r => a(r)));
    }

    [Fact]
    public void Friends_find_each_other_by_code()
    {
        using var ann = _platform.Start("ann");
        ann.LogIn("ann-with-her-long-guest-id");
        var code = ann.Ask<FriendCodeData>(a => ann.Client.GetFriendCode(r => a(r))).code!;
        using var bob = _platform.Start("bob");
        bob.LogIn("bob-with-his-long-guest-id");
        // An unknown code gives 47, the first use of ann's code no error, and the second 46, as
        // they are friends already.
        Assert.Equal("47, , 46", string.Join(", ", Link("nobody"), Link(code), Link(code)));

        var number = ann.Load().user!.id!;
        Assert.Equal(number, Assert.Single(Friends()).id);
        // ann ends a friendship that bob began; it must vanish from his list too.
        Assert.False(ann.Ask<EmptyData>(a => ann.Client.RemoveFriend(bob.Load().user!.id!, r => a(r))).HasErrors());
        Assert.Empty(Friends());
        // The old code has stopped working with the removal, so bob can't simply link himself
        // again.
        Assert.Equal("47", Link(code));

        string Link(string by) => string.Join('|', bob.Ask<EmptyData>(a => bob.Client.AddFriend(by, r => a(r))).errors);
        List<FriendData<IServerPublicData>> Friends() =>
            bob.Ask<FriendsData<IServerPublicData>>(a => bob.Client.GetFriends(r => a(r))).friends;
    }

    [Fact]
    public void Small_calls_answer_what_the_game_reads()
    {
        using var game = _platform.Start();
        game.LogIn();
        var client = game.Client;
        // Spending before there is a balance takes it below zero: 0 - 7 = -7.
        Assert.Equal(-7, game.Ask<HCTransactionData>(a => client.SpendHC("pot", 7, 1, r => a(r))).current_hc);
        // The start balance is added to what was spent before: -7 + 100 = 93. The second call
        // mustn't add it again.
        Assert.Equal(93, game.Ask<HCTransactionData>(a => client.InitialiseHCBalance("start", 100, r => a(r))).current_hc);
        Assert.Equal(93, game.Ask<HCTransactionData>(a => client.InitialiseHCBalance("start", 100, r => a(r))).current_hc);
        // The quotes in the key must survive the way to the server and back.
        Assert.Equal(
            3, game.Ask<PublicCounterData>(a => client.PublicCounterIncrement("a \"quoted\" key", 3, r => a(r))).Counter.counter_value);
        Assert.Equal(
            3, game.Ask<PublicCountersListData>(a => client.PublicCountersCheckAll(r => a(r))).GetCounterValue("a \"quoted\" key"));
        Assert.Equal("Spring", Assert.Single(game.Ask<NewsData>(a => client.CheckNews(r => a(r))).newsItems).titleText);
        Assert.True(game.Ask<SubscriptionData>(a => client.SubcribeToNewsletter("ann@example.org", "en", r => a(r))).success);
        Assert.Equal(7, game.Ask<SessionData>(a => client.GetSession(r => a(r))).version);
        Assert.Equal([AccountTypes.GUEST], game.Ask<GetAccountsData>(a => client.GetAccounts(r => a(r))).GetAccountTypes());
        // Five million characters that aren't JSON must still be answered with a code that the
        // game can read.
        Assert.Equal(
            [(int)ERROR_PARAMS_INCORRECT], game.Ask<EmptyData>(a => client.CreateMail(new string('x', 5_000_000), r => a(r))).errors);
    }

    [Theory]
    [InlineData("hc/earn", "{\"amount\":99999999999999999999}", ERROR_PARAMS_INCORRECT)]
    [InlineData("mailbox/read", "{\"mail_item_id\":99999999999999999999}", ERROR_PARAMS_INCORRECT)]
    [InlineData("mailbox/read", "{\"mail_item_id\":[99999999999999999999]}", ERROR_PARAMS_INCORRECT)]
    [InlineData("mailbox/read", "{\"mail_item_id\":[\"first\"]}", ERROR_PARAMS_INCORRECT)]
    [InlineData("social/friends/link", "{\"friend_codes\":[null]}", ERROR_INVALID_FRIEND_CODE)]
    [InlineData("coupon/redeem", "{", ERROR_PARAMS_INCORRECT)]
    [InlineData("user", "{\"\\ud83d, half of a bee\":1}", ERROR_PARAMS_INCORRECT)]
    public void A_call_that_makes_no_sense_gets_its_code(string endpoint, string body, errors code)
    {
        using var game = _platform.Start();
        game.LogIn();
        // Compares the whole body, so nothing but the code may be in the answer.
        Assert.Equal($"{{\"errors\":[{(int)code}]}}", Post(game, endpoint, body));
    }

    [Fact]
    public void What_is_kept_of_a_player_has_its_limits()
    {
        using var game = _platform.Start();
        game.Play(honey: 5).Store();
        // The first save is too long in its private part, the second in its public part; the third
        // stays within both limits and is stored.
        Assert.Equal("16, 16, ", string.Join(", ", Save(1_100_000, 1), Save(1, 5_000), Save(500_000, 3_000)));

        // The keys 0 to 20 are 21 new counters: twenty are accepted and the last gets 16. Key 0
        // exists already, so it can still be raised.
        Assert.Equal([.. Enumerable.Repeat("", 20), "16", ""], Enumerable.Range(0, 21).Append(0).Select(key => string.Join('|',
            game.Ask<PublicCounterData>(a => game.Client.PublicCounterIncrement($"{key}", 1, r => a(r))).errors)));

        string Save(int saveLength, int publicLength)
        {
            // The player's own ID and the save number 9 keep the save from being refused for
            // another reason than its length.
            var save = new
            {
                userGame = new { game.Document.userGame!.id, @public = new { a = new string('x', publicLength) } },
                userGameBucket = new { a = new string('x', saveLength) },
            };
            return string.Join('|', Json.Read<EmptyData>(Post(game, "user", Json.Write(save), saveNumber: 9))!.errors);
        }
    }

    /// <summary>
    /// Several cases carry version 9 beside the fault. If the good half were applied before the
    /// fault was found, the session would show 9 and not the 7 from the start.
    /// </summary>
    [Theory]
    [InlineData("\"id\"", """{ "settings": { "version": 9 }, "news": [{ "titleText": "Spring" }] }""")]
    [InlineData("tilteText", """{ "news": [{ "id": 1, "tilteText": "Spring" }] }""")]
    [InlineData("min_version_io", """{ "settings": { "version": 9, "min_version_io": 2 } }""")]
    [InlineData("soon", """{ "settings": { "version": 9, "maintenance": "soon" } }""")]
    [InlineData("\"dlc_url\"", """{ "settings": { "version": 9, "dlc_url": "content.example.org/" } }""")]
    [InlineData("\"store_url_android\"", """{ "settings": { "version": 9, "store_url_android": "http://example .org" } }""")]
    [InlineData("coupns", """{ "settings": { "version": 9 }, "coupns": [] }""")]
    [InlineData("\"honey\"", """{ "coupons": [{ "code": "A", "gift": "ITEM_HC:1,honey:5" }] }""")]
    [InlineData("\"ITEM_HC\"", """{ "coupons": [{ "code": "A", "gift": "ITEM_HC" }] }""")]
    [InlineData("\"code\"", """{ "coupons": [{ "code": " ", "gift": "ITEM_HC:1" }] }""")]
    [InlineData("\"bees\"", """{ "coupons": [{ "code": "BEES", "gift": "ITEM_HC:1" }, { "code": "bees", "gift": "ITEM_HC:2" }] }""")]
    [InlineData("\"uses\"", """{ "coupons": [{ "code": "A", "gift": "ITEM_HC:1", "uses": 0 }] }""")]
    [InlineData("\"name\"", """{ "settings": { "version": 9 }, "campaigns": [{ "data": { "message": "Hello" } }] }""")]
    [InlineData("\"message\"", """{ "campaigns": [{ "name": "summer" }] }""")]
    [InlineData("\"pollen\"", """{ "mails": [{ "data": { "mail_type": 1, "attachments": [{ "item_name": "pollen" }] } }] }""")]
    [InlineData("\"mail_type\"", """{ "campaigns": [{ "name": "a", "data": { "attachments": [{ "item_name": "HC" }] } }] }""")]
    [InlineData("99", """{ "settings": { "version": 9 }, "mails": [{ "recipient_id": 99, "data": { "message": "Hi" } }] }""")]
    public void A_faulty_publication_changes_nothing_and_its_answer_names_the_fault(string fault, string faulty)
    {
        var (status, answer) = _platform.TryPublish(faulty);
        Assert.Equal(HttpStatusCode.BadRequest, status);
        Assert.Contains(fault, answer, StringComparison.Ordinal);

        using var game = _platform.Start();
        game.LogIn();
        Assert.Equal(7, game.Ask<SessionData>(a => game.Client.GetSession(r => a(r))).version);
    }

    [Theory]
    [InlineData("null")]
    [InlineData("\"\"")]
    public void Nothing_that_is_published_brings_back_what_the_server_says_by_itself(string nothing)
    {
        // Sets an address first, so there is something for the empty value to take back.
        _platform.Publish("""{ "settings": { "dlc_url": "http://elsewhere/", "version": 9 } }""");
        // Two dollar signs make double braces the mark of a value, so null or "" goes in as bare
        // JSON.
        _platform.Publish($$"""{ "settings": { "dlc_url": {{nothing}}, "version": {{nothing}}, "maintenance": {{nothing}} } }""");
        using var game = _platform.Start().LogIn();
        var settings = game.Ask<JsonData>(a => game.Client.GetSettings(r => a(r))).jsonString;
        // The server's own address ends in /content/; the published one doesn't contain it.
        Assert.Contains("/content/", settings, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("wrong", 401)]
    [InlineData(TestPlatform.ADMIN_KEY, 200)]
    public void Only_we_publish(string key, int status)
    {
        var answer = _platform.Browse(admin =>
        {
            admin.DefaultRequestHeaders.Add("X-Admin-Key", key);
            return admin.PostAsJsonAsync("/admin/publish", new { settings = new { maintenance = true } });
        });
        Assert.Equal(status, (int)answer.StatusCode);

        using var game = _platform.Start();
        game.LogIn();
        // The status alone could mislead, so the session has to show maintenance after 200 and
        // mustn't after 401.
        Assert.Equal(
            status == 200, game.Ask<SessionData>(a => game.Client.GetSession(r => a(r))).errors.Contains((int)ERROR_GAME_IN_MAINTENANCE));
    }

    private static void Erase(TestGame game) =>
        Assert.False(game.Ask<JsonData>(a => game.Client.EraseAccountData(r => a(r))).HasErrors());

    /// <summary>
    /// Turns a maker's token into a session: TryLogIn only returns the new access token, so it is
    /// set by hand before Load needs it. The caller has to dispose the game.
    /// </summary>
    private TestGame SignIn(string device = "device", string address = ADDRESS)
    {
        var game = _platform.Start(device);
        game.Client.AccessToken = game.TryLogIn(AccountTypes.QUILLON_LOGIN, "whatever", TokenOf(address, game)).access_token;
        game.Load();
        return game;
    }

    private EmptyData Link(TestGame game)
    {
        var token = TokenOf(ADDRESS, game);
        // The maker's ID comes from binding the token first; AddAccount then gets both. The answer
        // goes back unchecked, for the caller to judge.
        var maker = game.Ask<QuillonBindData>(a => game.Client.BindQuillon(token, r => a(r))).account_id;
        var account = new UserAccountStruct { account_type = (int)AccountTypes.QUILLON_LOGIN, account_id = maker, access_token = token };
        return game.Ask<EmptyData>(a => game.Client.AddAccount(account, r => a(r)));
    }

    private string TokenOf(string address, TestGame game)
    {
        // A mailbox gets one sign-in mail a minute, so without this step a second call for the
        // same address would leave Confirm with an old link. Callers should expect the calendar to
        // move.
        _calendar.Pass(TimeSpan.FromMinutes(1));
        game.Ask<QuillonLoginData>(a => game.Client.LoginQuillon(address, r => a(r)));
        Confirm(address);
        // The password is the one that Confirm has just set, so the two have to be changed
        // together.
        return game.Ask<QuillonLoginGetOAuthTokenData>(
            a => game.Client.LoginQuillonGetOAuthToken(address, "a good password", null, "password", r => a(r))).access_token!;
    }

    /// <summary>The gardens that anybody can open on this device.</summary>
    private static List<UserData<IServerPublicData>> Recoverable(TestGame game) =>
        game.Ask<RecoveredUserData<IServerPublicData>>(a => game.Client.RecoverUser(game.Device.UniqueId, r => a(r))).users;

    /// <summary>Sends for a player what her game never would.</summary>
    private string Post(TestGame game, string endpoint, string body, int saveNumber = 0) => _platform.Browse(async http =>
    {
        // These headers stand in for those of the client: device and token must belong together,
        // or the server refuses the session before it reads the body.
        http.DefaultRequestHeaders.Add("device-id", game.Device.UniqueId);
        http.DefaultRequestHeaders.Add("Authorization", "Bearer " + game.Client.AccessToken);
        http.DefaultRequestHeaders.Add("save-seq", $"{saveNumber}");
        using var content = new StringContent(body);
        return await (await http.PostAsync(new Uri("amberlea/api/" + endpoint, UriKind.Relative), content)).Content.ReadAsStringAsync();
    });

    /// <summary>Follows the link in the last mail and chooses a password.</summary>
    private void Confirm(string address)
    {
        // Fails early if no new mail went to this address, before the link of somebody else is
        // followed.
        Assert.Equal(address, _platform.Mails[^1].Address);
        var link = new Uri(Regex.Match(_platform.Mails[^1].Text, "http\\S+").Value);
        // Opening the link only brings up the question; the form posted below is what confirms it.
        Assert.Contains("Is it you?", _platform.Browse(browser => browser.GetStringAsync(link)));
        // Takes what follows the first equals sign, so "?a=xyz" gives "xyz". This holds while the
        // link has one parameter and its value contains no equals sign.
        using var form = new FormUrlEncodedContent([new("token", link.Query.Split('=')[1]), new("password", "a good password")]);
        Assert.Contains("Done", _platform.Browse(async browser => await (await browser.PostAsync(link, form)).Content.ReadAsStringAsync()));
    }
}
