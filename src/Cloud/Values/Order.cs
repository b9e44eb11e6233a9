namespace Trillium.Cloud;

/// <summary>Sorts the result of a query by a field.</summary>
public sealed record Order(string Field, bool IsDescending);
