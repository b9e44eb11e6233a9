using System.Net.WebSockets;
using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>A connection that bypasses the game's own client, to test the server's limits.</summary>
sealed class RogueConnection : IDisposable
{
    readonly ClientWebSocket socket = new();
    readonly DeviceKey key = new();
    readonly CancellationTokenSource shutdown = new();

    string challenge = "";

    public string UserId { get; private set; } = "";

    /// <summary>Connects without signing in. The server sees the same network address for all these connections.</summary>
    public static async Task<RogueConnection> Connect(string serverAddress)
    {
        var connection = new RogueConnection();
        connection.socket.Options.SetRequestHeader("X-Forwarded-For", "198.51.100.66");
        await connection.socket.ConnectAsync(new($"{serverAddress.Replace("http", "ws", StringComparison.Ordinal)}/line"), CancellationToken.None);
        connection.challenge = (await connection.Receive()).GetString("challenge");
        return connection;
    }

    /// <summary>Connects and signs in with a new account.</summary>
    public static async Task<RogueConnection> ConnectAndSignIn(string serverAddress)
    {
        var connection = await Connect(serverAddress);
        await connection.SendAndReceive(connection.CreateGreeting());
        connection.UserId = (await connection.SendAndReceive(new() { ["do"] = "enterAnonymously" })).GetFields("value")!.GetString("id");
        await connection.SendAndReceive(new()
        {
            ["do"] = "merge", ["path"] = $"User/{connection.UserId}",
            ["fields"] = new Fields { ["displayName"] = "Somebody", ["firebaseUserId"] = connection.UserId },
        });
        return connection;
    }

    /// <param name="padding">Number of bytes to append to the key.</param>
    public Fields CreateGreeting(int padding = 0) => new()
    {
        ["do"] = "greet", ["key"] = Convert.ToBase64String([.. Convert.FromBase64String(key.PublicKey), .. new byte[padding]]),
        ["signature"] = key.Sign(challenge),
    };

    public Task Send(Fields message) =>
        socket.SendAsync(FieldsJson.Serialize(message), WebSocketMessageType.Text, endOfMessage: true, shutdown.Token);

    public async Task<Fields> SendAndReceive(Fields message)
    {
        await Send(message);
        return await Receive();
    }

    /// <summary>Receives and discards all messages until the connection is closed.</summary>
    public async Task DiscardMessages()
    {
        var buffer = new byte[100_000];
        while (true) await socket.ReceiveAsync(buffer, shutdown.Token);
    }

    public void Dispose()
    {
        shutdown.Cancel();
        socket.Abort();
        socket.Dispose();
        key.Dispose();
    }

    async Task<Fields> Receive() =>
        await SocketMessages.Receive(socket, int.MaxValue, shutdown.Token) ?? throw new WebSocketException("The server has closed the connection");
}
