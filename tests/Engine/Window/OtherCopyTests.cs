using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class OtherCopyTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    /// <summary>Unique, because the tests may run several times at once on a computer.</summary>
    readonly string programName = $"copy-{Environment.ProcessId}";

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Only_a_copy_in_another_folder_or_a_replaced_one_counts_as_another()
    {
        var (oldProgram, newProgram) = (CopyProgram("old"), CopyProgram("new"));
        Assert.False(OtherCopy.IsRunning(newProgram));
        // Wait for a line that never comes.
        using var process = Process.Start(new ProcessStartInfo(oldProgram, ["-c", "read"]) { RedirectStandardInput = true })!;
        try
        {
            Assert.True(SpinWait.SpinUntil(() => OtherCopy.IsRunning(newProgram), 30_000));
            Assert.False(OtherCopy.IsRunning(oldProgram));
            // Unpacking a newer version replaces the file while the old program runs.
            File.Delete(oldProgram);
            CopyProgram("old");
            Assert.True(OtherCopy.IsRunning(oldProgram));
        }
        finally
        {
            process.Kill();
        }
    }

    string CopyProgram(string version)
    {
        var path = Path.Combine(Directory.CreateDirectory(Path.Combine(folder.Path, version)).FullName, programName);
        File.Copy("/bin/bash", path);
        return path;
    }
}
