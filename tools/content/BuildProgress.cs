namespace Amberlea.ContentBuild;

/// <summary>Tells a waiting person how far the build is: one line that moves in a terminal, a few lines elsewhere.</summary>
public sealed class BuildProgress(TextWriter output, int total)
{
    private readonly Lock _lock = new();
    private int _done;
    private int _shownTenth;

    public void Done(string name)
    {
        lock (_lock)
        {
            _done++;
            if (!Console.IsOutputRedirected)
                output.Write($"\r\e[KContent: {_done} of {total}  {name}");
            else if (_done * 10 / total > _shownTenth)
                output.WriteLine($"Content: {(_shownTenth = _done * 10 / total) * 10} %");
        }
    }

    public void End(string? summary)
    {
        if (!Console.IsOutputRedirected)
            output.Write("\r\e[K");
        if (summary is not null)
            output.WriteLine(summary);
    }
}
