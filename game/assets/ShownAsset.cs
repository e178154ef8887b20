namespace Amberlea.Assets;

/// <summary>What a view shows of all that it asked for: holds one load and gives back every other. The newest request wins.</summary>
internal sealed class ShownAsset<T> : IDisposable
    where T : class
{
    private AssetHandle<T>? _handle;
    private int _requests;
    private int _shownRequest;

    /// <summary>Loads an asset and gives it to the view, unless the load was cancelled or the view shows a newer one by then.</summary>
    public async Task LoadAsync(
        Func<CancellationToken, Task<AssetHandle<T>?>> load, Action<T> show, CancellationToken viewEnds, CancellationToken callerEnds)
    {
        var request = ++_requests;
        AssetHandle<T>? handle;
        using (var either = CancellationTokenSource.CreateLinkedTokenSource(viewEnds, callerEnds))
            handle = await load(either.Token);

        if (handle is null)
            return;

        if (request < _shownRequest)
        {
            handle.Dispose();
            return;
        }

        _handle?.Dispose();
        (_handle, _shownRequest) = (handle, request);
        show(handle.Result!);
    }

    /// <summary>Gives the asset back, and with it all that was asked for so far.</summary>
    public void Dispose()
    {
        _handle?.Dispose();
        _handle = null;
        _shownRequest = _requests + 1;
    }
}
