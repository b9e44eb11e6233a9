using System.Net;
using System.Net.WebSockets;
using System.Text;
using Trillium.Cloud;
using Trillium.Server;

namespace Trillium.Tests;

/// <summary>What strangers may try on an open port.</summary>
public sealed class LineTests : IDisposable
{
    readonly ServedPlace place = ServedPlace.OfOne(new(), TimeProvider.System);

    public void Dispose() => place.Dispose();

    [Fact]
    public async Task Nobody_signs_in_with_a_key_that_they_only_know()
    {
        using DeviceKey anna = new(), eve = new();
        var questions = new List<string>();
        foreach (var (key, isRight) in new[] { (anna, true), (eve, false) })
        {
            using var socket = await Open();
            var question = (await Hear(socket)).Text("challenge");
            questions.Add(question);
            await Say(socket, FieldsJson.Write(new()
            {
                ["do"] = "greet", ["number"] = 1, ["key"] = anna.Public,
                ["signature"] = key.Sign(question)
            }));
            Assert.Equal(isRight, !(await Hear(socket)).ContainsKey("error"));
        }
        Assert.NotEqual(questions[0], questions[1]);

        // What somebody has overheard is of no use on another line.
        using var again = await Open();
        await Hear(again);
        await Say(again, FieldsJson.Write(new()
        {
            ["do"] = "greet", ["number"] = 1, ["key"] = anna.Public,
            ["signature"] = anna.Sign(questions[0])
        }));
        Assert.True((await Hear(again)).ContainsKey("error"));
    }

    [Theory]
    [InlineData("no sense at all", 1)]
    [InlineData("[1, 2, 3]", 1)]
    [InlineData("x", 500_000)]
    [InlineData("""{"a":""", 200)]
    public async Task Who_sends_nonsense_loses_the_line_and_others_go_on(string text, int times)
    {
        using var socket = await Open();
        await Hear(socket);
        await Say(socket, Encoding.UTF8.GetBytes(string.Concat(Enumerable.Repeat(text, times))));
        await Assert.ThrowsAnyAsync<Exception>(() => Hear(socket));
        using var other = await Open();
        Assert.NotEqual("", (await Hear(other)).Text("challenge"));
    }

    [Fact]
    public async Task Who_asks_too_much_has_to_wait()
    {
        await using var server = new CloudServer(new(new SqliteDatabase(), new() { RequestsASecond = 10 }, TimeProvider.System, Console.Error.WriteLine), IPAddress.Loopback, port: 0);
        await server.Start();
        using var socket = await Open(server.Address);
        await Hear(socket);
        var start = TimeProvider.System.GetTimestamp();
        // Some seconds' worth of them may come at once.
        for (var i = 0; i < 90; i++)
        {
            await Say(socket, FieldsJson.Write(new() { ["do"] = "greet", ["number"] = i }));
            Assert.Equal(i, (await Hear(socket)).Whole("answer"));
        }
        Assert.True(TimeProvider.System.GetElapsedTime(start) > TimeSpan.FromSeconds(1.5));
    }

    Task<ClientWebSocket> Open() => Open(place.Address);

    static async Task<ClientWebSocket> Open(string address)
    {
        var socket = new ClientWebSocket();
        await socket.ConnectAsync(new($"{address.Replace("http", "ws", StringComparison.Ordinal)}/line"), CancellationToken.None);
        return socket;
    }

    static Task Say(ClientWebSocket socket, byte[] text) =>
        socket.SendAsync(text, WebSocketMessageType.Text, endOfMessage: true, CancellationToken.None);

    static async Task<Fields> Hear(ClientWebSocket socket)
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(60));
        var buffer = new byte[10_000];
        var part = await socket.ReceiveAsync(buffer, patience.Token);
        return FieldsJson.Read(buffer.AsSpan(0, part.Count));
    }
}
