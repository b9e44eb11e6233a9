using System.Diagnostics;

namespace Trillium.Tools;

/// <summary>A temporary PostgreSQL server, which ends at the latest with this process.</summary>
sealed class PostgresCluster : IDisposable
{
    const string SuccessMarker = "done";

    /// <summary>A shell whose environment variables say how to connect to the server.</summary>
    readonly Process shell = Process.Start(new ProcessStartInfo("pg_virtualenv", ["-t", "sh"])
    {
        RedirectStandardInput = true, RedirectStandardOutput = true,
    })!;

    /// <summary>Creates a database and returns its connection string.</summary>
    public string CreateDatabase(string name)
    {
        Run($"createdb --template template0 --encoding UTF8 --locale C {name}");
        return Run($"echo \"Host=$PGHOST;Port=$PGPORT;Username=$PGUSER;Password=$PGPASSWORD;Database={name}\"");
    }

    /// <summary>Runs a command and returns the last line of its output.</summary>
    public string Run(string command)
    {
        shell.StandardInput.WriteLine($"{command} && echo {SuccessMarker} || exit 1");
        for (var lastLine = ""; shell.StandardOutput.ReadLine() is { } line; lastLine = line)
            if (line == SuccessMarker) return lastLine;
        throw new InvalidOperationException($"Command failed: {command}");
    }

    public void Dispose()
    {
        shell.StandardInput.Close();
        shell.WaitForExit();
        shell.Dispose();
    }
}
