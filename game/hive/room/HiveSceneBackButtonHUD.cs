using Amberlea.HUD;

namespace Amberlea.Hive;

/// <summary>The way back from the merge table, by button or back key. It takes the place of the travel buttons.</summary>
public sealed class HiveSceneBackButtonHUDSceneAssistant : HUDSceneAssistant
{
    public static readonly ContextID MERGEMODE_BACK_UI_BUTTON_CONTEXTID = new("MergeModeBackUIButton");

    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly AudioController _audioController = null!;

    public void ExitMergeTableView()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _audioController.FireAndForget("event:/SFX/BasicUI/Zoom_Out_Generic");
        _hiveManager.EnterMergeMode(isEnteringMergeMode: false);
    }

    protected override void Build(SceneObject holder)
    {
        var button = HUDButton.Build(holder, "Back", "icon-back", HUDPlaces.Back);
        button.OnClicked += ExitMergeTableView;
        Object.Add(new ViewContextProvider { ContextID = MERGEMODE_BACK_UI_BUTTON_CONTEXTID, ContextTransform = button.Transform });
        Object.Add(new BackNavigationComponent { BackEvent = ExitMergeTableView });
    }
}

public sealed class HiveSceneBackButtonHUDSceneController(NavigationHUDSceneController navigationHUD, IWaits waits)
    : HUDSceneController("HiveSceneBackButtonHUD")
{
    /// <summary>Ends when the travel buttons have gone, too.</summary>
    public Task OpenHUDAsync() => waits.All(navigationHUD.CloseHUDAsync(), LoadSceneAsync());

    /// <summary>Ends when the travel buttons are back, too.</summary>
    public Task CloseHUDAsync() => waits.All(navigationHUD.OpenHUDAsync(), UnloadSceneAsync());
}

[Scene("HiveSceneBackButtonHUD")]
public sealed class HiveSceneBackButtonHUD : HUDScene<HiveSceneBackButtonHUDSceneAssistant>;
