namespace Amberlea.Visitor;

/// <summary>Brings Odile into a scene. She goes with it.</summary>
public sealed class HCCharacterViewListController(HCCharacterController controller, HCCharacterView.Factory viewFactory)
    : IInitialisable, IDisposable
{
    private bool _isDisposed;

    public void Initialize() => SpawnAsync().Forget();

    public void Dispose() => _isDisposed = true;

    private async Task SpawnAsync()
    {
        await controller.InitialisationAwaiter;
        if (!_isDisposed)
            viewFactory.Create();
    }
}
