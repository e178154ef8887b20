using Amberlea.Garden;
using Amberlea.Levels;

namespace Amberlea.Hive;

/// <summary>What a tap on the hive does in the world in which it stands.</summary>
public abstract class HiveTapHandler : Component
{
    public abstract void HandleTap();
}

/// <summary>In the garden the door leads inside, once the player is far enough.</summary>
public sealed class GardenHiveTapHandler : HiveTapHandler
{
    [Inject] private readonly HiveSceneController _hiveSceneController = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly AudioController _audioController = null!;

    public override void HandleTap()
    {
        if (_milestoneManager.PlayerLevel < MilestoneManager.LEVEL_HIVE_UNLOCKED)
        {
            _audioController.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_House_Locked");
            return;
        }

        _audioController.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_House_Enter");
        if (!_hiveSceneController.IsLoadingOrLoaded)
            _hiveSceneController.SwitchToSceneAsync().Forget();
    }
}

/// <summary>On the map the hive stands for home, and leads to the garden.</summary>
public sealed class OverworldHiveTapHandler : HiveTapHandler
{
    [Inject] private readonly GardenSceneController _gardenSceneController = null!;

    public override void HandleTap() => _gardenSceneController.SwitchToSceneAsync().Forget();
}
