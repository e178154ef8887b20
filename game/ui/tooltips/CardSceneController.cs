namespace Amberlea.UI;

/// <summary>Opens a card over the screen. A newer one takes the place of the one that is open.</summary>
public abstract class CardSceneController<TCard> : PlaceholderSceneController<TCard>
    where TCard : Card
{
    [Inject] private readonly IWaits _waits = null!;

    private Action<TCard> _setup = null!;
    private Task? _opening;

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    /// <summary>Closes the card once it has gone from the view.</summary>
    public async Task CloseMenuAsync()
    {
        if (IsLoaded)
            await TargetComponent.AnimateOutAsync();
        await UnloadSceneAsync();
    }

    /// <summary>Opens the card. While it's on its way, a further request only changes what it will show.</summary>
    protected Task OpenAsync(Action<TCard> setup)
    {
        _setup = setup;
        return _opening is { IsCompleted: false } ? _opening : _opening = ReplaceAsync();
    }

    private async Task ReplaceAsync()
    {
        if (IsLoadingOrLoaded)
        {
            await UnloadSceneAsync();
            await _waits.NextFrame();
        }

        await LoadSceneAsync();
        void Close() => CloseMenuAsync().Forget();
        TargetComponent.OnCloseRequested += Close;
        TargetComponent.Object.Add(new BackNavigationComponent { BackEvent = Close });
        _setup(TargetComponent);
    }
}
