namespace Trillium.Levels;

/// <summary>All tile kinds. The art folder is the catalogue: "tiles/07-ocean/crab.svg" is the kind "crab" of pack 7, named "ocean".</summary>
static class TileCatalogue
{
    public static TileData[] Read(string contentFolder)
    {
        var root = new DirectoryInfo(Path.Combine(contentFolder, "art", "tiles"));
        if (!root.Exists) return [];
        var pictures =
            from pack in root.EnumerateDirectories("??-*").OrderBy(pack => pack.Name, StringComparer.Ordinal)
            from file in pack.EnumerateFiles("*.svg").OrderBy(file => file.Name, StringComparer.Ordinal)
            select (Pack: pack.Name, Name: Path.GetFileNameWithoutExtension(file.Name));
        return [.. pictures.Select((picture, index) =>
            new TileData(index, picture.Name, $"tiles/{picture.Pack}/{picture.Name}", int.Parse(picture.Pack[..2]), picture.Pack[3..]))];
    }
}
