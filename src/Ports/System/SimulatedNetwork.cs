namespace Trillium.Ports;

/// <summary>A network with a time server, for tests and pictures.</summary>
public sealed class SimulatedNetwork : INetwork, ITimeServer
{
    public bool IsReachable { get; set; } = true;

    /// <summary>Answers the last request for the time. Null means that the server does not know it.</summary>
    public Action<DateTimeOffset?> SendTime { get; private set; } = _ => { };

    void ITimeServer.RequestTime(Action<DateTimeOffset?> callback) => SendTime = callback;
}
