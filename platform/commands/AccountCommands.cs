using static Hubline.Constants.errors;

namespace Hubline.ServerCommands;

public sealed class GetAccounts(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    protected override void DoExecute() => Server.GetAccounts(HandleServerResponse);
}

/// <summary>Links an account. Whether it was refused because it is linked already is for the owner to read.</summary>
public sealed class AddAccount : OptionalCommand
{
    public AddAccount(
        UserAccountStruct userAccount, Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
        : base(onSuccess, onFail, services)
    {
        UserAccount = userAccount;
        AddPermissibleErrors(ERROR_SOCIAL_ACCOUNT_EXISTS_UNMOVABLE, ERROR_DUPLICATE_SOCIAL_ACCOUNT_TYPE);
    }

    public UserAccountStruct UserAccount { get; }

    protected override void DoExecute() => Server.AddAccount(UserAccount, HandleServerResponse);
}

/// <summary>Has the server forget all that it knows of the person.</summary>
public sealed class EraseAccountData(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    protected override void DoExecute() => Server.EraseAccountData(HandleServerResponse);
}

public sealed class SetDisplayDetails(
    string? displayName,
    string? displayPicture,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    public string? DisplayName { get; } = displayName;
    public string? DisplayPicture { get; } = displayPicture;

    protected override void DoExecute() => Server.SetDisplayDetails(DisplayName, DisplayPicture, HandleServerResponse);
}

/// <summary>Looks up who has played on a device.</summary>
public sealed class RecoverUser(string deviceID, Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : OptionalCommand(onSuccess, onFail, services)
{
    public string DeviceID { get; } = deviceID;

    protected override void DoExecute() => Server.RecoverUser(DeviceID, HandleServerResponse);
}
