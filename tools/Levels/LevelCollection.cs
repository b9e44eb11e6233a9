using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Reads the sources of the levels, which are the drawn figures and the plan, and writes the level collection.</summary>
static class LevelCollection
{
    public const string OutputFile = "assets/levels/LevelCollections/DefaultLevel/defaultLevels.datgz";

    const string FigureFolder = "tools/Levels/Figures", PlanFile = "tools/Levels/Plan/levels.txt";

    public static List<Figure> ReadFigures() => [.. Directory.GetFiles(FigureFolder, "*.txt").Order(StringComparer.Ordinal).SelectMany(Figure.Read)];

    /// <exception cref="FormatException">A line of the plan is invalid.</exception>
    public static List<PlannedLevel> ReadPlan()
    {
        var figures = ReadFigures().ToDictionary(figure => figure.Name);
        return [.. System.IO.File.ReadLines(PlanFile).Select((line, index) =>
        {
            try
            {
                return PlannedLevel.Parse(line, figures);
            }
            catch (FormatException error)
            {
                throw new FormatException($"{PlanFile}, line {index + 1}: {error.Message}");
            }
        })];
    }

    public static void WritePlan(IEnumerable<PlannedLevel> plan) =>
        System.IO.File.WriteAllLines(PlanFile, plan.Select((level, index) => level.ToLine(index + 1)));

    public static void Write(IReadOnlyList<LevelData> levels)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(OutputFile)!);
        System.IO.File.WriteAllBytes(OutputFile, LevelWriter.Pack(levels));
    }
}
