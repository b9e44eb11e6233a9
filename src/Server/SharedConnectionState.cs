using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>State shared by all connections: the number of bytes that they buffer, and the last message as JSON. The host sends the same message to
/// many clients one after the other, so it has to be encoded only once.</summary>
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

    /// <summary>Adds to the number of buffered bytes, or subtracts if negative. Returns the new total of all connections.</summary>
    public long AddBufferedBytes(long bytes) => Interlocked.Add(ref bufferedBytes, bytes);
}
