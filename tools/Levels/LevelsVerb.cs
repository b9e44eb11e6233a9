using Trillium.Levels;

namespace Trillium.Tools.Levels;

/// <summary>
/// Builds the level collection from its sources and checks it. With --sheets it also draws all boards to look at;
/// with --plan it first writes the plan anew from the first level after those made by hand.
/// </summary>
static class LevelsVerb
{
    const int Amount = 600, MadeByHand = 10, PerSheet = 60;

    public static int Run(string[] args)
    {
        if (args.Contains("--plan"))
            LevelCollection.WritePlan(new Planner([.. LevelCollection.ReadFigures().Where(figure => figure.Family != "first")]).Continue(LevelCollection.ReadPlan().Take(MadeByHand), Amount));

        var plan = LevelCollection.ReadPlan();
        var levels = plan.ConvertAll(level => level.ToLevel());
        if (args.Contains("--sheets")) DrawSheets(plan, levels);

        var violations = levels.SelectMany((level, index) => LevelRules.Violations(level, index + 1).Select(violation => $"level {index + 1}: {violation}")).ToList();
        violations.ForEach(Console.Error.WriteLine);
        if (violations.Count > 0) return 1;

        LevelCollection.Write(levels);
        Console.WriteLine($"{levels.Count} levels from {plan.Select(level => level.Figure).Distinct().Count()} figures: {LevelCollection.File}");
        return 0;
    }

    static void DrawSheets(List<PlannedLevel> plan, List<LevelData> levels)
    {
        var boards = plan.Zip(levels, (planned, level) => (planned.Figure.Name, level)).Select((board, index) => ($"{index + 1} {board.Name}", board.level));
        foreach (var sheet in boards.Chunk(PerSheet).Index())
            ContactSheet.Draw($"artifacts/levels/{sheet.Index * PerSheet + 1:000}.png", sheet.Item);
    }
}
