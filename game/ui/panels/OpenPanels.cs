namespace Amberlea.UI;

/// <summary>Clears the view when the player is taken to something in the world that is already open behind her panels.</summary>
public sealed class OpenPanels(Lazy<IReadOnlyList<IPanelSceneController>> panels)
{
    public void Close()
    {
        foreach (var panel in panels.Value.Where(panel => panel.IsLoadingOrLoaded))
            panel.CloseMenuAsync().Forget();
    }
}
