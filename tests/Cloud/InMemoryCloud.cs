using Trillium.Cloud;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Within the games themselves.</summary>
sealed class MemoryPlace(CloudSettings settings, TimeProvider time) : IPlace
{
    readonly CloudHost host = new(new SqliteDatabase(), settings, time, Console.Error.WriteLine);

    public ICloud Open(DeviceKey key) => new LocalCloud(host, key);
    public ILine Connect(Action<Fields> tell) => host.Connect(tell);
    public void Dispose() => host.Dispose();
}
