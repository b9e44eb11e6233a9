using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Believes the device, for those who test what happens on another day.</summary>
public sealed class DeviceTimeServer : ITimeServer
{
    public void Ask(Action<DateTimeOffset?> answer) => Port.Answer(() => answer(Game.Current.Time.GetUtcNow()));
}
