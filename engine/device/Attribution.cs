namespace Engine;

/// <summary>
/// The service that finds out which advert brought a player here. A device without one tells nobody anything; what the
/// service would know can be read.
/// </summary>
public sealed class Attribution
{
    private readonly List<(string Network, string Currency, double Amount)> _revenues = [];

    public bool IsStarted { get; private set; }

    public string UserId { get; set; } = "";

    /// <summary>The player's data stay with the service.</summary>
    public bool IsSharingLimited { get; set; } = true;

    /// <summary>The player has agreed to be followed.</summary>
    public bool IsTracking { get; set; }

    public IReadOnlyList<(string Network, string Currency, double Amount)> Revenues => _revenues;

    public void Start() => IsStarted = true;

    public void ReportRevenue(string network, string currency, double amount) => _revenues.Add((network, currency, amount));
}
