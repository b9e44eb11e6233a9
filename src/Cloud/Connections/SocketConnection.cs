using System.Net.WebSockets;
using System.Threading.Channels;

namespace Trillium.Cloud;

/// <summary>Connects to a cloud on another machine, and retries after growing delays. Messages sent while disconnected are dropped: the client sends
/// them again.</summary>
public sealed class SocketConnection : ICloudConnection
{
    /// <summary>In bytes. No honest server sends as much in one message.</summary>
    const int MaxMessageLength = 20_000_000;

    /// <summary>Maximum time for one attempt to connect. After being offline for longer, pending requests fail.</summary>
    static readonly TimeSpan connectTimeout = TimeSpan.FromSeconds(10);
    static readonly TimeSpan minRetryDelay = TimeSpan.FromSeconds(0.5), maxRetryDelay = TimeSpan.FromSeconds(30);
    /// <summary>Maximum time that <see cref="Dispose"/> waits for queued messages to be sent.</summary>
    static readonly TimeSpan closeTimeout = TimeSpan.FromSeconds(0.5);

    readonly Uri address;
    readonly Action<Fields> onMessage;
    readonly CancellationTokenSource shutdown = new();
    /// <summary>Ends the delay before the next attempt.</summary>
    TaskCompletionSource reconnectRequest = new(TaskCreationOptions.RunContinuationsAsynchronously);
    Task sendTask = Task.CompletedTask;
    /// <summary>Queue of the messages to send; null while disconnected.</summary>
    volatile Channel<byte[]>? outgoing;
    bool isServerOutdated;

    /// <param name="address">The server's URL, beginning with "http".</param>
    public SocketConnection(string address, Action<Fields> onMessage)
    {
        var endpoint = new UriBuilder(address);
        endpoint.Path = endpoint.Path.TrimEnd('/') + "/line";
        endpoint.Scheme = endpoint.Scheme == Uri.UriSchemeHttps ? Uri.UriSchemeWss : Uri.UriSchemeWs;
        this.address = endpoint.Uri;
        this.onMessage = onMessage;
        _ = Task.Run(KeepConnected);
    }

    public void Send(Fields message) => outgoing?.Writer.TryWrite(FieldsJson.Serialize(message));

    public bool TryReconnect()
    {
        if (outgoing is not null) return false;
        Volatile.Read(ref reconnectRequest).TrySetResult();
        return true;
    }

    /// <summary>Sends queued messages before it closes.</summary>
    public void Dispose()
    {
        if (outgoing is { } messages)
        {
            messages.Writer.TryComplete();
            Task.WaitAny([sendTask], closeTimeout);
        }
        shutdown.Cancel();
    }

    async Task KeepConnected()
    {
        var (retryDelay, offlineSince, reported) = (minRetryDelay, TimeProvider.System.GetTimestamp(), (bool?)null);
        while (!shutdown.IsCancellationRequested)
        {
            var wasConnected = await Connect();
            // Whether the client has asked for a reconnect meanwhile: report a failure at once.
            var isRequested = Interlocked.Exchange(ref reconnectRequest, new(TaskCreationOptions.RunContinuationsAsynchronously)).Task.IsCompleted;
            if (wasConnected)
            {
                (retryDelay, offlineSince, reported) = (minRetryDelay, TimeProvider.System.GetTimestamp(), null);
            }
            else if (isRequested
                || (reported != isServerOutdated && (isServerOutdated || TimeProvider.System.GetElapsedTime(offlineSince) > connectTimeout)))
            {
                reported = isServerOutdated;
                onMessage(new() { ["cut"] = true, ["older"] = isServerOutdated });
            }
            // Random, so that not all clients reconnect at the same moment after a server restart.
            await Task.WhenAny(Task.Delay(retryDelay * (0.5 + Random.Shared.NextDouble()), shutdown.Token), reconnectRequest.Task);
            retryDelay = retryDelay * 2 < maxRetryDelay ? retryDelay * 2 : maxRetryDelay;
        }
    }

    /// <summary>Returns when the connection has ended; true if it had been established.</summary>
    async Task<bool> Connect()
    {
        var wasConnected = isServerOutdated = false;
        using var socket = new ClientWebSocket();
        socket.Options.KeepAliveInterval = TimeSpan.FromSeconds(10);
        socket.Options.KeepAliveTimeout = TimeSpan.FromSeconds(10);
        socket.Options.AddSubProtocol(SecureChannel.Protocol);
        using var disconnected = CancellationTokenSource.CreateLinkedTokenSource(shutdown.Token);
        SecureChannel? channel = null;
        try
        {
            using (var attempt = CancellationTokenSource.CreateLinkedTokenSource(shutdown.Token))
            {
                attempt.CancelAfter(connectTimeout);
                await socket.ConnectAsync(address, attempt.Token);
                // A server without encryption could relay the challenge of another server and sign in there with our signature.
                isServerOutdated = socket.SubProtocol != SecureChannel.Protocol;
                if (isServerOutdated || (channel = await SecureChannel.Establish(socket, isServer: false, attempt.Token)) is null) return false;
            }
            wasConnected = true;
            var messages = Channel.CreateUnbounded<byte[]>();
            sendTask = SocketMessages.Send(socket, messages.Reader, disconnected, channel);
            outgoing = messages;
            while (await SocketMessages.Receive(socket, MaxMessageLength, disconnected.Token, channel) is { } message)
            {
                // Sign only the channel's own challenge, whatever the server has sent.
                if (message.ContainsKey("challenge")) message["challenge"] = channel.Challenge;
                onMessage(message);
            }
        }
        catch (Exception error) when (SocketMessages.IsConnectionError(error))
        {
            // The caller tries again.
        }
        outgoing = null;
        disconnected.Cancel();
        await sendTask;
        channel?.Dispose();
        return wasConnected;
    }
}
