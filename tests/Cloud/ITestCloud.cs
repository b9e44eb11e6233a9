using Trillium.Cloud;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Where a cloud runs.</summary>
public interface IPlace : IDisposable
{
    ICloud Open(DeviceKey key);

    /// <summary>A line for a client that speaks for itself.</summary>
    ILine Connect(Action<Fields> tell);
}
