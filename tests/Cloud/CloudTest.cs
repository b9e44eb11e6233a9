using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Base class of tests in which several devices share a cloud. Override <see cref="CreateCloud"/> to repeat tests with a server.</summary>
public abstract class CloudTest : IDisposable
{
    readonly Lazy<ITestCloud> cloud;

    protected CloudTest() => cloud = new(() => CreateCloud(Settings, Time));

    protected virtual CloudSettings Settings => new();
    protected virtual TimeProvider Time => TimeProvider.System;

    protected virtual ITestCloud CreateCloud(CloudSettings settings, TimeProvider time) => new InMemoryCloud(settings, time);

    /// <summary>Returns a device that uses this cloud. If the key is null, the device gets a new one.</summary>
    private protected Device Open(DeviceKey? key = null) => new(cloud.Value.CreateClient, key);

    /// <summary>Lets hours pass until the condition is true. The cloud deletes nothing that expired while the clock jumped, until the clock has gone
    /// on.</summary>
    private protected static void AdvanceUntil(ManualClock clock, Device device, Func<bool> condition) => device.WaitUntil(() =>
    {
        clock.Advance(TimeSpan.FromHours(2));
        return condition();
    });

    private protected ICloudConnection Connect(Action<Fields> onMessage) => cloud.Value.Connect(onMessage);

    public void Dispose()
    {
        if (cloud.IsValueCreated) cloud.Value.Dispose();
        GC.SuppressFinalize(this);
    }
}
