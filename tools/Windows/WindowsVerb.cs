using System.IO.Compression;
using System.Numerics;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Unpacks the game for Windows, which ./tool has just packed, and plays it by mouse, as its players do: the first level is won,
/// the next one waits after another start, and some weeks later there are teams.</summary>
static class WindowsVerb
{
    const string Packages = "artifacts/packages";

    /// <summary>One without a season.</summary>
    static readonly DateTime day = new(2026, 10, 7);

    public static int Run(string[] words)
    {
        using var folder = new TemporaryFolder();
        var archive = Directory.EnumerateFiles(Packages, "*-windows.zip").Single();
        ZipFile.ExtractToDirectory(archive, folder.Path);
        var program = Path.Combine(folder.Path, "Trillium", "Trillium.exe");
        var data = Path.Combine(folder.Path, "data");
        List<string> pictures = [];

        using (var game = new WineGame(program, data, day))
        {
            game.ClickUntil(Find("splash-terms", Button("ACCEPT")), "level_start");
            game.ClickUntil(Find("lesson-first", _ => GameController.I.Level!.Board.Tiles), "level_end", "\"success\":\"True\"");
        }
        using (var game = new WineGame(program, data, day))
        {
            // Home has something to ask and something to give before one can play.
            game.ClickUntil(
                [.. Find("consent", Button("YES")), .. Find("daily-reward", Button("CLAIM")),
                    .. Find("home-new-player", _ => [StateHome.I.PlayButton])],
                "level_start", "\"level\":\"2\"");
            // Once the lesson is over and a tile can be taken the board stands. The banner below lifts what the lesson says.
            var next = Find("lesson-combo", Button("CONTINUE")).Single();
            game.ClickUntil([next, next with { Y = next.Y - 94 }, new(540, 620)], () => game.KeepsLevel, "a tile was taken");
            Wait(2);
            pictures.Add(game.Photograph("board"));
        }
        Grow(data);
        using (var game = new WineGame(program, data, day))
        {
            game.ClickUntil(Find("home", Tab("Ranking")), "leaderboard_view");
            game.Click(Find("home", Tab("Team")).Single());
            // Wine 8 cannot make the key that the cloud asks for, so that this is what a team looks like without one.
            Wait(4);
            pictures.Add(game.Photograph("team"));
        }
        Console.WriteLine($"{Path.GetFileName(archive)} was played, as {string.Join(" and ", pictures)} show");
        return 0;
    }

    /// <summary>Lets some weeks pass: teams come late.</summary>
    static void Grow(string data)
    {
        var game = new Game();
        game.Register(new Storage(new SafeFile(new DataFolder(data).File("preferences"))));
        KeptLevel.Forget();
        GameData.SetLevel(33);
        Storage.I.Save();
    }

    /// <summary>For what is seen to come to rest.</summary>
    static void Wait(int seconds) => Thread.Sleep(TimeSpan.FromSeconds(seconds));

    static Func<Node, IEnumerable<Visual>> Tab(string name) => root => root.FindAll<Tab>().Where(tab => tab.Name == name);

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
