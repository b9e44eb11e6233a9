using System.Diagnostics;
using System.Numerics;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Runs the Windows version under Wine, and controls it with the mouse. ./tool installs the required programs.</summary>
sealed class WineGame : IDisposable
{
    static readonly TimeSpan timeout = TimeSpan.FromMinutes(2), clickInterval = TimeSpan.FromSeconds(0.3);

    readonly string eventLogPath, progressPath;
    readonly Process game;
    readonly string windowId;

    /// <param name="data">Data folder of the game.</param>
    /// <param name="day">The current date in the game.</param>
    public WineGame(string program, string data, DateTime day)
    {
        var folder = OpenFolder(data, day);
        (eventLogPath, progressPath) = (folder.GetPath("events.jsonl"), folder.GetPath("preferences"));
        game = Start("wine", program, "--data", $"Z:{data}", "--day", $"{day:yyyy-MM-dd}");
        windowId = Run("xdotool", "search", "--sync", "--onlyvisible", "--name", "^Trillium$").Split('\n')[0];
    }

    /// <summary>Whether the game has saved a level in progress.</summary>
    public bool HasSavedLevel => File.Exists(progressPath) && File.ReadAllText(progressPath).Contains("\tgameData\t{");

    /// <summary>Returns the folder of the player on that day.</summary>
    public static DataFolder OpenFolder(string data, DateTime day) => new(data, new StartOptions { Day = day }.ProgressName);

    /// <summary>Clicks these points of the canvas in turn, until the game has logged an event that contains all these words.</summary>
    public void ClickUntil(IReadOnlyList<Vector2> points, params string[] words) =>
        ClickUntil(points, () => HasLogged(words), string.Join(' ', words));

    public void ClickUntil(IReadOnlyList<Vector2> points, Func<bool> hasHappened, string description)
    {
        var watch = Stopwatch.StartNew();
        for (var i = 0; !hasHappened(); i++)
        {
            if (game.HasExited) throw new InvalidOperationException("The game has ended");
            if (watch.Elapsed > timeout) throw new TimeoutException($"\"{description}\" did not happen: see {SaveScreenshot("failure")}");
            Click(points[i % points.Count]);
            Thread.Sleep(clickInterval);
        }
    }

    /// <summary>Clicks with the shortest possible duration.</summary>
    public void Click(Vector2 point) => Run("xdotool",
        "mousemove", "--window", windowId, $"{point.X / 2:0}", $"{point.Y / 2:0}", "mousedown", "1", "mouseup", "1");

    /// <summary>Saves a screenshot and returns its path.</summary>
    public string SaveScreenshot(string name)
    {
        var path = $"artifacts/windows-{name}.png";
        Run("import", "-window", windowId, path);
        return path;
    }

    /// <summary>Closes the game as a player does.</summary>
    public void Dispose()
    {
        if (!game.HasExited) Run("wine", "taskkill", "/im", "Trillium.exe");
        game.WaitForExit(timeout);
        game.Dispose();
        // Stop Wine's background processes, so that the next game starts new ones.
        Run("wineserver", "--kill");
    }

    bool HasLogged(string[] words) => File.Exists(eventLogPath) && File.ReadLines(eventLogPath).Any(line => words.All(line.Contains));

    static string Run(string program, params string[] args)
    {
        using var process = Start(program, args);
        var output = process.StandardOutput.ReadToEndAsync();
        if (process.WaitForExit(timeout) && process.ExitCode == 0) return output.Result;
        process.Kill();
        throw new InvalidOperationException($"{program} {string.Join(' ', args)} failed");
    }

    static Process Start(string program, params string[] args)
    {
        var startInfo = new ProcessStartInfo(program, args) { RedirectStandardOutput = true, RedirectStandardError = true };
        startInfo.Environment["WINEPREFIX"] = Path.GetFullPath("artifacts/wine");
        startInfo.Environment["WINEDEBUG"] = "-all";
        // Suppress Wine's dialogs at its first start, and entries in the system's menu.
        startInfo.Environment["WINEDLLOVERRIDES"] = "mscoree,mshtml,winemenubuilder.exe=";
        // Let Wine read the letters of all languages in paths.
        startInfo.Environment["LC_ALL"] = "C.UTF-8";
        // Turn off a memory protection of .NET that Wine 8 does not support.
        startInfo.Environment["DOTNET_EnableWriteXorExecute"] = "0";
        return Process.Start(startInfo)!;
    }
}
