namespace Engine;

/// <summary>
/// The service that finds out which advert brought a player here. A device without one tells nobody anything; what the
/// service would know can be read.
/// </summary>
public sealed class Attribution
{
    public bool IsStarted { get; private set; }

    public string UserId { get; set; } = "";

    /// <summary>The player's data stay with the service.</summary>
    public bool IsSharingLimited { get; set; } = true;

    /// <summary>The player has agreed to be followed.</summary>
    public bool IsTracking { get; set; }

    public void Start() => IsStarted = true;

    /// <summary>What an advert has earned.</summary>
    public void ReportRevenue(string network, string currency, double amount)
    {
    }
}
