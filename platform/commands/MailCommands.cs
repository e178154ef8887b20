using static Hubline.Constants.errors;

namespace Hubline.ServerCommands;

public sealed class CheckMailbox(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    protected override void DoExecute() => Server.CheckMailbox(HandleServerResponse);
}

public sealed class CreateMail(string mailBody, Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    public string MailBody { get; } = mailBody;

    protected override void DoExecute() => Server.CreateMail(MailBody, HandleServerResponse);
}

public sealed class MarkAsRead(int id, Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    public int ID { get; } = id;

    protected override void DoExecute() => Server.MarkAsRead(ID, HandleServerResponse);
}

public sealed class MarkListAsRead(List<int> ids, Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    public List<int> IDs { get; } = ids;

    protected override void DoExecute() => Server.MarkListAsRead(IDs, HandleServerResponse);
}

public sealed class CheckNews(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    protected override void DoExecute() => Server.CheckNews(HandleServerResponse);
}

/// <summary>Redeems a coupon. A refused one is a success whose answer carries the reason.</summary>
public sealed class CouponRedeem : OptionalCommand
{
    public CouponRedeem(string couponCode, Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
        : base(onSuccess, onFail, services)
    {
        CouponCode = couponCode;
        AddPermissibleErrors(ERROR_COUPON_EXHAUSTED, ERROR_COUPON_EXPIRED, ERROR_COUPON_INVALID);
    }

    public string CouponCode { get; }

    protected override void DoExecute() => Server.CouponRedeem(CouponCode, HandleServerResponse);
}
