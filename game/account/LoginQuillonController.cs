using Amberlea.Save;
using Hubline;
using Hubline.ServerCommands;
using static Hubline.Constants;

namespace Amberlea.Account;

/// <summary>Links the game that is played to a maker account: first on the server, then on the device.</summary>
public sealed class LoginQuillonController(
    MellixAccountProvider accountProvider,
    ModalDialogController modalDialogController,
    IServerCommandFactory serverCommandFactory,
    GenericModalDialogSceneController genericModalDialogSceneController,
    LoginQuillonViewSceneController loginQuillonViewSceneController)
{
    /// <summary>The player has signed in to the account. The last argument is in Unix seconds.</summary>
    public void OnLoginQuillonCallback(string email, string? tokenType, string? accessToken, string? refreshToken, long tokenExpireTime)
    {
        serverCommandFactory.BindQuillon(
            accessToken ?? "",
            command =>
            {
                if (command.ExecutedOnline)
                    AddAccount(((QuillonBindData)command.Data!).account_id ?? "");
                else
                    ShowFailure();
            },
            _ => ShowFailure()).Execute();

        void AddAccount(string accountId)
        {
            // The server links an account only to whom the token proves its owner.
            var account = new UserAccountStruct
            {
                account_type = (int)AccountTypes.QUILLON_LOGIN,
                account_id = accountId,
                email = email,
                access_token = accessToken,
            };
            serverCommandFactory.AddAccount(account, HandleAnswer, _ => ShowFailure()).Execute();

            void HandleAnswer(ServerCommand command)
            {
                if (!command.ExecutedOnline)
                {
                    ShowFailure();
                    return;
                }

                if (command.Data!.errors is [var refusal, ..])
                {
                    ShowDialog($"SERVER_ERROR_NAME_{refusal}", CloseWhenAccepted);
                    return;
                }

                ShowDialog("ERROR_TITLE_11", CloseWhenAccepted);
                accountProvider.BindQuillonPlatfrom(accountId, email, tokenType, accessToken, refreshToken, tokenExpireTime);
            }
        }
    }

    /// <summary>The player may try again, or close the screen.</summary>
    private void ShowFailure()
    {
        ShowDialog("ERROR_TEXT_13", null);
        if (loginQuillonViewSceneController.IsLoaded)
            loginQuillonViewSceneController.TargetComponent.View.ShowLoginView(null);
    }

    private void ShowDialog(string bodyKey, ModalDialogResult? callback) =>
        modalDialogController.Enqueue(new("QUILLON", bodyKey, [new("OKAY")], genericModalDialogSceneController, callback));

    private void CloseWhenAccepted(ModalDialogResultType result)
    {
        if (result == ModalDialogResultType.ACCEPTED)
            loginQuillonViewSceneController.CloseMenuAsync().Forget();
    }
}
