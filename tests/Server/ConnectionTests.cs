using System.Net;
using System.Net.WebSockets;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Logging;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Server;

namespace Trillium.Tests;

/// <summary>What strangers may try on an open port.</summary>
public sealed class LineTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly ServedPlace place;

    public LineTests() => place = ServedPlace.OfOne(new(), TimeProvider.System);

    public void Dispose()
    {
        place.Dispose();
        folder.Dispose();
    }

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
    [InlineData("""{"a":"\ud800"}""", 1)]
    [InlineData("""{"do":"listen","listener":1,"query":{"collection":"User","conditions":[{"field":"a","value":1e999}]}}""", 1)]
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
    public async Task Nobody_goes_on_as_another_and_what_comes_twice_is_done_once()
    {
        using DeviceKey anna = new(), eve = new();
        using var socket = await Open();
        await Greet(socket, anna);
        var id = (await Ask(socket, new() { ["do"] = "enterAnonymously" })).Map("value")!.Text("id");
        async Task<string> NewCode(string once) =>
            (await Ask(socket, new() { ["do"] = "call", ["name"] = "createDeviceCode", ["once"] = once })).Map("value")!.Text("code");
        var code = await NewCode("first");
        Assert.Equal(code, await NewCode("first"));
        Assert.NotEqual(code, await NewCode("second"));
        foreach (var (key, expected) in new[] { (anna, id), (eve, "") })
        {
            using var again = await Open();
            Assert.Equal(expected, (await Greet(again, key, id)).Text("value"));
        }
    }

    [Theory]
    [InlineData(90, 0)]
    [InlineData(4, 220_000)]
    public async Task Who_asks_too_much_has_to_wait(int times, int burden)
    {
        await using var server = new CloudServer(
            new(new SqliteDatabase(), new() { RequestsASecond = 10 }, TimeProvider.System, Console.Error.WriteLine), IPAddress.Loopback, port: 0);
        await server.Start();
        using var socket = await Open(server.Address);
        await Hear(socket);
        var start = TimeProvider.System.GetTimestamp();
        // Some seconds' worth of them may come at once.
        for (var i = 0; i < times; i++)
        {
            await Say(socket, FieldsJson.Write(new() { ["do"] = "greet", ["number"] = i, ["burden"] = new string('x', burden) }));
            Assert.Equal(i, (await Hear(socket)).Whole("answer"));
        }
        Assert.True(TimeProvider.System.GetElapsedTime(start) > TimeSpan.FromSeconds(1.5));
    }

    [Fact]
    public async Task Who_never_reads_what_they_asked_for_is_sent_away()
    {
        await using var server = new CloudServer(
            new(new SqliteDatabase(), new() { RequestsASecond = 100_000, LinesAtOnce = 1 }), IPAddress.Loopback, port: 0);
        await server.Start();
        using var key = new DeviceKey();
        using var socket = await Open(server.Address);
        await Greet(socket, key);
        var path = $"User/{(await Ask(socket, new() { ["do"] = "enterAnonymously" })).Map("value")!.Text("id")}";
        var garden = new Fields { ["gameData"] = new Fields { ["roses"] = new string('x', 190_000) } };
        await Say(socket, FieldsJson.Write(new() { ["do"] = "merge", ["path"] = path, ["fields"] = garden }));
        // Far more than the network itself keeps on the way.
        for (var i = 0; i < 300; i++) await Say(socket, FieldsJson.Write(new() { ["do"] = "read", ["path"] = path }));
        // Then there is room for another.
        Assert.True(SpinWait.SpinUntil(() => Record.Exception(() => Open(server.Address).Result.Dispose()) is null, 20_000));
    }

    [Fact]
    public async Task Who_asks_faster_than_the_cloud_can_answer_fills_no_memory()
    {
        var file = folder.File("cloud.db");
        await using var server = new CloudServer(new(new SqliteDatabase(file), new() { RequestsASecond = 100_000 }), IPAddress.Loopback, port: 0);
        await server.Start();
        using var key = new DeviceKey();
        using var socket = await Open(server.Address);
        await Greet(socket, key);
        using var other = new Store(new SqliteDatabase(file), TimeProvider.System);
        other.Begin();
        const int requests = 300;
        // Far more than the network itself keeps on the way.
        var request = FieldsJson.Write(new() { ["do"] = "enterAnonymously", ["burden"] = new string('x', 300_000) });
        var sending = Task.Run(async () =>
        {
            for (var i = 0; i < requests; i++) await Say(socket, request);
        });
        await Task.WhenAny(sending, Task.Delay(2000));
        Assert.False(sending.IsCompleted);
        other.Undo();
        for (var i = 0; i < requests; i++) Assert.False((await Hear(socket)).ContainsKey("error"));
    }

    [Fact]
    public async Task Messages_that_never_end_fill_no_memory()
    {
        var half = Encoding.UTF8.GetBytes(new string(' ', 390_000));
        var sockets = await Task.WhenAll(Enumerable.Range(0, 100).Select(_ => Open()));
        var cut = 0;
        await Task.WhenAll(sockets.Select(async socket =>
        {
            await Hear(socket);
            await Record.ExceptionAsync(() => socket.SendAsync(half, WebSocketMessageType.Text, endOfMessage: false, CancellationToken.None));
            _ = Record.ExceptionAsync(() => Hear(socket)).ContinueWith(_ => Interlocked.Increment(ref cut));
        }));
        Assert.True(SpinWait.SpinUntil(() => cut > 40, 20_000));
        foreach (var socket in sockets) socket.Dispose();
        // Then there is room for a large one again.
        async Task<Fields> AskMuch()
        {
            using var socket = await Open();
            await Hear(socket);
            return await Ask(socket, new() { ["do"] = "greet", ["burden"] = new string('x', 300_000) });
        }
        Assert.True(SpinWait.SpinUntil(() => Record.Exception(() => AskMuch().Result) is null, 20_000));
    }

    [Fact]
    public async Task So_many_accounts_begin_behind_one_address_and_a_proxy_tells_whose_it_is()
    {
        await using var server = new CloudServer(new(new SqliteDatabase(), new() { AccountsAnHour = 2 }), IPAddress.Loopback, port: 0);
        await server.Start();
        var opened = new List<bool>();
        foreach (var household in new[] { "10.0.0.1", "10.0.0.1", "10.0.0.1", "10.0.0.2", "2001:db8::1", "2001:db8::2", "2001:db8::3" })
        {
            using var key = new DeviceKey();
            using var socket = await Open(server.Address, household);
            await Greet(socket, key);
            opened.Add(!(await Ask(socket, new() { ["do"] = "enterAnonymously" })).ContainsKey("error"));
        }
        Assert.Equal([true, true, false, true, true, true, false], opened);
    }

    [Fact]
    public async Task What_is_asked_waits_while_the_database_starts_anew()
    {
        var address = Databases.Next();
        using var database = new PostgresDatabase(address);
        await using var server = new CloudServer(new(database, log: Console.Error.WriteLine), IPAddress.Loopback, port: 0);
        await server.Start();
        using var key = new DeviceKey();
        using var socket = await Open(server.Address);
        await Greet(socket, key);
        await Ask(socket, new() { ["do"] = "enterAnonymously" });
        Databases.HangUp(address);
        Assert.False((await Ask(socket, new() { ["do"] = "call", ["name"] = "createDeviceCode" })).ContainsKey("error"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Whoever_visits_a_cloud_is_signed_in_at_no_other_by_it(bool isSealed)
    {
        var answer = new TaskCompletionSource<Fields?>();
        await using var rogue = await Serve(async visitor =>
        {
            using var near = await Seal.Agree(visitor, isCloud: true, CancellationToken.None);
            using var socket = await Open(place.Address, protocol: isSealed ? Seal.Protocol : null);
            using var far = isSealed ? await Seal.Agree(socket, isCloud: false, CancellationToken.None) : null;
            await Pass(socket, far, visitor, near);
            await Pass(visitor, near, socket, far);
            answer.SetResult(await SocketMessages.Receive(socket, 1000, CancellationToken.None, far));
        });
        using var anna = new Device(key => new RemoteCloud(rogue.Urls.First(), key));
        anna.Cloud.Connect(_ => { });
        anna.Until(() => answer.Task.IsCompleted);
        Assert.Equal("This device is not who it says", (await answer.Task)!.Text("error"));
    }

    [Fact]
    public async Task Whoever_passes_all_on_as_it_is_reads_nothing()
    {
        var overheard = new StringBuilder();
        await using var rogue = await Serve(async visitor =>
        {
            using var socket = await Open(place.Address, protocol: Seal.Protocol);
            async Task PassAll(WebSocket from, WebSocket to)
            {
                var buffer = new byte[10_000];
                while (await from.ReceiveAsync(buffer, CancellationToken.None) is { MessageType: not WebSocketMessageType.Close } part)
                {
                    lock (overheard) overheard.Append(Encoding.Latin1.GetString(buffer, 0, part.Count));
                    await to.SendAsync(buffer.AsMemory(0, part.Count), part.MessageType, part.EndOfMessage, CancellationToken.None);
                }
            }
            await Task.WhenAny(PassAll(visitor, socket), PassAll(socket, visitor));
        });
        using (var anna = new Device(key => new RemoteCloud(rogue.Urls.First(), key)).Named("Anna"))
            Assert.Equal("Anna", anna.Read($"User/{anna.Id}").Fields.Text("displayName"));
        lock (overheard)
        {
            Assert.Contains("half", overheard.ToString());
            Assert.DoesNotContain("Anna", overheard.ToString());
        }
    }

    [Fact]
    public async Task An_account_that_an_older_game_has_begun_is_there_for_a_newer_one()
    {
        using var key = new DeviceKey();
        using var socket = await Open();
        await Greet(socket, key);
        var id = (await Ask(socket, new() { ["do"] = "enterAnonymously" })).Map("value")!.Text("id");
        using var device = new Device(known => new RemoteCloud(place.Address, known), key);
        Assert.Equal(id, device.Get<CloudUser>(device.Cloud.Accounts.SignInAnonymously).Id);
    }

    [Fact]
    public async Task A_cloud_of_an_earlier_version_is_called_so_at_once()
    {
        await using var older = await Serve(socket => SocketMessages.Receive(socket, 1000, CancellationToken.None), protocol: null);
        using var anna = new Device(key => new RemoteCloud(older.Urls.First(), key));
        bool? isConnected = null;
        var start = TimeProvider.System.GetTimestamp();
        anna.Cloud.Connect(answer => isConnected = answer);
        anna.Until(() => isConnected is not null);
        Assert.True(isConnected == false && anna.Cloud.IsOlder);
        Assert.InRange(TimeProvider.System.GetElapsedTime(start).TotalSeconds, 0, 9);
    }

    [Fact]
    public async Task One_household_has_so_many_lines_and_leaves_room_for_others()
    {
        await using var server = new CloudServer(new(new SqliteDatabase(), new() { LinesAtOnce = 2 }), IPAddress.Loopback, port: 0);
        await server.Start();
        using var first = await Open(server.Address, "10.0.0.1");
        using (await Open(server.Address, "10.0.0.1"))
        {
            await Assert.ThrowsAsync<WebSocketException>(() => Open(server.Address, "10.0.0.1"));
            using var other = await Open(server.Address, "10.0.0.2");
        }
        Assert.True(SpinWait.SpinUntil(() => Record.Exception(() => Open(server.Address, "10.0.0.1").Result.Dispose()) is null, 20_000));
    }

    [Fact]
    public void Whoever_has_many_ranges_of_newer_addresses_leaves_room_for_others()
    {
        var lines = new Households(200, 20_000);
        // So many come with one line to a home.
        for (var range = 0; range < 256; range++)
            for (var i = 0; i < 200; i++) lines.Enter(Households.NameOf(IPAddress.Parse($"2001:db8:0:{range:x}::1")));
        Assert.True(lines.Enter(Households.NameOf(IPAddress.Parse("10.0.0.1"))));
    }

    /// <summary>A cloud of somebody's own.</summary>
    static async Task<WebApplication> Serve(Func<WebSocket, Task> serve, string? protocol = Seal.Protocol)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        var server = builder.Build();
        server.Urls.Add("http://127.0.0.1:0");
        server.UseWebSockets();
        server.Map("/line", async (HttpContext context) => await serve(await context.WebSockets.AcceptWebSocketAsync(protocol)));
        await server.StartAsync();
        return server;
    }

    static async Task Pass(WebSocket from, Seal? opened, WebSocket to, Seal? closed)
    {
        var message = FieldsJson.Write((await SocketMessages.Receive(from, 1000, CancellationToken.None, opened))!);
        await to.SendAsync(closed?.Close(message) ?? message, closed is null ? WebSocketMessageType.Text : WebSocketMessageType.Binary,
            endOfMessage: true, CancellationToken.None);
    }

    Task<ClientWebSocket> Open() => Open(place.Address);

    /// <param name="household">Whom a proxy would name.</param>
    static async Task<ClientWebSocket> Open(string address, string? household = null, string? protocol = null)
    {
        var socket = new ClientWebSocket();
        if (protocol is not null) socket.Options.AddSubProtocol(protocol);
        if (household is not null) socket.Options.SetRequestHeader("X-Forwarded-For", household);
        await socket.ConnectAsync(new($"{address.Replace("http", "ws", StringComparison.Ordinal)}/line"), CancellationToken.None);
        return socket;
    }

    /// <param name="user">Who the device says it was before the line was cut.</param>
    static async Task<Fields> Greet(ClientWebSocket socket, DeviceKey key, string user = "") => await Ask(socket, new()
    {
        ["do"] = "greet", ["key"] = key.Public, ["signature"] = key.Sign((await Hear(socket)).Text("challenge")), ["user"] = user,
    });

    static async Task<Fields> Ask(ClientWebSocket socket, Fields request)
    {
        await Say(socket, FieldsJson.Write(request));
        return await Hear(socket);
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
