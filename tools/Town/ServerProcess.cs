using System.Diagnostics;

namespace Trillium.Tools;

/// <summary>A server as ./serve starts it, which can be killed.</summary>
sealed class ServerProcess : IDisposable
{
    const string Program = "src/Server/bin/Release/net10.0/Trillium.Server";

    readonly Process process;

    /// <param name="data">Its folder, or the address of its PostgreSQL.</param>
    /// <param name="address">Where another one was before; any that is free when null.</param>
    public ServerProcess(string data, string? address = null, int neighbours = 60)
    {
        var port = address is null ? 0 : new Uri(address).Port;
        var where = data.Contains('=') ? "--postgres" : "--data";
        process = Process.Start(new ProcessStartInfo(Program,
            [where, data, "--port", $"{port}", "--neighbours", $"{neighbours}", "--accounts", "100000", "--lines", "60000"])
        { RedirectStandardOutput = true })!;
        Address = process.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The server did not start");
    }

    public string Address { get; }

    /// <summary>What it holds in memory, in kilobytes.</summary>
    public long Memory
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64 / 1024;
        }
    }

    /// <summary>The most that it has held so far.</summary>
    public long PeakMemory
    {
        get
        {
            process.Refresh();
            return process.PeakWorkingSet64 / 1024;
        }
    }

    /// <summary>Without a chance to end anything.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    public void Dispose() => Kill();
}
