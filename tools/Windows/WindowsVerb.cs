using System.IO.Compression;
using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Unpacks the game for Windows, which ./tool has just packed, and plays it by mouse, as its players do: the first level is won, and
/// the next one waits after another start.</summary>
static class WindowsVerb
{
    const string Packages = "artifacts/packages";

    /// <summary>One without a season.</summary>
    static readonly DateTime day = new(2026, 10, 7);

    public static int Run(string[] words)
    {
        Log.Lowest = LogLevel.Error;
        using var folder = new TemporaryFolder();
        var archive = Directory.EnumerateFiles(Packages, "*-windows.zip").Single();
        ZipFile.ExtractToDirectory(archive, folder.Path);
        var program = Path.Combine(folder.Path, "Trillium", "Trillium.exe");
        var data = Path.Combine(folder.Path, "data");

        using (var game = new WineGame(program, data, day))
        {
            game.ClickUntil(Find("splash-terms", Button("ACCEPT")), "level_start");
            game.ClickUntil(Find("lesson-first", _ => GameController.I.Level!.Board.Tiles), "level_end", "\"success\":\"True\"");
        }
        using (var game = new WineGame(program, data, day))
        {
            // Home has something to ask and something to give before one can play.
            game.ClickUntil(
                [.. Find("consent", Button("YES")), .. Find("daily-reward", Button("CLAIM")), .. Find("home-new-player", _ => [StateHome.I.PlayButton])],
                "level_start", "\"level\":\"2\"");
            // The way there takes its time.
            Thread.Sleep(TimeSpan.FromSeconds(6));
            game.Photograph();
        }
        Console.WriteLine($"{Path.GetFileName(archive)} was played; the level after the one that was won is in {WineGame.Picture}");
        return 0;
    }

    static Func<Node, IEnumerable<Visual>> Button(string text) => root => root.FindAll<PushButton>().Where(button => button.Text == text);

    /// <summary>Where things stand in a situation of the gallery: the same game without a window knows it.</summary>
    static IReadOnlyList<Vector2> Find(string situation, Func<Node, IEnumerable<Visual>> things)
    {
        var gallery = new Gallery();
        Program.RegisterPictures(gallery);
        using var fresh = new FreshGame(day: day);
        var way = fresh.Game.Scope.Run(gallery.Pictures[situation].Steps());
        while (way.IsRunning) fresh.Game.Step(Hand.Frame);
        return [.. things(fresh.Game.Root).Select(thing => thing.CanvasArea.Center)];
    }
}
