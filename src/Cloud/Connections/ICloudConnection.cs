namespace Trillium.Cloud;

/// <summary>A client's connection to the cloud. Messages from the cloud go to the delegate that was given when the connection was opened.</summary>
public interface ICloudConnection : IDisposable
{
    /// <summary>Takes ownership of the message: do not change it afterwards.</summary>
    void Send(Fields message);

    /// <summary>Whether so many requests are pending that the sender should wait.</summary>
    bool IsFull => false;

    /// <summary>If the connection is lost, returns true and tries to restore it at once. If that fails, the client receives a message about it.
    /// Connections that cannot reconnect always return false.</summary>
    bool TryReconnect() => false;
}
