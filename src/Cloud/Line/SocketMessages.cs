using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Text.Json;
using System.Threading.Channels;

namespace Trillium.Cloud;

/// <summary>Messages on a socket, at either end.</summary>
public static class SocketMessages
{
    /// <summary>Null when the other end has hung up, or says more in one message than anybody needs.</summary>
    /// <param name="received">Told how long a message is. It is read once this has ended: until then it takes no more room than that.</param>
    public static async Task<Fields?> Receive(WebSocket socket, int largest, CancellationToken stop, Seal? seal = null,
        Func<long, Task>? received = null)
    {
        using var content = new MemoryStream();
        var buffer = new byte[4096];
        while (true)
        {
            var part = await socket.ReceiveAsync(buffer, stop);
            if (part.MessageType == WebSocketMessageType.Close) return null;
            content.Write(buffer, 0, part.Count);
            if (content.Length > largest) return null;
            if (!part.EndOfMessage) continue;
            if (received is not null) await received(content.Length);
            var message = content.GetBuffer().AsSpan(0, (int)content.Length);
            return FieldsJson.Read(seal is null ? message : seal.Open(message));
        }
    }

    /// <summary>Sends whatever comes into the queue, and says so when the socket breaks.</summary>
    public static async Task Send(WebSocket socket, ChannelReader<byte[]> queue, CancellationTokenSource broken, Seal? seal = null,
        Action<byte[]>? sent = null)
    {
        try
        {
            await foreach (var message in queue.ReadAllAsync(broken.Token))
            {
                await (seal is null ? socket.SendAsync(message, WebSocketMessageType.Text, endOfMessage: true, broken.Token)
                    : socket.SendAsync(seal.Close(message), WebSocketMessageType.Binary, endOfMessage: true, broken.Token));
                sent?.Invoke(message);
            }
        }
        catch (Exception error) when (IsEnd(error))
        {
            broken.Cancel();
        }
    }

    /// <summary>The line is cut, or there is no sense in what comes.</summary>
    public static bool IsEnd(Exception error) => error is WebSocketException or OperationCanceledException or JsonException or IOException
        or CryptographicException;
}
