using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Boots the game, brings it into each named situation and writes what the window shows.</summary>
static class GalleryVerb
{
    const string Folder = "artifacts/gallery";
    const float LongestWay = 120;

    public static int Run(string[] words)
    {
        var gallery = new Gallery();
        Program.Register(gallery);
        var size = words.FirstOrDefault(word => word.StartsWith("--size="))?[7..].Split('x').Select(int.Parse).ToArray() ?? [1080, 1920];
        string[] names =
            [.. words.Contains("--all") ? gallery.Names : words.Where(word => !word.StartsWith("--")).SelectMany(word => Named(word, gallery))];
        if (names.Length == 0)
        {
            Console.WriteLine(string.Join('\n', gallery.Names));
            return words.Contains("--list") ? 0 : 1;
        }

        using var window = new Window("Trillium", size[0], size[1]) { KeepsPace = false };
        Directory.CreateDirectory(Folder);
        var missed = names.Count(name => !Take(name, gallery, window));
        Console.WriteLine($"{names.Length - missed} pictures in {Folder}" + (missed > 0 ? $", {missed} failed" : ""));
        return missed == 0 ? 0 : 1;
    }

    /// <summary>The one of that name, or all that begin with it: "tiles" is every sheet of tiles.</summary>
    static IEnumerable<string> Named(string word, Gallery gallery)
    {
        if (gallery.Names.Contains(word)) return [word];
        var family = gallery.Names.Where(name => name.StartsWith(word + "-")).ToArray();
        return family.Length > 0 ? family : [word];
    }

    static bool Take(string name, Gallery gallery, Window window)
    {
        if (!gallery.Names.Contains(name))
        {
            Console.Error.WriteLine($"There is no picture \"{name}\"; --list tells their names.");
            return false;
        }
        List<string> faults = [];
        using var listening = Log.Listen(faults.Add, LogLevel.Error);
        using var fresh = new FreshGame();
        var game = fresh.Game;
        var stage = new WindowLoop(game, window);
        var way = game.Scope.Run(gallery.Steps(name), name);
        // Nobody watches the way, so it is not drawn.
        while (way.IsRunning && game.Clock.Real < LongestWay) game.Step(Hand.Frame);
        if (way.IsRunning) faults.Add($"{name} did not get there in {LongestWay} s");
        do stage.Step(0);
        while (!window.IsArtReady);
        var file = new FileInfo($"{Folder}/{name}.png");
        window.Screenshot(file.FullName);
        stage.Step(0);
        if (file is not { Exists: true, Length: > 0 }) faults.Add("the picture could not be written; is the disk full?");
        foreach (var fault in faults) Console.Error.WriteLine($"{name}: {fault}");
        return faults.Count == 0;
    }
}
