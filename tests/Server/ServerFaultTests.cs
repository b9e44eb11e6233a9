using System.Diagnostics;
using System.Net;
using System.Net.WebSockets;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Server;

namespace Trillium.Tests;

/// <summary>What a server does when the machine, the database or whoever starts it lets it down.</summary>
public sealed class ServerFaultTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public async Task Each_request_gets_its_answer_though_the_database_starts_anew()
    {
        var address = Databases.Next();
        using var database = new PostgresDatabase(address);
        await using var server = new CloudServer(new(database, new() { RequestsASecond = 10_000 }), IPAddress.Loopback, port: 0);
        await server.Start();
        using var device = new Device(key => new RemoteCloud(server.Address, key)).Named("Anna");
        const int rounds = 4, requests = 200;
        List<string?> errors = [];
        for (var i = 0; i < rounds; i++)
        {
            for (var j = 0; j < requests; j++) device.Cloud.Functions.Call("createDeviceCode", [], answer => errors.Add(answer.Error));
            for (var j = 0; j < requests; j++) device.Cloud.Documents.Read($"User/{device.Id}", answer => errors.Add(answer.Error));
            device.Until(() => errors.Count > i * 2 * requests);
            Databases.HangUp(address);
        }
        device.Until(() => errors.Count == rounds * 2 * requests);
        Assert.All(errors, Assert.Null);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task It_is_not_well_while_nothing_can_be_written(bool isShared)
    {
        var clock = new HandClock();
        var address = isShared ? $"{Databases.Next()};Command Timeout=1" : folder.File("cloud.db");
        Database Find() => isShared ? new PostgresDatabase(address) : new SqliteDatabase(address);
        Database database = Find(), same = Find();
        using var first = database as IDisposable;
        using var second = same as IDisposable;
        await using var server = new CloudServer(new(database, time: clock), IPAddress.Loopback, port: 0);
        await server.Start();
        using var client = new HttpClient();
        async Task<HttpStatusCode> Health()
        {
            // Within a second all hear the same.
            clock.Pass(TimeSpan.FromSeconds(1));
            return (await client.GetAsync($"{server.Address}/health")).StatusCode;
        }
        Assert.Equal(HttpStatusCode.OK, await Health());
        using (var other = new Store(same, TimeProvider.System))
        {
            other.Begin();
            Assert.Equal(HttpStatusCode.ServiceUnavailable, await Health());
            other.Undo();
        }
        Assert.Equal(HttpStatusCode.OK, await Health());
    }

    [Fact]
    public async Task A_damaged_file_is_left_as_it_is_and_a_taken_port_is_named()
    {
        File.WriteAllText(folder.File("cloud.db"), "This is no database");
        await using (var damaged = new CloudServer(new(new SqliteDatabase(folder.File("cloud.db"))), IPAddress.Loopback, port: 0))
            await Assert.ThrowsAsync<StartFault>(damaged.Start);
        Assert.Equal("This is no database", File.ReadAllText(folder.File("cloud.db")));

        await using var first = new CloudServer(new(new SqliteDatabase()), IPAddress.Loopback, port: 0);
        await first.Start();
        await using var second = new CloudServer(new(new SqliteDatabase()), IPAddress.Loopback, new Uri(first.Address).Port);
        await Assert.ThrowsAsync<StartFault>(second.Start);
    }

    [Fact]
    public async Task It_outlives_more_lines_than_the_system_allows_and_watches_no_folder()
    {
        if (!OperatingSystem.IsLinux()) return;
        var program = Path.Combine(AppContext.BaseDirectory, "Trillium.Server");
        using var server = Process.Start(new ProcessStartInfo("sh",
            ["-c", "ulimit -n 600; exec \"$0\" \"$@\"", program, "--data", folder.Path, "--port", "0", "--lines", "60000"])
        {
            RedirectStandardOutput = true, WorkingDirectory = "/",
        })!;
        try
        {
            var address = (await server.StandardOutput.ReadLineAsync())!;
            Assert.DoesNotContain(new DirectoryInfo($"/proc/{server.Id}/fd").GetFiles(), file => file.LinkTarget?.Contains("inotify") == true);
            var lines = await Task.WhenAll(Enumerable.Range(0, 700).Select(_ => Open(address)));
            Assert.InRange(lines.Count(line => line.State == WebSocketState.Open), 200, 400);
            foreach (var line in lines) line.Dispose();
            using var anna = new Device(key => new RemoteCloud(address, key)).Named("Anna");
        }
        finally
        {
            server.Kill();
        }
    }

    static async Task<ClientWebSocket> Open(string address)
    {
        var socket = new ClientWebSocket();
        await Record.ExceptionAsync(() => socket.ConnectAsync(new($"{address.Replace("http", "ws")}/line"), CancellationToken.None));
        return socket;
    }

    [Theory]
    [InlineData("--certificat", "server.pem")]
    [InlineData("--key", "server.pem")]
    [InlineData("--certificate", "nowhere.pem")]
    [InlineData("--listen", "nowhere")]
    [InlineData("--port", "70000")]
    [InlineData("--accounts", "-5")]
    [InlineData("--lines", "0")]
    [InlineData("--postgres", "nonsense")]
    [InlineData("0.0.0.0")]
    [InlineData("--port")]
    public void It_does_not_start_with_what_it_does_not_understand(params string[] words) =>
        Assert.Throws<StartFault>(() => new ServerOptions(words));
}
