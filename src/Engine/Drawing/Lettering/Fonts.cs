using System.Collections.Concurrent;

namespace Trillium.Engine;

/// <summary>The game's own fonts, and those of the system for characters that they lack.</summary>
static class Fonts
{
    const float SoftCorners = 0.1f;
    static readonly Lazy<FontFace>[] own =
    [
        new(() => Open("SemiBold")),
        new(() => Open("Bold")),
        new(() => Open("ExtraBold", SoftCorners)),
    ];
    /// <summary>Windows' letters for the screen, strong and without serifs, which their names do not tell.</summary>
    static readonly string[] ofWindows = ["segoeuib", "msyhbd", "malgunbd", "leelauib", "nirmalab", "nirmala"];

    /// <summary>The best first. There can be hundreds, so each is opened only when those before it lack a character.</summary>
    static readonly Lazy<List<Lazy<FontFace?>>> system = new(FindSystemFonts);
    static readonly ConcurrentDictionary<int, FontFace?> helpers = new();

    /// <summary>The font to write a character with; when nobody has it, the game's own shows its box.</summary>
    public static FontFace For(int character, FontWeight weight)
    {
        var face = own[(int)weight].Value;
        if (character < 0x250 || face.Has(character)) return face;
        return helpers.GetOrAdd(character, character => system.Value.Find(face => face.Value?.Has(character) == true)?.Value) ?? face;
    }

    static FontFace Open(string weight, float cornerRadius = 0) =>
        new(Path.Combine(AppContext.BaseDirectory, "fonts", $"OpenSans-{weight}.ttf"), cornerRadius);

    static List<Lazy<FontFace?>> FindSystemFonts()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        string[] folders =
        [
            "/usr/share/fonts", "/usr/local/share/fonts", Path.Combine(home, ".fonts"), Path.Combine(home, ".local/share/fonts"),
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts), "/System/Library/Fonts", "/Library/Fonts",
        ];
        var everywhere = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        return folders.Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*.?t?", everywhere))
            .Where(path => Path.GetExtension(path).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
            .OrderByDescending(Suitability)
            .Select(path => new Lazy<FontFace?>(() => TryOpen(path))).ToList();
    }

    /// <summary>Upright and strong letters without serifs stand best beside our own.</summary>
    static int Suitability(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        return (name.Contains("Sans") || ofWindows.Contains(name.ToLowerInvariant()) ? 2 : 0) + (name.Contains("Bold") ? 1 : 0)
            - (name.Contains("Italic") || name.Contains("Oblique") ? 4 : 0) - (name.Contains("Mono") || name.Contains("Condensed") ? 1 : 0);
    }

    static FontFace? TryOpen(string path)
    {
        try
        {
            return new(path);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
