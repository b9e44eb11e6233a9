namespace Trillium.Cloud;

/// <param name="Field">A field name, or a path to a nested field, with dots between the names.</param>
public sealed record Condition(string Field, Comparison Comparison, object? Value);
