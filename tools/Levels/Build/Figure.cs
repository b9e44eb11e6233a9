namespace Trillium.Tools;

/// <summary>A drawing from which levels are built. Its details, such as an eye, usually stay uncovered.</summary>
/// <param name="Packs">Tile packs that match the figure.</param>
sealed record Figure(string Name, string Family, string[] Packs, Spot[][] Layers, Spot[] Details)
{
    public Spot[] Ground => Layers[0];

    /// <summary>Whether the figure is a letter, pattern or ornament, which stays recognizable under many tiles.</summary>
    public bool IsAbstract => Family is "letters" or "patterns" or "ornaments";

    /// <summary>Whether the figure is a pattern or ornament, which has no top and bottom.</summary>
    public bool CanBeRotated => Family is "patterns" or "ornaments";

    /// <summary>Reads drawings. Each begins with its name and ends with an empty line. A tile is written as [], or as () if it is a detail. Both are
    /// two characters wide, so that rows can be shifted by half a tile. The line "above" begins the next layer, whose last row lies on the last row
    /// of the ground; "above, half a row up" shifts the layer up by half a tile. A dot is an empty row. The file may begin with the tile packs of its
    /// figures.</summary>
    public static IEnumerable<Figure> Read(string file)
    {
        const string packsPrefix = "packs: ";
        // Spaces in an empty line are invisible, but would join two figures.
        string[] lines = [.. File.ReadLines(file).Select(line => line.TrimEnd())];
        string[] packs = [];
        if (lines[0].StartsWith(packsPrefix)) (packs, lines[0]) = (lines[0][packsPrefix.Length..].Split(", "), "");
        for (var i = 0; i < lines.Length; i++)
        {
            if (lines[i].Length == 0) continue;
            var drawing = lines.Skip(i).TakeWhile(line => line.Length > 0).ToArray();
            i += drawing.Length;
            yield return Parse(Path.GetFileNameWithoutExtension(file), packs, drawing);
        }
    }

    static Figure Parse(string family, string[] packs, string[] drawing)
    {
        var layers = new List<Spot[]>();
        var details = new List<Spot>();
        for (var start = 0; start < drawing.Length;)
        {
            var rows = drawing.Skip(start + 1).TakeWhile(line => !line.StartsWith("above")).ToArray();
            var halfRowsUp = drawing[start].Contains("half a row up") ? 1 : 0;
            layers.Add([.. ReadSpots(rows, "[(", halfRowsUp)]);
            details.AddRange(ReadSpots(rows, "(", halfRowsUp));
            start += 1 + rows.Length;
        }
        return new(drawing[0], family, packs, [.. layers], [.. details]);
    }

    static IEnumerable<Spot> ReadSpots(string[] rows, string characters, int halfRowsUp) =>
        from row in Enumerable.Range(0, rows.Length)
        from column in Enumerable.Range(0, rows[row].Length)
        where characters.Contains(rows[row][column])
        select new Spot(column, 2 * (rows.Length - 1 - row) + halfRowsUp);
}
