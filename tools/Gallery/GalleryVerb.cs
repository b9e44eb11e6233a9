using System.Diagnostics;
using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Saves a picture of each named situation of the game, or a film strip: successive moments in one picture.</summary>
sealed class GalleryVerb
{
    const float MaxPreparationSeconds = 120;
    const int Columns = 6, Rows = 2;
    static readonly TimeSpan maxDrawingTime = TimeSpan.FromMinutes(1);

    readonly IReadOnlyDictionary<string, Gallery.Entry> entries;
    readonly string folder;
    readonly Window window;
    readonly DateTime? day;

    GalleryVerb(IReadOnlyDictionary<string, Gallery.Entry> entries, string folder, Window window, DateTime? day) =>
        (this.entries, this.folder, this.window, this.day) = (entries, folder, window, day);

    public static int Run(string[] args, bool isStrip)
    {
        // Join these options with their values, which would otherwise be taken for names.
        args = string.Join(' ', args).Replace("--size ", "--size=").Replace("--day ", "--day=").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var gallery = Program.CreateGallery();
        var entries = isStrip ? gallery.Strips : gallery.Pictures;
        int[] defaultSize = isStrip ? [360, 640] : [1080, 1920];
        var size = args.FirstOrDefault(word => word.StartsWith("--size="))?[7..].Split('x').Select(int.Parse).ToArray() ?? defaultSize;
        var dayOption = args.FirstOrDefault(word => word.StartsWith("--day="))?[6..];
        var day = dayOption is null ? default(DateTime?) : DateTime.Parse(dayOption, CultureInfo.InvariantCulture);
        string[] names =
            [.. args.Contains("--all") ? entries.Keys : args.Where(word => !word.StartsWith("--")).SelectMany(word => FindNames(word, entries.Keys))];
        if (names.Length == 0)
        {
            Console.WriteLine(string.Join('\n', entries.Keys));
            return args.Contains("--list") ? 0 : 1;
        }

        using var window = new Window("Trillium", size[0], size[1]) { IsFrameRateLimited = false };
        var folder = isStrip ? "artifacts/strips" : "artifacts/gallery";
        Directory.CreateDirectory(folder);
        var verb = new GalleryVerb(entries, folder, window, day);
        var failedCount = names.Count(name => !verb.SavePicture(name));
        Console.WriteLine($"{names.Length - failedCount} pictures in {folder}" + (failedCount > 0 ? $", {failedCount} failed" : ""));
        return failedCount == 0 ? 0 : 1;
    }

    /// <summary>Returns the word itself if it is a name; else all names that begin with the word and a hyphen, or the word if there are
    /// none.</summary>
    static IEnumerable<string> FindNames(string word, IEnumerable<string> names)
    {
        if (names.Contains(word)) return [word];
        var matches = names.Where(name => name.StartsWith(word + "-")).ToArray();
        return matches.Length > 0 ? matches : [word];
    }

    bool SavePicture(string name)
    {
        if (!entries.TryGetValue(name, out var entry))
        {
            Console.Error.WriteLine($"There is no picture \"{name}\"; --list shows all names.");
            return false;
        }
        List<string> faults = [];
        using var logSubscription = Log.Capture(faults.Add, LogLevel.Error);
        using var fresh = new FreshGame(entry, day);
        var game = fresh.Game;
        var loop = new WindowLoop(game, window);
        // Show the ad banner, as in the real game.
        if (entry.IsGameScreen) IAds.I?.ShowBannerOnEnter();
        var steps = game.Scope.Run(entry.Steps(), name);
        // The steps before the picture need not be drawn.
        while (steps.IsRunning && game.Clock.Real < MaxPreparationSeconds) game.Step(InputSimulator.FrameSeconds);
        if (steps.IsRunning) faults.Add($"the situation was not reached within {MaxPreparationSeconds} s");
        var file = new FileInfo($"{folder}/{name}.png");
        if (entry.Seconds > 0) SaveStrip(fresh.Input, loop, entry.Seconds, file.FullName);
        else
        {
            Draw(loop);
            window.TakeScreenshot(file.FullName);
            loop.Step(0);
        }
        if (file is not { Exists: true, Length: > 0 }) faults.Add("the picture could not be written; is the disk full?");
        // Pictures are drawn on other threads, whose log entries are not collected here.
        faults.AddRange(game.Root.FindAll<Image>().Where(image => image.Picture.Artwork is PictureArtwork { IsReadable: false })
            .Select(image => $"{image.Picture} cannot be drawn").Distinct());
        foreach (var fault in faults) Console.Error.WriteLine($"{name}: {fault}");
        return faults.Count == 0;
    }

    /// <summary>Saves a film strip of this many seconds.</summary>
    void SaveStrip(InputSimulator input, WindowLoop loop, float seconds, string path)
    {
        using var strip = new FilmStrip(Columns, Rows);
        for (var frame = 0; frame < Columns * Rows; frame++)
        {
            if (frame > 0) input.Wait(seconds / (Columns * Rows - 1));
            Draw(loop);
            window.TakeScreenshot(strip);
            loop.Step(0);
        }
        strip.Save(path);
    }

    /// <summary>Draws frames until all visible pictures have been rendered.</summary>
    void Draw(WindowLoop loop)
    {
        var start = Stopwatch.GetTimestamp();
        // Pictures that are already loaded in another size get their exact size only after some frames.
        for (var frame = 0; frame <= ArtworkTextures.RestingFrames || !window.IsArtReady; frame++)
        {
            loop.Step(0);
            if (Stopwatch.GetElapsedTime(start) > maxDrawingTime) throw new TimeoutException("the pictures are never complete");
        }
    }
}
