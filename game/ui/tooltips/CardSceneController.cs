namespace Amberlea.UI;

/// <summary>Opens a card over the screen. A newer one takes the place of the one that is open.</summary>
public abstract class CardSceneController<TCard>(string sceneAssetID) : PanelSceneController<TCard>(sceneAssetID)
    where TCard : Card
{
    [Inject] private readonly IWaits _waits = null!;

    private Action<TCard> _setup = null!;
    private Task? _opening;

    /// <summary>Opens the card. While it's on its way, a further request only changes what it will show.</summary>
    protected Task OpenAsync(Action<TCard> setup)
    {
        _setup = setup;
        return _opening is { IsCompleted: false } ? _opening : _opening = ReplaceAsync();
    }

    protected override Task SetupAsync(TCard panel)
    {
        panel.Object.Add(new BackNavigationComponent { BackEvent = () => CloseMenuAsync().Forget() });
        return Task.CompletedTask;
    }

    private async Task ReplaceAsync()
    {
        if (IsLoadingOrLoaded)
        {
            await UnloadSceneAsync();
            await _waits.NextFrame();
        }

        await LoadSceneAsync();
        _setup(TargetComponent);
    }
}
