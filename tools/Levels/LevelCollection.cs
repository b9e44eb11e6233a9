using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Reads the sources of the levels, which are the drawn figures and the plan, and writes the level collection.</summary>
static class LevelCollection
{
    public const string OutputFile = "assets/levels/LevelCollections/DefaultLevel/defaultLevels.datgz";

    const string FigureFolder = "tools/Levels/Figures", PlanFile = "tools/Levels/Plan/levels.txt";

    /// <summary>Maximum width and height of a figure, in tiles.</summary>
    const int MaxFigureSize = 9;

    /// <exception cref="FormatException">A figure cannot be built.</exception>
    public static List<Figure> ReadFigures(string folder = FigureFolder)
    {
        List<Figure> figures = [.. Directory.GetFiles(folder, "*.txt").Order(StringComparer.Ordinal).SelectMany(Figure.Read)];
        var names = new HashSet<string>();
        foreach (var figure in figures)
            if (FindError(figure, isNew: names.Add(figure.Name)) is { } error)
                throw new FormatException($"{folder}/{figure.Family}.txt: the figure \"{figure.Name}\" {error}");
        return figures;
    }

    static string? FindError(Figure figure, bool isNew) =>
        !isNew ? "needs another name, which no other figure has"
        : figure.Ground.Length == 0 ? "has no tile, which is written as []"
        : new FigureShape(figure) is var shape && Math.Max(shape.Right - shape.Left, shape.Top - shape.Bottom) > 2 * MaxFigureSize
            ? $"is more than {MaxFigureSize} tiles wide or high"
        : null;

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
