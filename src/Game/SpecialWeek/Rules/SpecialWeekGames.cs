using Trillium.Object3D;

namespace Trillium.SpecialWeek;

/// <summary>Creates the games of a feast such as Christmas.</summary>
public static class SpecialWeekGames
{
    /// <summary>First days with covered and with linked pieces, counted from 0.</summary>
    const int FirstDayWithCovers = 1, FirstDayWithLinks = 3;

    /// <summary>Number of different pictures on the pieces of a game. With more, the holder would fill too quickly.</summary>
    const int KindCount = 9;

    const int SecondsPerTriple = 7;

    /// <summary>Layouts of the second game of a day, used in turn; null for a heap.</summary>
    static readonly string?[] secondGameLayouts = [null, "pyramid", "rectangle"];

    /// <summary>Each figure exists in up to three heights, the lowest with two layers. Higher ones would take too long to play.</summary>
    const int MinLayers = 2, MaxHeightCount = 3;

    public static TableSetup Build(SpecialWeekType type, SpecialWeekUserData progress)
    {
        var (day, game) = progress.CurrentLevel;
        var targetTriples = 10 + 2 * day + 3 * game;
        var layout = game switch
        {
            0 => null,
            1 => secondGameLayouts[day % secondGameLayouts.Length] is { } layoutName ? MahjongMapCreator.FindLayout(layoutName, targetTriples) : null,
            _ => GetFigure(type, day),
        };
        var triples = layout is null ? targetTriples : CountPieces(layout) / 3;
        // More pieces are covered on one day, more are linked on the next.
        List<ExtraObjectShare> obstacleShares = [];
        if (day >= FirstDayWithCovers) obstacleShares.Add(new(ExtraObjectType.HiddenObject, day % 2 == 0 ? 20 : 10));
        if (day >= FirstDayWithLinks) obstacleShares.Add(new(ExtraObjectType.LinkedObject, day % 2 == 0 ? 6 : 12));
        var pictures = type.Pack.ObjectList;
        return new()
        {
            Triples = triples, Layout = layout, Seconds = 60 + SecondsPerTriple * triples, ObstacleShares = obstacleShares,
            PiecePictures = [.. Enumerable.Range(progress.StartObjectIndex, KindCount).Select(i => pictures[i % pictures.Count])],
        };
    }

    /// <summary>Returns the figure for the last game of a day. The smallest figures come first.</summary>
    static Dictionary<string, string> GetFigure(SpecialWeekType type, int day)
    {
        var dayCount = SpecialWeekChest.All.Count;
        var heightCount = Math.Min(MaxHeightCount, (dayCount + type.Layouts.Length - 1) / type.Layouts.Length);
        var figures = Enumerable.Range(MinLayers, heightCount).SelectMany(layers => type.Layouts.Select(name => CreateFigure(name, layers)))
            .OrderBy(CountPieces).Take(dayCount).ToArray();
        return figures[day * figures.Length / dayCount];
    }

    /// <summary>Returns the settings of a figure. The ridge "pyramid2" becomes narrower with each layer, so it needs more layers.</summary>
    static Dictionary<string, string> CreateFigure(string name, int layers) => name == "pyramid2"
        ? new() { ["type"] = name, ["layer"] = $"{layers + 2}", ["row"] = "7" }
        : new() { ["type"] = name, ["layer"] = $"{layers}" };

    static int CountPieces(Dictionary<string, string> figure) => MahjongMapCreator.GetMaps(figure).Count;
}
