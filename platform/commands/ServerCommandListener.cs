namespace Hubline.ServerCommands;

/// <summary>Knows every command that isn't finished, and tells when one needs the player or a restart.</summary>
public sealed class ServerCommandListener
{
    private readonly HashSet<ServerCommand> _commands = [];

    public event Action<ServerCommand>? OnRequiresNoisyRetry;
    public event Action<ServerCommand>? OnRequiresGameRestart;

    public void ListenTo(ServerCommand command)
    {
        if (_commands.Add(command))
            command.OnAfterExecution += HandleOnAfterExecution;
    }

    /// <summary>Gives up all commands. Their answers may still come; nobody hears of them.</summary>
    public void InterruptAll()
    {
        foreach (var command in _commands)
            command.Interrupt();
        _commands.Clear();
    }

    public T? Get<T>()
        where T : ServerCommand => _commands.OfType<T>().FirstOrDefault();

    public bool HasAny<T>()
        where T : ServerCommand => Get<T>() is not null;

    private void HandleOnAfterExecution(ServerCommand command)
    {
        switch (command.Status)
        {
            case ServerCommandStatus.Success or ServerCommandStatus.Fail or ServerCommandStatus.Interrupted:
                _commands.Remove(command);
                break;
            case ServerCommandStatus.RetryNoisy:
                OnRequiresNoisyRetry?.Invoke(command);
                break;
            case ServerCommandStatus.Restart:
                _commands.Remove(command);
                OnRequiresGameRestart?.Invoke(command);
                break;
        }
    }
}
