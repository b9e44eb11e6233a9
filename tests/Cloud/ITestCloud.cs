using Trillium.Cloud;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A cloud for tests, which clients reach directly or through servers.</summary>
public interface ITestCloud : IDisposable
{
    ICloud CreateClient(DeviceKey key);

    /// <summary>Opens a connection without a client, for tests that send the messages themselves.</summary>
    ICloudConnection Connect(Action<Fields> onMessage);
}
