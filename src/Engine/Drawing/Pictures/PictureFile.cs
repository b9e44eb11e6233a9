using System.Globalization;
using System.Numerics;

namespace Trillium.Engine;

/// <summary>The properties of an SVG file that are needed before it is drawn. Found by text search, because parsing is slow.</summary>
sealed record PictureFile(string Path, string? Part)
{
    /// <summary>The id of a hidden part to show. Null for none.</summary>
    public string? RevealedPart { get; init; }
    public Vector2 Size { get; private init; } = new(128, 128);
    public Stretch Stretch { get; private init; }
    public bool IsReadable { get; private init; }

    public static PictureFile Read(string folder, string name)
    {
        var separator = name.IndexOf('#', name.LastIndexOf('/') + 1);
        var path = System.IO.Path.Combine(folder, "art", (separator < 0 ? name : name[..separator]) + ".svg");
        var file = new PictureFile(path, separator < 0 ? null : name[(separator + 1)..]);
        try
        {
            return file.ReadProperties(File.ReadAllText(path));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or FormatException)
        {
            Log.Error($"Picture {name} cannot be shown: {error.Message}");
            return file;
        }
    }

    PictureFile ReadProperties(string text)
    {
        var viewBox = GetTextBetween(text, "viewBox=\"", "\"").Split(' ');
        var size = viewBox is [_, _, var width, var height] ? new Vector2(ParseNumber(width), ParseNumber(height)) : default;
        if (size.X <= 0 || size.Y <= 0) throw new FormatException($"{Path} has no viewBox");
        if (Part is not null && !text.Contains($"id=\"{Part}\"")) throw new FormatException($"{Path} has no part with the id {Part}");
        return this with
        {
            Size = size,
            Stretch = Stretch.Read(GetTextBetween(text, "Stretch ", "-->")),
            IsReadable = true,
        };
    }

    static string GetTextBetween(string text, string opening, string closing)
    {
        var start = text.IndexOf(opening, StringComparison.Ordinal);
        if (start < 0) return "";
        start += opening.Length;
        var end = text.IndexOf(closing, start, StringComparison.Ordinal);
        return end < 0 ? "" : text[start..end];
    }

    static float ParseNumber(string word) => float.Parse(word, CultureInfo.InvariantCulture);
}
