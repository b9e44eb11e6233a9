using System.Diagnostics;
using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Boots the game, brings it into each named situation and writes what the window shows then, or in the moments after.</summary>
sealed class GalleryVerb
{
    const float LongestWay = 120;
    const int Columns = 6, Rows = 2;
    static readonly TimeSpan longestDrawing = TimeSpan.FromMinutes(1);

    readonly IReadOnlyDictionary<string, Gallery.Moment> moments;
    readonly string folder;
    readonly Window window;
    readonly DateTime? day;

    GalleryVerb(IReadOnlyDictionary<string, Gallery.Moment> moments, string folder, Window window, DateTime? day) =>
        (this.moments, this.folder, this.window, this.day) = (moments, folder, window, day);

    public static int Run(string[] words, bool isStrip)
    {
        // What follows them is no name of a picture.
        words = string.Join(' ', words).Replace("--size ", "--size=").Replace("--day ", "--day=").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var gallery = new Gallery();
        Program.RegisterPictures(gallery);
        var moments = isStrip ? gallery.Strips : gallery.Pictures;
        int[] usualSize = isStrip ? [360, 640] : [1080, 1920];
        var size = words.FirstOrDefault(word => word.StartsWith("--size="))?[7..].Split('x').Select(int.Parse).ToArray() ?? usualSize;
        var asked = words.FirstOrDefault(word => word.StartsWith("--day="))?[6..];
        var day = asked is null ? default(DateTime?) : DateTime.Parse(asked, CultureInfo.InvariantCulture);
        string[] names =
            [.. words.Contains("--all") ? moments.Keys : words.Where(word => !word.StartsWith("--")).SelectMany(word => Named(word, moments.Keys))];
        if (names.Length == 0)
        {
            Console.WriteLine(string.Join('\n', moments.Keys));
            return words.Contains("--list") ? 0 : 1;
        }

        using var window = new Window("Trillium", size[0], size[1]) { KeepsPace = false };
        var folder = isStrip ? "artifacts/strips" : "artifacts/gallery";
        Directory.CreateDirectory(folder);
        var verb = new GalleryVerb(moments, folder, window, day);
        var missed = names.Count(name => !verb.Take(name));
        Console.WriteLine($"{names.Length - missed} pictures in {folder}" + (missed > 0 ? $", {missed} failed" : ""));
        return missed == 0 ? 0 : 1;
    }

    /// <summary>The one of that name, or all that begin with it: "tiles" is every sheet of tiles.</summary>
    static IEnumerable<string> Named(string word, IEnumerable<string> names)
    {
        if (names.Contains(word)) return [word];
        var family = names.Where(name => name.StartsWith(word + "-")).ToArray();
        return family.Length > 0 ? family : [word];
    }

    bool Take(string name)
    {
        if (!moments.TryGetValue(name, out var moment))
        {
            Console.Error.WriteLine($"There is no picture \"{name}\"; --list tells their names.");
            return false;
        }
        List<string> faults = [];
        using var listening = Log.Listen(faults.Add, LogLevel.Error);
        using var fresh = new FreshGame(moment, day);
        var game = fresh.Game;
        var stage = new WindowLoop(game, window);
        // Players see all that is in the game above a bed of flowers.
        if (moment.IsInGame) IAds.I?.ShowBannerOnEnter();
        var way = game.Scope.Run(moment.Steps(), name);
        // Nobody watches the way, so it is not drawn.
        while (way.IsRunning && game.Clock.Real < LongestWay) game.Step(Hand.Frame);
        if (way.IsRunning) faults.Add($"{name} did not get there in {LongestWay} s");
        var file = new FileInfo($"{folder}/{name}.png");
        if (moment.Seconds > 0) Film(fresh.Hand, stage, moment.Seconds, file.FullName);
        else
        {
            Draw(stage);
            window.Screenshot(file.FullName);
            stage.Step(0);
        }
        if (file is not { Exists: true, Length: > 0 }) faults.Add("the picture could not be written; is the disk full?");
        // They are drawn on other threads, whose log nobody reads here.
        faults.AddRange(game.Root.FindAll<Image>().Where(image => image.Picture.Artwork is PictureArtwork { IsReadable: false })
            .Select(image => $"{image.Picture} cannot be drawn").Distinct());
        foreach (var fault in faults) Console.Error.WriteLine($"{name}: {fault}");
        return faults.Count == 0;
    }

    /// <summary>Takes the first frame at once and the last when the time is over.</summary>
    void Film(Hand hand, WindowLoop stage, float seconds, string path)
    {
        using var strip = new FilmStrip(Columns, Rows);
        for (var frame = 0; frame < Columns * Rows; frame++)
        {
            if (frame > 0) hand.Wait(seconds / (Columns * Rows - 1));
            Draw(stage);
            window.Screenshot(strip);
            stage.Step(0);
        }
        strip.Save(path);
    }

    /// <summary>Until every picture in sight has been made.</summary>
    void Draw(WindowLoop stage)
    {
        var start = Stopwatch.GetTimestamp();
        do
        {
            stage.Step(0);
            if (Stopwatch.GetElapsedTime(start) > longestDrawing) throw new TimeoutException("the pictures are drawn again and again");
        }
        while (!window.IsArtReady);
    }
}
