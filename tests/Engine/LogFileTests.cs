using Trillium.Engine;

namespace Trillium.Tests;

public sealed class LogFileTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Log_size_is_limited_and_the_latest_lines_are_kept()
    {
        var log = new LogFile(folder.GetPath("log.txt"), maxLength: 1000);
        Parallel.For(0, 200, i => log.Write($"line {i}"));
        log.Write("the last");
        var files = Directory.GetFiles(folder.Path);
        Assert.InRange(files.Sum(file => new FileInfo(file).Length), 1000, 2200);
        Assert.EndsWith("the last", File.ReadAllLines(log.Path)[^1]);
    }

    [Fact]
    public void Repeated_failure_does_not_push_out_its_reason()
    {
        var log = new LogFile(folder.GetPath("log.txt"), maxLength: 1000);
        log.Write("the reason");
        for (var i = 0; i < 200; i++) log.Write("unreachable");
        log.Write("reached");
        log.Write("unreachable");
        Assert.Equal(["the reason", "unreachable", "reached", "unreachable"], File.ReadLines(log.Path).Select(line => line.Split("  ")[1]));
    }

    [Fact]
    public void Unwritable_log_file_throws_no_exception() => new LogFile(folder.GetPath("missing/log.txt")).Write("line");

    sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? line) => throw new IOException("it was closed");
    }

    [Fact]
    public void Logging_to_a_closed_terminal_throws_no_exception()
    {
        var previousError = Console.Error;
        Console.SetError(new ClosedTerminal());
        Log.Error("line");
        Console.SetError(previousError);
    }
}
