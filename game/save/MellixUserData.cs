using Amberlea.Cutscenes;
using Amberlea.Services;
using Gatewise.Managers;
using Quillon.Keystrand.Data;

namespace Amberlea.Save;

/// <summary>The player's choices for this device. They are never sent away, and outlast a logout.</summary>
[SavedObject]
public sealed class MellixUserData : UserGameDataBase, IGlobalRestartable, ICutsceneUserData
{
    private readonly IPersistenceManager _persistenceManager;

    public MellixUserData(Device device, IPersistenceManager persistenceManager)
        : base(device)
    {
        SAVE_FILE_NAME = "MellixUserData.json";
        _persistenceManager = persistenceManager;
        _persistenceManager.OnPreSave += SaveState;
    }

    [Saved] public bool TutorialEnabled { get; set; } = true;
    [Saved] public bool HapticFeedbackEnabled { get; set; }

    /// <summary>From this hour on the device reminds the player of nothing.</summary>
    [Saved] public int DoNotDisturbStartHourNotifications { get; set; } = 23;
    [Saved] public int DoNotDisturbEndHourNotifications { get; set; } = 7;
    [Saved] public bool CutscenesEnabled { get; set; } = true;
    [Saved] public bool ForceSubtitlesForEnglish { get; set; }

    [Saved(AsText = true)]
    public NotificationType EnabledNotificationTypes { get; set; } =
        NotificationType.EventNotification | NotificationType.IslandNotification | NotificationType.GardenNotification | NotificationType.HiveNotification;

    /// <summary>The game saves from time to time.</summary>
    [Saved] public bool SavingEnabled { get; set; } = true;
    [Saved] public bool InvisibleDebugButton { get; set; }

    /// <summary>Reads the file. From now on it's written with every save of the game.</summary>
    public void Initialise()
    {
        LoadState();
        SetLoadComplete();
    }

    public void SaveState() => SaveState(true);

    public void UpdateSaveState(bool savingEnabled)
    {
        SavingEnabled = savingEnabled;
        SaveState();
        if (savingEnabled)
            _persistenceManager.StartSaveLoop();
        else
            _persistenceManager.StopSaveLoop();
    }

    public void Restart()
    {
        GenerateDefaultState();
        IsLoaded = false;
        Initialise();
    }

    /// <summary>The reminders stay as the player chose them.</summary>
    public override void GenerateDefaultState()
    {
        base.GenerateDefaultState();
        (TutorialEnabled, CutscenesEnabled, SavingEnabled) = (true, true, true);
        (ForceSubtitlesForEnglish, HapticFeedbackEnabled) = (false, false);
        (DoNotDisturbStartHourNotifications, DoNotDisturbEndHourNotifications) = (23, 7);
    }

    protected override void AddDataBuckets()
    {
    }
}
