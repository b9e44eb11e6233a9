using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>The cloud that players share. Each request gets one answer, in a later frame on the main thread, even if the connection breaks.</summary>
public interface ICloud
{
    /// <summary>Connects to the cloud and calls back with whether it can be reached. Call this again to retry.</summary>
    void Connect(Action<bool> callback);

    /// <summary>Permanent id of the cloud that was connected last; empty before the first connection and for servers of earlier versions.</summary>
    string Id => "";

    /// <summary>URL of the cloud's server; empty if the cloud runs on this computer.</summary>
    string Address => "";

    /// <summary>Whether the cloud cannot be used at the moment. Requests then fail at once.</summary>
    bool IsOffline => false;

    /// <summary>The cloud's time. While it is unknown, the device's time.</summary>
    DateTimeOffset Now => Game.Current.Time.GetUtcNow();

    /// <summary>Whether the server is older than this game and has to be upgraded first.</summary>
    bool IsServerOutdated => false;

    IAccounts Accounts { get; }
    IDocuments Documents { get; }
    IFunctions Functions { get; }
}
