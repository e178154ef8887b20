namespace Amberlea.Services;

/// <summary>Tells the social network of every start of the game.</summary>
public sealed class SocialNetworkController(Device device) : IInitialisable
{
    public void Initialize()
    {
        var network = device.SocialNetwork;
        if (network.IsInitialised)
            network.ReportActivation();
        else
            network.Initialise(network.ReportActivation);
    }
}
