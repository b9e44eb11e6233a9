using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Npgsql;

namespace Trillium.Tests;

/// <summary>A PostgreSQL of its own for these tests, which goes when they end. Each test gets a new database in it.</summary>
static class Databases
{
    static readonly Lazy<string> server = new(Start);
    static Process? process;
    static int last;

    public static string Next()
    {
        var name = $"cloud{Interlocked.Increment(ref last)}";
        using var connection = new NpgsqlConnection(server.Value);
        connection.Open();
        using var command = new NpgsqlCommand($"create database {name} template template0 lc_collate 'C' lc_ctype 'C'", connection);
        command.ExecuteNonQuery();
        return $"{server.Value};Database={name}";
    }

    /// <summary>Cuts all connections to a database, as happens when its server starts anew.</summary>
    public static void HangUp(string address)
    {
        using var connection = new NpgsqlConnection(server.Value);
        connection.Open();
        var name = new NpgsqlConnectionStringBuilder(address).Database;
        using var command = new NpgsqlCommand($"select pg_terminate_backend(pid) from pg_stat_activity where datname = '{name}'", connection);
        command.ExecuteNonQuery();
    }

    /// <summary>Two that begin at the same time would choose the same.</summary>
    static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>It lives until its input ends, and that is when this process does. It lies in a folder of its own, so that others can run beside
    /// it.</summary>
    static string Start()
    {
        const string tell = "echo \"Host=$PGHOST;Port=$PGPORT;Username=$PGUSER;Password=$PGPASSWORD\"; cat";
        process = Process.Start(new ProcessStartInfo("pg_virtualenv",
            ["-t", "-c", $"-p {FreePort()}", "sh", "-c", tell])
        { RedirectStandardInput = true, RedirectStandardOutput = true })!;
        while (process.StandardOutput.ReadLine() is { } line)
            if (line.StartsWith("Host=", StringComparison.Ordinal)) return line;
        throw new InvalidOperationException("No PostgreSQL could be started");
    }
}
