namespace Amberlea.HUD;

/// <summary>The buttons of the map's two lists. While a list is open, either of them closes it.</summary>
public sealed class OverworldToolsHUDSceneAssistant : HUDSceneAssistant
{
    [Inject] private readonly OverworldRidazadazStatusHUDSceneController _townList = null!;
    [Inject] private readonly OverworldStatusHUDSceneController _expeditionList = null!;
    [Inject] private readonly AudioController _audio = null!;

    protected override void Build(SceneObject holder)
    {
        HUDButton.Build(holder, "Town", "icon-town", HUDPlaces.SecondTool).OnClicked += () => Toggle(_townList.OpenMenuAsync);
        HUDButton.Build(holder, "Trips", "icon-tasks", HUDPlaces.Tool).OnClicked += () => Toggle(_expeditionList.OpenMenuAsync);
    }

    private void Toggle(Func<Task> openAsync)
    {
        Func<Task>? closeAsync = _townList.IsLoaded ? _townList.CloseMenuAsync
            : _expeditionList.IsLoaded ? _expeditionList.CloseMenuAsync
            : null;
        _audio.FireAndForget(closeAsync is null ? "event:/SFX/BasicUI/Button_Special" : "event:/SFX/BasicUI/Button_Special_Close");
        (closeAsync ?? openAsync)().Forget();
    }
}
