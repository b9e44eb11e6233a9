using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Shared by all connections. Counts the bytes that they buffer, and encodes a message to many clients only once: the host sends it to one
/// after the other, so it is enough to keep the last one.</summary>
sealed class BufferedMessages
{
    Fields? lastMessage;
    byte[] lastEncoded = [];
    long pendingBytes;

    public byte[] Encode(Fields message)
    {
        if (ReferenceEquals(lastMessage, message)) return lastEncoded;
        (lastMessage, lastEncoded) = (message, FieldsJson.Serialize(message));
        return lastEncoded;
    }

    /// <summary>Returns the bytes buffered for all connections.</summary>
    public long AddPending(long bytes) => Interlocked.Add(ref pendingBytes, bytes);
}
