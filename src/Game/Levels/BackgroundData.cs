namespace Trillium.Levels;

/// <summary>The name of a background, and the level from which it is used, counted from 1.</summary>
public sealed record BackgroundData(string Picture, int AvailableFromLevel, int CollectionId = 0);
