using System.Numerics;
using Amberlea.HUD;

namespace Amberlea.Hive;

/// <summary>Opens the inside of the hive.</summary>
public sealed class HiveSceneController(HUDSets huds, OpenPanels panels, TooltipTravelController travel, Lazy<HiveManager> hiveManager)
    : SceneController(huds.Hive), ICameraDataSaveTarget
{
    public const string SCENE = "HiveScene";

    public override SceneControllerMode Mode => SceneControllerMode.Root;

    public override string SceneAssetID => SCENE;

    public RuntimeCameraData? CameraData { get; set; }

    /// <summary>The size of the window in which the hive was last seen.</summary>
    internal Vector2 WindowSize { get; set; }

    public Task SwitchToSceneAsync() => LoadSceneAsync();

    /// <summary>Shows the player a place in the hive, and takes her there first if she is elsewhere.</summary>
    /// <param name="location">A station's ID, "HONEY" or "HC_CHARACTER"; anything else is the whole room.</param>
    public Task VisitAsync(string? location)
    {
        if (!IsLoaded)
        {
            travel.SetTravelDestination(SCENE, location);
            return SwitchToSceneAsync();
        }

        panels.Close();
        hiveManager.Value.EnterMergeMode(isEnteringMergeMode: false);
        hiveManager.Value.TooltipSceneChange(location);
        return Task.CompletedTask;
    }
}
