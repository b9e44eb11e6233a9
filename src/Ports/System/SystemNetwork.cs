using System.Net.NetworkInformation;

namespace Trillium.Ports;

public sealed class SystemNetwork : INetwork
{
    /// <summary>Updated on another thread, because the check is slow.</summary>
    volatile bool isReachable = true;

    public SystemNetwork() => Task.Run(() =>
    {
        NetworkChange.NetworkAvailabilityChanged += (_, change) => isReachable = change.IsAvailable;
        isReachable = NetworkInterface.GetIsNetworkAvailable();
    });

    public bool IsReachable => isReachable;
}
