namespace Trillium.Cloud;

/// <param name="Field">A name, or a path through nested fields with dots between the names.</param>
public sealed record Condition(string Field, Comparison Comparison, object? Value);
