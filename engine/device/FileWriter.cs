namespace Engine;

/// <summary>
/// Writes files on another thread, so that only a frame that needs one of them waits for the disk. Each file sees its changes in order.
/// </summary>
public sealed class FileWriter(FrameContext frames) : IDisposable
{
    private readonly Dictionary<string, Task> _changes = [];

    /// <param name="change">Deals with its failures itself.</param>
    public Task Change(string path, Action change)
    {
        var last = _changes.GetValueOrDefault(path, Task.CompletedTask);
        var next = _changes[path] = Task.Run(async () =>
        {
            await last;
            change();
        });
        return frames.Outside(() => next);
    }

    /// <returns>The path, once nothing is being written there.</returns>
    public string Settled(string path)
    {
#pragma warning disable VSTHRD002 // The change never comes back to the frame loop, so waiting for it cannot deadlock.
        if (_changes.Remove(path, out var last))
            last.GetAwaiter().GetResult();
#pragma warning restore VSTHRD002
        return path;
    }

    public void Dispose()
    {
        foreach (var path in _changes.Keys.ToArray())
            Settled(path);
    }
}
