using System.IO.Compression;
using System.Numerics;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Tests the packed Windows version under Wine with mouse clicks.</summary>
static class WindowsVerb
{
    const string PackagesFolder = "artifacts/packages";

    /// <summary>A day without seasonal art.</summary>
    static readonly DateTime day = new(2026, 10, 7);

    public static int Run(string[] args)
    {
        using var folder = new TemporaryFolder();
        var archivePath = Directory.EnumerateFiles(PackagesFolder, "*-windows.zip").Single();
        // Some libraries cannot open a file if its path has letters like this one. All text would be missing in the screenshots.
        var playerFolder = Path.Combine(folder.Path, "Łukasz");
        ZipFile.ExtractToDirectory(archivePath, playerFolder);
        var program = Path.Combine(playerFolder, "Trillium", "Trillium.exe");
        var data = Path.Combine(folder.Path, "data");
        List<string> screenshots = [];

        using (var game = new WineGame(program, data, day))
        {
            // A click while the panel still moves can open the privacy page, so close that as well.
            game.ClickUntil(
                [.. FindPositions("splash-terms", FindButton("ACCEPT")), .. FindPositions("page-privacy", root => root.FindAll<CloseButton>())],
                "level_start");
            game.ClickUntil(FindPositions("lesson-first", _ => GameController.I.Level!.Board.Tiles), "level_end", "\"success\":\"True\"");
        }
        using (var game = new WineGame(program, data, day))
        {
            // Before the next level, the consent dialog and the daily reward appear.
            game.ClickUntil(
                [.. FindPositions("consent", FindButton("YES")), .. FindPositions("daily-reward-day-1", FindButton("Claim"))], "DailyReward");
            game.ClickUntil(
                [.. FindPositions("daily-reward-more", root => root.FindAll<CloseButton>()),
                    .. FindPositions("home-new-player", _ => [StateHome.I.PlayButton])],
                "level_start", "\"level\":\"2\"");
            // Close the lesson and take a tile. The button of the lesson is higher if there is a banner.
            var buttonPoint = FindPositions("lesson-combo", FindButton("CONTINUE")).Single();
            game.ClickUntil([buttonPoint, buttonPoint with { Y = buttonPoint.Y - 94 }, new(540, 620)], () => game.HasSavedLevel, "a tile was taken");
            Wait(2);
            screenshots.Add(game.SaveScreenshot("board"));
        }
        RaiseLevel(data);
        using (var game = new WineGame(program, data, day))
        {
            game.ClickUntil(FindPositions("home", FindTab("Ranking")), "leaderboard_view");
            game.Click(FindPositions("home", FindTab("Team")).Single());
            // Wine 8 cannot create the key that the cloud requires, so this shows the page without an account.
            Wait(4);
            screenshots.Add(game.SaveScreenshot("team"));
        }
        Console.WriteLine($"{Path.GetFileName(archivePath)} was played, as {string.Join(" and ", screenshots)} show");
        return 0;
    }

    /// <summary>Raises the player's level, so that teams are available.</summary>
    static void RaiseLevel(string dataPath)
    {
        var game = new Game();
        game.Register(new Storage(new SafeFile(WineGame.OpenFolder(dataPath, day).GetPath("preferences"))));
        LevelSnapshot.Delete();
        GameData.SetLevel(33);
        Storage.I.Save();
    }

    /// <summary>Waits for animations.</summary>
    static void Wait(int seconds) => Thread.Sleep(TimeSpan.FromSeconds(seconds));

    static Func<Node, IEnumerable<Visual>> FindTab(string name) => root => root.FindAll<Tab>().Where(tab => tab.Name == name);

    static Func<Node, IEnumerable<Visual>> FindButton(string text) => root => root.FindAll<PushButton>().Where(button => button.Text == text);

    /// <summary>Returns the positions of controls in a situation of the gallery, found by running the game without a window.</summary>
    static IReadOnlyList<Vector2> FindPositions(string situation, Func<Node, IEnumerable<Visual>> select)
    {
        var gallery = Program.CreateGallery();
        using var fresh = new FreshGame(day: day);
        var steps = fresh.Game.Scope.Run(gallery.Pictures[situation].Steps());
        while (steps.IsRunning) fresh.Game.Step(InputSimulator.FrameSeconds);
        return [.. select(fresh.Game.Root).Select(control => control.CanvasArea.Center)];
    }
}
