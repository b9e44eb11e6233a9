using System.Collections.Concurrent;

namespace Trillium.Engine;

/// <summary>The game's fonts, and the system's fonts as a fallback for other characters.</summary>
static class Fonts
{
    const float SoftCornerRadius = 0.1f;
    static readonly Lazy<FontFace>[] gameFonts =
    [
        new(() => Open("SemiBold")),
        new(() => Open("Bold")),
        new(() => Open("ExtraBold", SoftCornerRadius)),
    ];
    /// <summary>Suitable fonts of Windows, whose file names do not say that they are sans-serif.</summary>
    static readonly string[] windowsFonts = ["segoeuib", "msyhbd", "malgunbd", "leelauib", "nirmalab", "nirmala"];

    /// <summary>The system's fonts, the most suitable first. Each is opened only when needed, because there can be hundreds.</summary>
    static readonly Lazy<List<Lazy<FontFace?>>> systemFonts = new(FindSystemFonts);
    static readonly ConcurrentDictionary<int, FontFace?> fallbackFonts = new();

    /// <summary>Returns the font for a character. If none has it, returns the game's own, which shows a box.</summary>
    public static FontFace Find(int character, FontWeight weight)
    {
        var face = gameFonts[(int)weight].Value;
        // The game's fonts have all printable characters below U+0180.
        if (character < 0x180 || face.Has(character)) return face;
        return fallbackFonts.GetOrAdd(character, character => systemFonts.Value.Find(face => face.Value?.Has(character) == true)?.Value) ?? face;
    }

    static FontFace Open(string weight, float cornerRadius = 0) =>
        new(Path.Combine(AppContext.BaseDirectory, "fonts", $"OpenSans-{weight}.ttf"), cornerRadius);

    static List<Lazy<FontFace?>> FindSystemFonts()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        string[] folders =
        [
            "/usr/share/fonts", "/usr/local/share/fonts", Path.Combine(home, ".fonts"), Path.Combine(home, ".local/share/fonts"),
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
        ];
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        return folders.Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*.?t?", options))
            .Where(path => Path.GetExtension(path).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
            .OrderByDescending(GetSuitability)
            .Select(path => new Lazy<FontFace?>(() => TryOpen(path))).ToList();
    }

    /// <summary>Prefers upright, bold, sans-serif fonts, which match the game's own.</summary>
    static int GetSuitability(string path)
    {
        var name = Path.GetFileNameWithoutExtension(path);
        return (name.Contains("Sans") || windowsFonts.Contains(name.ToLowerInvariant()) ? 2 : 0) + (name.Contains("Bold") ? 1 : 0)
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
