using System.Diagnostics;
using System.Globalization;

namespace Trillium.Tools;

/// <summary>Runs parts of benchmarks in processes of their own.</summary>
static class BenchProcess
{
    static readonly Dictionary<string, Func<string[], int>> tasks = new()
    {
        ["rest"] = RestBench.RunTask,
        ["memory"] = MemoryBench.RunTask,
        ["tour"] = PixelTour.RunTask,
        ["work"] = PixelTour.KeepCoreBusy,
        ["table"] = TableBench.RunTask,
        ["bare-window"] = StartBench.ShowEmptyWindow,
        ["first-picture"] = StartBench.ShowFirstPicture,
        ["first-answer"] = StartBench.WaitForFirstResponse,
        ["cloud-frames"] = CloudTasks.MeasureFrames,
        ["cloud-writer"] = CloudTasks.MeasureWrites,
    };

    public static Process Start(params string[] args) =>
        Process.Start(new ProcessStartInfo(Environment.ProcessPath!, ["alone", .. args]) { RedirectStandardOutput = true })!;

    public static int RunTask(string[] args) => tasks[args[0]](args[1..]);

    /// <summary>Runs a task in a new process. Returns the numbers in the last line of its output.</summary>
    public static double[] Run(params string[] args)
    {
        using var process = Start(args);
        var lastLine = process.StandardOutput.ReadToEnd().TrimEnd().Split('\n')[^1];
        process.WaitForExit();
        if (process.ExitCode != 0) throw new InvalidOperationException($"{string.Join(' ', args)} failed");
        return [.. lastLine.Split(' ').Select(figure => double.Parse(figure, CultureInfo.InvariantCulture))];
    }

    /// <summary>Writes the results of a task to the standard output, where <see cref="Run"/> reads them.</summary>
    public static int Report(params double[] figures)
    {
        Console.WriteLine(string.Join(' ', figures.Select(figure => figure.ToString("R", CultureInfo.InvariantCulture))));
        return 0;
    }
}
