using System.Net;
using Trillium.Cloud;
using Trillium.Ports;
using Trillium.Server;

namespace Trillium.Tests;

/// <summary>Behind servers, at which players arrive in turn.</summary>
sealed class ServedPlace : IPlace
{
    readonly Database[] databases;
    readonly List<CloudServer> servers;
    int players;

    public ServedPlace(CloudSettings settings, TimeProvider time, params Database[] databases)
    {
        this.databases = databases;
        servers = [.. databases.Select(database =>
            new CloudServer(new(database, settings with { RequestsASecond = 10_000 }, time, Console.Error.WriteLine), IPAddress.Loopback, port: 0))];
        foreach (var server in servers) server.Start().Wait();
    }

    public static ServedPlace OfOne(CloudSettings settings, TimeProvider time) => new(settings, time, new SqliteDatabase());

    public static ServedPlace OfTwo(CloudSettings settings, TimeProvider time)
    {
        var database = Databases.Next();
        return new(settings, time, new PostgresDatabase(database), new PostgresDatabase(database));
    }

    public string Address => servers[players++ % servers.Count].Address;

    public ICloud Open(DeviceKey key) => new RemoteCloud(Address, key);

    public ILine Connect(Action<Fields> tell) => new SocketLine(Address, tell);

    public void Dispose()
    {
        foreach (var server in servers) server.DisposeAsync().AsTask().Wait();
        foreach (var database in databases.OfType<IDisposable>()) database.Dispose();
    }
}
