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

    public static TableSetup Build(SpecialWeekType type, SpecialWeekUserData data)
    {
        var (day, game) = data.CurrentLevel;
        // Two heaps, and then a shape.
        var layout = game < 2 ? null : new Dictionary<string, string> { ["type"] = type.Layouts[day % type.Layouts.Length], ["layer"] = day < Covers ? "2" : "3" };
        var triples = 10 + 2 * day + 3 * game;
        List<ExtraObjectShare> extras = [];
        if (day >= Covers) extras.Add(new(ExtraObjectType.HiddenObject, 12 + day));
        if (day >= Links) extras.Add(new(ExtraObjectType.LinkedObject, 10));
        return new()
        {
            Triples = triples, Kinds = Kinds, Layout = layout, Seconds = 60 + SecondsPerTriple * (layout is null ? triples : 40), Extras = extras,
            StartIndex = data.StartObjectIndex, Theme = type.Table,
        };
    }
}
