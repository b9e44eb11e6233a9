namespace Trillium.Ports;

/// <summary>A trusted source of the current time.</summary>
public interface ITimeServer
{
    /// <summary>Calls back with null if the server cannot be reached or returns no time.</summary>
    void RequestTime(Action<DateTimeOffset?> callback);
}
