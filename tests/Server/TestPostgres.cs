using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Npgsql;

namespace Trillium.Tests;

/// <summary>A PostgreSQL server for these tests, which stops when they end. Each test creates its own database.</summary>
static class TestPostgres
{
    static readonly Lazy<string> serverConnectionString = new(Start);
    static Process? process;
    static int lastNumber;

    public static string CreateDatabase()
    {
        var name = $"cloud{Interlocked.Increment(ref lastNumber)}";
        using var connection = new NpgsqlConnection(serverConnectionString.Value);
        connection.Open();
        using var command = new NpgsqlCommand($"create database {name} template template0 lc_collate 'C' lc_ctype 'C'", connection);
        command.ExecuteNonQuery();
        return $"{serverConnectionString.Value};Database={name}";
    }

    /// <summary>Closes all connections to a database, as a restart of its server does.</summary>
    public static void CloseConnections(string connectionString)
    {
        using var connection = new NpgsqlConnection(serverConnectionString.Value);
        connection.Open();
        var name = new NpgsqlConnectionStringBuilder(connectionString).Database;
        using var command = new NpgsqlCommand($"select pg_terminate_backend(pid) from pg_stat_activity where datname = '{name}'", connection);
        command.ExecuteNonQuery();
    }

    /// <summary>Servers that start at the same time would otherwise choose the same port.</summary>
    static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>The server runs until its input ends, which is when this process does. It has its own folder, so that others can run beside
    /// it.</summary>
    static string Start()
    {
        const string script = "echo \"Host=$PGHOST;Port=$PGPORT;Username=$PGUSER;Password=$PGPASSWORD\"; cat";
        process = Process.Start(new ProcessStartInfo("pg_virtualenv",
            ["-t", "-c", $"-p {FreePort()}", "sh", "-c", script])
        { RedirectStandardInput = true, RedirectStandardOutput = true })!;
        while (process.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith("Host=", StringComparison.Ordinal)) return line;
        throw new InvalidOperationException("No PostgreSQL could be started");
    }
}
