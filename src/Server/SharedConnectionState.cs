using System.Collections.Concurrent;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>State shared by all connections: the number of bytes that they buffer, in total and for each network, and the last message as JSON,
/// because the host often sends the same message to many clients.</summary>
sealed class SharedConnectionState
{
    /// <summary>For a network, enough for 200 players who load the longest garden at the same time.</summary>
    const int MaxBufferedBytes = 100_000_000, MaxBufferedBytesPerNetwork = 40_000_000;

    readonly ConcurrentDictionary<string, long> bufferedBytesByNetwork = [];
    Fields? lastMessage;
    byte[] lastEncoded = [];
    long bufferedBytes;

    public byte[] Encode(Fields message)
    {
        if (ReferenceEquals(lastMessage, message)) return lastEncoded;
        (lastMessage, lastEncoded) = (message, FieldsJson.Serialize(message));
        return lastEncoded;
    }

    /// <summary>Changes the number of buffered bytes. Returns whether there are now too many for the network or in total.</summary>
    public bool AddBufferedBytes(string network, long bytes)
    {
        var networkBytes = bufferedBytesByNetwork.AddOrUpdate(network, bytes, (_, count) => count + bytes);
        if (networkBytes == 0) bufferedBytesByNetwork.TryRemove(new(network, 0));
        return Interlocked.Add(ref bufferedBytes, bytes) > MaxBufferedBytes || networkBytes > MaxBufferedBytesPerNetwork;
    }
}
