using System.Globalization;

namespace Trillium.Tools;

/// <summary>A measured value and its goal.</summary>
sealed record Metric(string Name, string Value, string Goal, bool IsGoalReached)
{
    public static Metric AtMost(string name, double value, double goal) => new(name, Format(value), $"at most {Format(goal)}", value <= goal);

    public static Metric AtLeast(string name, double value, double goal) => new(name, Format(value), $"at least {Format(goal)}", value >= goal);

    static string Format(double value) => value.ToString("0.##", CultureInfo.InvariantCulture);
}
