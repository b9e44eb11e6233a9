using Trillium.Object3D;

namespace Trillium.SpecialWeek;

/// <summary>The games of a week, from small and simple to large and full of surprises.</summary>
public static class SpecialWeekGames
{
    /// <summary>The first days, counted from 0, on which pieces are covered and linked.</summary>
    const int Covers = 3, Links = 6;

    /// <summary>With more, the holder of seven would fill up with singles, and whoever has five hearts could still lose a day.</summary>
    const int Kinds = 9;

    const int SecondsPerTriple = 7;

    /// <summary>With fewer layers nothing would lie under anything, and with more heights a figure would take all evening.</summary>
    const int LowestFigure = 2, MostHeights = 3;

    public static TableSetup Build(SpecialWeekType type, SpecialWeekUserData data)
    {
        var (day, game) = data.CurrentLevel;
        // Two heaps, and then a figure.
        var layout = game < 2 ? null : FigureOf(type, day);
        var triples = layout is null ? 10 + 2 * day + 3 * game : CountPieces(layout) / 3;
        List<ExtraObjectShare> extras = [];
        if (day >= Covers) extras.Add(new(ExtraObjectType.HiddenObject, 12 + day));
        if (day >= Links) extras.Add(new(ExtraObjectType.LinkedObject, 10));
        return new()
        {
            Triples = triples, Kinds = Kinds, Layout = layout, Seconds = 60 + SecondsPerTriple * triples, Extras = extras,
            StartIndex = data.StartObjectIndex, Theme = type.Table,
        };
    }

    /// <summary>Those of the feast come in several heights, the smallest first: one for each day, or for a few days where
    /// there are not enough.</summary>
    static Dictionary<string, string> FigureOf(SpecialWeekType type, int day)
    {
        var days = SpecialWeekChest.All.Count;
        var heights = Math.Min(MostHeights, (days + type.Layouts.Length - 1) / type.Layouts.Length);
        var figures = Enumerable.Range(LowestFigure, heights).SelectMany(layers => type.Layouts.Select(name => Figure(name, layers)))
            .OrderBy(CountPieces).Take(days).ToArray();
        return figures[day * figures.Length / days];
    }

    /// <summary>A ridge gets narrower layer by layer, and needs more of them.</summary>
    static Dictionary<string, string> Figure(string name, int layers) => name == "pyramid2"
        ? new() { ["type"] = name, ["layer"] = $"{layers + 2}", ["row"] = "7" }
        : new() { ["type"] = name, ["layer"] = $"{layers}" };

    static int CountPieces(Dictionary<string, string> figure) => MahjongMapCreator.GetMaps(figure).Count;
}
