using System.Data.Common;
using Trillium.Cloud;
using Trillium.Server;

if (args.Contains("--help"))
{
    Console.WriteLine(ServerOptions.Help);
    return 0;
}
try
{
    var options = new ServerOptions(args);
    using var certificate = options.Certificate;
    using var postgres = options.Postgres;
    var database = (Database?)postgres ?? new SqliteDatabase(Path.Combine(options.DataFolder, "cloud.db"));
    if (options.Unrank is { } name)
    {
        Console.WriteLine(LeaderboardBans.Toggle(database, name));
        return 0;
    }
    var cloud = new CloudHost(
        database,
        new()
        {
            Neighbours = options.NeighbourCount,
            AccountsPerHour = options.AccountsPerHour,
            ConnectionsPerNetwork = options.ConnectionsPerNetwork,
        },
        log: line => Console.Error.WriteLine($"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {line}"));
    await using var server = new CloudServer(cloud, options.ListenAddress, options.Port, certificate, options.Proxy);
    await server.Start();
    Console.WriteLine(server.Address);
    return await server.Run() ? 0 : 1;
}
catch (Exception error) when (error is StartupException or DbException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(error.Message.ReplaceLineEndings(" "));
    return 1;
}
