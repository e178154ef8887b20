namespace Hubline.ServerCommands;

/// <summary>A booking of premium currency. Offline it waits in a queue, which is as good as done.</summary>
public abstract class CurrencyCommand(Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
    : ServerCommand(onSuccess, onFail, services)
{
    protected override bool IsAllowedOffline(ReturnedData reply) => IsUsableOffline(reply);
}

/// <summary>Books premium currency that the player has earned.</summary>
public sealed class AddHC(
    string source,
    int amount,
    int? lastTransaction,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : CurrencyCommand(onSuccess, onFail, services)
{
    public AddHC(string source, int amount, Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
        : this(source, amount, lastTransaction: null, onSuccess, onFail, services)
    {
    }

    public string Source { get; } = source;
    public int Amount { get; } = amount;
    public int LastTransaction { get; } = lastTransaction ?? 0;
    public bool HasLastTransaction { get; } = lastTransaction is not null;

    protected override void DoExecute() => Server.AddHC(Source, Amount, LastTransaction, HandleServerResponse);
}

/// <summary>Books premium currency that the player has spent.</summary>
public sealed class SpendHC(
    string item,
    int cost,
    int quantity,
    int? lastTransaction,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : CurrencyCommand(onSuccess, onFail, services)
{
    public SpendHC(
        string item, int cost, int quantity, Action<ServerCommand>? onSuccess, Action<ServerCommand>? onFail, CommandServices services)
        : this(item, cost, quantity, lastTransaction: null, onSuccess, onFail, services)
    {
    }

    public string Item { get; } = item;
    public int Cost { get; } = cost;
    public int Quantity { get; } = quantity;
    public int LastTransaction { get; } = lastTransaction ?? 0;
    public bool HasLastTransaction { get; } = lastTransaction is not null;

    protected override void DoExecute() => Server.SpendHC(Item, Cost, Quantity, LastTransaction, HandleServerResponse);
}

public sealed class InitialiseHCBalance(
    string source,
    int startBalance,
    Action<ServerCommand>? onSuccess,
    Action<ServerCommand>? onFail,
    CommandServices services)
    : CurrencyCommand(onSuccess, onFail, services)
{
    public string Source { get; } = source;
    public int StartBalance { get; } = startBalance;

    protected override void DoExecute() => Server.InitialiseHCBalance(Source, StartBalance, HandleServerResponse);
}
