namespace Trillium.Levels;

/// <summary>The name of a background, and the first level that uses it, counted from 1.</summary>
public sealed record BackgroundData(string Picture, int AvailableFromLevel, int CollectionId = 0);
