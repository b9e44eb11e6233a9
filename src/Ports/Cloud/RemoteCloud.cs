using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>A cloud on a server, where players on different machines meet.</summary>
public sealed class RemoteCloud : ClientCloud
{
    public RemoteCloud(string address, DeviceKey key)
    {
        Address = address;
        Initialize(onMessage => new SocketConnection(address, onMessage), key, canReconnect: true);
    }

    public string Address { get; }
}
