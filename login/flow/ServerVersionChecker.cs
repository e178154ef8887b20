using Hubline.Data;
using Quillon.Keystrand.Log;
using Quillon.Kilnwork;

namespace Gatewise.ServerData;

/// <summary>Compares this build with those that the server asks for and recommends.</summary>
public sealed class ServerVersionChecker(PlatformSettingsManager settings, BuildConfiguration build)
{
    public event Action? OnUpdateRecommended;

    public event Action? OnUpdateRequired;

    /// <summary>The player has seen the notice and goes on without the update.</summary>
    public event Action? OnUpdateNotificationGiven;

    public int CurrentVersion => build.BuildNumber;

    public float RecommendedVersion => settings.RecommendedVersion;

    public float RequiredVersion => settings.MinVersion;

    public bool IsUpdateRequired => RequiredVersion > CurrentVersion;

    public bool IsUpdateRecommended => RecommendedVersion > CurrentVersion;

    public bool IsUpdateAvailable => IsUpdateRecommended || IsUpdateRequired;

    public void PrintVersions() => CLog.LogFormat(
        "Current version is ({0}), Recommended Version is ({1}), Required Version is ({2})", CurrentVersion, RecommendedVersion,
        RequiredVersion);

    public void NotifyUpdate() => (IsUpdateRequired ? OnUpdateRequired : OnUpdateRecommended)?.Invoke();

    public void UpdateNotificationGiven() => OnUpdateNotificationGiven?.Invoke();
}
