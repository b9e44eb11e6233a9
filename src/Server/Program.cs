using System.Data.Common;
using System.Net;
using System.Reflection;
using System.Runtime.InteropServices;
using Trillium.Cloud;
using Trillium.Server;

if (args.Contains("--help"))
{
    Console.WriteLine(ServerOptions.Help);
    return 0;
}
Database? database = null;
try
{
    var options = new ServerOptions(args);
    using var postgres = options.Postgres;
    database = (Database?)postgres ?? new SqliteDatabase(Path.Combine(options.DataFolder, "cloud.db"), reservedBytes: 50_000_000);
    var databaseLocation = postgres is null ? options.DataFolder : "PostgreSQL";
    var isNewDatabase = !database.IsInitialized();
    if (options.Ban is var (banList, name))
    {
        if (isNewDatabase)
            throw new StartupException($"There is no server data in {databaseLocation}: use the same --data or --postgres as the server");
        var succeeded = banList.TryToggle(database, name, out var answer);
        // A folder that the server no longer uses would otherwise accept the change without any effect.
        Console.WriteLine($"Database in {databaseLocation}:\n{answer}");
        return succeeded ? 0 : 1;
    }
    var cloud = new CloudHost(
        database,
        new()
        {
            MaxNeighbours = options.MaxNeighbours,
            MaxHourlyAccountsPerNetwork = options.MaxHourlyAccountsPerNetwork,
            MaxConnectionsPerNetwork = options.MaxConnectionsPerNetwork,
        },
        log: line => WriteToStandardError($"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {line}"));
    // The web host stops at the other signals itself. This one comes, sometimes twice, when the terminal closes or an SSH connection ends. Without a
    // proper stop, the latest data would be in a second file of the database, which is easily forgotten when moving it.
    var hangup = new CancellationTokenSource();
    using var hangupHandler = PosixSignalRegistration.Create(PosixSignal.SIGHUP, signal =>
    {
        signal.Cancel = true;
        hangup.Cancel();
    });
    await using var server = new CloudServer(cloud, options.ListenAddress, options.Port, options.Certificate, options.TrustedProxy);
    await server.Start();
    var version = typeof(CloudServer).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion;
    // A wrong folder would otherwise look like a server that has lost its players, and a missing --listen like a fault of the network.
    cloud.Log.Write($"Trillium server {version}, {(IPAddress.IsLoopback(options.ListenAddress) ? "accepts connections only from this machine, " : "")}"
        + $"{(isNewDatabase ? "new database" : "database")} in {databaseLocation}");
    foreach (var variable in options.UnknownVariables) cloud.Log.Write($"Ignored the environment variable {variable}: there is no such option, see --help");
    Console.WriteLine(server.Address);
    return await server.WaitForShutdown(hangup.Token) ? 0 : 1;
}
catch (DbException error)
{
    return Fail($"Cannot use the database: {database!.Describe(error)}");
}
catch (Exception error) when (error is StartupException or IOException or UnauthorizedAccessException)
{
    return Fail(error.Message);
}

static int Fail(string reason)
{
    WriteToStandardError(reason.ReplaceLineEndings(" "));
    return 1;
}

static void WriteToStandardError(string line)
{
    try
    {
        Console.Error.WriteLine(line);
    }
    catch (IOException)
    {
        // Continue without the message: the server must not stop because its log is on a full disk.
    }
}
