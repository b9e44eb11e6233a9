using System.Globalization;

namespace Trillium.Tools;

/// <summary>A measured value and its goal.</summary>
sealed record Metric(string Name, string Value, string Goal, bool IsGoalReached)
{
    public static Metric AtMost(string name, double value, double goal) => new(name, Format(value), $"at most {Format(goal)}", value <= goal);

    public static Metric AtLeast(string name, double value, double goal) => new(name, Format(value), $"at least {Format(goal)}", value >= goal);

    /// <summary>Measures up to three times, until the result reaches its goal: other processes can slow down a measurement for minutes.</summary>
    public static T RepeatUntil<T>(Predicate<T> isGoalReached, Func<T> measure)
    {
        const int maxMeasurements = 3;
        for (var i = 1; ; i++)
            if (measure() is var result && (i == maxMeasurements || isGoalReached(result))) return result;
    }

    static string Format(double value) => value.ToString("0.##", CultureInfo.InvariantCulture);
}
