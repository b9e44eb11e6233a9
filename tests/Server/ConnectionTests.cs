using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Extensions.Logging;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Server;

namespace Trillium.Tests;

/// <summary>Tests how a server handles its clients, including faulty and malicious ones.</summary>
public sealed class ConnectionTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly ServedCloud cloud;

    public ConnectionTests() => cloud = ServedCloud.WithOneServer(new(), TimeProvider.System);

    public void Dispose()
    {
        cloud.Dispose();
        folder.Dispose();
    }

    [Fact]
    public async Task Public_key_alone_does_not_authenticate()
    {
        using DeviceKey anna = new(), eve = new();
        var challenges = new List<string>();
        foreach (var (key, isOwner) in new[] { (anna, true), (eve, false) })
        {
            using var socket = await Open();
            var challenge = (await Receive(socket)).GetString("challenge");
            challenges.Add(challenge);
            await Send(socket, FieldsJson.Serialize(new()
            {
                ["do"] = "greet", ["number"] = 1, ["key"] = anna.PublicKey, ["signature"] = key.Sign(challenge),
            }));
            Assert.Equal(isOwner, !(await Receive(socket)).ContainsKey("error"));
        }
        Assert.NotEqual(challenges[0], challenges[1]);

        // A recorded signature is useless on another connection.
        using var newSocket = await Open();
        await Receive(newSocket);
        await Send(newSocket, FieldsJson.Serialize(new()
        {
            ["do"] = "greet", ["number"] = 1, ["key"] = anna.PublicKey, ["signature"] = anna.Sign(challenges[0]),
        }));
        Assert.True((await Receive(newSocket)).ContainsKey("error"));
    }

    [Theory]
    [InlineData("no sense at all", 1)]
    [InlineData("[1, 2, 3]", 1)]
    [InlineData("x", 500_000)]
    [InlineData("""{"a":""", 200)]
    [InlineData("""{"a":"\ud800"}""", 1)]
    [InlineData("""{"do":"listen","listener":1,"query":{"collection":"User","conditions":[{"field":"a","value":1e999}]}}""", 1)]
    public async Task Invalid_message_closes_only_its_own_connection(string text, int repetitions)
    {
        using var socket = await Open();
        await Receive(socket);
        await Send(socket, Encoding.UTF8.GetBytes(string.Concat(Enumerable.Repeat(text, repetitions))));
        await Assert.ThrowsAnyAsync<Exception>(() => Receive(socket));
        using var otherSocket = await Open();
        Assert.NotEqual("", (await Receive(otherSocket)).GetString("challenge"));
    }

    [Fact]
    public async Task Only_the_same_key_restores_the_user_and_a_repeated_request_runs_once()
    {
        using DeviceKey anna = new(), eve = new();
        using var socket = await Open();
        await Authenticate(socket, anna);
        var userId = (await Request(socket, new() { ["do"] = "enterAnonymously" })).GetFields("value")!.GetString("id");
        async Task<long> AddStars(string idempotencyKey) => (await Request(socket, new()
        {
            ["do"] = "call", ["name"] = "pushLeaderboardData", ["once"] = idempotencyKey,
            ["arguments"] = new Fields { ["leaderboardId"] = Leaderboards.Stars, ["value"] = 5 },
        })).GetFields("value")!.GetLong("value");
        foreach (var (idempotencyKey, total) in new[] { ("first", 5), ("first", 5), ("second", 10) })
            Assert.Equal(total, await AddStars(idempotencyKey));
        foreach (var (key, restoredId) in new[] { (anna, userId), (eve, "") })
        {
            using var newSocket = await Open();
            Assert.Equal(restoredId, (await Authenticate(newSocket, key, userId)).GetString("value"));
        }
    }

    [Fact]
    public async Task Nobody_learns_whether_an_internal_document_exists()
    {
        using var key = new DeviceKey();
        using var socket = await Open();
        await Authenticate(socket, key);
        var userId = (await Request(socket, new() { ["do"] = "enterAnonymously" })).GetFields("value")!.GetString("id");
        async Task<string> TryMerge(string id) => (await Request(socket, new()
        {
            ["do"] = "merge", ["path"] = $"OwnAccount/{id}", ["version"] = 0, ["fields"] = new Fields(),
        })).GetString("error");
        Assert.Equal(await TryMerge("nobody"), await TryMerge(userId));
    }

    [Fact]
    public async Task Database_contains_no_token_with_which_someone_could_sign_in()
    {
        var file = folder.GetPath("cloud.db");
        var server = new CloudServer(new(new SqliteDatabase(file)), IPAddress.Loopback, port: 0);
        await server.Start();
        string[] tokens;
        using (var anna = new Device(key => new RemoteCloud(server.Address, key)).SignInAs("Anna"))
            tokens =
            [
                anna.Call("createDeviceCode").GetString("code"),
                anna.Call("generateAccessToken", new() { ["uid"] = anna.Id }).GetString("accessToken"),
                anna.Await<string>(anna.Cloud.Accounts.GetIdToken),
            ];
        await server.DisposeAsync();
        var content = File.ReadAllText(file, Encoding.Latin1);
        Assert.Contains("Anna", content);
        Assert.All(tokens, token => Assert.DoesNotContain(token, content));
    }

    [Theory]
    [InlineData(30, 0)]
    [InlineData(4, 4400)]
    public async Task Client_above_the_rate_limit_has_to_wait(int requestCount, int valueCount)
    {
        await using var server = new CloudServer(
            new(new SqliteDatabase(), new() { MaxRequestsPerSecond = 10 }, TimeProvider.System, Console.Error.WriteLine),
            IPAddress.Loopback, port: 0);
        await server.Start();
        using var socket = await Open(server.Address);
        await Receive(socket);
        var start = TimeProvider.System.GetTimestamp();
        // The rate limit allows a burst at first, so send more than that. Many values, even empty ones, count as several requests.
        var values = Enumerable.Repeat<object?>(new Fields(), valueCount).ToList();
        for (var i = 0; i < requestCount; i++)
        {
            await Send(socket, FieldsJson.Serialize(new() { ["do"] = "greet", ["number"] = i, ["burden"] = values }));
            Assert.Equal(i, (await Receive(socket)).GetLong("answer"));
        }
        Assert.True(TimeProvider.System.GetElapsedTime(start) > TimeSpan.FromSeconds(1.5));
    }

    [Fact]
    public async Task Many_connections_from_one_address_share_the_rate_limit_after_the_start_of_the_game()
    {
        await using var server = new CloudServer(
            new(new SqliteDatabase(), new() { MaxConnectionsPerNetwork = 30 }), IPAddress.Loopback, port: 0);
        await server.Start();
        var sockets = await Task.WhenAll(Enumerable.Range(0, 30).Select(_ => Open(server.Address)));
        async Task<double> MeasureSeconds(int requestCount)
        {
            var start = TimeProvider.System.GetTimestamp();
            await Task.WhenAll(sockets.Select(async socket =>
            {
                for (var i = 0; i < requestCount; i++) await Request(socket, new() { ["do"] = "greet" });
            }));
            return TimeProvider.System.GetElapsedTime(start).TotalSeconds;
        }
        foreach (var socket in sockets) await Receive(socket);
        // Each can send one request a second, but has enough in reserve for the start of the game.
        Assert.InRange(await MeasureSeconds(20), 0, 10);
        Assert.InRange(await MeasureSeconds(20), 2, 60);
        foreach (var socket in sockets) socket.Dispose();
    }

    [Fact]
    public void Network_can_open_only_so_many_connections_in_a_minute()
    {
        var limiter = new ConnectionLimiter(10, 20_000);
        var count = 0;
        while (limiter.TryAdd("10.0.0.1") && count < 100)
        {
            limiter.Remove("10.0.0.1");
            count++;
        }
        // Twice as many if a new minute begins meanwhile.
        Assert.InRange(count, 20, 40);
        Assert.True(limiter.TryAdd("10.0.0.2"));
    }

    [Fact]
    public void Client_cannot_save_up_more_than_a_burst_of_requests()
    {
        // At this rate, a moment is as good as a pause of days.
        var maxRequestsPerSecond = 1e9;
        var limiter = new RateLimiter(minBurst: 10, () => maxRequestsPerSecond);
        Thread.Sleep(10);
        limiter.Charge(0);
        maxRequestsPerSecond = 1;
        Assert.Equal(TimeSpan.FromSeconds(1000), limiter.Charge(1010));
    }

    [Fact]
    public async Task Plain_http_request_ends_its_connection()
    {
        using var client = new HttpClient();
        using var response = await client.GetAsync(new Uri($"{cloud.NextAddress}/health"));
        Assert.True(response.IsSuccessStatusCode && response.Headers.ConnectionClose == true);
    }

    [Theory]
    [InlineData(10_000, 100)]
    // Short ones count more than their bytes: they take as much time as long ones.
    [InlineData(1500, 0)]
    public async Task Pings_count_for_the_rate_limit(int pingCount, int contentLength)
    {
        await using var server = new CloudServer(new(new SqliteDatabase(), new() { MaxRequestsPerSecond = 1 }), IPAddress.Loopback, port: 0);
        await server.Start();
        using var client = new TcpClient();
        await client.ConnectAsync(IPAddress.Loopback, new Uri(server.Address).Port);
        var stream = client.GetStream();
        await stream.WriteAsync(Encoding.ASCII.GetBytes(string.Join("\r\n",
            "GET /line HTTP/1.1", "Host: test", "Connection: Upgrade", "Upgrade: websocket", "Sec-WebSocket-Version: 13",
            "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==", "", "")));
        var ping = new byte[6 + contentLength];
        (ping[0], ping[1]) = (0x89, (byte)(0x80 + contentLength));
        await stream.WriteAsync(Enumerable.Repeat(ping, pingCount).SelectMany(bytes => bytes).ToArray());
        // Each answer has a header of two bytes.
        var answers = stream.ReadExactlyAsync(new byte[pingCount * (2 + contentLength)]).AsTask();
        Assert.NotSame(answers, await Task.WhenAny(answers, Task.Delay(2000)));
        client.Close();
        await Record.ExceptionAsync(() => answers);
    }

    [Fact]
    public async Task Messages_to_a_client_do_not_count_for_its_rate_limit()
    {
        var stream = await new ThrottledUpgrade(new UpgradeToEmptyStream(), new(minBurst: 1, () => 1)).UpgradeAsync();
        byte[] emptyMessage = [0x82, 0];
        for (var i = 0; i < 100; i++) await stream.WriteAsync(emptyMessage);
        Assert.True(stream.ReadAsync(new byte[1]).AsTask().IsCompleted);
    }

    [Fact]
    public async Task Endless_message_of_empty_parts_closes_the_connection()
    {
        using var socket = await Open();
        await Receive(socket);
        var closed = Assert.ThrowsAnyAsync<Exception>(() => Receive(socket));
        Task SendPart() => socket.SendAsync(Array.Empty<byte>(), WebSocketMessageType.Text, endOfMessage: false, CancellationToken.None);
        for (var i = 0; i < 10_000 && !closed.IsCompleted; i++) await Record.ExceptionAsync(SendPart);
        await closed.WaitAsync(TimeSpan.FromSeconds(20));
    }

    [Fact]
    public async Task Client_that_never_reads_is_disconnected()
    {
        await using var server = new CloudServer(
            new(new SqliteDatabase(), new() { MaxRequestsPerSecond = 100_000, MaxConnectionsPerNetwork = 1 }), IPAddress.Loopback, port: 0);
        await server.Start();
        using var key = new DeviceKey();
        using var socket = await Open(server.Address);
        await Authenticate(socket, key);
        var path = $"User/{(await Request(socket, new() { ["do"] = "enterAnonymously" })).GetFields("value")!.GetString("id")}";
        var progress = new Fields { ["gameData"] = new Fields { ["roses"] = new string('x', 190_000) } };
        await Send(socket, FieldsJson.Serialize(new() { ["do"] = "merge", ["path"] = path, ["fields"] = progress }));
        // The server answers each request with the long text. In total, that is far more data than the network can buffer. The server may disconnect
        // before it has received all requests.
        var request = FieldsJson.Serialize(new() { ["do"] = "read", ["path"] = path });
        for (var i = 0; i < 300 && socket.State == WebSocketState.Open; i++) await Record.ExceptionAsync(() => Send(socket, request));
        // Only one connection is allowed, so another client can connect only after the server has disconnected this one.
        Assert.True(SpinWait.SpinUntil(() => Record.Exception(() => Open(server.Address).Result.Dispose()) is null, 20_000));
    }

    [Fact]
    public async Task Long_answers_that_nobody_reads_do_not_exhaust_the_memory()
    {
        var file = folder.GetPath("cloud.db");
        using (var store = new Store(new SqliteDatabase(file), TimeProvider.System))
        {
            store.Begin();
            for (var i = 0; i < 100; i++) store.Write(new("User", $"{i}"), new() { ["displayName"] = new string('x', 100_000) });
            store.Commit();
        }
        await using var server = new CloudServer(new(new SqliteDatabase(file)), IPAddress.Loopback, port: 0);
        await server.Start();
        using var key = new DeviceKey();
        var sockets = await Task.WhenAll(Enumerable.Range(0, 12).Select(_ => Open(server.Address)));
        var disconnected = await Task.WhenAll(sockets.Select(async socket =>
        {
            await Authenticate(socket, key);
            await Request(socket, new() { ["do"] = "enterAnonymously" });
            // The answer has 10 MB, more than the network can buffer. Read only its beginning.
            await Send(socket, FieldsJson.Serialize(new() { ["do"] = "find", ["query"] = new Fields { ["collection"] = "User" } }));
            return await Record.ExceptionAsync(() => socket.ReceiveAsync(new byte[100], CancellationToken.None)) is not null;
        }));
        foreach (var socket in sockets) socket.Dispose();
        Assert.InRange(disconnected.Count(isDisconnected => isDisconnected), 6, 11);
    }

    [Fact]
    public async Task Server_stops_reading_while_requests_are_pending()
    {
        var file = folder.GetPath("cloud.db");
        await using var server = new CloudServer(
            new(new SqliteDatabase(file), new() { MaxRequestsPerSecond = 100_000 }), IPAddress.Loopback, port: 0);
        await server.Start();
        using var key = new DeviceKey();
        using var socket = await Open(server.Address);
        await Authenticate(socket, key);
        using var lockingStore = new Store(new SqliteDatabase(file), TimeProvider.System);
        lockingStore.Begin();
        const int requestCount = 300;
        // The long text is sent once for each request. In total, that is far more data than the network can buffer.
        var request = FieldsJson.Serialize(new() { ["do"] = "enterAnonymously", ["burden"] = new string('x', 300_000) });
        var sending = Task.Run(async () =>
        {
            for (var i = 0; i < requestCount; i++) await Send(socket, request);
        });
        await Task.WhenAny(sending, Task.Delay(2000));
        Assert.False(sending.IsCompleted);
        lockingStore.Rollback();
        for (var i = 0; i < requestCount; i++) Assert.False((await Receive(socket)).ContainsKey("error"));
    }

    [Fact]
    public async Task Incomplete_messages_do_not_exhaust_the_memory()
    {
        var fragment = Encoding.UTF8.GetBytes(new string(' ', 390_000));
        var sockets = await Task.WhenAll(Enumerable.Range(0, 160).Select(_ => Open()));
        var disconnectedCount = 0;
        await Task.WhenAll(sockets.Select(async socket =>
        {
            await Receive(socket);
            await Record.ExceptionAsync(() => socket.SendAsync(fragment, WebSocketMessageType.Text, endOfMessage: false, CancellationToken.None));
            _ = Record.ExceptionAsync(() => Receive(socket)).ContinueWith(_ => Interlocked.Increment(ref disconnectedCount));
        }));
        Assert.True(SpinWait.SpinUntil(() => disconnectedCount > 40, 20_000));
        foreach (var socket in sockets) socket.Dispose();
        // When the memory is free again, the server accepts large messages.
        async Task<Fields> SendLargeRequest()
        {
            using var socket = await Open();
            await Receive(socket);
            return await Request(socket, new() { ["do"] = "greet", ["burden"] = new string('x', 300_000) });
        }
        Assert.True(SpinWait.SpinUntil(() => Record.Exception(() => SendLargeRequest().Result) is null, 20_000));
    }

    [Fact]
    public async Task Server_behind_a_proxy_limits_new_accounts_for_each_network()
    {
        await using var server = new CloudServer(new(new SqliteDatabase(), new() { MaxHourlyAccountsPerNetwork = 2 }), IPAddress.Loopback, port: 0);
        await server.Start();
        var outcomes = new List<bool>();
        foreach (var clientAddress in new[] { "10.0.0.1", "10.0.0.1", "10.0.0.1", "10.0.0.2", "2001:db8::1", "2001:db8::2", "2001:db8::3" })
        {
            using var key = new DeviceKey();
            using var socket = await Open(server.Address, clientAddress);
            await Authenticate(socket, key);
            outcomes.Add(!(await Request(socket, new() { ["do"] = "enterAnonymously" })).ContainsKey("error"));
        }
        Assert.Equal([true, true, false, true, true, true, false], outcomes);
    }

    [Fact]
    public async Task Request_waits_while_the_database_restarts()
    {
        var connectionString = TestPostgres.CreateDatabase();
        using var database = new PostgresDatabase(connectionString);
        var log = new List<string>();
        await using var server = new CloudServer(new(database, log: log.Add), IPAddress.Loopback, port: 0);
        await server.Start();
        using var key = new DeviceKey();
        using var socket = await Open(server.Address);
        await Authenticate(socket, key);
        await Request(socket, new() { ["do"] = "enterAnonymously" });
        TestPostgres.CloseConnections(connectionString);
        Assert.False((await Request(socket, new() { ["do"] = "call", ["name"] = "createDeviceCode" })).ContainsKey("error"));
        Assert.Equal(["Lost the connection to the database, reconnecting", "Connected to the database again"], log);
    }

    [Fact]
    public async Task Log_tells_why_the_database_cannot_be_reached()
    {
        var connectionString = TestPostgres.CreateDatabase();
        using var database = new PostgresDatabase(connectionString);
        var log = new ConcurrentQueue<string>();
        await using var server = new CloudServer(new(database, log: log.Enqueue), IPAddress.Loopback, port: 0);
        await server.Start();
        TestPostgres.AllowConnections(connectionString, false);
        TestPostgres.CloseConnections(connectionString);
        Assert.True(SpinWait.SpinUntil(() => log.Any(line => line.Contains("not currently accepting connections")), 20_000));
        TestPostgres.AllowConnections(connectionString, true);
        Assert.True(SpinWait.SpinUntil(() => log.Last() == "Connected to the database again", 20_000));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Dishonest_server_cannot_relay_a_signature(bool hasServerChannel)
    {
        var answer = new TaskCompletionSource<Fields?>();
        await using var rogue = await StartServer(async victimSocket =>
        {
            using var victimChannel = await SecureChannel.Establish(victimSocket, isServer: true, CancellationToken.None);
            using var socket = await Open(cloud.NextAddress, protocol: hasServerChannel ? SecureChannel.Protocol : null);
            using var serverChannel = hasServerChannel ? await SecureChannel.Establish(socket, isServer: false, CancellationToken.None) : null;
            await Forward(socket, serverChannel, victimSocket, victimChannel);
            await Forward(victimSocket, victimChannel, socket, serverChannel);
            answer.SetResult(await SocketMessages.Receive(socket, 1000, CancellationToken.None, serverChannel));
        });
        using var anna = new Device(key => new RemoteCloud(rogue.Urls.First(), key));
        anna.Cloud.Connect(_ => { });
        anna.WaitUntil(() => answer.Task.IsCompleted);
        Assert.Equal("This device is not who it says", (await answer.Task)!.GetString("error"));
    }

    [Fact]
    public async Task Machine_in_the_middle_cannot_read_messages()
    {
        var forwarded = new StringBuilder();
        await using var rogue = await StartServer(async victimSocket =>
        {
            using var socket = await Open(cloud.NextAddress, protocol: SecureChannel.Protocol);
            async Task ForwardAll(WebSocket from, WebSocket to)
            {
                var buffer = new byte[10_000];
                while (await from.ReceiveAsync(buffer, CancellationToken.None) is { MessageType: not WebSocketMessageType.Close } result)
                {
                    lock (forwarded) forwarded.Append(Encoding.Latin1.GetString(buffer, 0, result.Count));
                    await to.SendAsync(buffer.AsMemory(0, result.Count), result.MessageType, result.EndOfMessage, CancellationToken.None);
                }
            }
            await Task.WhenAny(ForwardAll(victimSocket, socket), ForwardAll(socket, victimSocket));
        });
        using (var anna = new Device(key => new RemoteCloud(rogue.Urls.First(), key)).SignInAs("Anna"))
            Assert.Equal("Anna", anna.Read($"User/{anna.Id}").Fields.GetString("displayName"));
        lock (forwarded)
        {
            Assert.Contains("half", forwarded.ToString());
            Assert.DoesNotContain("Anna", forwarded.ToString());
        }
    }

    [Fact]
    public async Task Account_created_by_an_older_version_opens_in_a_newer_one()
    {
        using var key = new DeviceKey();
        using var socket = await Open();
        await Authenticate(socket, key);
        var userId = (await Request(socket, new() { ["do"] = "enterAnonymously" })).GetFields("value")!.GetString("id");
        using var device = new Device(deviceKey => new RemoteCloud(cloud.NextAddress, deviceKey), key);
        Assert.Equal(userId, device.Await<CloudUser>(device.Cloud.Accounts.SignInAnonymously).Id);
    }

    [Fact]
    public async Task Outdated_server_is_reported_before_the_connect_timeout()
    {
        await using var outdatedServer = await StartServer(socket => SocketMessages.Receive(socket, 1000, CancellationToken.None), protocol: null);
        using var anna = new Device(key => new RemoteCloud(outdatedServer.Urls.First(), key));
        bool? isConnected = null;
        var start = TimeProvider.System.GetTimestamp();
        anna.Cloud.Connect(answer => isConnected = answer);
        anna.WaitUntil(() => isConnected is not null);
        Assert.True(isConnected == false && anna.Cloud.IsServerOutdated);
        Assert.InRange(TimeProvider.System.GetElapsedTime(start).TotalSeconds, 0, 9);
    }

    [Fact]
    public void Reason_for_failed_attempts_to_connect_is_reported_once()
    {
        var (reasons, attemptCount) = (new List<string>(), 0);
        using var connection = new SocketConnection("http://127.0.0.1:1", _ => Interlocked.Increment(ref attemptCount), reasons.Add);
        Assert.True(SpinWait.SpinUntil(() => connection.RequestReconnect() && attemptCount > 2, 20_000));
        Assert.Equal(["ConnectionRefused"], reasons);
    }

    [Theory]
    [InlineData(SecureChannel.Protocol, "the encryption handshake failed")]
    [InlineData(null, "the server needs an update")]
    public async Task Reason_is_reported_if_there_is_no_encryption(string? protocol, string expectedReason)
    {
        await using var server = await StartServer(
            socket => socket.CloseAsync(WebSocketCloseStatus.NormalClosure, null, CancellationToken.None), protocol);
        var reason = new TaskCompletionSource<string>();
        using var connection = new SocketConnection(server.Urls.First(), _ => { }, text => reason.TrySetResult(text));
        Assert.Equal(expectedReason, await reason.Task.WaitAsync(TimeSpan.FromSeconds(20)));
    }

    [Fact]
    public async Task Recovery_is_reported_after_a_failed_attempt_to_connect()
    {
        var (attemptCount, reports) = (0, new BlockingCollection<string>());
        await using var server = await StartServer(async socket =>
        {
            if (attemptCount++ == 0) return;
            using var channel = await SecureChannel.Establish(socket, isServer: true, CancellationToken.None);
        });
        using var connection = new SocketConnection(server.Urls.First(), _ => { }, _ => reports.Add("failed"), () => reports.Add("recovered"));
        Assert.Equal(["failed", "recovered"], reports.GetConsumingEnumerable().Take(2));
    }

    [Fact]
    public async Task Connections_are_limited_for_each_network()
    {
        await using var server = new CloudServer(new(new SqliteDatabase(), new() { MaxConnectionsPerNetwork = 2 }), IPAddress.Loopback, port: 0);
        await server.Start();
        using var firstSocket = await Open(server.Address, "10.0.0.1");
        using (await Open(server.Address, "10.0.0.1"))
        {
            await Assert.ThrowsAsync<WebSocketException>(() => Open(server.Address, "10.0.0.1"));
            using var otherSocket = await Open(server.Address, "10.0.0.2");
        }
        Assert.True(SpinWait.SpinUntil(() => Record.Exception(() => Open(server.Address, "10.0.0.1").Result.Dispose()) is null, 20_000));
    }

    [Fact]
    public void IPv6_network_cannot_use_up_all_connections()
    {
        var limiter = new ConnectionLimiter(200, 20_000);
        // One person can get 256 networks like this (/56).
        for (var network = 0; network < 256; network++)
            for (var i = 0; i < 200; i++) limiter.TryAdd(ConnectionLimiter.GetNetwork(IPAddress.Parse($"2001:db8:0:{network:x2}00::1")));
        Assert.True(limiter.TryAdd(ConnectionLimiter.GetNetwork(IPAddress.Parse("10.0.0.1"))));
    }

    [Theory]
    [InlineData("2001:db8::1", "2001:db8::1", "")]
    [InlineData("2001:db8::1", "2001:db8::2", "2001:db8::/48")]
    [InlineData("10.0.0.1", "::ffff:10.0.0.1", "")]
    [InlineData("10.0.0.1", "10.0.0.2", "10.0.0.2")]
    [InlineData(null, "10.0.0.1", "10.0.0.1")]
    public void Only_the_proxy_itself_may_open_any_number_of_connections(string? proxy, string client, string limitedNetwork)
    {
        var listenerFactory = new LimitedListenerFactory(
            new(1, 1), proxy is null ? null : IPAddress.Parse(proxy), new(TimeProvider.System, _ => { }));
        Assert.Equal(limitedNetwork,
            listenerFactory.GetNetwork(new DefaultConnectionContext { RemoteEndPoint = new IPEndPoint(IPAddress.Parse(client), 5000) }));
    }

    [Fact]
    public async Task Connection_counts_until_it_is_closed()
    {
        var limiter = new ConnectionLimiter(1, 1);
        limiter.TryAdd("");
        var connection = new ClosingConnection(() => limiter.GetCount(""));
        await new LimitedListenerFactory(limiter, null, new(TimeProvider.System, _ => { })).ReleaseOnClose(_ => Task.CompletedTask)(connection);
        Assert.Equal((1, 0), (connection.CountAtClose, limiter.GetCount("")));
    }

    sealed class ClosingConnection(Func<int> getCount) : DefaultConnectionContext
    {
        public int CountAtClose { get; private set; }
        public override async ValueTask DisposeAsync() => CountAtClose = getCount();
    }

    /// <summary>Starts a WebSocket server that handles connections as the test needs, for example like a malicious or outdated one.</summary>
    static async Task<WebApplication> StartServer(Func<WebSocket, Task> handleConnection, string? protocol = SecureChannel.Protocol)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        var server = builder.Build();
        server.Urls.Add("http://127.0.0.1:0");
        server.UseWebSockets();
        server.Map("/line", async (HttpContext context) => await handleConnection(await context.WebSockets.AcceptWebSocketAsync(protocol)));
        await server.StartAsync();
        return server;
    }

    static async Task Forward(WebSocket from, SecureChannel? incoming, WebSocket to, SecureChannel? outgoing)
    {
        var message = FieldsJson.Serialize((await SocketMessages.Receive(from, 1000, CancellationToken.None, incoming))!);
        await to.SendAsync(outgoing?.Encrypt(message) ?? message, outgoing is null ? WebSocketMessageType.Text : WebSocketMessageType.Binary,
            endOfMessage: true, CancellationToken.None);
    }

    Task<ClientWebSocket> Open() => Open(cloud.NextAddress);

    /// <param name="clientAddress">The client's address, sent in the header that a proxy would add. If null, the header is missing.</param>
    static async Task<ClientWebSocket> Open(string address, string? clientAddress = null, string? protocol = null)
    {
        var socket = new ClientWebSocket();
        if (protocol is not null) socket.Options.AddSubProtocol(protocol);
        if (clientAddress is not null) socket.Options.SetRequestHeader("X-Forwarded-For", clientAddress);
        await socket.ConnectAsync(new($"{address.Replace("http", "ws", StringComparison.Ordinal)}/line"), CancellationToken.None);
        return socket;
    }

    /// <param name="userId">Id of the user who was signed in before a reconnect; empty if there was none.</param>
    static async Task<Fields> Authenticate(ClientWebSocket socket, DeviceKey key, string userId = "") => await Request(socket, new()
    {
        ["do"] = "greet", ["key"] = key.PublicKey, ["signature"] = key.Sign((await Receive(socket)).GetString("challenge")), ["user"] = userId,
    });

    static async Task<Fields> Request(ClientWebSocket socket, Fields request)
    {
        await Send(socket, FieldsJson.Serialize(request));
        return await Receive(socket);
    }

    static Task Send(ClientWebSocket socket, byte[] message) =>
        socket.SendAsync(message, WebSocketMessageType.Text, endOfMessage: true, CancellationToken.None);

    static async Task<Fields> Receive(ClientWebSocket socket)
    {
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(60));
        var buffer = new byte[10_000];
        var result = await socket.ReceiveAsync(buffer, timeout.Token);
        return FieldsJson.Deserialize(buffer.AsSpan(0, result.Count));
    }

    sealed class UpgradeToEmptyStream : IHttpUpgradeFeature
    {
        public bool IsUpgradableRequest => true;
        public Task<Stream> UpgradeAsync() => Task.FromResult<Stream>(new MemoryStream());
    }
}
