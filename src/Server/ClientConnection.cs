using System.Net.WebSockets;
using System.Threading.Channels;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>Serves one client. Delays clients that send too much (rate limiting), and disconnects those that read too slowly.</summary>
/// <param name="network">The client's IP address or, for IPv6, its address range.</param>
/// <param name="channel">Null for earlier versions of the game, which do not encrypt.</param>
sealed class ClientConnection(WebSocket socket, string network, SecureChannel? channel, SharedConnectionState sharedState, RateLimiter rateLimiter)
{
    const int MaxMessageBytes = 400_000;
    const int MaxQueuedMessages = 500;
    /// <summary>If more bytes than this are still buffered when another message is sent, the client is disconnected.</summary>
    const int MaxBufferedBytes = 2_000_000;
    /// <summary>While too many bytes are buffered for all connections together, or for those of a network, each may buffer only this many.</summary>
    const int ReducedMaxBufferedBytes = 100_000;

    /// <summary>How often to check whether the host accepts more requests from this client.</summary>
    static readonly TimeSpan pollInterval = TimeSpan.FromMilliseconds(5);
    /// <summary>Maximum time between the first and the last byte of a message.</summary>
    static readonly TimeSpan receiveTimeout = TimeSpan.FromSeconds(30);

    readonly Channel<byte[]> sendQueue = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(MaxQueuedMessages) { SingleReader = true });
    readonly CancellationTokenSource disconnected = new();
    /// <summary>Bytes buffered for this connection, and the part of them that belongs to the message being received.</summary>
    long bufferedBytes, receivedBytes;

    public async Task Serve(CloudHost host, CancellationToken cancellationToken)
    {
        using var registration = cancellationToken.Register(disconnected.Cancel);
        using var cloudConnection = host.Connect(Send, network, channel?.Challenge);
        var sendTask = SocketMessages.Send(socket, sendQueue.Reader, disconnected, channel, encoded => AddBufferedBytes(-encoded.Length));
        try
        {
            async Task OnReceived(long lengthSoFar, bool isComplete)
            {
                if (AddBufferedBytes(lengthSoFar - receivedBytes) && lengthSoFar > ReducedMaxBufferedBytes)
                    throw new IOException("Too many bytes are buffered");
                if (receivedBytes == 0) disconnected.CancelAfter(receiveTimeout);
                receivedBytes = lengthSoFar;
                if (!isComplete) return;
                disconnected.CancelAfter(Timeout.InfiniteTimeSpan);
                await Task.Delay(rateLimiter.Charge(1 + lengthSoFar / RateLimiter.BytesPerRequest), disconnected.Token);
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
        var hasReducedLimit = AddBufferedBytes(encoded.Length);
        var bytes = Interlocked.Read(ref bufferedBytes);
        if ((hasReducedLimit ? bytes > ReducedMaxBufferedBytes : bytes - encoded.Length > MaxBufferedBytes)
            || !sendQueue.Writer.TryWrite(encoded)) disconnected.Cancel();
        // If the connection has ended meanwhile, nobody else subtracts these bytes.
        if (disconnected.IsCancellationRequested) ReleaseBufferedBytes();
    }

    /// <inheritdoc cref="SharedConnectionState.AddBufferedBytes"/>
    bool AddBufferedBytes(long bytes)
    {
        Interlocked.Add(ref bufferedBytes, bytes);
        return sharedState.AddBufferedBytes(network, bytes);
    }

    /// <summary>Subtracts everything that this connection still buffers from the total of all connections.</summary>
    void ReleaseBufferedBytes() => sharedState.AddBufferedBytes(network, -Interlocked.Exchange(ref bufferedBytes, 0));
}
