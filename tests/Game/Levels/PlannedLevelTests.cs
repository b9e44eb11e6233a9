using Trillium.Engine;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class PlannedLevelTests
{
    static readonly Dictionary<string, Figure> figures = new() { ["Hut"] = new("Hut", "buildings", [], [[]], []) };

    [Theory]
    [InlineData("12  Hut  leaning 2  8 kinds  hidden 2  themed", null)]
    [InlineData("12  Hat  leaning 2  8 kinds", "figure \"Hat\"")]
    [InlineData("12  Hut  leening 2  8 kinds", "relief \"leening\"")]
    [InlineData("12  Hut  leaning  8 kinds", "\"leaning\" must end with a number")]
    [InlineData("12  Hut  leaning 2  8 kinds  hiden 2", "obstacle \"hiden\"")]
    [InlineData("12  Hut  leaning 2  8 kinds  none 2", "obstacle \"none\"")]
    [InlineData("12  Hut leaning 2  8 kinds", "two spaces")]
    [InlineData("12  Hut  leaning 2  8 kinds hidden 2", "\"8 kinds hidden 2\" must be a number of kinds")]
    public void Mistake_in_the_plan_is_explained(string line, string? expectedError)
    {
        var error = Record.Exception(() => PlannedLevel.Parse(line, figures));
        if (expectedError is null) Assert.Null(error);
        else Assert.Contains(expectedError, Assert.IsType<FormatException>(error).Message);
    }

    [Theory]
    [InlineData("[][][][][][][][][]", null)]
    [InlineData("[][][][][][][][][][]", "is more than 9 tiles wide")]
    [InlineData("XX", "has no tile")]
    [InlineData("[][]\n\nAnna\n[][]", "needs another name")]
    public void Mistake_in_a_figure_is_explained(string drawing, string? expectedError)
    {
        using var folder = new TemporaryFolder();
        File.WriteAllText(folder.GetPath("own.txt"), $"Anna\n{drawing}");
        var error = Record.Exception(() => LevelCollection.ReadFigures(folder.Path));
        if (expectedError is null) Assert.Null(error);
        else Assert.Contains($"own.txt: the figure \"Anna\" {expectedError}", Assert.IsType<FormatException>(error).Message);
    }

    [Fact]
    public void Levels_can_be_added_after_all_reliefs_have_been_introduced()
    {
        using var folder = new TemporaryFolder();
        File.WriteAllText(folder.GetPath("own.txt"), "Anna\n[][]");
        var figure = Assert.Single(LevelCollection.ReadFigures(folder.Path));
        var plan = Enumerable.Range(0, 220).Select(i => new PlannedLevel(figure, Reliefs.All[i / 5 % Reliefs.All.Length], 1, 8)).ToList();
        Assert.DoesNotContain(PlanRules.FindViolations(plan), violation => violation.Violation.Contains("new reliefs"));
    }
}
