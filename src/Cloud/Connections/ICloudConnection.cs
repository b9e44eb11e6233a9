namespace Trillium.Cloud;

/// <summary>A client's connection to the cloud. Messages from the cloud go to the delegate that was given when the connection was opened.</summary>
public interface ICloudConnection : IDisposable
{
    /// <summary>Takes ownership of the message: do not change it afterwards.</summary>
    void Send(Fields message);

    /// <summary>Whether so many requests are pending that the sender should wait.</summary>
    bool IsFull => false;

    /// <summary>If the connection is lost, tries to restore it at once instead of after a delay, and reports a failure as a message. Returns false if
    /// it is not lost, or is of a kind that cannot reconnect.</summary>
    bool TryReconnect() => false;
}
