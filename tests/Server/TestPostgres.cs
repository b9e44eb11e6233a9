using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Npgsql;

namespace Trillium.Tests;

/// <summary>Runs one PostgreSQL server for all tests of this process. Each test creates its own database there.</summary>
static class TestPostgres
{
    static readonly Lazy<string> serverConnectionString = new(StartServer);
    static Process? process;
    static int lastDatabaseNumber;

    public static string CreateDatabase()
    {
        var name = $"cloud{Interlocked.Increment(ref lastDatabaseNumber)}";
        Execute($"create database {name} template template0 lc_collate 'C' lc_ctype 'C'");
        return $"{serverConnectionString.Value};Database={name}";
    }

    /// <summary>Closes all connections to a database, to simulate a restart of the database server.</summary>
    public static void CloseConnections(string connectionString) =>
        Execute($"select pg_terminate_backend(pid) from pg_stat_activity where datname = '{GetName(connectionString)}'");

    /// <summary>Sets whether a database accepts new connections.</summary>
    public static void AllowConnections(string connectionString, bool isAllowed) =>
        Execute($"alter database {GetName(connectionString)} allow_connections {isAllowed}");

    static string? GetName(string connectionString) => new NpgsqlConnectionStringBuilder(connectionString).Database;

    static void Execute(string sql)
    {
        using var connection = new NpgsqlConnection(serverConnectionString.Value);
        connection.Open();
        using var command = new NpgsqlCommand(sql, connection);
        command.ExecuteNonQuery();
    }

    /// <summary>Returns a free port. If pg_virtualenv chose the port, two servers that start at the same time could get the same one.</summary>
    static int FindFreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>Starts a server that ends with this process, and returns its connection string.</summary>
    static string StartServer()
    {
        const string script = "echo \"Host=$PGHOST;Port=$PGPORT;Username=$PGUSER;Password=$PGPASSWORD\"; cat";
        process = Process.Start(new ProcessStartInfo("pg_virtualenv",
            ["-t", "-c", $"-p {FindFreePort()}", "sh", "-c", script])
        { RedirectStandardInput = true, RedirectStandardOutput = true })!;
        while (process.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith("Host=", StringComparison.Ordinal)) return line;
        throw new InvalidOperationException("No PostgreSQL could be started");
    }
}
