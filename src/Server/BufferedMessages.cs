using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Encodes messages for all connections and counts the bytes that they buffer. The host sends a message to one member after the other, so
/// keeping the last one is enough to encode it only once.</summary>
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
