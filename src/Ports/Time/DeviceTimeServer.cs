using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Returns the device's time. Allows testers to try another day.</summary>
public sealed class DeviceTimeServer : ITimeServer
{
    public void RequestTime(Action<DateTimeOffset?> callback) => Callback.Post(() => callback(Game.Current.Time.GetUtcNow()));
}
