using Engine;
using Quillon.Keystrand.Localisation;
using Quillon.Lists;

namespace Quillon.Keystrand.Data;

/// <summary>The choices that belong to this device: volumes, language, graphics.</summary>
[SavedObject]
public sealed class FoundationUserData : UserGameDataBase
{
    public FoundationUserData(Device device, bool disableSave = false)
        : base(device, disableSave) => SAVE_FILE_NAME = "FoundationUserData.json";

    [Saved] public ObservableFloat AudioVolume { get; private set; } = new(0.5f);
    [Saved] public ObservableFloat MusicVolume { get; private set; } = new(0.5f);
    [Saved] public ObservableFloat AmbienceVolume { get; private set; } = new(0.5f);
    [Saved] public ObservableFloat CancelSeconds { get; private set; } = new(1);
    [Saved] public ObservableBool HighGraphics { get; private set; } = new(true);
    [Saved] public ObservableBool LimitFrameRate { get; private set; } = new();
    [Saved] public ObservableBool IgnoreBackgroundAudio { get; private set; } = new();
    [Saved] public bool ShouldCheckDeviceGraphicsCapabilities { get; set; } = true;
    [Saved] public LanguageId UserSelectedLanguage { get; set; } = LanguageId.Unknown;
    [Saved] public bool DontAskAgainPermissionStorageWrite { get; set; }

    public override void GenerateDefaultState()
    {
        MusicVolume.Value = 1;
        AudioVolume.Value = 1;
        AmbienceVolume.Value = 1;
        CancelSeconds.Value = 1;
    }

    protected override void AddDataBuckets()
    {
    }
}
