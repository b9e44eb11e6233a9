using System.IO.Compression;
using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Object3D;

namespace Trillium.SpecialWeek;

/// <summary>A feast that came as a file: an archive with its description and its drawings. Only files that a week can have are taken out of it, and
/// nothing of it is used before all of it was checked.</summary>
static class SpecialWeekBundle
{
    /// <summary>One to begin another from.</summary>
    public static readonly string Example = Path.Combine(Content.Folder, "feasts", "midsummer").Replace('\\', '/');

    const string Description = "week.json";
    const int MostBytes = 1 << 20, LongestName = 20;

    /// <summary>A game of the last days must not show every kind of piece too often.</summary>
    const int FewestPieces = 16;

    static readonly string[] pictures =
        ["map", "bank", "mound", "hill", "sky", "ribbon", "rabbit", "icon", "mark-1", "mark-2", "mark-3", "mark-next", "mark-off"];

    /// <summary>Takes the files out of an archive.</summary>
    /// <exception cref="InvalidDataException">Something is wrong with it.</exception>
    public static void Unpack(string file, string folder)
    {
        using var archive = ZipFile.OpenRead(file);
        Directory.CreateDirectory(folder);
        foreach (var entry in archive.Entries)
        {
            Require(IsKnown(entry.FullName), "it holds a file that no week has");
            using var source = entry.Open();
            var content = new byte[MostBytes + 1];
            // What an archive says of its sizes need not be true.
            var length = source.ReadAtLeast(content, content.Length, throwOnEndOfStream: false);
            Require(length <= MostBytes, $"{entry.FullName} is too large");
            Require(Checksum(content.AsSpan(0, length)) == entry.Crc32, $"{entry.FullName} is damaged");
            using var target = File.Create(Path.Combine(folder, entry.FullName));
            target.Write(content, 0, length);
        }
    }

    /// <summary>The feast that lies in a folder.</summary>
    /// <exception cref="InvalidDataException">Something is wrong with it.</exception>
    public static SpecialWeekType Read(string folder)
    {
        var own = pictures.Where(name => File.Exists(Path.Combine(folder, name + ".svg")))
            .ToDictionary(name => name, name => Path.Combine(folder, name).Replace('\\', '/'));
        Require(own.ContainsKey("map"), "it has no map");
        foreach (var picture in own.Values)
            if (PlainDrawing.FindFault(picture + ".svg") is { } fault) throw new InvalidDataException($"{Path.GetFileName(picture)}.svg {fault}");

        var node = JsonNode.Parse(File.ReadAllText(Path.Combine(folder, Description)))!;
        string id = Text("special_week"), name = Text("name");
        var like = SpecialWeekType.Convert(Text("like"));
        Require(like is not null, "it is like no feast of the game");
        Require(SpecialWeekType.Convert(id) is null, "the game has a feast of this name");
        var (layouts, tiles) = (Texts("layouts"), Texts("tiles"));
        var known = Directory.GetDirectories(Path.Combine(Content.Folder, "art", "tiles")).Select(Path.GetFileName);
        Require(tiles.All(known.Contains), "the game has no such tiles");
        var pack = tiles.Length > 0 ? new([.. tiles.Select(tile => "tiles/" + tile)]) : like!.Pack;
        Require(pack.ObjectList.Count >= FewestPieces, "it has too few tiles");
        return like! with
        {
            OriginName = id,
            DisplayName = name,
            Art = like.Art with { Own = own },
            Icon = own.GetValueOrDefault("icon", like.Icon),
            Layouts = layouts.Length > 0 ? layouts : like.Layouts,
            Pack = pack,
            // The cloth of a feast shows what that is known by.
            Table = tiles.Length > 0 ? TableTheme.Everyday : like.Table,
        };

        string[] Texts(string key) => [.. node[key]?.AsArray().Select(text => (string)text!) ?? []];

        string Text(string key)
        {
            var text = (string?)node[key] ?? "";
            Require(text.Length is > 0 and <= LongestName, $"its \"{key}\" is missing or too long");
            return text;
        }
    }

    static bool IsKnown(string name) => name == Description || pictures.Any(picture => name == picture + ".svg");

    static void Require(bool isSo, string otherwise)
    {
        if (!isSo) throw new InvalidDataException(otherwise);
    }

    /// <summary>As archives reckon it.</summary>
    static uint Checksum(ReadOnlySpan<byte> content)
    {
        var sum = uint.MaxValue;
        foreach (var each in content)
        {
            sum ^= each;
            for (var bit = 0; bit < 8; bit++) sum = sum >> 1 ^ (0xEDB88320 & (0 - (sum & 1)));
        }
        return ~sum;
    }
}
