/*
 * Checks that mail, coupons and the newsletter reach the player once and survive crashes, refusals
 * and a missing network. Tests publish to a test server, let the headless game fetch and show what
 * came, then compare amounts, dialogs and the requests in the server's log. Time matters
 * throughout: the mailbox is asked after a save, yet not again within twenty seconds, so many
 * tests play on for a minute or more before they claim that nothing further comes. Helpers at the
 * end enter an address, force a save and stand in for a refused command.
 */
using Amberlea.Mail;
using Amberlea.Tests.Platform;
using Gatewise.Managers;
using Hubline;
using Hubline.ServerCommands;

namespace Amberlea.Tests.Mail;

public sealed class MailTests : IDisposable
{
    private const string TEN_AMBER =
        """{"campaigns":[{"name":"1","data":{"mail_type":1,"message":"For you","attachments":[{"item_name":"HC","item_quantity":10}]}}]}""";

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(1);

    /// <summary>
    /// Counts the log anew at each use, so a test can compare it before and after a step.
    /// </summary>
    private int Marks => _game.Platform.Server.Log.To("mailbox/read").Count;

    private int Asked => _game.Platform.Server.Log.To("mailbox").Count;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Mail_brings_its_items_once_whatever_else_lies_in_the_box()
    {
        var (amber, nectar) = (_game.Amount("ITEM_HC"), _game.Amount("ITEM_NECTAR"));
        // The faulty mails lie around the good one and must neither stop it nor give anything
        // themselves. The huge one asks for 2147483640 amber, only 7 below the largest int, so
        // adding it to a larger balance would overflow; its single nectar must not arrive either.
        // The names HC and SC in the good mail lead to ITEM_HC and ITEM_NECTAR.
        _game.Platform.RestartServer(path => TestPlatform.Execute(
            path,
            """
            INSERT INTO campaigns (name, data) VALUES
              ('1', '{"mail_type":6,"data":{"Amberlea":{"giftID":"ITEM_HC:many"}}}'),
              ('2', '{"mail_type":1,"message":"Lost","attachments":[{"item_name":"ITEM_NOBODY_KNOWS","item_quantity":1}]}'),
              ('gap', '{"mail_type":1,"attachments":[null]}'),
              ('empty', '{"mail_type":1,"attachments":[{"item_name":"","item_quantity":1},{}]}'),
              ('huge', '{"mail_type":6,"data":{"Amberlea":{"giftID":"ITEM_NECTAR:1,ITEM_HC:2147483640"}}}'),
              ('3', '{"mail_type":1,"message":"For you {0}","attachments":[{"item_name":"HC","item_quantity":10},{"item_name":"SC","item_quantity":50}]}'),
              ('4', '{"mail_type":5,"message":"Hello"}')
            """));
        _game.Crash().Await("MailModalDialog").Play(1);
        // The braces in the message must be shown as they are, not taken for a format placeholder.
        Assert.Equal(("Quillon", "For you {0}"), (_game.TextOf("Dialog/Ribbon/Title"), _game.TextOf("Dialog/Body")));
        Assert.Equal(2, _game.Find("Shelf/Items").Children.Count);
        Assert.Equal((amber + 10, nectar + 50), (_game.Amount("ITEM_HC"), _game.Amount("ITEM_NECTAR")));

        _game.Tap("Buttons/Accept");
        // Keeps the canvas's own list of children, so the later check sees the same list once the
        // gains have faded.
        var gains = _game.Runtime.Scenes.Loaded.Single(s => s.Name == "ItemFeedbackHUD").At("Canvas")!.Children;
        Assert.Equal(2, gains.Count);
        // Between two dialogs there is no body to read, so its presence is asked first.
        _game.Until(() => _game.Has("Dialog/Body") && _game.TextOf("Dialog/Body") == "Hello", "the next letter");
        Assert.Empty(gains);
        _game.Play();
        _game.Tap("Buttons/Accept").Play(70);
        Assert.Equal(0, _game.Get<ModalDialogController>().DialogQueueLength);

        _game.Restart().Play(70);
        // The second start must not unpack the mail again, which 70 seconds give it time to do.
        Assert.Equal((amber + 10, nectar + 50), (_game.Amount("ITEM_HC"), _game.Amount("ITEM_NECTAR")));
        Assert.Equal(0, _game.Get<ModalDialogController>().DialogQueueLength);
    }

    [Theory]
    [InlineData("it is unpacked")]
    [InlineData("it is saved")]
    [InlineData("it is read")]
    public void A_game_that_dies_over_a_mail_neither_loses_nor_doubles_its_items(string when)
    {
        var amber = _game.Amount("ITEM_HC");
        var faults = _game.Platform.Server.Faults;
        var saving = _game.Runtime.Project.Resolve<IPersistenceManager>();
        // The server begins to answer 500 at the moment under test: when the items arrive, or
        // after the first save that holds them. In the third case it stays well and the mark gets
        // through.
        _game.Get<Inventory>().OnItemChanged += (_, _, _, _) => faults.Status = when == "it is unpacked" ? 500 : null;
        saving.OnPostSave += _ => faults.Status = when == "it is saved" && _game.Amount("ITEM_HC") > amber ? 500 : null;
        _game.Platform.Publish(TEN_AMBER);
        _game.Until(() => _game.Amount("ITEM_HC") > amber, "the mail").Play(0.1);
        // Proves that the failure struck at the intended moment, since only the last case may have
        // marked the mail by now.
        Assert.Equal(when == "it is read", Marks > 0);

        faults.Status = null;
        _game.Crash().Play(130);
        // Exactly one mark means that an unfinished one is sent after the crash, and a finished
        // one is not repeated.
        Assert.Equal((amber + 10, 1), (_game.Amount("ITEM_HC"), Marks));

        // A restart from within the game has to remember the mail just as well as a new start.
        _game.Get<IRestartController>().RestartGame();
        _game.Play(0.1).GoIn().Play(70);
        Assert.Equal((amber + 10, 1), (_game.Amount("ITEM_HC"), Marks));
    }

    [Fact]
    public void A_new_mail_with_an_old_one_s_number_brings_its_items_too()
    {
        var amber = _game.Amount("ITEM_HC");
        // GetTempFileName creates the file, which is why the copy has to overwrite it.
        var old = Path.GetTempFileName();
        _game.Platform.RestartServer(path => File.Copy(path, old, overwrite: true));
        _game.Crash().Platform.Publish(TEN_AMBER);
        _game.Until(() => _game.Amount("ITEM_HC") > amber, "the mail").Play(30);

        // The server's data goes back to before the first mail, so the next mail is given a number
        // the game already knows. Only the quoted campaign name changes; its type and quantity
        // have no quotes.
        _game.Platform.RestartServer(path => File.Move(old, path, overwrite: true));
        _game.Crash().Platform.Publish(TEN_AMBER.Replace("\"1\"", "\"2\"", StringComparison.Ordinal));
        _game.Play(130);
        Assert.Equal(amber + 20, _game.Amount("ITEM_HC"));
    }

    [Fact]
    public void A_letter_comes_again_until_it_has_been_closed()
    {
        _game.Platform.Publish("""{"campaigns":[{"name":"1","data":{"mail_type":5,"message":"Hello"}}]}""");
        _game.Await("MailModalDialog").Play(70).Restart().Await("MailModalDialog").Play();
        // Being shown is not enough to mark a letter as read, and after the restart it stands in
        // the queue once.
        Assert.Equal((0, 1), (Marks, _game.Get<ModalDialogController>().DialogQueueLength));
        _game.Tap("Buttons/Accept").Play();
        Assert.Equal(1, Marks);
        Assert.DoesNotContain("MailModalDialog", _game.Restart().Play(70).Screens);
    }

    [Fact]
    public void A_developer_s_test_mail_comes_back_to_her()
    {
        _game.Container.Make<MailDebugTester>().SendTestMail();
        Assert.Equal("testMessage", _game.Await("MailModalDialog").Play().TextOf("Dialog/Body"));
    }

    [Fact]
    public void The_mailbox_is_asked_after_a_save_but_not_again_within_twenty_seconds()
    {
        var asked = Asked;
        // Waits for a fresh look, so the twenty seconds start at a known moment.
        _game.Until(() => Asked > asked, "a look after one of the game's own saves");
        Save();
        _game.Play(15);
        Save();
        // The look itself accounts for the one. Only about 15.2 seconds have passed, so both saves
        // stay without an answer.
        Assert.Equal(asked + 1, Asked);
        _game.Play(5);
        Save();
        // With 5 seconds more the pause is over at about 20.2, and the save leads to a second
        // look.
        Assert.Equal(asked + 2, Asked);
    }

    [Fact]
    public void A_coupon_is_answered_and_its_present_comes_by_mail()
    {
        _game.Platform.Publish("""
            {"coupons":[{"code":"TEA","gift":"ITEM_HC:7","from":"Quill","message":"Drink it warm"},
             {"code":"COLD","gift":"ITEM_HC:1","expires_on":1}]}
            """);
        var amber = _game.Amount("ITEM_HC");
        // Lets the mailbox's twenty seconds run out, so the present need not wait for them.
        _game.Play(21);
        // Spaces around the code and its case make no difference.
        Assert.Equal("It worked", AnswerTo(" tea "));
        _game.Tap("Buttons/Accept").Await("MailModalDialog").Play();
        Assert.Equal(("Quill", amber + 7), (_game.TextOf("Dialog/Ribbon/Title"), _game.Amount("ITEM_HC")));
        foreach (var (code, answer) in new[] { ("TEA", "Used up"), ("COLD", "Too late"), ("COFFEE", "Unknown code") })
        {
            // Closes what the round before left open: first the present's mail, then the last
            // answer.
            _game.Tap("Accept").Play();
            Assert.Equal(answer, AnswerTo(code));
        }

        string AnswerTo(string code)
        {
            _game.Get<ModalDialogController>().Enqueue(new CouponModalDialog(_game.Get<CouponModalDialogSceneController>()));
            _game.Play().Tap("Buttons/Accept").Play();
            // An empty code must leave the dialog open, ready for the real one.
            Assert.Contains("CouponModalDialog", _game.Screens);

            _game.Tap("Code");
            _game.Runtime.Input.Type(code);
            return _game.Play(0.1).Tap("Buttons/Accept").Await("GenericModalDialog").Play().TextOf("Dialog/Ribbon/Title");
        }
    }

    /// <summary>
    /// The first reason decides: 50 before 49 gives Too late, though 49 alone gives Unknown code. A
    /// number without a text of its own and an empty list both end in the general answer.
    /// </summary>
    [Theory]
    [InlineData("No internet", 42)]
    [InlineData("Unknown code", 49)]
    [InlineData("Too late", 50, 49)]
    [InlineData("Used up", 51)]
    [InlineData("That did not work", 7)]
    [InlineData("That did not work")]
    public void A_refused_coupon_is_told_with_its_first_reason(string title, params int[] reasons)
    {
        _game.Get<ModalDialogController>().Enqueue(new CouponModalDialog(_game.Get<CouponModalDialogSceneController>()));
        _game.Play();
        var command = new Refused(reasons, _game.Get<CommandServices>());
        command.Execute();
        _game.Runtime.Scenes.Find<CouponModalDialogView>()!.OnRedeemFail(command);
        // The answer waits behind the coupon dialog and is seen once that is closed.
        _game.Tap("Buttons/Decline").Play();
        Assert.Equal(title, _game.TextOf("Dialog/Ribbon/Title"));
    }

    [Fact]
    public void Without_the_internet_a_coupon_and_an_address_are_answered_once()
    {
        _game.Runtime.Device.HasNetwork = false;
        _game.Get<ModalDialogController>().Enqueue(new CouponModalDialog(_game.Get<CouponModalDialogSceneController>()));
        _game.Play().Tap("Code");
        _game.Runtime.Input.Type("TEA");
        _game.Play(0.1).Tap("Buttons/Accept").Await("GenericModalDialog").Play();
        Assert.Equal("No internet", _game.TextOf("Dialog/Ribbon/Title"));
        _game.Tap("Buttons/Accept").Get<ModalDialogController>().Enqueue(
            new NewsletterSubscribeModalDialog(_game.Get<NewsletterSubscribeModalDialogSceneController>()));
        SignUp("bee@garden.example");
        Assert.Contains("we need the internet", _game.TextOf("Dialog/Body"), StringComparison.Ordinal);
        // The dialog is the whole answer, with no general server error beside it.
        Assert.DoesNotContain("LoginServerErrorView", _game.Screens, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_coupon_is_sent_once_however_often_she_clicks_or_presses_enter(bool byKey)
    {
        _game.Get<ModalDialogController>().Enqueue(new CouponModalDialog(_game.Get<CouponModalDialogSceneController>()));
        _game.Play().Tap("Code");
        // The button is found before the first press, because the dialog may already be closing at
        // the second.
        var (input, button) = (_game.Runtime.Input, (UiRect)_game.Find("Buttons/Accept").Transform);
        input.Type("TEA");
        _game.Play(0.1);
        for (var i = 0; i < 2; i++)
        {
            if (byKey)
                input.PressKey(Key.Enter);
            else
                input.Press(0, button.WorldRect.Centre);
            _game.Play(0.04);
            // Both are released whichever was pressed, so the second round starts with a new
            // press.
            input.ReleaseKey(Key.Enter);
            input.Release(0, button.WorldRect.Centre);
            _game.Play(0.04);
        }

        _game.Play();
        Assert.Single(_game.Platform.Server.Log.To("redeem"));
    }

    [Fact]
    public void Who_is_refused_by_the_newsletter_may_try_again()
    {
        _game.Get<ModalDialogController>().Enqueue(
            new NewsletterSubscribeModalDialog(_game.Get<NewsletterSubscribeModalDialogSceneController>()));
        SignUp("nowhere");
        Assert.Equal("That did not work", _game.TextOf("Dialog/Ribbon/Title"));
        _game.Tap("Buttons/Accept");
        // Nothing is enqueued here, so the newsletter dialog must have returned by itself after
        // the refusal.
        SignUp("bee@garden.example");
        Assert.Equal("Thank you", _game.TextOf("Dialog/Ribbon/Title"));
        Assert.Contains("""{"email":"bee@garden.example","lang":"en","list_id":9}""", _game.Platform.Server.Log.To("subscribe")[^1].Body);
    }

    /// <summary>
    /// Needs the newsletter dialog to be open or queued. It ends with the answer on screen, which
    /// the caller must close before another try.
    /// </summary>
    private void SignUp(string address)
    {
        _game.Await("NewsletterSubscribeModalDialog").Play().Tap("Address");
        _game.Runtime.Input.Type(address);
        _game.Play(0.1).Tap("Buttons/Accept").Await("GenericModalDialog").Play();
    }

    private void Save()
    {
        _game.Runtime.Project.Resolve<IPersistenceManager>().SaveGameAsync().Forget();
        // Gives the save time to finish; this tenth of a second counts in tests that measure the
        // mailbox's pause.
        _game.Play(0.1);
    }

    private sealed class Refused(int[] reasons, CommandServices services) : ServerCommand(null, null, services)
    {
        /// <summary>
        /// Answers itself with the given reasons, so no request has to be sent.
        /// </summary>
        protected override void DoExecute() => HandleServerResponse(new EmptyData { errors = [.. reasons] });
    }
}
