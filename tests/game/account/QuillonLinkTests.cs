using System.Text.RegularExpressions;
using Amberlea.Account;
using Amberlea.Save;
using Quillon.Keystrand.Core.Events;
using static Hubline.Constants;

namespace Amberlea.Tests.Game;

public sealed class QuillonLinkTests
{
    private const string SCREEN = nameof(LoginQuillonRegisterScene);

    [Fact]
    public void A_garden_is_linked_to_the_account_and_a_second_garden_is_refused()
    {
        using var game = HeadlessGame.New();
        var garden = game.Screens;
        Link(game);
        Assert.Equal("Your garden now belongs to your Quillon account. It is safe there.", game.TextOf("Body"));
        Assert.Equal((int)AccountTypes.QUILLON_LOGIN, game.Get<MellixAccountProvider>().GetAccountType());
        Assert.Equal("ann@example.org", game.Get<MellixAccountProvider>().GetMakerAccountLeftHere()?.email);
        game.Tap("Accept").Play();
        Assert.Equal(garden, game.Screens);

        game.Runtime.Device.HasNetwork = false;
        game.Crash();
        Assert.Equal((int)AccountTypes.QUILLON_LOGIN, game.Get<MellixAccountProvider>().GetAccountType());
        game.Runtime.Device.HasNetwork = true;
        game.Skip(TimeSpan.FromSeconds(20));

        game.Get<EventBus>().FireEvent(GlobalEventType.RestartWithLogout);
        game.Play().GoIn().Skip(TimeSpan.FromMinutes(2));
        Link(game);
        Assert.Equal("This account already looks after another garden.", game.TextOf("Body"));
        Assert.Equal((int)AccountTypes.GUEST, game.Get<MellixAccountProvider>().GetAccountType());
    }

    private static void Link(HeadlessGame game)
    {
        game.Open(SCREEN).Play();
        game.Runtime.Input.Type("ann@example.org");
        game.Play(0.2).Tap("Login/Link").Play();
        var link = new Uri(Regex.Match(game.Platform.Mails[^1].Text, "http\\S+").Value);
        using var form = new FormUrlEncodedContent([new("token", link.Query.Split('=')[1])]);
        game.Platform.Browse(browser => browser.PostAsync(link, form));
        game.Await("GenericModalDialog").Play();
    }
}
