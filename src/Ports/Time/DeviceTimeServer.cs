using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Returns the device's time, so that testers can try another day by changing it.</summary>
public sealed class DeviceTimeServer : ITimeServer
{
    public void RequestTime(Action<DateTimeOffset?> callback) => Callback.Post(() => callback(Game.Current.Time.GetUtcNow()));
}
