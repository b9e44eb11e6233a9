using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Creates layouts: pyramids, ridges and blocks of any size, and figures. Adds or omits one or two pieces if that makes their number
/// divisible by three.</summary>
public static class MahjongMapCreator
{
    /// <summary>Other names of layouts in the settings.</summary>
    static readonly Dictionary<string, string> aliases = new()
    {
        ["pyramid1"] = "pyramid",
        ["valentine_gift_box"] = "gift",
        ["valentine_heart"] = "heart",
        ["valentine_flower"] = "flower",
        ["valentine_house"] = "house",
    };

    /// <summary>Returns the positions in the order in which they are filled, the bottom layer first.</summary>
    /// <param name="metaData">"type" is the layout's name; "layer", "row" and "column" are its size. Invalid values are replaced by defaults.</param>
    public static List<MahjongTileLogic> GetMaps(IReadOnlyDictionary<string, string> metaData)
    {
        var type = metaData.GetValueOrDefault("type", "");
        type = aliases.GetValueOrDefault(type, type);
        return (type, ReadSize("layer"), ReadSize("row"), ReadSize("column")) switch
        {
            ("pyramid", { } layers, _, _) => GetPyramidMaps1(layers),
            ("pyramid2", { } layers, { } rows, _) => GetPyramidMaps2(layers, rows),
            ("rectangle", { } layers, var rows, var columns) => GetRectangleMap(layers, rows ?? 8, columns ?? 8),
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

    /// <summary>Returns the named layout with the number of layers that comes closest to this number of triples.</summary>
    public static Dictionary<string, string> FindLayout(string name, int triples)
    {
        return Enumerable.Range(1, 7).Select(CreateLayout).MinBy(layout => Math.Abs(GetMaps(layout).Count / 3 - triples))!;

        Dictionary<string, string> CreateLayout(int layers) => new() { ["type"] = name, ["layer"] = $"{layers}", ["row"] = "6", ["column"] = "6" };
    }

    public static List<MahjongTileLogic> DefaultMaps() => GetPyramidMaps2(layers: 6, rows: 7);

    /// <summary>A pyramid with four sides.</summary>
    static List<MahjongTileLogic> GetPyramidMaps1(int layers) =>
        Build(layers, layer => (layers - layer, layers - layer), middle: (layers / 2, layers / 2));

    /// <summary>A ridge: its layers become narrower, but not shorter.</summary>
    static List<MahjongTileLogic> GetPyramidMaps2(int layers, int rows) =>
        Build(layers, layer => (layers - layer, rows), middle: (layers * 0.5f, rows / 2));

    static List<MahjongTileLogic> GetRectangleMap(int layers, int rows, int columns) =>
        Build(layers, _ => (columns, rows), middle: (columns / 2, rows / 2));

    /// <summary>Builds layers of full rows, each centred on the one below. Omits one or two pieces near the centre of the bottom layer if that makes
    /// the total divisible by three.</summary>
    static List<MahjongTileLogic> Build(int layers, Func<int, (int Columns, int Rows)> size, (float Column, int Row) middle)
    {
        var cells = new List<MahjongTileLogic>();
        var optional = new List<int>();
        for (var layer = 0; layer < layers; layer++)
        {
            var (columns, rows) = size(layer);
            for (var row = 0; row < rows; row++)
            {
                for (var column = 0; column < columns; column++)
                {
                    var isNearMiddle = Math.Abs(column - middle.Column) + Math.Abs(row - middle.Row) <= 1;
                    if (layer == 0 && optional.Count < 2 && isNearMiddle) optional.Add(cells.Count);
                    cells.Add(new(column - (columns - 1) * 0.5f, layer, row - (rows - 1) * 0.5f));
                }
            }
        }
        var surplus = cells.Count % 3;
        if (surplus <= optional.Count)
            for (var i = surplus - 1; i >= 0; i--) cells.RemoveAt(optional[i]);
        return cells;
    }
}
