using System.Globalization;

namespace Trillium.Tools;

/// <summary>One thing that was measured, beside the goal it has to reach.</summary>
sealed record Measure(string Name, string Figure, string Goal, bool Holds)
{
    public static Measure AtMost(string name, double figure, double goal) => new(name, Text(figure), $"at most {Text(goal)}", figure <= goal);

    public static Measure AtLeast(string name, double figure, double goal) => new(name, Text(figure), $"at least {Text(goal)}", figure >= goal);

    static string Text(double figure) => figure.ToString("0.##", CultureInfo.InvariantCulture);
}
