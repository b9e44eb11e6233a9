using System.Diagnostics;

namespace Trillium.Tools;

/// <summary>A PostgreSQL of its own, which goes when this process does.</summary>
sealed class PostgresCluster : IDisposable
{
    const string Done = "done";

    /// <summary>A shell that knows the way to it.</summary>
    readonly Process shell = Process.Start(new ProcessStartInfo("pg_virtualenv", ["-t", "sh"])
    {
        RedirectStandardInput = true, RedirectStandardOutput = true,
    })!;

    /// <summary>Makes a database, and answers how a server finds it.</summary>
    public string Create(string name)
    {
        Do($"createdb --template template0 --encoding UTF8 --locale C {name}");
        return Do($"echo \"Host=$PGHOST;Port=$PGPORT;Username=$PGUSER;Password=$PGPASSWORD;Database={name}\"");
    }

    /// <summary>Answers the last line that the command writes.</summary>
    public string Do(string command)
    {
        shell.StandardInput.WriteLine($"{command} && echo {Done} || exit 1");
        for (var last = ""; shell.StandardOutput.ReadLine() is { } line; last = line)
            if (line == Done) return last;
        throw new InvalidOperationException($"PostgreSQL could not do this: {command}");
    }

    public void Dispose()
    {
        shell.StandardInput.Close();
        shell.WaitForExit();
        shell.Dispose();
    }
}
