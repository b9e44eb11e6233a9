using System.Globalization;

namespace Trillium.Tools;

/// <summary>A measured value and its goal.</summary>
sealed record Measure(string Name, string Value, string Goal, bool IsGoalReached)
{
    public static Measure AtMost(string name, double value, double goal) => new(name, Text(value), $"at most {Text(goal)}", value <= goal);

    public static Measure AtLeast(string name, double value, double goal) => new(name, Text(value), $"at least {Text(goal)}", value >= goal);

    static string Text(double value) => value.ToString("0.##", CultureInfo.InvariantCulture);
}
