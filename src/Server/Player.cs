using System.Net.WebSockets;
using System.Threading.Channels;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>One player's line. Who asks too much has to wait; who listens too slowly loses it, and may come again.</summary>
sealed class Player(WebSocket socket, Letters letters, int requestsASecond)
{
    const int LargestMessage = 400_000;
    const int LongestQueue = 500;
    /// <summary>In bytes. One answer may be longer, if nothing waits before it.</summary>
    const int LargestQueue = 2_000_000;
    /// <summary>In seconds' worth of requests.</summary>
    const int Patience = 7;

    readonly Channel<byte[]> queue = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(LongestQueue) { SingleReader = true });
    readonly CancellationTokenSource end = new();
    long waiting;
    double allowance = Patience * requestsASecond;
    long lastMessage = TimeProvider.System.GetTimestamp();

    public async Task Serve(CloudHost host, string address, CancellationToken stop)
    {
        using var stopping = stop.Register(end.Cancel);
        using var line = host.Connect(Tell, address);
        var sending = SocketMessages.Send(socket, queue.Reader, end, letter => Interlocked.Add(ref waiting, -letter.Length));
        try
        {
            while (await SocketMessages.Receive(socket, LargestMessage, end.Token) is { } message)
            {
                await Task.Delay(Wait(), end.Token);
                line.Send(message);
            }
        }
        catch (Exception error) when (SocketMessages.IsEnd(error))
        {
            // The player may come again.
        }
        end.Cancel();
        await sending;
        socket.Abort();
    }

    /// <summary>Comes from the cloud's own thread, which never waits for anybody.</summary>
    void Tell(Fields message)
    {
        if (end.IsCancellationRequested) return;
        var letter = letters.Write(message);
        if (Interlocked.Add(ref waiting, letter.Length) - letter.Length > LargestQueue || !queue.Writer.TryWrite(letter)) end.Cancel();
    }

    /// <summary>How long the next message has to wait for its turn.</summary>
    TimeSpan Wait()
    {
        var now = TimeProvider.System.GetTimestamp();
        var won = TimeProvider.System.GetElapsedTime(lastMessage, now).TotalSeconds * requestsASecond;
        allowance = Math.Min(Patience * requestsASecond, allowance + won) - 1;
        lastMessage = now;
        return TimeSpan.FromSeconds(Math.Max(0, -allowance / requestsASecond));
    }
}
