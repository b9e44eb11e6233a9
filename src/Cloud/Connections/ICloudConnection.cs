namespace Trillium.Cloud;

/// <summary>A client's connection to the cloud. Received messages go to the delegate that was given when opening it.</summary>
public interface ICloudConnection : IDisposable
{
    /// <summary>Takes ownership of the message: do not change it afterwards.</summary>
    void Send(Fields message);

    /// <summary>Whether so many requests are pending that the sender should wait.</summary>
    bool IsFull => false;

    /// <summary>Returns whether the connection is lost, and in this case starts to restore it at once.</summary>
    bool RequestReconnect() => false;
}
