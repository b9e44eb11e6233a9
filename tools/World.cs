using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>A simulated network and time server. The device's clock may differ from the correct time.</summary>
sealed class World(ManualClock deviceClock) : INetwork, ITimeServer
{
    public bool IsReachable { get; set; } = true;

    /// <summary>Seconds until the time server answers.</summary>
    public float SecondsPerAnswer { get; init; }

    /// <summary>Time by which the device's clock is ahead of the correct time. Setting it changes the device's clock.</summary>
    public TimeSpan ClockError
    {
        get;
        set
        {
            deviceClock.UtcNow += value - field;
            field = value;
        }
    }

    public ManualClock DeviceClock => deviceClock;

    /// <summary>The correct time in UTC.</summary>
    public DateTime UtcNow => deviceClock.UtcNow - ClockError;

    /// <summary>Registers the simulated network, time server and device clock in a game.</summary>
    public void Register(Game game)
    {
        game.Time = deviceClock;
        game.Register<INetwork>(this);
        game.Register(new TimeServerManager(this));
    }

    void ITimeServer.RequestTime(Action<DateTimeOffset?> callback)
    {
        Game.Current.Scope.AfterReal(SecondsPerAnswer, () => callback(IsReachable ? new(UtcNow, TimeSpan.Zero) : null));
    }
}
