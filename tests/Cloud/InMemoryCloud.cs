using Trillium.Cloud;
using Trillium.Ports;

namespace Trillium.Tests;

sealed class InMemoryCloud(CloudSettings settings, TimeProvider time) : ITestCloud
{
    readonly CloudHost host = new(new SqliteDatabase(), settings, time, Console.Error.WriteLine);

    public ICloud CreateClient(DeviceKey key) => new LocalCloud(host, key);
    public ICloudConnection Connect(Action<Fields> onMessage) => host.Connect(onMessage);
    public void Dispose() => host.Dispose();
}
