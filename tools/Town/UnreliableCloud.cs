using Trillium.Cloud;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>A client that is connected to the cloud over an unreliable connection.</summary>
sealed class UnreliableCloud : ClientCloud
{
    public UnreliableCloud(CloudHost host, DeviceKey key, Random random) =>
        Initialize(onMessage => new UnreliableConnection(host, onMessage, random), key, canReconnect: true);
}
