/*
 * Checks that mails and news of differing JSON shapes are read into one form, and that unreadable
 * ones are reported or left out. Each test logs in, sets the server's next answer and asks the
 * real client for it, so the client's own reading is what is tested.
 */
using Hubline;

namespace Amberlea.Tests.Platform;

public sealed class MailFormatTests : IDisposable
{
    private readonly TestPlatform _platform = new();

    public void Dispose() => _platform.Dispose();

    /// <summary>
    /// The expected text lists the type, the old type, the message and the attachments. For
    /// example, data "a" with amount "3" becomes a:3, while amount "many" is no number and gives no
    /// attachment. The date in the first message must stay text as written.
    /// </summary>
    [Theory]
    [InlineData("""{"mail_type":0,"message":"2024-01-01T00:00:00","attachments":[{"item_name":"a","item_quantity":2}]}""",
        "0 -1 2024-01-01T00:00:00 a:2")]
    [InlineData("""{"mailType":1,"message":"m","data":{"b":2,"a":1}}""", "1 1 m b:2,a:1")]
    [InlineData("""{"mailType":1,"message":"m"}""", "1 1 m ")]
    [InlineData("""{"mailType":0,"message":"m","data":"a","amount":"3"}""", "0 -1 m a:3")]
    [InlineData("""{"mailType":0,"message":"m","data":"a","amount":"many"}""", "0 -1 m ")]
    [InlineData("""{"mailType":6,"message":"m","data":{"Amberlea":{"giftID":"a:1"}}}""", "6 6 m ")]
    [InlineData("""{"mail_type":1,"message":null,"attachments":null}""", "1 -1  ")]
    public void Mails_of_every_age_are_read(string data, string expected)
    {
        var mail = Assert.Single(Read($$"""{"errors":[],"mailItems":[{"id":4,"created_on":9,"sender":"s","data":{{data}}}]}""").mailItems);
        var body = mail.mailBody!;
        Assert.Equal((4, 9L, "s"), (mail.id, mail.createdTime, mail.sender));
        // A null list and an empty one print alike, so these cases don't tell them apart.
        Assert.Equal(
            expected,
            $"{body.mailType} {body.oldMailType} {body.message} {string.Join(',', body.attachments?.Select(a => $"{a!.itemName}:{a.itemQuantity}") ?? [])}");
    }

    /// <summary>
    /// Text that isn't JSON and an ID of the wrong type both end in an error code, not an
    /// exception.
    /// </summary>
    [Theory]
    [InlineData("no mail")]
    [InlineData("""{"mailItems":[{"id":"x"}]}""")]
    public void A_mailbox_that_cannot_be_read_says_so(string answer) =>
        Assert.Equal([(int)Hubline.Constants.errors.ERROR_MAILITEM_NOT_FOUND], Read(answer).errors);

    /// <summary>
    /// Item 2 has no readable body and is dropped. Item 3 keeps its plain title despite its broken
    /// reward.
    /// </summary>
    [Fact]
    public void News_speak_the_players_language_or_English_and_a_broken_one_is_left_out()
    {
        using var game = _platform.Start();
        game.LogIn();
        _platform.Server.Faults.Answer =
            """
            {"newsItems":[
              {"id":1,"isInternational":true,"bodyText":"{\"de\":{\"Title\":\"Hallo\"},\"en\":{\"Title\":\"Hello\"},\"it\":3}","rewardData":"{\"Rewards\":[{\"ID\":\"a\",\"ItemCount\":2}]}"},
              {"id":2,"isInternational":true,"bodyText":"none"},
              {"id":3,"titleText":"Plain","rewardData":"broken"}]}
            """;
        var news = game.Ask<NewsData>(a => game.Client.CheckNews(r => a(r))).newsItems;

        Assert.Equal([1, 3], news.Select(n => n.id));
        Assert.Equal(("a", 2), news[0].RewardObject!.Rewards.Select(r => (r.ID!, r.ItemCount)).Single());
        // German is there, French falls back to English, and a plain title serves any language.
        // The odd "it" entry must not spoil the others.
        Assert.Equal("Hallo, Hello, Plain", string.Join(", ", Title(news[0], "de"), Title(news[0], "fr"), Title(news[1], "fr")));
        // An item that names no start gets -1.
        Assert.Equal(-1, news[1].activeOn);

        static string? Title(NewsItem item, string language)
        {
            // Sets the title for the language, so it has to run before the title is read. The same
            // item is asked twice and must follow the change.
            item.CacheLocalisedText(language);
            return item.LocalisedTitle;
        }
    }

    /// <summary>
    /// Logs in before the answer is set, because the login would otherwise receive it as well.
    /// </summary>
    private MailboxData Read(string answer)
    {
        using var game = _platform.Start();
        game.LogIn();
        _platform.Server.Faults.Answer = answer;
        return game.Ask<MailboxData>(a => game.Client.CheckMailbox(r => a(r)));
    }
}
