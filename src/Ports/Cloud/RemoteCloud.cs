using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>The cloud behind an address, where players of many machines meet.</summary>
public sealed class RemoteCloud : ClientCloud
{
    public RemoteCloud(string address, DeviceKey key)
    {
        Address = address;
        Use(tell => new SocketLine(address, tell), key, canBreak: true);
    }

    public string Address { get; }
}
