using System.Net.WebSockets;
using System.Threading.Channels;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Serves one client. Delays clients that send too much (rate limiting), and disconnects those that read too slowly.</summary>
/// <param name="channel">Null for earlier versions of the game, which do not encrypt.</param>
/// <param name="minBurst">Number of requests that the client can always send at once after a pause, and when it has connected.</param>
/// <param name="getMaxRequestsPerSecond">Returns the current rate limit, which depends on the number of connections from the same network.</param>
sealed class ClientConnection(
    WebSocket socket, SecureChannel? channel, SharedConnectionState sharedState, int minBurst, Func<double> getMaxRequestsPerSecond)
{
    const int MaxMessageBytes = 400_000;
    /// <summary>For the rate limit, this many bytes in a message count as one more request.</summary>
    const double BytesPerRequest = 10_000;
    const int MaxQueuedMessages = 500;
    /// <summary>If more bytes than this are still buffered when another message is sent, the client is disconnected.</summary>
    const int MaxBufferedBytes = 2_000_000;
    /// <summary>If more than <see cref="MaxTotalBufferedBytes"/> are buffered for all connections together, each may buffer only
    /// <see cref="ReducedMaxBufferedBytes"/>.</summary>
    const int MaxTotalBufferedBytes = 20_000_000, ReducedMaxBufferedBytes = 100_000;
    /// <summary>After a longer pause, the client can send as many requests at once as are otherwise allowed in this many seconds.</summary>
    const int BurstSeconds = 7;

    /// <summary>How often to check whether the host accepts more requests from this client.</summary>
    static readonly TimeSpan pollInterval = TimeSpan.FromMilliseconds(5);
    /// <summary>Maximum time between the first and the last byte of a message.</summary>
    static readonly TimeSpan receiveTimeout = TimeSpan.FromSeconds(30);

    readonly Channel<byte[]> sendQueue = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(MaxQueuedMessages) { SingleReader = true });
    readonly CancellationTokenSource disconnected = new();
    /// <summary>Bytes buffered for this connection, and the part of them that belongs to the message being received.</summary>
    long bufferedBytes, receivedBytes;
    double allowedRequests = minBurst;
    long lastMessageTime = TimeProvider.System.GetTimestamp();

    public async Task Serve(CloudHost host, string clientNetwork, CancellationToken cancellationToken)
    {
        using var registration = cancellationToken.Register(disconnected.Cancel);
        using var cloudConnection = host.Connect(Send, clientNetwork, channel?.Challenge);
        var sendTask = SocketMessages.Send(socket, sendQueue.Reader, disconnected, channel, encoded => AddBufferedBytes(-encoded.Length));
        try
        {
            async Task OnReceived(long lengthSoFar, bool isComplete)
            {
                if (AddBufferedBytes(lengthSoFar - receivedBytes) > MaxTotalBufferedBytes && lengthSoFar > ReducedMaxBufferedBytes)
                    throw new IOException("Too many bytes are buffered for all connections");
                if (receivedBytes == 0) disconnected.CancelAfter(receiveTimeout);
                receivedBytes = lengthSoFar;
                if (!isComplete) return;
                disconnected.CancelAfter(Timeout.InfiniteTimeSpan);
                await Task.Delay(ChargeRateLimit(lengthSoFar), disconnected.Token);
                // Read nothing while too many requests are pending, so that the client has to wait.
                while (cloudConnection.IsFull) await Task.Delay(pollInterval, disconnected.Token);
            }
            while (await SocketMessages.Receive(socket, MaxMessageBytes, disconnected.Token, channel, OnReceived) is { } message)
            {
                cloudConnection.Send(message);
                AddBufferedBytes(-receivedBytes);
                receivedBytes = 0;
            }
        }
        catch (Exception error) when (SocketMessages.IsConnectionError(error))
        {
            // The connection was lost, or ended because of an invalid message, a limit or a shutdown.
        }
        disconnected.Cancel();
        await sendTask;
        socket.Abort();
        ReleaseBufferedBytes();
    }

    /// <summary>Queues a message for the client. Called on the host's thread, which must not wait.</summary>
    void Send(Fields message)
    {
        if (disconnected.IsCancellationRequested) return;
        var encoded = sharedState.Encode(message);
        var isOverTotalLimit = AddBufferedBytes(encoded.Length) > MaxTotalBufferedBytes;
        if (Interlocked.Read(ref bufferedBytes) - encoded.Length > (isOverTotalLimit ? ReducedMaxBufferedBytes : MaxBufferedBytes)
            || !sendQueue.Writer.TryWrite(encoded)) disconnected.Cancel();
        // If the connection has ended meanwhile, nobody else subtracts these bytes.
        if (disconnected.IsCancellationRequested) ReleaseBufferedBytes();
    }

    /// <summary>Returns the new total of all connections.</summary>
    long AddBufferedBytes(long bytes)
    {
        Interlocked.Add(ref bufferedBytes, bytes);
        return sharedState.AddBufferedBytes(bytes);
    }

    /// <summary>Subtracts everything that this connection still buffers from the total of all connections.</summary>
    void ReleaseBufferedBytes() => sharedState.AddBufferedBytes(-Interlocked.Exchange(ref bufferedBytes, 0));

    /// <summary>Charges a message to the rate limit, and returns how long the client has to wait.</summary>
    TimeSpan ChargeRateLimit(long length)
    {
        var now = TimeProvider.System.GetTimestamp();
        var maxRequestsPerSecond = getMaxRequestsPerSecond();
        var earnedRequests = TimeProvider.System.GetElapsedTime(lastMessageTime, now).TotalSeconds * maxRequestsPerSecond;
        var maxBurst = Math.Max(minBurst, BurstSeconds * maxRequestsPerSecond);
        allowedRequests = Math.Min(maxBurst, allowedRequests + earnedRequests) - 1 - length / BytesPerRequest;
        lastMessageTime = now;
        return TimeSpan.FromSeconds(Math.Max(0, -allowedRequests / maxRequestsPerSecond));
    }
}
