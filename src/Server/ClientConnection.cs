using System.Net.WebSockets;
using System.Threading.Channels;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Serves one client. Delays clients that send too much (rate limiting); disconnects those that read too slowly, and they may
/// reconnect.</summary>
sealed class ClientConnection(WebSocket socket, SecureChannel? channel, BufferedMessages bufferedMessages, int requestsPerSecond)
{
    const int MaxMessageLength = 400_000;
    /// <summary>Bytes that count as one more request.</summary>
    const double BytesPerRequest = 10_000;
    const int MaxQueuedMessages = 500;
    /// <summary>A single message may be longer if nothing is queued before it.</summary>
    const int MaxQueuedBytes = 2_000_000;
    /// <summary>Bytes buffered for all connections, in both directions. Above this total, each connection may buffer only
    /// <see cref="ReducedMaxBytes"/>.</summary>
    const int MaxTotalBytes = 20_000_000, ReducedMaxBytes = 100_000;
    /// <summary>The rate limit allows the requests of this many seconds at once.</summary>
    const int BurstSeconds = 7;

    static readonly TimeSpan pollInterval = TimeSpan.FromMilliseconds(5);
    /// <summary>Maximum time between the first and the last byte of a message.</summary>
    static readonly TimeSpan receiveTimeout = TimeSpan.FromSeconds(30);

    readonly Channel<byte[]> queue = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(MaxQueuedMessages) { SingleReader = true });
    readonly CancellationTokenSource shutdown = new();
    /// <summary>Bytes buffered for this connection, and the part of them that belongs to the message being received.</summary>
    long pendingBytes, receivedBytes;
    double allowance = BurstSeconds * requestsPerSecond;
    long lastMessageTime = TimeProvider.System.GetTimestamp();

    public async Task Serve(CloudHost host, string address, CancellationToken cancellationToken)
    {
        using var registration = cancellationToken.Register(shutdown.Cancel);
        using var cloud = host.Connect(Send, address, channel?.Challenge);
        var sendTask = SocketMessages.Send(socket, queue.Reader, shutdown, channel, encoded => AddPending(-encoded.Length));
        try
        {
            async Task OnReceived(long length, bool isComplete)
            {
                if (AddPending(length - receivedBytes) > MaxTotalBytes && length > ReducedMaxBytes)
                    throw new IOException("Too many bytes are buffered for all connections");
                if (receivedBytes == 0) shutdown.CancelAfter(receiveTimeout);
                receivedBytes = length;
                if (!isComplete) return;
                shutdown.CancelAfter(Timeout.InfiniteTimeSpan);
                await Task.Delay(ChargeRateLimit(length), shutdown.Token);
                // Read nothing while too many requests are pending: further ones then wait in the client's memory, not in the server's.
                while (cloud.IsFull) await Task.Delay(pollInterval, shutdown.Token);
            }
            while (await SocketMessages.Receive(socket, MaxMessageLength, shutdown.Token, channel, OnReceived) is { } message)
            {
                cloud.Send(message);
                AddPending(-receivedBytes);
                receivedBytes = 0;
            }
        }
        catch (Exception error) when (SocketMessages.IsConnectionError(error))
        {
            // The connection was lost, or ended because of an invalid message, a limit or a shutdown. The client may reconnect.
        }
        shutdown.Cancel();
        await sendTask;
        socket.Abort();
        ClearPending();
    }

    /// <summary>Called on the host's thread, which must not wait.</summary>
    void Send(Fields message)
    {
        if (shutdown.IsCancellationRequested) return;
        var encoded = bufferedMessages.Encode(message);
        var isOverLimit = AddPending(encoded.Length) > MaxTotalBytes;
        if (Interlocked.Read(ref pendingBytes) - encoded.Length > (isOverLimit ? ReducedMaxBytes : MaxQueuedBytes)
            || !queue.Writer.TryWrite(encoded)) shutdown.Cancel();
        // The connection may have ended meanwhile.
        if (shutdown.IsCancellationRequested) ClearPending();
    }

    /// <summary>Returns the bytes buffered for all connections.</summary>
    long AddPending(long bytes)
    {
        Interlocked.Add(ref pendingBytes, bytes);
        return bufferedMessages.AddPending(bytes);
    }

    /// <summary>Subtracts everything that this connection still buffers from the total of all connections.</summary>
    void ClearPending() => bufferedMessages.AddPending(-Interlocked.Exchange(ref pendingBytes, 0));

    /// <summary>Charges a message to the rate limit, and returns how long it has to wait.</summary>
    TimeSpan ChargeRateLimit(long length)
    {
        var now = TimeProvider.System.GetTimestamp();
        var earned = TimeProvider.System.GetElapsedTime(lastMessageTime, now).TotalSeconds * requestsPerSecond;
        allowance = Math.Min(BurstSeconds * requestsPerSecond, allowance + earned) - 1 - length / BytesPerRequest;
        lastMessageTime = now;
        return TimeSpan.FromSeconds(Math.Max(0, -allowance / requestsPerSecond));
    }
}
