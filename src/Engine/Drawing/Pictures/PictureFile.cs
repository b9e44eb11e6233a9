using System.Globalization;
using System.Numerics;
using System.Xml;

namespace Trillium.Engine;

/// <summary>What a picture's file tells about it before it is drawn.</summary>
sealed record PictureFile(string Path, string? Part)
{
    public Vector2 Size { get; private init; } = new(128, 128);
    public Stretch Stretch { get; private init; }
    public bool IsReadable { get; private init; }

    public static PictureFile Read(string folder, string name)
    {
        var mark = name.IndexOf('#');
        var path = System.IO.Path.Combine(folder, "art", (mark < 0 ? name : name[..mark]) + ".svg");
        var file = new PictureFile(path, mark < 0 ? null : name[(mark + 1)..]);
        try
        {
            return file.Skim();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or XmlException or FormatException)
        {
            Log.Warn($"Picture {name} cannot be shown: {error.Message}");
            return file;
        }
    }

    PictureFile Skim()
    {
        using var reader = XmlReader.Create(Path);
        Vector2? size = null;
        Stretch stretch = default;
        var hasPart = Part is null;
        while (reader.Read())
        {
            if (reader.NodeType == XmlNodeType.Comment && stretch == default) stretch = Stretch.Read(reader.Value);
            if (reader.NodeType != XmlNodeType.Element) continue;
            size ??= ReadSize(reader.GetAttribute("viewBox"));
            hasPart |= reader.GetAttribute("id") == Part;
        }
        if (!hasPart) throw new FormatException($"{Path} has no part with the id {Part}");
        return this with { Size = size!.Value, Stretch = stretch, IsReadable = true };
    }

    Vector2 ReadSize(string? viewBox)
    {
        var numbers = viewBox?.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        if (numbers is [_, _, var width, var height])
        {
            var size = new Vector2(float.Parse(width, CultureInfo.InvariantCulture), float.Parse(height, CultureInfo.InvariantCulture));
            if (size.X > 0 && size.Y > 0) return size;
        }
        throw new FormatException($"{Path} has no viewBox");
    }
}
