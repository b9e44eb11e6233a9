using System.Net.WebSockets;
using System.Threading.Channels;

namespace Trillium.Cloud;

/// <summary>The line to a cloud on another machine. When it breaks it is opened again, after growing pauses; what was sent meanwhile is dropped,
/// since the client says it again on a new line.</summary>
public sealed class SocketLine : ILine
{
    /// <summary>In bytes. No cloud that means well says as much at once.</summary>
    const int LargestMessage = 20_000_000;

    /// <summary>Whoever waits for an answer hears after this time that none will come.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(10);
    static readonly TimeSpan shortestPause = TimeSpan.FromSeconds(0.5), longestPause = TimeSpan.FromSeconds(30);
    /// <summary>Who hangs up waits no longer than this for a slow line.</summary>
    static readonly TimeSpan farewell = TimeSpan.FromSeconds(0.5);

    readonly Uri address;
    readonly Action<Fields> tell;
    readonly CancellationTokenSource end = new();
    Task sending = Task.CompletedTask;
    volatile Channel<byte[]>? queue;
    bool isOlder;

    /// <param name="address">As a server prints it, beginning with "http".</param>
    public SocketLine(string address, Action<Fields> tell)
    {
        var line = new UriBuilder(address);
        line.Path = line.Path.TrimEnd('/') + "/line";
        line.Scheme = line.Scheme == Uri.UriSchemeHttps ? Uri.UriSchemeWss : Uri.UriSchemeWs;
        this.address = line.Uri;
        this.tell = tell;
        _ = Task.Run(Keep);
    }

    public void Send(Fields message) => queue?.Writer.TryWrite(FieldsJson.Write(message));

    /// <summary>What was said last still goes out.</summary>
    public void Dispose()
    {
        if (queue is { } open)
        {
            open.Writer.TryComplete();
            Task.WaitAny([sending], farewell);
        }
        end.Cancel();
    }

    async Task Keep()
    {
        var (pause, lost, told) = (shortestPause, TimeProvider.System.GetTimestamp(), (bool?)null);
        while (!end.IsCancellationRequested)
        {
            if (await Connect())
            {
                (pause, lost, told) = (shortestPause, TimeProvider.System.GetTimestamp(), null);
            }
            else if (told != isOlder && (isOlder || TimeProvider.System.GetElapsedTime(lost) > patience))
            {
                told = isOlder;
                tell(new() { ["cut"] = true, ["older"] = isOlder });
            }
            // Not all at the same moment, when a server comes back.
            await Task.Delay(pause * (0.5 + Random.Shared.NextDouble()), end.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            pause = pause * 2 < longestPause ? pause * 2 : longestPause;
        }
    }

    /// <summary>Returns when the line has broken; tells whether there was one.</summary>
    async Task<bool> Connect()
    {
        var wasOpen = isOlder = false;
        using var socket = new ClientWebSocket();
        socket.Options.KeepAliveInterval = TimeSpan.FromSeconds(10);
        socket.Options.KeepAliveTimeout = TimeSpan.FromSeconds(10);
        socket.Options.AddSubProtocol(Seal.Protocol);
        using var broken = CancellationTokenSource.CreateLinkedTokenSource(end.Token);
        Seal? seal = null;
        try
        {
            using (var trying = CancellationTokenSource.CreateLinkedTokenSource(end.Token))
            {
                trying.CancelAfter(patience);
                await socket.ConnectAsync(address, trying.Token);
                // Whoever cannot do this would have something signed that is good elsewhere, too.
                isOlder = socket.SubProtocol != Seal.Protocol;
                if (isOlder || (seal = await Seal.Agree(socket, isCloud: false, trying.Token)) is null) return false;
            }
            wasOpen = true;
            var messages = Channel.CreateUnbounded<byte[]>();
            sending = SocketMessages.Send(socket, messages.Reader, broken, seal);
            queue = messages;
            while (await SocketMessages.Receive(socket, LargestMessage, broken.Token, seal) is { } message)
            {
                // Nothing else is ever signed, whatever the other end would like.
                if (message.ContainsKey("challenge")) message["challenge"] = seal.Question;
                tell(message);
            }
        }
        catch (Exception error) when (SocketMessages.IsEnd(error))
        {
            // It is tried again.
        }
        queue = null;
        broken.Cancel();
        await sending;
        seal?.Dispose();
        return wasOpen;
    }
}
