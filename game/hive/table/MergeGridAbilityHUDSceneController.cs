using Amberlea.HUD;

namespace Amberlea.Hive;

/// <summary>Opens the clear tool and the collect hint over the merge table. Other HUDs step aside meanwhile.</summary>
public sealed class MergeGridAbilityHUDSceneController() : HUDSceneController("MergeGridAbilityHUD")
{
    public Task OpenMenuAsync() => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}

/// <summary>In front of the other HUDs, across which the tool is dragged.</summary>
[Scene("MergeGridAbilityHUD")]
public sealed class MergeGridAbilityHUD() : HUDScene<MergeGridHelperHUDSceneAssistant>(CanvasOrder.DRAGGED);
