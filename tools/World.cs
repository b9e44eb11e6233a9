using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>What lies outside a simulated game: a network that may be gone, and the true date, which the device need not know.</summary>
sealed class World(HandClock device) : INetwork, ITimeServer
{
    public bool IsReachable { get; set; } = true;

    /// <summary>How far the device's clock is ahead of the true time.</summary>
    public TimeSpan Error
    {
        get;
        set
        {
            device.Date += value - field;
            field = value;
        }
    }

    /// <summary>The true time.</summary>
    public DateTime Date => device.Date - Error;

    /// <summary>Puts it around a game.</summary>
    public void Surround(Game game)
    {
        game.Time = device;
        game.Register<INetwork>(this);
        game.Register(new TimeServerManager(this));
    }

    void ITimeServer.Ask(Action<DateTimeOffset?> answer)
    {
        DateTimeOffset? date = IsReachable ? new(Date, TimeSpan.Zero) : null;
        Game.Current.Post(() => answer(date));
    }
}
