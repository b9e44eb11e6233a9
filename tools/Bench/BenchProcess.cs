using System.Diagnostics;
using System.Globalization;

namespace Trillium.Tools;

/// <summary>Measures in a process of its own, so that nothing another bench left behind counts.</summary>
static class Child
{
    static readonly Dictionary<string, Func<string[], int>> tasks = new()
    {
        ["rest"] = RestBench.Show,
        ["memory"] = MemoryBench.Show,
        ["tour"] = PixelTour.Show,
        ["work"] = PixelTour.Work,
        ["table"] = TableBench.Show,
        ["bare-window"] = StartBench.BareWindow,
        ["first-picture"] = StartBench.FirstPicture,
        ["first-answer"] = StartBench.FirstAnswer,
        ["cloud-frames"] = CloudTasks.Frames,
        ["cloud-writer"] = CloudTasks.Write,
    };

    public static Process Start(params string[] words) =>
        Process.Start(new ProcessStartInfo(Environment.ProcessPath!, ["alone", .. words]) { RedirectStandardOutput = true })!;

    public static int Answer(string[] words) => tasks[words[0]](words[1..]);

    /// <summary>Starts the workbench once more with these words and answers the figures of its last line.</summary>
    public static double[] Run(params string[] words)
    {
        using var process = Start(words);
        var last = process.StandardOutput.ReadToEnd().TrimEnd().Split('\n')[^1];
        process.WaitForExit();
        if (process.ExitCode != 0) throw new InvalidOperationException($"{string.Join(' ', words)} failed");
        return [.. last.Split(' ').Select(figure => double.Parse(figure, CultureInfo.InvariantCulture))];
    }

    /// <summary>What the child answers with.</summary>
    public static int Tell(params double[] figures)
    {
        Console.WriteLine(string.Join(' ', figures.Select(figure => figure.ToString("R", CultureInfo.InvariantCulture))));
        return 0;
    }
}
