/*
 * Runs the mail controller, queue and consumers against a test platform whose campaigns give the
 * player four mails. Start wires service, queue and controller together, Pass moves the game's
 * frames on so that the controller looks for mail, and Consumer notes what it was handed. The
 * server's request log then tells how often the mailbox was looked at or marked; a CheckMailbox
 * call made by a test counts there too.
 */
using Hubline;
using Quillon.Keystrand.MailSystem;

namespace Amberlea.Tests.Platform.Mail;

public sealed class MailQueueTests : IDisposable
{
    private readonly TestPlatform _platform = new(
        """
        {"campaigns":[
          {"name":"1","data":{"mail_type":0,"message":"a"}},
          {"name":"2","data":{"mail_type":0,"message":"b"}},
          {"name":"3","data":{"mail_type":5,"message":"for nobody"}},
          {"name":"4","data":{"mail_type":1,"message":"c"}}]}
        """);

    public void Dispose() => _platform.Dispose();

    [Fact]
    public void Each_mail_reaches_its_consumer_once_and_one_without_a_consumer_stays_unread()
    {
        using var game = _platform.Start();
        game.LogIn();
        var gifts = new Consumer(MailTypes.Gift, true);
        var messages = new Consumer(MailTypes.Message, false);
        using var controller = Start(game, gifts, messages);
        // 65 seconds hold two looks, and the second mustn't hand out a, b or c again.
        Pass(game, seconds: 65);

        Assert.Equal("a b c", string.Join(' ', [.. gifts.Mails, .. messages.Mails]));
        // Two requests mark three mails: a and b go as one batch, c by itself.
        Assert.Equal(2, _platform.Server.Log.To("mailbox/read").Count);
        Assert.Equal(2, _platform.Server.Log.To("mailbox").Count);
        Assert.Equal(
            "for nobody", Assert.Single(game.Ask<MailboxData>(a => game.Client.CheckMailbox(r => a(r))).mailItems).mailBody!.message);
    }

    [Fact]
    public void A_gift_that_was_given_is_marked_even_when_the_next_one_fails()
    {
        using var game = _platform.Start();
        game.LogIn();
        using var controller = Start(game, new Consumer(MailTypes.Gift, true, failsAt: "b"));
        Pass(game, seconds: 31);
        Assert.DoesNotContain(game.Ask<MailboxData>(a => game.Client.CheckMailbox(r => a(r))).mailItems, m => m.mailBody!.message == "a");

        // The failure has ended the looks; they can begin anew.
        var looks = _platform.Server.Log.To("mailbox").Count;
        Pass(game, seconds: 31);
        Assert.Equal(looks, _platform.Server.Log.To("mailbox").Count);
        controller.ManualStart();
        Pass(game, seconds: 31);
        Assert.Equal(looks + 1, _platform.Server.Log.To("mailbox").Count);
    }

    private static MailController Start(TestGame game, params IMailConsumer[] consumers)
    {
        var service = new MailService(game.Factory);
        var queue = new MailQueue(service);
        queue.RegisterConsumers(consumers);
        var controller = new MailController(service, queue, new(), game.Frames.Runtime.Waits);
        controller.ManualStart();
        // The second start mustn't add a second series of looks, or the counts in the tests would
        // double.
        controller.ManualStart();
        return controller;
    }

    /// <summary>
    /// Ten frames of 0.1 seconds make one second, so 31 seconds are 310 frames.
    /// </summary>
    private static void Pass(TestGame game, int seconds) => game.Frames.Frame(seconds * 10, seconds: 0.1);

    private sealed class Consumer(MailTypes type, bool isBatching, string? failsAt = null) : IMailConsumer
    {
        public List<string?> Mails { get; } = [];

        public MailTypes MailType => type;

        public bool IsBatchingSupported => isBatching;

        public Task<bool> ProcessMailItemAsync(InMailItem mailItem, CancellationToken token)
        {
            Mails.Add(mailItem.mailBody!.message);
            // The mail is noted before the failure. As the method isn't async, the exception
            // leaves it at once and not in a failed task.
            return mailItem.mailBody.message == failsAt
                ? throw new InvalidOperationException("The gift is unknown.")
                : Task.FromResult(true);
        }
    }
}
