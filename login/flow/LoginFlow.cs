using Engine;
using static Engine.Behave;
using static Hubline.Constants;

namespace Gatewise.Nodes;

/// <summary>The way from the start of the application to a game that is loaded and may be saved.</summary>
public static class LoginFlow
{
    public static BehaviourNode Build() => InOrder(
        new GetSettings(),
        new CheckVersion(),
        new GetCMPConsent(),
        FirstOf(new GetLocalAccount(), new HandlePendingEmailConfirmation(), new GetAccount()),
        For(AccountTypes.APPLE, new VerifyAppleLogin()),
        For(AccountTypes.QUILLON_LOGIN, WhenOnline(new RefreshToken())),
        new Login(),
        Try(WhenOnline(new GetSession())),
        new GetUser(),

        // Only now: the loaded game brings its own answer, and the server has to learn of a new one.
        new GetGDPRConsent(),
        new SaveUser(),
        WhenOnline(FirstOf(new GetDLC(), new ShowDLCError())));

    /// <summary>Skips what the device can't answer without the server.</summary>
    private static BehaviourNode WhenOnline(BehaviourNode node) => FirstOf(Not(new CheckIfOnline()), node);

    private static BehaviourNode For(AccountTypes type, BehaviourNode node) =>
        FirstOf(Check(variables => variables.Get<LoginServices>().Accounts.GetAccountType() != (int)type), node);
}
