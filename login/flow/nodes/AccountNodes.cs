using Engine;
using Hubline.ServerCommands;
using Quillon.Keystrand.Managers.Analytics;
using static Hubline.Constants;

namespace Gatewise.Nodes;

/// <summary>Takes the account with which the device was last logged in.</summary>
public sealed class GetLocalAccount : BaseNode
{
    protected override void OnExecute()
    {
        CountProgress();
        var id = Accounts.GetLocalSaveUserID();
        Tell("GetLocalUser", new EventParameter("Success", string.IsNullOrEmpty(id) ? "false" : "true"));
        if (id is null)
        {
            EndActionWithMessage(false, "Couldn't find a local account");
            return;
        }

        Accounts.SetAccount();
        EndActionWithMessage(true, "Found a local UserID! " + id);
    }
}

/// <summary>Lets the player choose an account if none is selected.</summary>
public sealed class GetAccount : BaseNode
{
    protected override void OnExecute()
    {
        if (Accounts.IsAccountSelected())
        {
            EndActionWithMessage(true, Describe() + " account type already selected");
            return;
        }

        Accounts.OnAccountSelected += HandleAccountSelected;
        Accounts.GetAccount();
    }

    protected override void OnStop() => Accounts.OnAccountSelected -= HandleAccountSelected;

    private void HandleAccountSelected() => EndActionWithMessage(true, Describe() + " account type selected");

    private string Describe() => $"{(AccountTypes)Accounts.GetAccountType()} ({Accounts.GetAccountType()})";
}

/// <summary>Begins as a new guest if no account is selected, for a flow that doesn't ask the player.</summary>
public sealed class NewGame : BaseNode
{
    protected override void OnExecute()
    {
        if (!Accounts.IsAccountSelected())
        {
            Accounts.Invalidate();
            Accounts.CreateNewGuestAccount();
            Accounts.SetAccount();
        }

        EndActionWithMessage(true, "Creating a new guest account.");
    }
}

/// <summary>Succeeds if <see cref="RecoverUser"/> has found somebody.</summary>
public sealed class HasRemoteAccounts : BaseNode
{
    protected override void OnExecute() => End(Accounts.ExistingAccounts is { Count: > 0 });
}

/// <summary>Goes on with a maker account whose sign-in link was sent before the game was closed.</summary>
public sealed class HandlePendingEmailConfirmation : BaseNode
{
    protected override void OnExecute()
    {
        if (Accounts.GetUnconfirmedQuillonEmail() is null)
        {
            EndActionWithMessage(false, "No pending email confirmation was found.");
            return;
        }

        Accounts.OnAccountSelected += Resolve;
        Accounts.OnEmailConfirmationResolved += HandleConfirmationResolved;
        Accounts.GetConfirmationForPendingEmail();
    }

    protected override void OnStop()
    {
        Accounts.OnAccountSelected -= Resolve;
        Accounts.OnEmailConfirmationResolved -= HandleConfirmationResolved;
    }

    /// <summary>A confirmed address is about to become the selected account.</summary>
    private void HandleConfirmationResolved(bool isConfirmed)
    {
        if (!isConfirmed)
            Resolve();
    }

    private void Resolve() =>
        EndActionWithMessage(
            Accounts.IsAccountSelected(), Accounts.IsAccountSelected() ? "Email confirmed" : "Email confirmation disgarded");
}

/// <summary>Asks who has played on this device before.</summary>
public sealed class RecoverUser : ServerCommandNode
{
    protected override ServerCommand CreateCommand() => Services.Commands.RecoverUser(Accounts.GetDeviceID(), HandleSuccess, _ =>
        EndActionWithMessage(false, "GetRemoteAccounts node failed because RecoverUser server command failed."));

    private void HandleSuccess(ServerCommand command)
    {
        Accounts.LoadRecoveredAccounts(command.Data);
        if (Accounts.ExistingAccounts is { Count: > 0 and var count })
            EndActionWithMessage(true, $"GetRemoteAccounts found {count} accounts.");
        else
            EndActionWithMessage(false, "GetRemoteAccounts found no accounts.");
    }
}

/// <summary>Forgets an Apple account that the device doesn't vouch for.</summary>
public sealed class VerifyAppleLogin : BaseNode
{
    protected override void OnExecute() => VerifyAsync().Forget();

    private async Task VerifyAsync()
    {
        var isAuthorised = Services.Apple is { } apple && await apple.IsAuthorisedAsync(Accounts.GetLocalSaveAccountID() ?? "");
        if (!IsRunning)
            return;

        if (!isAuthorised)
            Accounts.ForgetAccount();
        EndActionWithMessage(
            isAuthorised, isAuthorised ? "Apple user authorized." : "Apple user not authorized - invalidating saved account details.");
    }
}
