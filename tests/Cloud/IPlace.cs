using Trillium.Cloud;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Where a cloud runs.</summary>
public interface IPlace : IDisposable
{
    ICloud Open(DeviceKey key);
}
