using Trillium.Ads;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Builds the level collection from its sources, unless they violate a rule. Can also draw, judge and plan levels.</summary>
static class LevelsVerb
{
    // If you change the number of levels, also change MaxInitialLevel in the cloud's ProgressLimit.
    const int LevelCount = 2000, LevelsPerSheet = 60;

    /// <summary>Minimum size of a tile, in canvas units, at which its picture can be recognized.</summary>
    const float MinTileSize = 106;

    public static int Run(string[] args)
    {
        try
        {
            return Build(args);
        }
        catch (FormatException error)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    static int Build(string[] args)
    {
        if (args.Except(["--sheets", "--layers", "--curve", "--whole", "--plan"]).FirstOrDefault() is { } unknown)
            throw new UsageException($"There is no option \"{unknown}\".");
        // Measure boards as in the game, where they are above the ad banner.
        _ = new Game();
        SafeArea.BottomInset = BannerCalculator.Height;
        if (args.Contains("--plan")) CreatePlan();
        var plan = LevelCollection.ReadPlan();
        var levels = plan.ConvertAll(level => level.ToLevel());
        if (args.Contains("--sheets")) DrawSheets(plan, levels, isByLayer: false);
        if (args.Contains("--layers")) DrawSheets(plan, levels, isByLayer: true);

        var violations = PlanRules.FindViolations(plan).ToList();
        foreach (var (index, level) in levels.Index())
        {
            violations.AddRange(LevelValidator.FindViolations(level, index + 1).Select(violation => (index + 1, violation)));
            if (GetTileSize(level) is < MinTileSize and var size) violations.Add((index + 1, $"tiles of {size:0} units are too small"));
        }
        foreach (var (number, violation) in violations) Console.Error.WriteLine($"level {number}: {violation}");
        if (violations.Count > 0) return 1;

        if (args.Contains("--curve") && !CheckCurve(levels, isSample: !args.Contains("--whole"))) return 1;
        LevelCollection.Write(levels);
        Console.WriteLine($"{levels.Count} levels of {plan.DistinctBy(level => level.Figure).Count()} figures in {LevelCollection.OutputFile}");
        foreach (var (effect, number) in PlanRules.GetFirstLevels(plan)) Console.WriteLine($"{PlannedLevel.GetName(effect)} from level {number}");
        return 0;
    }

    /// <summary>Plans all levels again, except those made by hand at the beginning.</summary>
    static void CreatePlan()
    {
        var madeByHand = LevelCollection.ReadPlan().TakeWhile(level => level.IsMadeByHand).ToList();
        var figures = LevelCollection.ReadFigures().ExceptBy(madeByHand.Select(level => level.Figure.Name), figure => figure.Name);
        var plan = new Planner([.. figures]).Continue(madeByHand, LevelCount);
        var others = Enumerable.Range(madeByHand.Count + 1, LevelCount - madeByHand.Count);
        LevelCollection.WritePlan([.. madeByHand, .. others.AsParallel().AsOrdered().Select(number => Tuner.Tune(plan, number) ?? plan[number - 1])]);
    }

    /// <summary>Returns the width of the level's tiles on the screen, in canvas units.</summary>
    static float GetTileSize(LevelData level) => new LevelScaler(level, new BoardLayout(level).Tiles.Select(tile => tile.Position), new()).TileSize;

    static bool CheckCurve(List<LevelData> levels, bool isSample)
    {
        var curve = new SimulatedCurve(levels, isSample);
        curve.Draw("artifacts/levels/curve.png");
        Console.WriteLine(curve);
        var violations = CurveRules.FindViolations(curve).ToList();
        violations.ForEach(Console.Error.WriteLine);
        return violations.Count == 0;
    }

    static void DrawSheets(List<PlannedLevel> plan, List<LevelData> levels, bool isByLayer)
    {
        var boards = plan.Zip(levels).Index()
            .Select(board => (Caption: $"{board.Index + 1} {board.Item.First.Figure.Name}", Level: board.Item.Second));
        foreach (var (index, sheet) in boards.Chunk(LevelsPerSheet).Index())
        {
            var firstNumber = $"{index * LevelsPerSheet + 1:000}";
            if (!isByLayer) ContactSheet.Draw($"artifacts/levels/{firstNumber}.png", sheet);
            else
                for (var layer = 0; layer < sheet.Max(board => board.Level.Layers.Length); layer++)
                    ContactSheet.Draw($"artifacts/levels/layers/{firstNumber}-{layer + 1}.png", sheet, layer);
        }
    }
}
