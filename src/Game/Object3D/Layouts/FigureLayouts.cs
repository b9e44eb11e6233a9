using System.Globalization;

namespace Trillium.Object3D;

/// <summary>Layouts of pieces in the shape of figures, such as a star. Each row begins with its Z coordinate, followed by the X coordinates of its
/// pieces. "2..4" means 2, 3 and 4.</summary>
static class FigureLayouts
{
    static readonly Dictionary<string, (float X, float Z)[]> all = Parse("""
        star                 6: 3; 5: 2.5, 3.5; 4: 0..6; 3: 1..5; 2: 2..4; 1: 1, 2, 4, 5; 0: 0.5, 5.5
        christmas_tree       8: 3.7; 7: 3.2, 4.2; 6: 2.2..5.2; 5: 2.8..4.8; 4: 1.2..6.2; 3: 2.2..5.2; 2: 0.5..6.5; 1: 0..7; 0: 2.65..4.65
        gift                 6⅓: 1, 5; 6: 2, 4; 5⅔: 0, 6; 5: 2.5, 3.5; 4⅔: 0.5, 5.5; 4⅓: 1.5, 4.5; 4: 2.5, 3.5; 3: 0..6; 2: 0..6; 1: 0..6; 0: 0..6
        christmas_snow_flake 6: 1.5, 3.5, 5.5; 5: 0.5, 1.5, 3.5, 5.5, 6.5; 4: 2.5..4.5; 3: 0..7; 2: 2.5..4.5; 1: 0.5, 1.5, 3.5, 5.5, 6.5;
                             0: 1.5, 3.5, 5.5
        christmas_bell       6: 3, 4; 5: 2.5..4.5; 4: 1.5..5.5; 3: 1..6; 2: 1..6; 1: 0..7; 0: 0..7; -1: 3.5
        christmas_stocking   8: 1..7; 7: 1..7; 6: 2..6; 5: 2..6; 4: 2..6; 3: 2..6; 2: 1.5..5.5; 1: 1..5; 0: 0.5..4.5
        christmas_candy_cane 8: 2..5; 7: 0.5..6.5; 6: 0..2, 5..7; 5: 4.5..6.5; 4: 4..6; 3: 3.5..5.5; 2: 3..5; 1: 2.5..4.5; 0: 2..4
        heart                6: 1.5, 5.5; 5: 0.5..2.5, 4.5..6.5; 4: 0..7; 3: 0.5..6.5; 2: 1.5..5.5; 1: 2.5..4.5; 0: 3.5
        christmas_reindeer   8: 0, 2, 5, 7; 7: 0..2, 5..7; 6: 1.5, 2.5, 4.5, 5.5; 5: 0..7; 4: 1, 3, 4, 6; 3: 1..6; 2: 1.5..5.5; 1: 1..6;
                             0: 1.5..5.5
        valentine_cupid_bow  7: 0..2; 6.6: 3; 5.9: 4; 4.9: 4.5; 4.5: 0, 6; 3.5: 0..7; 2.5: 0, 6; 2.1: 4.5; 1.1: 4; 0.4: 3; 0: 0..2
        valentine_ring       7: 2.5..4.5; 6: 1.5..5.5; 5: 3, 4; 4.5: 2, 5; 4: 1, 6; 3: 0.5, 6.5; 2: 0.5, 6.5; 1: 1, 6; 0.5: 2, 5; 0: 3, 4
        flower               7: 2.5, 3.5; 6.5: 1.5, 4.5; 6: 0.5, 3, 5.5; 5.5: 2, 4; 5: 0, 1, 3, 5, 6; 4.5: 2, 4; 4: 0.5, 3, 5.5; 3.5: 1.5, 4.5;
                             3: 2.5, 3.5; 2: 3; 1.5: 1; 1.25: 2; 1.5: 4; 1.8: 5; 1: 3; 0: 3
        house                7: 3.5; 6⅓: 2.5, 4.5; 5⅔: 1.5, 5.5; 5: 0.5, 6.5; 4: 0..7; 3: 0.5, 6.5; 2: 0.5, 2.5..4.5, 6.5; 1: 0.5, 2.5, 4.5, 6.5;
                             0: 0.5..6.5
        valentine_heart_key  7: 1.5, 4.5; 6: 0.5..5.5; 5: 0..6; 4: 0.5..5.5; 3: 2..4; 2: 3; 1.5: 4; 1: 3; 0: 3..5
        """);

    public static bool Contains(string name) => all.ContainsKey(name);

    /// <summary>Builds a figure of identical layers. For some figures, adds one or two pieces on top to complete the last triple.</summary>
    public static List<MahjongTileLogic> Build(string name, int layerCount)
    {
        var positions = new List<MahjongTileLogic>();
        for (var layer = 0; layer < layerCount; layer++) positions.AddRange(all[name].Select(point => new MahjongTileLogic(point.X, layer, point.Z)));
        positions.AddRange(GetTopPieces(name, positions.Count % 3).Select(point => new MahjongTileLogic(point.X, layerCount, point.Z)));
        return positions;
    }

    /// <summary>Returns the positions of pieces to add on top if the number of pieces, divided by three, leaves this remainder.</summary>
    static (float X, float Z)[] GetTopPieces(string name, int remainder) => (name, remainder) switch
    {
        ("christmas_tree", 2) => [(3.65f, 0)],
        ("christmas_tree", 1) => [(2.65f, 0), (4.65f, 0)],
        ("christmas_candy_cane", 2) => [(3, 0)],
        ("christmas_candy_cane", 1) => [(2, 0), (4, 0)],
        ("heart", 2) => [(3.5f, 3)],
        ("heart", 1) => [(3, 4), (4, 4)],
        ("christmas_stocking", 2) => [(5.5f, 2)],
        ("christmas_stocking", 1) => [(5.5f, 2), (6, 3)],
        _ => [],
    };

    static Dictionary<string, (float X, float Z)[]> Parse(string text)
    {
        // An indented line continues the previous one.
        var figures = text.Replace("\n ", "").Split('\n').Select(line => line.Split(' ', 2));
        return figures.ToDictionary(figure => figure[0], figure => figure[1].Split(';').SelectMany(ParseRow).ToArray());
    }

    static IEnumerable<(float X, float Z)> ParseRow(string text)
    {
        var parts = text.Split(':');
        return parts[1].Split(',').SelectMany(ParsePositions).Select(x => (x, ParseNumber(parts[0])));
    }

    static IEnumerable<float> ParsePositions(string text)
    {
        var range = text.Split("..");
        for (var x = ParseNumber(range[0]); x <= ParseNumber(range[^1]); x++) yield return x;
    }

    static float ParseNumber(string text) => text.Trim() switch
    {
        [.. var whole, '⅓'] => int.Parse(whole) + 1 / 3f,
        [.. var whole, '⅔'] => int.Parse(whole) + 2 / 3f,
        var number => float.Parse(number, CultureInfo.InvariantCulture),
    };
}
