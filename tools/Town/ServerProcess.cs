using System.Diagnostics;

namespace Trillium.Tools;

/// <summary>A server process that can be killed.</summary>
sealed class ServerProcess : IDisposable
{
    const string ProgramPath = "src/Server/bin/Release/net10.0/Trillium.Server";

    readonly Process process;

    /// <param name="data">Data folder of the server, or connection string of a PostgreSQL database.</param>
    /// <param name="address">The address of an earlier server, whose port is used again. If null, any free port.</param>
    public ServerProcess(string data, string? address = null, int neighbourCount = 60)
    {
        var port = address is null ? 0 : new Uri(address).Port;
        var dataOption = data.Contains('=') ? "--postgres" : "--data";
        process = Process.Start(new ProcessStartInfo(ProgramPath,
            [dataOption, data, "--port", $"{port}", "--neighbours", $"{neighbourCount}", "--accounts", "100000", "--lines", "60000"])
        { RedirectStandardOutput = true })!;
        Address = process.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The server ended before it printed its address");
    }

    public string Address { get; }

    /// <summary>Memory in use, in kilobytes.</summary>
    public long MemoryKilobytes
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64 / 1024;
        }
    }

    /// <summary>Maximum memory in use so far, in kilobytes.</summary>
    public long PeakMemoryKilobytes
    {
        get
        {
            process.Refresh();
            return process.PeakWorkingSet64 / 1024;
        }
    }

    /// <summary>Ends the process without a normal shutdown.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    public void Dispose() => Kill();
}
