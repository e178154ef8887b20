using Quillon.Keystrand.Core.Events;

namespace Gatewise.Nodes;

/// <summary>Lets a build that is too old go no further, and tells of a newer one.</summary>
public sealed class CheckVersion : BaseNode
{
    protected override void OnExecute()
    {
        CountProgress();
        var versions = Services.Versions;
        versions.PrintVersions();
        if (versions.IsUpdateAvailable)
        {
            versions.OnUpdateNotificationGiven += HandleNotificationGiven;
            versions.NotifyUpdate();
        }
        else
        {
            EndActionWithMessage(true, "App up-to-date.");
        }
    }

    protected override void OnStop() => Services.Versions.OnUpdateNotificationGiven -= HandleNotificationGiven;

    private void HandleNotificationGiven() => EndActionWithMessage(!Services.Versions.IsUpdateRequired, "App update notification given.");
}

/// <summary>Fails if the game is to be played without the server.</summary>
public sealed class CheckIfOnline : BaseNode
{
    protected override void OnExecute()
    {
        // The client notices a lost network only with its next call.
        var isOnline = Services.Server.IsDeviceConnectedToANetwork() && Services.Server.IsOnline();
        if (isOnline || !Services.Build.AllowOfflinePlay)
            EndActionWithMessage(true, "Is online OR offline play is not allowed.");
        else
            EndActionWithMessage(false, "Is offline.");
    }
}

/// <summary>The game shows no adverts that would need a consent of their own.</summary>
public sealed class GetCMPConsent : BaseNode
{
    protected override void OnExecute()
    {
        CountProgress();
        EndActionWithMessage(true, "Consent already provided for this account");
    }
}

/// <summary>Waits until the player has agreed to the privacy policy.</summary>
public sealed class GetGDPRConsent : BaseNode
{
    protected override void OnExecute()
    {
        CountProgress();
        if (Services.Consent.IsConsentGiven())
        {
            EndActionWithMessage(true, "Consent already provided for this account");
            return;
        }

        Services.Consent.OnGDPRConsentNewlyGiven += HandleConsentGiven;
        Services.Consent.GetConsent();
    }

    protected override void OnStop() => Services.Consent.OnGDPRConsentNewlyGiven -= HandleConsentGiven;

    private void HandleConsentGiven()
    {
        EndActionWithMessage(true, "");
        Services.EventBus.FireEvent(GlobalEventType.GDPRConsentGiven);
    }
}
