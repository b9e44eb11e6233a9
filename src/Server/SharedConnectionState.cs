using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>State shared by all connections: the number of bytes that they buffer, and the last message as JSON, because the host often sends the
/// same message to many clients.</summary>
sealed class SharedConnectionState
{
    Fields? lastMessage;
    byte[] lastEncoded = [];
    long bufferedBytes;

    public byte[] Encode(Fields message)
    {
        if (ReferenceEquals(lastMessage, message)) return lastEncoded;
        (lastMessage, lastEncoded) = (message, FieldsJson.Serialize(message));
        return lastEncoded;
    }

    /// <summary>Returns the new total of all connections.</summary>
    public long AddBufferedBytes(long bytes) => Interlocked.Add(ref bufferedBytes, bytes);
}
