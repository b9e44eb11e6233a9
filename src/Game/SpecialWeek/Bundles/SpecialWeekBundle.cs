using System.IO.Compression;
using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Object3D;
using Trillium.Ports;

namespace Trillium.SpecialWeek;

/// <summary>Reads and validates a downloaded feast: an archive with a description and drawings.</summary>
static class SpecialWeekBundle
{
    /// <summary>Folder with an example, which can be used as a template for new feasts.</summary>
    public static readonly string ExampleFolder = Path.Combine(Content.Folder, "feasts", "midsummer").Replace('\\', '/');

    const string DescriptionFile = "week.json";
    const int MaxFileSize = 1 << 20, MaxTextLength = 20;

    /// <summary>With fewer kinds of pieces, successive games of the feast would look too similar.</summary>
    const int MinPieceKinds = 16;

    static readonly string[] descriptionKeys = ["special_week", "name", "like", "layouts", "tiles"];

    static readonly string[] pictureNames =
        ["map", "bank", "mound", "hill", "sky", "ribbon", "rabbit", "icon", "mark-1", "mark-2", "mark-3", "mark-next", "mark-off"];

    /// <summary>Extracts the files of an archive.</summary>
    /// <exception cref="InvalidDataException">The feast or one of its files is invalid.</exception>
    public static void Unpack(string file, string folder)
    {
        using var archive = OpenArchive(file);
        Directory.CreateDirectory(folder);
        foreach (var entry in archive.Entries)
        {
            Require(IsKnownFile(entry.FullName), $"the archive contains {entry.FullName}, but can only contain, without a folder, {DescriptionFile} and "
                + string.Join(", ", pictureNames.Select(name => $"{name}.svg")));
            using var source = entry.Open();
            var content = new byte[MaxFileSize + 1];
            // Check the actual size, because the one declared in the archive may be wrong.
            var length = source.ReadAtLeast(content, content.Length, throwOnEndOfStream: false);
            Require(length <= MaxFileSize, $"{entry.FullName} is too large");
            Require(ComputeCrc32(content.AsSpan(0, length)) == entry.Crc32, $"{entry.FullName} is damaged");
            using var target = File.Create(Path.Combine(folder, entry.FullName));
            target.Write(content, 0, length);
        }
    }

    /// <summary>Reads the feast in a folder. A missing or malformed description causes other exceptions.</summary>
    /// <exception cref="InvalidDataException">The feast or one of its files is invalid.</exception>
    public static SpecialWeekType Read(string folder)
    {
        var drawings = pictureNames.Where(name => File.Exists(Path.Combine(folder, name + ".svg")))
            .ToDictionary(name => name, name => Path.Combine(folder, name).Replace('\\', '/'));
        Require(drawings.ContainsKey("map"), "map.svg is missing");
        foreach (var picture in drawings.Values)
            if (SvgValidator.FindError(picture + ".svg") is { } error) throw new InvalidDataException($"{Path.GetFileName(picture)}.svg {error}");

        var node = JsonNode.Parse(File.ReadAllText(Path.Combine(folder, DescriptionFile)), documentOptions: ConfigLoader.LenientOptions)!;
        foreach (var (key, _) in node.AsObject().ExceptBy(descriptionKeys, property => property.Key))
            Log.Warn($"Ignored \"{key}\" in {DescriptionFile}: it can contain {string.Join(", ", descriptionKeys)}");
        string id = ReadText("special_week"), name = ReadText("name");
        var baseFeast = SpecialWeekType.Convert(ReadText("like"));
        Require(baseFeast is not null, $"\"like\" must be one of {string.Join(", ", SpecialWeekType.All.Select(feast => feast.OriginName))}");
        Require(SpecialWeekType.Convert(id) is null, $"the game already has a feast \"{id}\"");
        var (layouts, tileFolders) = (ReadTexts("layouts"), ReadTexts("tiles"));
        RequireKnown("layouts", layouts, SpecialWeekType.All.SelectMany(feast => feast.Layouts));
        RequireKnown("tiles", tileFolders, Directory.GetDirectories(Path.Combine(Content.Folder, "art", "tiles")).Select(Path.GetFileName));
        var pack = tileFolders.Length > 0 ? new([.. tileFolders.Select(tileFolder => "tiles/" + tileFolder)]) : baseFeast!.Pack;
        Require(pack.ObjectList.Count >= MinPieceKinds, $"its tiles are {pack.ObjectList.Count}, but must be at least {MinPieceKinds}");
        return baseFeast! with
        {
            OriginName = id,
            DisplayName = name,
            Art = baseFeast.Art with { Replacements = drawings },
            Icon = drawings.GetValueOrDefault("icon", baseFeast.Icon),
            Layouts = layouts.Length > 0 ? layouts : baseFeast.Layouts,
            Pack = pack,
            // Use the plain table if the feast has its own choice of tiles, because the decorated table would not match them.
            Theme = tileFolders.Length > 0 ? TableTheme.Everyday : baseFeast.Theme,
        };

        string[] ReadTexts(string key)
        {
            Require(node[key] is null or JsonArray, $"\"{key}\" must be a list in square brackets");
            return [.. node[key]?.AsArray().Select(text => $"{text}") ?? []];
        }

        string ReadText(string key)
        {
            var text = $"{node[key]}";
            Require(text.Length is > 0 and <= MaxTextLength, $"\"{key}\" is missing or has more than {MaxTextLength} characters");
            return text;
        }
    }

    static ZipArchive OpenArchive(string file)
    {
        try
        {
            return ZipFile.OpenRead(file);
        }
        catch (InvalidDataException error)
        {
            // Addresses of file sharing services often lead to a web page instead.
            throw new InvalidDataException("this address or path leads to no ZIP archive, or to a damaged one", error);
        }
    }

    static bool IsKnownFile(string name) => name == DescriptionFile || pictureNames.Any(picture => name == picture + ".svg");

    static void RequireKnown(string key, string[] names, IEnumerable<string?> knownNames)
    {
        if (names.Except(knownNames).FirstOrDefault() is { } unknown)
            throw new InvalidDataException($"\"{key}\" contains \"{unknown}\", which the game does not have");
    }

    static void Require(bool condition, string error)
    {
        if (!condition) throw new InvalidDataException(error);
    }

    /// <summary>CRC-32, as used in ZIP archives.</summary>
    static uint ComputeCrc32(ReadOnlySpan<byte> content)
    {
        var crc = uint.MaxValue;
        foreach (var each in content)
        {
            crc ^= each;
            for (var bit = 0; bit < 8; bit++) crc = crc >> 1 ^ (0xEDB88320 & (0 - (crc & 1)));
        }
        return ~crc;
    }
}
