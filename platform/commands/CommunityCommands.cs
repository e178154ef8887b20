using static Hubline.Constants.errors;

namespace Hubline.ServerCommands;

public sealed class PublicCounterCheck(
    string counterKey,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    public string CounterKey { get; } = counterKey;

    protected override void DoExecute() => Server.PublicCounterCheck(CounterKey, HandleServerResponse);
}

public sealed class PublicCounterIncrement(
    string counterKey,
    int increment,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    public string CounterKey { get; } = counterKey;
    public int Increment { get; } = increment;

    protected override void DoExecute() => Server.PublicCounterIncrement(CounterKey, Increment, HandleServerResponse);
}

public sealed class PublicCountersCheckAll(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    protected override void DoExecute() => Server.PublicCountersCheckAll(HandleServerResponse);
}

public sealed class SubscribeToNewsletter(
    string email,
    string language,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : OptionalCommand(onSuccess, onFail, services)
{
    public string Email { get; } = email;
    public string Language { get; } = language;

    protected override void DoExecute() => Server.SubcribeToNewsletter(Email, Language, HandleServerResponse);
}

public sealed class SubscribeToNewsletterWithListID(
    string email,
    string language,
    int listId,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : OptionalCommand(onSuccess, onFail, services)
{
    public string Email { get; } = email;
    public string Language { get; } = language;
    public int ListId { get; } = listId;

    protected override void DoExecute() => Server.SubscribeToNewsletter(Email, Language, ListId, HandleServerResponse);
}

public sealed class GetFriends(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    protected override void DoExecute() => Server.GetFriends(HandleServerResponse);
}

public sealed class GetFriendCode(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    protected override void DoExecute() => Server.GetFriendCode(HandleServerResponse);
}

/// <summary>Links a friend. Why it was refused is for the owner to read.</summary>
public sealed class AddFriend : ServerCommand
{
    public AddFriend(string friendCode, Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
        : base(onSuccess, onFail, services)
    {
        FriendCode = friendCode;
        AddPermissibleErrors(
            ERROR_UPDATING_FRIENDS, ERROR_FRIEND_LIMIT_EXCEEDED, ERROR_DUPLICATED_FRIEND, ERROR_INVALID_FRIEND_CODE,
            ERROR_FRIEND_CODE_EXHAUSTED);
    }

    public string FriendCode { get; }

    protected override void DoExecute() => Server.AddFriend(FriendCode, HandleServerResponse);
}

public sealed class RemoveFriend(
    string friendUserID,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    public string FriendUserID { get; } = friendUserID;

    protected override void DoExecute() => Server.RemoveFriend(FriendUserID, HandleServerResponse);
}
