namespace Trillium.Ports;

/// <summary>Simulates a network and a time server, for tests and screenshots.</summary>
public sealed class SimulatedNetwork : INetwork, ITimeServer
{
    public bool IsReachable { get; set; } = true;

    /// <summary>Answers the last request with a time. Null means that the server does not know the time.</summary>
    public Action<DateTimeOffset?> SendTime { get; private set; } = _ => { };

    void ITimeServer.RequestTime(Action<DateTimeOffset?> callback) => SendTime = callback;
}
