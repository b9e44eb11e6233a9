using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Creates layouts of pieces: pyramids, ridges and blocks of any size, and figures.</summary>
public static class MahjongMapCreator
{
    /// <summary>Other accepted names of layouts.</summary>
    static readonly Dictionary<string, string> aliases = new()
    {
        ["pyramid1"] = "pyramid",
        ["valentine_gift_box"] = "gift",
        ["valentine_heart"] = "heart",
        ["valentine_flower"] = "flower",
        ["valentine_house"] = "house",
    };

    /// <summary>Returns the positions in the order in which they are filled, the bottom layer first.</summary>
    /// <param name="metaData">"type" is the layout's name; "layer", "row" and "column" are its size.</param>
    public static List<MahjongTileLogic> GetMaps(IReadOnlyDictionary<string, string> metaData)
    {
        var type = metaData.GetValueOrDefault("type", "");
        type = aliases.GetValueOrDefault(type, type);
        return (type, ReadSize("layer"), ReadSize("row"), ReadSize("column")) switch
        {
            ("pyramid", { } layers, _, _) => CreatePyramid(layers),
            ("pyramid2", { } layers, { } rows, _) => CreateRidge(layers, rows),
            ("rectangle", { } layers, var rows, var columns) => CreateBlock(layers, rows ?? 8, columns ?? 8),
            (_, var layers, _, _) when FigureLayouts.Contains(type) => FigureLayouts.Build(type, layers ?? 1),
            _ => DefaultMaps(),
        };

        int? ReadSize(string key)
        {
            if (metaData.GetValueOrDefault(key, "") is not { Length: > 0 } text) return null;
            if (int.TryParse(text, out var size) && size > 0) return size;
            Log.Warn($"A layout's {key} cannot be \"{text}\"");
            return null;
        }
    }

    /// <summary>Returns the parameter for <see cref="GetMaps"/> whose layout comes closest to the given number of triples.</summary>
    public static Dictionary<string, string> FindLayout(string name, int tripleCount)
    {
        return Enumerable.Range(1, 7).Select(CreateLayout).MinBy(layout => Math.Abs(GetMaps(layout).Count / 3 - tripleCount))!;

        Dictionary<string, string> CreateLayout(int layers) => new() { ["type"] = name, ["layer"] = $"{layers}", ["row"] = "6", ["column"] = "6" };
    }

    /// <summary>Returns the layout that is used if the requested one is invalid.</summary>
    public static List<MahjongTileLogic> DefaultMaps() => CreateRidge(layerCount: 6, rowCount: 7);

    /// <summary>Returns a pyramid with four sloping sides.</summary>
    static List<MahjongTileLogic> CreatePyramid(int layerCount) =>
        Build(layerCount, layer => (layerCount - layer, layerCount - layer), center: (layerCount / 2, layerCount / 2));

    /// <summary>Returns a ridge, whose layers become narrower from bottom to top, but not shorter.</summary>
    static List<MahjongTileLogic> CreateRidge(int layerCount, int rowCount) =>
        Build(layerCount, layer => (layerCount - layer, rowCount), center: (layerCount * 0.5f, rowCount / 2));

    static List<MahjongTileLogic> CreateBlock(int layerCount, int rowCount, int columnCount) =>
        Build(layerCount, _ => (columnCount, rowCount), center: (columnCount / 2, rowCount / 2));

    /// <summary>Builds layers of full rows. Omits one or two pieces near the centre of the bottom layer if they would belong to no triple.</summary>
    static List<MahjongTileLogic> Build(int layerCount, Func<int, (int Columns, int Rows)> getSize, (float Column, int Row) center)
    {
        var positions = new List<MahjongTileLogic>();
        var removableIndexes = new List<int>();
        for (var layer = 0; layer < layerCount; layer++)
        {
            var (columns, rows) = getSize(layer);
            for (var row = 0; row < rows; row++)
            {
                for (var column = 0; column < columns; column++)
                {
                    var isNearCenter = Math.Abs(column - center.Column) + Math.Abs(row - center.Row) <= 1;
                    if (layer == 0 && removableIndexes.Count < 2 && isNearCenter) removableIndexes.Add(positions.Count);
                    positions.Add(new(column - (columns - 1) * 0.5f, layer, row - (rows - 1) * 0.5f));
                }
            }
        }
        var surplus = positions.Count % 3;
        if (surplus <= removableIndexes.Count)
            for (var i = surplus - 1; i >= 0; i--) positions.RemoveAt(removableIndexes[i]);
        return positions;
    }
}
