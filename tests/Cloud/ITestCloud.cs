using Trillium.Cloud;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A cloud for tests: in this process or behind servers.</summary>
public interface ITestCloud : IDisposable
{
    ICloud Open(DeviceKey key);

    /// <summary>Opens a connection for a test that sends its own messages.</summary>
    ICloudConnection Connect(Action<Fields> onMessage);
}
