using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>A cloud on a server, where players on different machines meet.</summary>
public sealed class RemoteCloud : ClientCloud
{
    public RemoteCloud(string address, DeviceKey key)
    {
        Address = address;
        Initialize(onMessage => new SocketConnection(address, onMessage, reason => Log.Warn($"Cannot connect to {address}: {reason}"),
            () => Log.Notice($"Connected to {address}")), key, canReconnect: true);
    }

    public override string Address { get; }
}
