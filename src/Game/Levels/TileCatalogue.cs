namespace Trillium.Levels;

/// <summary>Finds all tile kinds in the art folder: "tiles/07-beach/crab.svg" is the kind "crab" of pack 7, named "beach".</summary>
static class TileCatalogue
{
    public static TileData[] Read(string contentFolder)
    {
        var root = Path.Combine(contentFolder, "art", "tiles");
        if (!Directory.Exists(root)) return [];
        // Use only the paths: accessing each file would take longer.
        var pictures =
            from pack in Directory.EnumerateDirectories(root, "??-*").Order(StringComparer.Ordinal)
            from file in Directory.EnumerateFiles(pack, "*.svg").Order(StringComparer.Ordinal)
            select (Pack: Path.GetFileName(pack), Name: Path.GetFileNameWithoutExtension(file));
        return [.. pictures.Select((picture, index) =>
            new TileData(index, picture.Name, $"tiles/{picture.Pack}/{picture.Name}", int.Parse(picture.Pack[..2]), picture.Pack[3..]))];
    }
}
