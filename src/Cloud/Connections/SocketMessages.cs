using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Text.Json;
using System.Threading.Channels;

namespace Trillium.Cloud;

/// <summary>Sends and receives messages on a WebSocket, on clients and servers.</summary>
public static class SocketMessages
{
    /// <summary>In bytes. Messages are sent in parts, because buffers for a whole one would take several times its length.</summary>
    const int MaxPartLength = 16_000;

    /// <summary>For limits, each received part counts as at least this many bytes, so that nobody can send empty ones without end.</summary>
    const int MinPartLength = 100;

    /// <summary>Returns the next message. Null if the peer has closed the connection or the message is longer than <paramref name="maxLength"/>
    /// bytes. Short parts and values count more, see <see cref="FieldsJson.GetEffectiveLength"/>.</summary>
    /// <param name="onReceived">Called for each received part, with the message's length so far and whether it is complete. Receiving waits for the
    /// returned task.</param>
    public static async Task<Fields?> Receive(WebSocket socket, int maxLength, CancellationToken cancellationToken, SecureChannel? channel = null,
        Func<long, bool, Task>? onReceived = null)
    {
        using var content = new MemoryStream();
        long receivedLength;
        var buffer = new byte[4096];
        for (var partCount = 1; ; partCount++)
        {
            var result = await socket.ReceiveAsync(buffer, cancellationToken);
            if (result.MessageType == WebSocketMessageType.Close) return null;
            content.Write(buffer, 0, result.Count);
            receivedLength = content.Length + partCount * MinPartLength;
            if (receivedLength > maxLength) return null;
            if (result.EndOfMessage) break;
            if (onReceived is not null) await onReceived(receivedLength, false);
        }
        var message = content.GetBuffer().AsMemory(0, (int)content.Length);
        if (channel is not null) message = message[..channel.Decrypt(message.Span).Length];
        var length = Math.Max(receivedLength, FieldsJson.GetEffectiveLength(message.Span));
        if (length > maxLength) return null;
        if (onReceived is not null) await onReceived(length, true);
        return FieldsJson.Deserialize(message.Span);
    }

    /// <summary>Sends queued messages. Cancels <paramref name="disconnected"/> if the connection fails.</summary>
    public static async Task Send(WebSocket socket, ChannelReader<byte[]> queue, CancellationTokenSource disconnected, SecureChannel? channel = null,
        Action<byte[]>? onSent = null)
    {
        try
        {
            await foreach (var message in queue.ReadAllAsync(disconnected.Token))
            {
                var content = channel?.Encrypt(message) ?? message;
                for (var start = 0; start < content.Length; start += MaxPartLength)
                {
                    var part = content.AsMemory(start, Math.Min(MaxPartLength, content.Length - start));
                    await socket.SendAsync(part, channel is null ? WebSocketMessageType.Text : WebSocketMessageType.Binary,
                        endOfMessage: start + part.Length == content.Length, disconnected.Token);
                }
                onSent?.Invoke(message);
            }
        }
        catch (Exception error) when (IsConnectionError(error))
        {
            disconnected.Cancel();
        }
    }

    /// <summary>Whether the connection was lost or closed, or the peer has sent invalid data.</summary>
    public static bool IsConnectionError(Exception error) => error is WebSocketException or OperationCanceledException or JsonException or IOException
        or CryptographicException;
}
