namespace Trillium.Cloud;

public sealed record Order(string Field, bool IsDescending);
