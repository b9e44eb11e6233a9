using System.Net.NetworkInformation;

namespace Trillium.Ports;

public sealed class SystemNetwork : INetwork
{
    volatile bool isReachable = NetworkInterface.GetIsNetworkAvailable();

    public SystemNetwork() => NetworkChange.NetworkAvailabilityChanged += (_, change) => isReachable = change.IsAvailable;

    public bool IsReachable => isReachable;
}
