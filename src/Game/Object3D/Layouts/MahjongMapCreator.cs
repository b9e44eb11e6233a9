using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Lays pieces out in layers: pyramids, ridges and blocks of any size, and figures. Since pieces vanish by threes, it leaves out or
/// adds one or two where that makes the number fit.</summary>
public static class MahjongMapCreator
{
    /// <summary>The same figures under the names of their feast.</summary>
    static readonly Dictionary<string, string> otherNames = new()
    {
        ["pyramid1"] = "pyramid",
        ["valentine_gift_box"] = "gift",
        ["valentine_heart"] = "heart",
        ["valentine_flower"] = "flower",
        ["valentine_house"] = "house",
    };

    /// <summary>The cells in the order in which they take pieces, the bottom layer first.</summary>
    /// <param name="metaData">"type" is the layout's name, "layer", "row" and "column" its size. What is missing or makes no sense takes its usual
    /// value.</param>
    public static List<MahjongTileLogic> GetMaps(IReadOnlyDictionary<string, string> metaData)
    {
        var type = metaData.GetValueOrDefault("type", "");
        type = otherNames.GetValueOrDefault(type, type);
        return (type, Size("layer"), Size("row"), Size("column")) switch
        {
            ("pyramid", { } layers, _, _) => GetPyramidMaps1(layers),
            ("pyramid2", { } layers, { } rows, _) => GetPyramidMaps2(layers, rows),
            ("rectangle", { } layers, var rows, var columns) => GetRectangleMap(layers, rows ?? 8, columns ?? 8),
            (_, var layers, _, _) when Drawings.Has(type) => Drawings.Build(type, layers ?? 1),
            _ => DefaultMaps(),
        };

        int? Size(string key)
        {
            if (metaData.GetValueOrDefault(key, "") is not { Length: > 0 } text) return null;
            if (int.TryParse(text, out var size) && size > 0) return size;
            Log.Warn($"A layout's {key} cannot be \"{text}\"");
            return null;
        }
    }

    /// <summary>A layout with as many layers as come nearest to a number of triples.</summary>
    public static Dictionary<string, string> FindLayout(string name, int triples)
    {
        return Enumerable.Range(1, 7).Select(Layered).MinBy(layout => Math.Abs(GetMaps(layout).Count / 3 - triples))!;

        Dictionary<string, string> Layered(int layers) => new() { ["type"] = name, ["layer"] = $"{layers}", ["row"] = "6", ["column"] = "6" };
    }

    public static List<MahjongTileLogic> DefaultMaps() => GetPyramidMaps2(layers: 6, rows: 7);

    /// <summary>A pyramid with four sides.</summary>
    static List<MahjongTileLogic> GetPyramidMaps1(int layers) =>
        Build(layers, layer => (layers - layer, layers - layer), middle: (layers / 2, layers / 2));

    /// <summary>A ridge that rises from both sides; all its layers are as long.</summary>
    static List<MahjongTileLogic> GetPyramidMaps2(int layers, int rows) =>
        Build(layers, layer => (layers - layer, rows), middle: (layers * 0.5f, rows / 2));

    static List<MahjongTileLogic> GetRectangleMap(int layers, int rows, int columns) =>
        Build(layers, _ => (columns, rows), middle: (columns / 2, rows / 2));

    /// <summary>Layers of full rows, each in the middle of the one below. One or two pieces beside the middle of the bottom layer are left out
    /// where that makes triples of all.</summary>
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
        var tooMany = cells.Count % 3;
        if (tooMany <= optional.Count)
            for (var i = tooMany - 1; i >= 0; i--) cells.RemoveAt(optional[i]);
        return cells;
    }
}
