using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Returns the game's own time. Used with the option --day, whose date a real time server would correct.</summary>
public sealed class DeviceTimeServer : ITimeServer
{
    public void RequestTime(Action<DateTimeOffset?> callback) => Callback.Post(() => callback(Game.Current.Time.GetUtcNow()));
}
