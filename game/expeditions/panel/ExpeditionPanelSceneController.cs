namespace Amberlea.Expeditions;

/// <summary>Opens the panel in which an expedition is started, watched and collected.</summary>
public sealed class ExpeditionPanelSceneController : SceneController
{
    public event Action? OnPanelCloseRequested;

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "ExpeditionPanel"; // TODO: the scene

    /// <summary>Stays when the panel has closed.</summary>
    public Expedition? LastExpeditionLoaded { get; private set; }

    public Task OpenMenuAsync(Expedition expedition)
    {
        LastExpeditionLoaded = expedition;
        return LoadSceneAsync();
    }

    /// <summary>Takes the panel away at once.</summary>
    public Task CloseMenuAsync() => UnloadSceneAsync();

    /// <summary>Lets an open panel leave as if the player had closed it.</summary>
    public void RequestPanelClose() => OnPanelCloseRequested?.Invoke();
}
