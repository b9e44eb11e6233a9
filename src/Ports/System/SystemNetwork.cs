using System.Net.NetworkInformation;

namespace Trillium.Ports;

public sealed class SystemNetwork : INetwork
{
    /// <summary>Looked up beside the game, for it takes its time.</summary>
    volatile bool isReachable = true;

    public SystemNetwork()
    {
        NetworkChange.NetworkAvailabilityChanged += (_, change) => isReachable = change.IsAvailable;
        Task.Run(() => isReachable = NetworkInterface.GetIsNetworkAvailable());
    }

    public bool IsReachable => isReachable;
}
