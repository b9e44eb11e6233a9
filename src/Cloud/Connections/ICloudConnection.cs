namespace Trillium.Cloud;

/// <summary>A client's connection to the cloud. Messages from the cloud go to the delegate that was given when it was opened.</summary>
public interface ICloudConnection : IDisposable
{
    /// <summary>Takes ownership of the message: do not change it afterwards.</summary>
    void Send(Fields message);

    /// <summary>Whether so many requests are pending that the sender should wait.</summary>
    bool IsFull => false;

    /// <summary>Tries to reconnect at once if the connection is lost, and reports a failure. Returns false if it is not lost or cannot come
    /// back.</summary>
    bool TryReconnect() => false;
}
