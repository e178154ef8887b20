/*
 * Registers the mail controller, the mail service and the mail queue with the given bindings.
 */
using Engine;

namespace Quillon.Keystrand.MailSystem;

public static class MailSystemInstaller
{
    public static void Install(Bindings bindings)
    {
        bindings.Bind<MailController>();
        bindings.Bind<MailService>();
        bindings.Bind<MailQueue>();
    }
}
