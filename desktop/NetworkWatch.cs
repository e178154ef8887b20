using System.Net.NetworkInformation;
using Engine;

namespace Amberlea.Desktop;

/// <summary>Tells the game whether the machine has a network, so that without one it doesn't wait for a server in vain.</summary>
internal sealed class NetworkWatch : IDisposable
{
    private readonly Device _device;

    public NetworkWatch(Device device)
    {
        _device = device;
        _device.HasNetwork = NetworkInterface.GetIsNetworkAvailable();
        NetworkChange.NetworkAvailabilityChanged += Tell;
    }

    public void Dispose() => NetworkChange.NetworkAvailabilityChanged -= Tell;

    private void Tell(object? sender, NetworkAvailabilityEventArgs network) => _device.HasNetwork = network.IsAvailable;
}
