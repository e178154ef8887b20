using Amberlea.Garden;

namespace Amberlea.App;

/// <summary>Opens the first screen of the game.</summary>
public sealed class StartingGameSceneLoader(GardenSceneController gardenSceneController)
{
    public Task LoadStartingSceneAsync() => gardenSceneController.SwitchToSceneAsync();
}
