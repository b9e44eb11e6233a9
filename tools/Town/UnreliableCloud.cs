using Trillium.Cloud;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>The cloud as it looks from a place with a bad line.</summary>
sealed class WildCloud : ClientCloud
{
    public WildCloud(CloudHost host, DeviceKey key, Random random) => Use(tell => new WildLine(host, tell, random), key, canBreak: true);
}
