using Trillium.Object3D;

namespace Trillium.SpecialWeek;

/// <summary>The games of a week, from small and simple to large and full of surprises.</summary>
public static class SpecialWeekGames
{
    /// <summary>The first days, counted from 0, on which pieces are covered and linked.</summary>
    const int Covers = 1, Links = 3;

    /// <summary>With more, the holder of seven would fill up with singles, and whoever has five hearts could still lose a day.</summary>
    const int Kinds = 9;

    const int SecondsPerTriple = 7;

    /// <summary>A day begins with a heap and ends with a figure. Between them comes one of these in turn, or another heap.</summary>
    static readonly string?[] builds = [null, "pyramid", "rectangle"];

    /// <summary>With fewer layers nothing would lie under anything, and with more heights a figure would take all evening.</summary>
    const int LowestFigure = 2, MostHeights = 3;

    public static TableSetup Build(SpecialWeekType type, SpecialWeekUserData data)
    {
        var (day, game) = data.CurrentLevel;
        var size = 10 + 2 * day + 3 * game;
        var layout = game switch
        {
            0 => null,
            1 => builds[day % builds.Length] is { } build ? MahjongMapCreator.FindLayout(build, size) : null,
            _ => FigureOf(type, day),
        };
        var triples = layout is null ? size : CountPieces(layout) / 3;
        // One day more are covered, the next more are linked.
        List<ExtraObjectShare> extras = [];
        if (day >= Covers) extras.Add(new(ExtraObjectType.HiddenObject, day % 2 == 0 ? 20 : 10));
        if (day >= Links) extras.Add(new(ExtraObjectType.LinkedObject, day % 2 == 0 ? 6 : 12));
        var pieces = type.Pack.ObjectList;
        return new()
        {
            Triples = triples, Layout = layout, Seconds = 60 + SecondsPerTriple * triples, Extras = extras, Theme = type.Table,
            Kinds = [.. Enumerable.Range(data.StartObjectIndex, Kinds).Select(i => pieces[i % pieces.Count])],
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
