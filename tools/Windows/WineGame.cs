using System.Diagnostics;
using System.Numerics;

namespace Trillium.Tools;

/// <summary>The game for Windows on this machine, and a mouse that plays it. The programs that it takes are installed by ./tool.</summary>
sealed class WineGame : IDisposable
{
    static readonly TimeSpan patience = TimeSpan.FromMinutes(2), look = TimeSpan.FromSeconds(0.3);

    readonly string notes, progress;
    readonly Process game;
    readonly string window;

    /// <param name="data">Where its progress is kept.</param>
    /// <param name="day">Today, as it sees it.</param>
    public WineGame(string program, string data, DateTime day)
    {
        notes = Path.Combine(data, "player", "events.jsonl");
        progress = Path.Combine(data, "player", "preferences");
        game = Start("wine", program, "--data", $"Z:{data}", "--day", $"{day:yyyy-MM-dd}");
        window = Run("xdotool", "search", "--sync", "--onlyvisible", "--name", "^Trillium$").Split('\n')[0];
    }

    /// <summary>Whether a level lies on the table of which a tile was taken.</summary>
    public bool KeepsLevel => File.Exists(progress) && File.ReadAllText(progress).Contains("\tgameData\t{");

    /// <summary>Clicks on these points of the canvas, one after the other,
    /// until the game has noted something in which all these words stand.</summary>
    public void ClickUntil(IReadOnlyList<Vector2> points, params string[] words) =>
        ClickUntil(points, () => HasNoted(words), string.Join(' ', words));

    public void ClickUntil(IReadOnlyList<Vector2> points, Func<bool> hasHappened, string what)
    {
        var watch = Stopwatch.StartNew();
        for (var i = 0; !hasHappened(); i++)
        {
            if (game.HasExited) throw new InvalidOperationException("The game has ended");
            if (watch.Elapsed > patience) throw new TimeoutException($"\"{what}\" did not happen: see {Photograph("failure")}");
            Click(points[i % points.Count]);
            Thread.Sleep(look);
        }
    }

    /// <summary>As short as a click can be.</summary>
    public void Click(Vector2 point) => Run("xdotool",
        "mousemove", "--window", window, $"{point.X / 2:0}", $"{point.Y / 2:0}", "mousedown", "1", "mouseup", "1");

    /// <summary>Answers where the picture lies.</summary>
    public string Photograph(string name)
    {
        var path = $"artifacts/windows-{name}.png";
        Run("import", "-window", window, path);
        return path;
    }

    /// <summary>As its player would close it.</summary>
    public void Dispose()
    {
        if (!game.HasExited) Run("wine", "taskkill", "/im", "Trillium.exe");
        game.WaitForExit(patience);
        game.Dispose();
        // What remains would keep the next game on the screen of this one.
        Run("wineserver", "--kill");
    }

    bool HasNoted(string[] words) => File.Exists(notes) && File.ReadLines(notes).Any(line => words.All(line.Contains));

    static string Run(string program, params string[] words)
    {
        using var process = Start(program, words);
        var answer = process.StandardOutput.ReadToEndAsync();
        if (process.WaitForExit(patience) && process.ExitCode == 0) return answer.Result;
        process.Kill();
        throw new InvalidOperationException($"{program} {string.Join(' ', words)} failed");
    }

    static Process Start(string program, params string[] words)
    {
        var start = new ProcessStartInfo(program, words) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["WINEPREFIX"] = Path.GetFullPath("artifacts/wine");
        start.Environment["WINEDEBUG"] = "-all";
        // It asks for nothing at its first start, and leaves nothing in the menu.
        start.Environment["WINEDLLOVERRIDES"] = "mscoree,mshtml,winemenubuilder.exe=";
        // Wine 8 cannot give out memory in the way that this protects.
        start.Environment["DOTNET_EnableWriteXorExecute"] = "0";
        return Process.Start(start)!;
    }
}
