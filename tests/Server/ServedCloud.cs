using System.Net;
using Trillium.Cloud;
using Trillium.Ports;
using Trillium.Server;

namespace Trillium.Tests;

/// <summary>A cloud behind one or more servers, to which new clients connect in turn.</summary>
sealed class ServedCloud : ITestCloud
{
    readonly Database[] databases;
    readonly List<CloudServer> servers;
    int nextServerIndex;

    public ServedCloud(CloudSettings settings, TimeProvider time, params Database[] databases)
    {
        this.databases = databases;
        servers = [.. databases.Select(database =>
            new CloudServer(new(database, settings with { MaxRequestsPerSecond = 10_000 }, time, Console.Error.WriteLine), IPAddress.Loopback,
                port: 0))];
        foreach (var server in servers) server.Start().Wait();
    }

    public static ServedCloud WithOneServer(CloudSettings settings, TimeProvider time) => new(settings, time, new SqliteDatabase());

    public static ServedCloud WithTwoServers(CloudSettings settings, TimeProvider time)
    {
        var connectionString = TestPostgres.CreateDatabase();
        return new(settings, time, new PostgresDatabase(connectionString), new PostgresDatabase(connectionString));
    }

    /// <summary>Address of the server for a new client. Each read of this property selects the next server.</summary>
    public string NextAddress => servers[nextServerIndex++ % servers.Count].Address;

    public ICloud CreateClient(DeviceKey key) => new RemoteCloud(NextAddress, key);

    public ICloudConnection Connect(Action<Fields> onMessage) => new SocketConnection(NextAddress, onMessage);

    public void Dispose()
    {
        foreach (var server in servers) server.DisposeAsync().AsTask().Wait();
        foreach (var database in databases.OfType<IDisposable>()) database.Dispose();
    }
}
