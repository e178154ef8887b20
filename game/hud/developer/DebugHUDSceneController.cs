using Amberlea.Save;
using Amberlea.Services;
using Quillon.Kilnwork;

namespace Amberlea.HUD;

/// <summary>Shows the button that opens the developer menu.</summary>
public sealed class DebugHUDSceneController() : HUDSceneController<DebugHUDSceneAssistant>("DebugHUD")
{
    public void RefreshInvisibilityState()
    {
        if (IsLoaded)
            TargetComponent.RefreshInvisibilityState();
    }
}

[Scene("DebugHUD")]
public sealed class DebugHUD() : HUDScene<DebugHUDSceneAssistant>(CanvasOrder.DEVELOPER);

/// <summary>The developers' button, in their builds or for a save that allows it. It never hides or steps aside.</summary>
public sealed class DebugHUDSceneAssistant : HUDSceneAssistant
{
    [Inject] private readonly DevMenuSceneController _devMenu = null!;
    [Inject] private readonly MellixUserData _userData = null!;
    [Inject] private readonly BuildConfiguration _buildConfiguration = null!;
    [Inject] private readonly DebugModel _debugModel = null!;

    private Button _button = null!;

    /// <summary>An invisible button still takes taps.</summary>
    public void RefreshInvisibilityState() => _button.Face!.Alpha = _button.Label!.Alpha = _userData.InvisibleDebugButton ? 0 : 1;

    protected override void Build(SceneObject holder)
    {
        _button = holder.AddButton("Developer", "Dev", new("ui-card", TextStyle.Detail), HUDPlaces.Developer);
        _button.OnClicked += () => _devMenu.OpenMenuAsync().Forget();
    }

    protected override void OnStart()
    {
        _button.Object.Active = _buildConfiguration.DebugMenuEnabled || _debugModel.IsDevMenuEnabled;
        if (!_buildConfiguration.DebugMenuEnabled)
            _button.Face!.Color = Palette.SKY.Base;
        RefreshInvisibilityState();
    }
}
