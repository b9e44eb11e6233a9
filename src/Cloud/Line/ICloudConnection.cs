namespace Trillium.Cloud;

/// <summary>The way from a device to the cloud. What comes back on it is told where it was opened.</summary>
public interface ILine : IDisposable
{
    /// <summary>The message belongs to the line from now on.</summary>
    void Send(Fields message);

    /// <summary>So much waits at the other end already that the next message should wait here.</summary>
    bool IsFull => false;
}
