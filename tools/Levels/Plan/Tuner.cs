using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Finds the number of kinds that makes a level as hard as its place in the plan asks for: the more kinds, the harder.</summary>
static class Tuner
{
    /// <summary>After losses some are taken away, and still the board should be colourful.</summary>
    const int FewestKinds = 7;

    const int MostKinds = 18, MostKindsAtFirst = 14;

    /// <summary>Games that tell roughly how hard a number of kinds is.</summary>
    const int FewGames = 30;

    /// <summary>By so much less often may a level be won by those who take hidden tiles like any other.</summary>
    const double MostLostByCaution = 0.12;

    /// <summary>Who wins all of these games hardly needs luck.</summary>
    const int FewCleverGames = 3;

    /// <summary>A level of the plan with its kinds. Where no number of them makes it what it should be, it is built another way upon the same
    /// figure; null when that does not help either.</summary>
    public static PlannedLevel? Tune(IReadOnlyList<PlannedLevel> plan, int number) =>
        Variants(plan, number).Select(variant => FindKinds(variant, number)).FirstOrDefault(tuned => tuned is not null);

    static IEnumerable<PlannedLevel> Variants(IReadOnlyList<PlannedLevel> plan, int number)
    {
        var design = plan[number - 1];
        var shape = new FigureShape(design.Figure);
        // Levels side by side are changed at the same time, and may not become alike.
        var others = Reliefs.KnownAt(number).Where(relief => Array.IndexOf(Reliefs.All, relief) % 2 == number % 2
            && relief.Suits(design.Figure, shape)
            && relief != plan[number - 2].Relief && relief != plan.ElementAtOrDefault(number)?.Relief);
        return
            from relief in others.Prepend(design.Relief!).Distinct()
            from depth in relief.DepthsOn(design.Figure).OrderBy(depth => Math.Abs(depth - design.Depth))
            let built = design with { Relief = relief, Depth = depth }
            from variant in new[] { built, HideLess(built), built with { Bound = 0 }, HideLess(built) with { Bound = 2 * design.Bound } }.Distinct()
            select variant;
    }

    static PlannedLevel HideLess(PlannedLevel level) => level.Buried == 0 && !level.Has(TileEffectType.Unknown) ? level : level with
    {
        Buried = 0,
        Obstacles = [.. level.Obstacles.Select(each => each.Effect == TileEffectType.Unknown ? (each.Effect, Math.Min(2, each.Amount)) : each)],
    };

    static PlannedLevel? FindKinds(PlannedLevel level, int number)
    {
        var layout = new BoardLayout(level.ToLevel());
        if (number > CurveRules.FirstLarge && layout.Tiles.Length < CurveRules.FewestTiles) return null;
        var (least, most) = Curve.WinShares(number);
        var eager = new TriedLevel(number, layout, Player.Eager, PlayedCurve.Games);
        var kinds = Roughly(number, layout, (least + most) / 2);
        while (kinds > FewestKinds && WinShare(kinds) < least) kinds--;
        while (kinds < MostAt(number, eager) && WinShare(kinds) > most) kinds++;
        if (WinShare(kinds) is var share && (share < least || share > most)) return null;

        var hasty = new TriedLevel(number, layout, Player.Hasty, PlayedCurve.Games);
        var isRight = Share(new(number, layout, Player.Indifferent, PlayedCurve.Games), kinds) >= share - MostLostByCaution
            && Share(new(number, layout, Player.Wary, PlayedCurve.Games), kinds) >= CurveRules.Wall
            && hasty.With(kinds).WinShare >= CurveRules.HastyWins(number)
            && hasty.With(kinds + StreakTable.AfterLosses(number)).WinShare >= CurveRules.HastyWinsHelped(number)
            && (Clever(FewCleverGames).Losses == 0 || Clever(PlayedCurve.CleverGames).WinShare >= CurveRules.CleverWins);
        return isRight ? level with { Kinds = kinds } : null;

        double WinShare(int kinds) => Share(eager, kinds);
        PlayedLevel Clever(int games) => PlayedLevel.Simulate(number, layout, kinds, Player.Clever, games);
    }

    static int Roughly(int number, BoardLayout layout, double wanted)
    {
        var tried = new TriedLevel(number, layout, Player.Eager, FewGames);
        var (kinds, most) = (FewestKinds, MostAt(number, tried));
        while (kinds < most)
        {
            var middle = (kinds + most) / 2;
            if (Share(tried, middle) <= wanted) most = middle;
            else kinds = middle + 1;
        }
        return kinds;
    }

    static int MostAt(int number, TriedLevel level) => Math.Min(number <= 30 ? MostKindsAtFirst : MostKinds, level.MostKinds);

    /// <summary>The share of games won by somebody who comes with the usual streaks.</summary>
    static double Share(TriedLevel level, int kinds) => 1 / level.Play(StreakOdds.Usual, kinds).Games;
}
