namespace Trillium.Tools;

/// <summary>One thing that was measured, beside the goal it has to reach.</summary>
sealed record Measure(string Name, string Figure, string Goal, bool Holds);
