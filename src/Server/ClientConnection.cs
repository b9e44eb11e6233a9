using System.Net.WebSockets;
using System.Threading.Channels;
using Trillium.Cloud;

namespace Trillium.Server;

/// <summary>One player's line. Who asks too much has to wait; who listens too slowly loses it, and may come again.</summary>
sealed class Player(WebSocket socket, Seal? seal, Letters letters, int requestsASecond)
{
    const int LargestMessage = 400_000;
    /// <summary>So many bytes count as a request more.</summary>
    const double Portion = 10_000;
    const int LongestQueue = 500;
    /// <summary>In bytes. One answer may be longer, if nothing waits before it.</summary>
    const int LargestQueue = 2_000_000;
    /// <summary>Once so many bytes wait on all lines together, in either direction, each has to do with less.</summary>
    const int LargestOfAll = 20_000_000, Small = 100_000;
    /// <summary>In seconds' worth of requests.</summary>
    const int Patience = 7;

    static readonly TimeSpan turn = TimeSpan.FromMilliseconds(5);
    /// <summary>Within this time a message has come as a whole.</summary>
    static readonly TimeSpan longestWay = TimeSpan.FromSeconds(30);

    readonly Channel<byte[]> queue = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(LongestQueue) { SingleReader = true });
    readonly CancellationTokenSource end = new();
    /// <summary>In bytes: on this line, and of these in the message that comes just now.</summary>
    long waiting, coming;
    double allowance = Patience * requestsASecond;
    long lastMessage = TimeProvider.System.GetTimestamp();

    public async Task Serve(CloudHost host, string address, CancellationToken stop)
    {
        using var stopping = stop.Register(end.Cancel);
        using var line = host.Connect(Tell, address, seal?.Question);
        var sending = SocketMessages.Send(socket, queue.Reader, end, seal, letter => Wait(-letter.Length));
        try
        {
            async Task Take(long length, bool isWhole)
            {
                if (Wait(length - coming) > LargestOfAll && length > Small) throw new IOException("Too much is on its way");
                if (coming == 0) end.CancelAfter(longestWay);
                coming = length;
                if (!isWhole) return;
                end.CancelAfter(Timeout.InfiniteTimeSpan);
                await Task.Delay(Pause(length), end.Token);
                // Whoever asks faster than the cloud can answer fills their own memory, not the server's.
                while (line.IsFull) await Task.Delay(turn, end.Token);
            }
            while (await SocketMessages.Receive(socket, LargestMessage, end.Token, seal, Take) is { } message)
            {
                line.Send(message);
                Wait(-coming);
                coming = 0;
            }
        }
        catch (Exception error) when (SocketMessages.IsEnd(error))
        {
            // The player may come again.
        }
        end.Cancel();
        await sending;
        socket.Abort();
        Forget();
    }

    /// <summary>Comes from the cloud's own thread, which never waits for anybody.</summary>
    void Tell(Fields message)
    {
        if (end.IsCancellationRequested) return;
        var letter = letters.Write(message);
        var isFull = Wait(letter.Length) > LargestOfAll;
        if (Interlocked.Read(ref waiting) - letter.Length > (isFull ? Small : LargestQueue) || !queue.Writer.TryWrite(letter)) end.Cancel();
        // The line may have ended meanwhile.
        if (end.IsCancellationRequested) Forget();
    }

    /// <summary>Counts what waits on this line, and answers how much it is on all.</summary>
    long Wait(long bytes)
    {
        Interlocked.Add(ref waiting, bytes);
        return letters.Wait(bytes);
    }

    void Forget() => letters.Wait(-Interlocked.Exchange(ref waiting, 0));

    /// <summary>How long the next message has to wait for its turn.</summary>
    TimeSpan Pause(long length)
    {
        var now = TimeProvider.System.GetTimestamp();
        var won = TimeProvider.System.GetElapsedTime(lastMessage, now).TotalSeconds * requestsASecond;
        allowance = Math.Min(Patience * requestsASecond, allowance + won) - 1 - length / Portion;
        lastMessage = now;
        return TimeSpan.FromSeconds(Math.Max(0, -allowance / requestsASecond));
    }
}
