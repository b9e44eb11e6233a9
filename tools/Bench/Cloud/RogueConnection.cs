using System.Net.WebSockets;
using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>A line to the cloud without a client behind it that would wait, listen or behave.</summary>
sealed class RogueLine : IDisposable
{
    readonly ClientWebSocket socket = new();
    readonly DeviceKey key = new();
    readonly CancellationTokenSource end = new();

    string question = "";

    public string User { get; private set; } = "";

    /// <summary>Says nothing. All rogues share a network address, which is not that of the others.</summary>
    public static async Task<RogueLine> Connect(string server)
    {
        var line = new RogueLine();
        line.socket.Options.SetRequestHeader("X-Forwarded-For", "198.51.100.66");
        await line.socket.ConnectAsync(new($"{server.Replace("http", "ws", StringComparison.Ordinal)}/line"), CancellationToken.None);
        line.question = (await line.Hear()).Text("challenge");
        return line;
    }

    /// <summary>Signs in as somebody new.</summary>
    public static async Task<RogueLine> Open(string server)
    {
        var line = await Connect(server);
        await line.Ask(line.Greeting());
        line.User = (await line.Ask(new() { ["do"] = "enterAnonymously" })).Map("value")!.Text("id");
        await line.Ask(new()
        {
            ["do"] = "merge", ["path"] = $"User/{line.User}",
            ["fields"] = new Fields { ["displayName"] = "Somebody", ["firebaseUserId"] = line.User },
        });
        return line;
    }

    /// <param name="burden">So many bytes stand behind the key.</param>
    public Fields Greeting(int burden = 0) => new()
    {
        ["do"] = "greet", ["key"] = Convert.ToBase64String([.. Convert.FromBase64String(key.Public), .. new byte[burden]]),
        ["signature"] = key.Sign(question),
    };

    public Task Say(Fields message) => socket.SendAsync(FieldsJson.Write(message), WebSocketMessageType.Text, endOfMessage: true, end.Token);

    public async Task<Fields> Ask(Fields message)
    {
        await Say(message);
        return await Hear();
    }

    /// <summary>Takes whatever comes, and does nothing with it.</summary>
    public async Task Listen()
    {
        var buffer = new byte[100_000];
        while (true) await socket.ReceiveAsync(buffer, end.Token);
    }

    public void Dispose()
    {
        end.Cancel();
        socket.Abort();
        socket.Dispose();
        key.Dispose();
    }

    async Task<Fields> Hear() =>
        await SocketMessages.Receive(socket, int.MaxValue, end.Token) ?? throw new WebSocketException("The cloud has hung up");
}
