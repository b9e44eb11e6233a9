using System.Net.Sockets;
using System.Net.WebSockets;
using System.Threading.Channels;

namespace Trillium.Cloud;

/// <summary>Connects to a cloud server, and retries with exponential backoff. Drops messages while disconnected, because <see cref="CloudClient"/>
/// repeats pending requests.</summary>
public sealed class SocketConnection : ICloudConnection
{
    /// <summary>In bytes. Without a limit, a malicious server could fill the memory.</summary>
    const int MaxMessageLength = 20_000_000;

    /// <summary>Maximum time for one attempt to connect. Pending requests fail when the connection has been lost for longer.</summary>
    static readonly TimeSpan connectTimeout = TimeSpan.FromSeconds(10);
    /// <summary>Averages: the actual delays differ by up to 50%.</summary>
    static readonly TimeSpan minRetryDelay = TimeSpan.FromSeconds(0.5), maxRetryDelay = TimeSpan.FromSeconds(30);
    /// <summary>Maximum time that <see cref="Dispose"/> waits for queued messages to be sent.</summary>
    static readonly TimeSpan closeTimeout = TimeSpan.FromSeconds(0.5);

    readonly Uri address;
    readonly Action<Fields> onMessage;
    readonly Action<string>? onConnectFailed;
    readonly Action? onRecovered;
    readonly CancellationTokenSource shutdown = new();
    /// <summary>Completing this task ends the delay before the next attempt to connect.</summary>
    TaskCompletionSource reconnectRequest = new(TaskCreationOptions.RunContinuationsAsynchronously);
    Task sendTask = Task.CompletedTask;
    /// <summary>Queue of the messages to send; null while disconnected.</summary>
    volatile Channel<byte[]>? outgoingMessages;
    bool isServerOutdated;
    /// <summary>Why the last attempt to connect failed; null if it succeeded.</summary>
    string? failureReason;

    /// <param name="address">The server's URL, beginning with "http".</param>
    /// <param name="onConnectFailed">Called with the reason if an attempt to connect fails, unless the previous one failed for the same
    /// reason.</param>
    /// <param name="onRecovered">Called when an attempt succeeds after a failed one.</param>
    public SocketConnection(string address, Action<Fields> onMessage, Action<string>? onConnectFailed = null, Action? onRecovered = null)
    {
        var endpoint = new UriBuilder(address);
        endpoint.Path = endpoint.Path.TrimEnd('/') + "/line";
        endpoint.Scheme = endpoint.Scheme == Uri.UriSchemeHttps ? Uri.UriSchemeWss : Uri.UriSchemeWs;
        this.address = endpoint.Uri;
        this.onMessage = onMessage;
        this.onConnectFailed = onConnectFailed;
        this.onRecovered = onRecovered;
        _ = Task.Run(KeepConnected);
    }

    public void Send(Fields message) => outgoingMessages?.Writer.TryWrite(FieldsJson.Serialize(message));

    public bool RequestReconnect()
    {
        if (outgoingMessages is not null) return false;
        Volatile.Read(ref reconnectRequest).TrySetResult();
        return true;
    }

    /// <summary>Sends the queued messages first, within <see cref="closeTimeout"/>.</summary>
    public void Dispose()
    {
        if (outgoingMessages is { } queue)
        {
            queue.Writer.TryComplete();
            Task.WaitAny([sendTask], closeTimeout);
        }
        shutdown.Cancel();
    }

    async Task KeepConnected()
    {
        // reportedOutdated is null while no failure has been reported.
        var (retryDelay, offlineSince, reportedOutdated) = (minRetryDelay, TimeProvider.System.GetTimestamp(), (bool?)null);
        while (!shutdown.IsCancellationRequested)
        {
            var wasConnected = await RunConnection();
            // Report a failure at once if the client asked for a reconnect before or during this attempt.
            var isRequested = Interlocked.Exchange(ref reconnectRequest, new(TaskCreationOptions.RunContinuationsAsynchronously)).Task.IsCompleted;
            if (wasConnected)
            {
                (retryDelay, offlineSince, reportedOutdated) = (minRetryDelay, TimeProvider.System.GetTimestamp(), null);
            }
            else if (isRequested
                || (reportedOutdated != isServerOutdated && (isServerOutdated || TimeProvider.System.GetElapsedTime(offlineSince) > connectTimeout)))
            {
                reportedOutdated = isServerOutdated;
                onMessage(new() { ["cut"] = true, ["older"] = isServerOutdated });
            }
            // Random, so that not all clients reconnect at the same moment after a server restart.
            await Task.WhenAny(Task.Delay(retryDelay * (0.5 + Random.Shared.NextDouble()), shutdown.Token), reconnectRequest.Task);
            retryDelay = retryDelay * 2 < maxRetryDelay ? retryDelay * 2 : maxRetryDelay;
        }
    }

    /// <summary>Connects, and receives messages until the connection ends. True if it was established.</summary>
    async Task<bool> RunConnection()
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
                // Refuse servers without encryption: a malicious one could pass on the challenge of another server, and sign in there with our
                // signature.
                isServerOutdated = socket.SubProtocol != SecureChannel.Protocol;
                if (isServerOutdated) throw new WebSocketException("the server needs an update");
                channel = await SecureChannel.Establish(socket, isServer: false, attempt.Token)
                    ?? throw new WebSocketException("the encryption handshake failed");
            }
            wasConnected = true;
            if (failureReason is not null) onRecovered?.Invoke();
            failureReason = null;
            var queue = Channel.CreateUnbounded<byte[]>();
            sendTask = SocketMessages.Send(socket, queue.Reader, disconnected, channel);
            outgoingMessages = queue;
            while (await SocketMessages.Receive(socket, MaxMessageLength, disconnected.Token, channel) is { } message)
            {
                // Let the client sign only the channel's own challenge, whatever the server has sent.
                if (message.ContainsKey("challenge")) message["challenge"] = channel.Challenge;
                onMessage(message);
            }
        }
        catch (Exception error) when (SocketMessages.IsConnectionError(error))
        {
            // KeepConnected does the retries.
            if (!wasConnected && !shutdown.IsCancellationRequested) ReportFailure(error);
        }
        outgoingMessages = null;
        disconnected.Cancel();
        await sendTask;
        channel?.Dispose();
        return wasConnected;
    }

    void ReportFailure(Exception error)
    {
        // The inner exception names the cause, for example which part of the certificate is invalid.
        var cause = error.GetBaseException();
        // If the system sends connections through a proxy, the proxy may be what cannot be reached.
        var route = HttpClient.DefaultProxy.GetProxy(address) is { } proxy && proxy != address ? $", through the proxy {proxy.Authority}" : "";
        var reason = error is OperationCanceledException ? $"no answer within {connectTimeout.TotalSeconds} seconds{route}"
            : cause is HttpIOException && address.Scheme == Uri.UriSchemeWs ? "the server closed the connection. Does its address begin with https://?"
            // The text of such an error depends on the player's system and language, its code does not.
            : cause is SocketException { SocketErrorCode: var code } ? $"{code}{route}"
            : cause.Message;
        if (reason != failureReason) onConnectFailed?.Invoke(reason);
        failureReason = reason;
    }
}
