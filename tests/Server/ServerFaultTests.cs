using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Server;

namespace Trillium.Tests;

/// <summary>Tests how a server handles faults, such as restarts of the database, failed writes or too many connections.</summary>
public sealed class ServerFaultTests : IDisposable
{
    static readonly string programPath = Path.Combine(AppContext.BaseDirectory, "Trillium.Server");

    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData(365)]
    [InlineData(-365)]
    public void Nothing_is_lost_in_PostgreSQL_after_the_clock_was_wrong(int days)
    {
        using var database = new PostgresDatabase(TestPostgres.CreateDatabase());
        using var simulation = new WrongClockSimulation(database);
        simulation.Run(days, isRestarted: true);
    }

    [Fact]
    public async Task Each_request_is_answered_although_the_database_restarts()
    {
        var connectionString = TestPostgres.CreateDatabase();
        using var database = new PostgresDatabase(connectionString);
        await using var server = new CloudServer(new(database, new() { MaxRequestsPerSecond = 10_000 }), IPAddress.Loopback, port: 0);
        await server.Start();
        using var device = new Device(key => new RemoteCloud(server.Address, key)).SignInAs("Anna");
        const int roundCount = 4, requestPairCount = 200;
        List<string?> errorPerAnswer = [];
        for (var i = 0; i < roundCount; i++)
        {
            for (var j = 0; j < requestPairCount; j++)
                device.Cloud.Functions.Call("createDeviceCode", [], answer => errorPerAnswer.Add(answer.Error));
            for (var j = 0; j < requestPairCount; j++) device.Cloud.Documents.Read($"User/{device.Id}", answer => errorPerAnswer.Add(answer.Error));
            device.WaitUntil(() => errorPerAnswer.Count > i * 2 * requestPairCount);
            TestPostgres.CloseConnections(connectionString);
        }
        device.WaitUntil(() => errorPerAnswer.Count == roundCount * 2 * requestPairCount);
        Assert.All(errorPerAnswer, Assert.Null);
    }

    [Fact]
    public async Task Client_reconnects_when_asked_before_the_next_automatic_attempt()
    {
        var server = new CloudServer(new(new SqliteDatabase(folder.GetPath("cloud.db"))), IPAddress.Loopback, port: 0);
        await server.Start();
        var address = server.Address;
        using var device = new Device(key => new RemoteCloud(address, key)).SignInAs("Anna");
        bool TryConnect() => device.Await<bool>(callback => device.Cloud.Connect(isConnected => callback(isConnected)));
        await server.DisposeAsync();
        // The client does not notice immediately that the connection is lost.
        device.WaitUntil(() => !TryConnect());
        // After these attempts, the next automatic one is at least 15 s away.
        for (var i = 0; i < 6; i++) Assert.False(TryConnect());
        await using var newServer = new CloudServer(new(new SqliteDatabase(folder.GetPath("cloud.db"))), IPAddress.Loopback, new Uri(address).Port);
        await newServer.Start();
        var start = TimeProvider.System.GetTimestamp();
        Assert.True(TryConnect());
        Assert.InRange(TimeProvider.System.GetElapsedTime(start).TotalSeconds, 0, 14);
        Assert.Equal("Anna", device.Read($"User/{device.Id}").Fields.GetString("displayName"));
    }

    [Theory]
    [InlineData(false, "GET")]
    [InlineData(true, "HEAD")]
    public async Task Health_check_fails_while_nothing_can_be_written(bool usesPostgres, string method)
    {
        var clock = new ManualClock();
        var pathOrConnectionString = usesPostgres ? $"{TestPostgres.CreateDatabase()};Command Timeout=1" : folder.GetPath("cloud.db");
        Database OpenDatabase() => usesPostgres ? new PostgresDatabase(pathOrConnectionString) : new SqliteDatabase(pathOrConnectionString);
        Database database = OpenDatabase(), sameDatabase = OpenDatabase();
        using var disposable = database as IDisposable;
        using var sameDisposable = sameDatabase as IDisposable;
        await using var server = new CloudServer(new(database, time: clock), IPAddress.Loopback, port: 0);
        await server.Start();
        using var client = new HttpClient();
        async Task<HttpStatusCode> GetHealth()
        {
            // The server caches the result for a second.
            clock.Advance(TimeSpan.FromSeconds(1));
            return (await client.SendAsync(new(new(method), $"{server.Address}/health"))).StatusCode;
        }
        Assert.Equal(HttpStatusCode.OK, await GetHealth());
        using (var lockingStore = new Store(sameDatabase, TimeProvider.System))
        {
            lockingStore.Begin();
            Assert.Equal(HttpStatusCode.ServiceUnavailable, await GetHealth());
            lockingStore.Rollback();
        }
        Assert.Equal(HttpStatusCode.OK, await GetHealth());
    }

    [Fact]
    public async Task Half_sent_request_delays_stopping_only_briefly()
    {
        var server = new CloudServer(new(new SqliteDatabase()), IPAddress.Loopback, port: 0);
        await server.Start();
        using var client = new TcpClient("127.0.0.1", new Uri(server.Address).Port);
        client.GetStream().Write("GET /health HTTP/1.1\r\nHost: "u8);
        // When this request is answered, the server has also accepted the connection of the first client.
        using (var secondClient = new HttpClient()) await secondClient.GetAsync($"{server.Address}/health");
        var watch = Stopwatch.StartNew();
        await server.DisposeAsync();
        Assert.InRange(watch.Elapsed.TotalSeconds, 0, 10);
    }

    [Fact]
    public void Damaged_database_is_kept_and_the_administrator_told_to_restore_a_backup()
    {
        File.WriteAllText(folder.GetPath("cloud.db"), "This is no database");
        Assert.Contains("cloud.db is damaged, restore a backup", RunForError("--port", "0", "--data", folder.Path), StringComparison.Ordinal);
        Assert.Equal("This is no database", File.ReadAllText(folder.GetPath("cloud.db")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Ban_fails_where_no_cloud_is_stored_and_creates_none(bool usesPostgres)
    {
        var option = usesPostgres ? new[] { "--postgres", TestPostgres.CreateDatabase() } : ["--data", folder.GetPath("nowhere")];
        for (var i = 0; i < 2; i++) Assert.StartsWith("There is no server data in", RunForError([.. option, "--unrank", "Eve"]), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("link", "may not open")]
    [InlineData("link/cloud", "Too many levels of symbolic links")]
    public void Ban_names_the_reason_if_the_data_folder_cannot_be_opened(string dataFolder, string reason)
    {
        if (!OperatingSystem.IsLinux()) return;
        // The tests may run as root, who can open every folder, but not a link to itself.
        File.CreateSymbolicLink(folder.GetPath("link"), folder.GetPath("link"));
        Assert.Contains(reason, RunForError("--data", folder.GetPath(dataFolder), "--unrank", "Eve"), StringComparison.Ordinal);
    }

    [Fact]
    public void Program_does_not_crash_if_its_log_is_on_a_full_disk()
    {
        if (!OperatingSystem.IsLinux()) return;
        using var process = Process.Start("sh", ["-c", "exec \"$0\" --port 70000 2>/dev/full", programPath]);
        process.WaitForExit();
        Assert.Equal(1, process.ExitCode);
    }

    [Fact]
    public async Task Closing_the_terminal_leaves_all_data_in_one_file()
    {
        if (!OperatingSystem.IsLinux()) return;
        // Without "env", the server would ignore the signal if the tests run with nohup.
        using var server = Process.Start(new ProcessStartInfo("env", ["--default-signal=HUP", programPath, "--data", folder.Path, "--port", "0"])
        {
            RedirectStandardOutput = true,
        })!;
        var address = (await server.StandardOutput.ReadLineAsync())!;
        using var anna = new Device(key => new RemoteCloud(address, key)).SignInAs("Anna");
        // The shell and the system may both send the signal.
        using (var kill = Process.Start("sh", ["-c", $"kill -HUP {server.Id}; kill -HUP {server.Id}"])) await kill.WaitForExitAsync();
        await server.WaitForExitAsync();
        Assert.Equal(0, server.ExitCode);
        Assert.Equal([folder.GetPath("cloud.db")], Directory.GetFiles(folder.Path));
    }

    [Fact]
    public void Output_names_the_database_and_who_can_connect()
    {
        foreach (var expected in new[] { "only from this machine, new database in ", "only from this machine, database in " })
        {
            using var server = Process.Start(new ProcessStartInfo(programPath, ["--data", folder.Path, "--port", "0"]) { RedirectStandardError = true })!;
            var line = server.StandardError.ReadLine();
            server.Kill();
            server.WaitForExit();
            Assert.EndsWith(expected + folder.Path, line);
        }
        using var ban = Process.Start(new ProcessStartInfo(programPath, ["--data", folder.Path, "--mute", ""]) { RedirectStandardOutput = true })!;
        Assert.Equal($"Database in {folder.Path}:", ban.StandardOutput.ReadLine());
    }

    [Fact]
    public async Task Start_fails_if_the_port_is_in_use()
    {
        await using var firstServer = new CloudServer(new(new SqliteDatabase()), IPAddress.Loopback, port: 0);
        await firstServer.Start();
        await using var secondServer = new CloudServer(new(new SqliteDatabase()), IPAddress.Loopback, new Uri(firstServer.Address).Port);
        await Assert.ThrowsAsync<StartupException>(secondServer.Start);
    }

    [Fact]
    public async Task Server_survives_more_connections_than_its_limit_of_open_files_and_watches_no_folder()
    {
        if (!OperatingSystem.IsLinux()) return;
        using var server = Process.Start(new ProcessStartInfo("sh",
            ["-c", "ulimit -n 600; exec \"$0\" \"$@\"", programPath, "--data", folder.Path, "--port", "0", "--lines", "60000"])
        {
            RedirectStandardOutput = true, WorkingDirectory = "/",
        })!;
        try
        {
            var address = (await server.StandardOutput.ReadLineAsync())!;
            Assert.DoesNotContain(new DirectoryInfo($"/proc/{server.Id}/fd").GetFiles(), file => file.LinkTarget?.Contains("inotify") == true);
            var sockets = await Task.WhenAll(Enumerable.Range(0, 700).Select(_ => TryOpen(address)));
            Assert.InRange(sockets.Count(socket => socket.State == WebSocketState.Open), 200, 400);
            foreach (var socket in sockets) socket.Dispose();
            using var anna = new Device(key => new RemoteCloud(address, key)).SignInAs("Anna");
        }
        finally
        {
            server.Kill();
        }
    }

    static async Task<ClientWebSocket> TryOpen(string address)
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
    [InlineData("--listen", "0.0.0.0:5200")]
    [InlineData("--listen", "5200")]
    [InlineData("--port", "70000")]
    [InlineData("--accounts", "-5")]
    [InlineData("--lines", "0")]
    [InlineData("--postgres", "nonsense")]
    [InlineData("0.0.0.0")]
    [InlineData("--port")]
    public void Invalid_options_are_rejected(params string[] args) => Assert.Throws<StartupException>(() => new ServerOptions(args));

    /// <summary>Runs the server program, which must fail, and returns its error message.</summary>
    static string RunForError(params string[] args)
    {
        using var process = Process.Start(new ProcessStartInfo(programPath, args) { RedirectStandardError = true })!;
        var error = process.StandardError.ReadToEnd();
        process.WaitForExit();
        Assert.Equal(1, process.ExitCode);
        return error;
    }
}
