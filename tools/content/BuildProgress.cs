namespace Amberlea.ContentBuild;

/// <summary>Tells a waiting person how far the build is: one line that moves in a terminal, a few lines elsewhere.</summary>
public sealed class BuildProgress : IDisposable
{
    private const string ERASE = "\r\e[K";

    private readonly Lock _lock = new();
    private readonly TextWriter _output;
    private readonly TextWriter? _terminal;
    private readonly int _total;
    private int _done;
    private int _shownTenth;

    public BuildProgress(TextWriter output, int total)
    {
        (_output, _total) = (output, total);
        _terminal = Terminal();
    }

    public void Done(string name)
    {
        lock (_lock)
        {
            _done++;
            if (_terminal is not null)
                _terminal.Write($"{ERASE}Content: {_done} of {_total}  {name}");
            else if (_done * 10 / _total > _shownTenth)
                _output.WriteLine($"Content: {(_shownTenth = _done * 10 / _total) * 10} %");
        }
    }

    public void End(string? summary)
    {
        _terminal?.Write(ERASE);
        if (summary is not null)
            _output.WriteLine(summary);
    }

    public void Dispose() => _terminal?.Dispose();

    /// <summary>"dotnet run" keeps back what a build writes, so the line goes past it to the terminal, where there is one.</summary>
    private static StreamWriter? Terminal()
    {
        if (OperatingSystem.IsWindows())
            return Console.IsOutputRedirected ? null : new StreamWriter(Console.OpenStandardOutput()) { AutoFlush = true };

        try
        {
            var terminal = new FileStream("/dev/tty", FileMode.Open, FileAccess.Write, FileShare.ReadWrite, 0);
            return new StreamWriter(terminal) { AutoFlush = true };
        }
        catch (Exception none) when (none is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
